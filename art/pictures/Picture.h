#pragma once

#include <string>
#include <vector>

/// One picture that the game names, and what is known of it.
struct Picture {
    enum class State { Normal, Down, Disabled };

    std::string name;  // "pack/textures/exit/close.png"
    std::string sheet; // "pack/textures/exit.plist", empty for a file of its own
    double width = 0, height = 0;
    double shownWidth = 0, shownHeight = 0; // the largest size at which a node shows it
    double insetX = 0, insetY = 0;          // corners that a nine-slice keeps
    State state = State::Normal;

    // What it shows. Empty parts are guessed from the names.
    std::string role;           // "panel", "button" ...; see PicturePainter
    std::string words;          // written on it
    std::string motif;          // a drawing in art/motifs
    std::string colour;         // a finish
    std::string drawing;        // the SVG text that takes the place of all this
    std::vector<Picture> parts; // that it is put together from, back to front
    double atX = 0, atY = 0;    // of a part: its middle, from the whole's middle, y up

    // Where it is used.
    std::string type;     // the node's type
    std::string nodes;    // the nodes' names
    std::string layouts;  // the names of their layouts
    bool carries = false; // something lies on it
    bool tinted = false;  // it gets its colour from the layout

    bool sliced() const { return insetX > 0 || insetY > 0; }
};
