#pragma once

#include <string>

/// Previews single layouts and dialogs during development.
namespace Show {

struct Options {
    std::string layout; // or the key of a popup, or a dialog's class
    std::string data;   // of the dialog, as JSON
    std::string clip, board, picture;
    double at = 2; // seconds; a dialog has then appeared
    int width = 720, height = 1470;
};

/// Opens the layout in a scene of its own, in the middle of the screen. A class that is registered under the
/// layout's name brings it to life.
void open(const Options& options);
/// Like open(), in a client that has not started its game.
void start(const Options& options);
bool savePicture(const Options& options);

} // namespace Show
