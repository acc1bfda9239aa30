#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// Darkens the reels of a board while they turn.
class BoardMasks {
public:
    explicit BoardMasks(const SceneryHost& host) : host_(host) {}

    /// Adds the next column's mask; `foot` is the middle of its lower edge.
    void add(Node& parent, Vec2 foot, Size size, int zOrder);
    /// A column without a mask.
    void skip() { masks_.emplace_back(); }

    void show(bool animated);
    void hideByCol(int col, bool animated);
    void hide(bool animated);

private:
    const SceneryHost& host_;
    std::vector<Handle<Node>> masks_; // by column
};

} // namespace grimvale
