#pragma once

#include <string>
#include <vector>

/// Loads a screen's pictures in the background before it opens, and frees them afterwards. A slot theme has
/// BaseSlotResourceLoader for this.
namespace Preload {

struct Frames {
    std::string pattern; // a file name with one printf placeholder, for the numbers 1..count
    int count = 0;
};
struct Pictures {
    std::vector<Frames> frameAnimate;
    std::vector<std::string> plistAnimate; // sheets, without extension
    std::string prefix;                    // goes before every name
};

/// Returns at once. A sheet's frames are known once its texture is loaded.
void preLoadResAsync(const Pictures& pictures);
/// Nodes that still show one of the pictures keep it.
void unloadRes(const Pictures& pictures);

} // namespace Preload
