#pragma once

#include <string>

/// Shows single layouts, for those who make them.
namespace Show {

struct Options {
    std::string layout, clip, board, picture;
    double at = 0;
    int width = 720, height = 1470;
};

/// Opens the layout in a scene of its own, in the middle of the screen. A class that is registered under the
/// layout's name brings it to life.
void open(const Options& options);
/// The test card: every kind of node on one screen.
void openCard();
bool savePicture(const Options& options);

} // namespace Show
