#pragma once

/// The `code` of a refused move, in games that take several at once. An overtaken one was aimed at what an
/// earlier move has cleared.
enum MoveRefusal { MoveNotAllowed = 1, MoveOvertaken };
