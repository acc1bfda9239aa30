#pragma once

#include "engine/draw/Texture.h"

#include <array>
#include <map>
#include <stdexcept>

namespace skeleton {

/// The error for an unusable file, with place and reason.
struct Broken : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Where a picture lies in a page. Its empty margins may have been cut off, and it may lie turned.
struct Region {
    std::shared_ptr<Texture> page;
    Size pageSize;
    int turned = 0;  // degrees counter-clockwise
    Vec2 corner;     // upper left, in the page
    Size cut, whole; // without and with the margins, as the picture stands upright
    Vec2 margin;     // left and bottom

    /// What is left of the whole picture, from its lower left corner.
    Rect kept() const { return {margin.x, margin.y, cut.width, cut.height}; }
    /// From a point of the whole picture, 0..1 from its upper left, to one of the page.
    Vec2 uv(Vec2 point) const;
};

/// The text that lists the regions, as packers write it: with "xy", "size", "orig" and "offset", or with
/// "bounds" and "offsets".
class Atlas {
public:
    /// Pages are looked for in the folder. Throws Broken.
    Atlas(std::string_view text, std::string_view folder);

    const Region* find(const std::string& name) const;
    const std::vector<std::string>& pictures() const { return pictures_; }

private:
    void readPage(std::string_view folder, const std::string& name);
    void readEntry(const std::string& key, const std::string& values);
    void check();

    std::vector<std::string> pictures_;
    std::map<std::string, Region> regions_;
    std::shared_ptr<Texture> page_;
    Size pageSize_;
    Region* region_ = nullptr; // that entries belong to; null while they are the page's
};

} // namespace skeleton
