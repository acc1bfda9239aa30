#pragma once

#include "src/Systems/CommonRewards/RewardCell.h"

/// A row of reward cells, centred on its origin. A long one breaks into lines.
///
///     CommonRewardLayout::fill(root().need("items"), prize.rewards(), {.cell = {.size = 148}});
class CommonRewardLayout : public Node {
public:
    struct Style {
        RewardCell::Style cell = {};
        float spacing = 16;
        size_t perLine = 4;
        size_t columns = 0;   // of a list's longest row: all rows have its scale, and coins below coins
        float maxWidth = 660; // a wider row is drawn smaller
        float maxScale = 1;   // and a narrower one larger, up to this
    };

    /// Puts a row into the middle of the holder, in place of the one that it had.
    static CommonRewardLayout& fill(Node& holder, const Rewards& rewards, const Style& style);
    CommonRewardLayout(const Rewards& rewards, const Style& style);

    /// The row's width as drawn, after scaling.
    float totalWidth() const { return totalWidth_; }
    const std::vector<RewardCell*>& nodeList() const { return cells_; }

private:
    std::vector<RewardCell*> cells_;
    float totalWidth_ = 0;
};
