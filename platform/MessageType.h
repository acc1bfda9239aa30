#pragma once

/// What the socket bridge and the downloader tell the game. The numbers are known to records and peers.
enum class MessageType {
    socket_open = 2,
    socket_message = 3, // data: the list of command and fields
    socket_error = 4,   // an attempt to connect failed; data: why
    socket_close = 5,
    download = 6, // data: the name of the saved file
    enter_background = 7,
    enter_foreground = 8,
    error_code = 9 // data: what was wrong; the connection's state is told by the others
};
