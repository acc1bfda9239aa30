/*
 * Sets reward cells on a grid around the node's origin, line by line, and then scales the whole
 * node to the width limits. fill() finds the row to replace by the name that the constructor
 * gives.
 */
#include "src/Systems/CommonRewards/CommonRewardLayout.h"

#include <algorithm>

CommonRewardLayout& CommonRewardLayout::fill(Node& holder, const Rewards& rewards, const Style& style)
{
    if (Node* before = holder.find("rewards")) before->removeFromParent();
    auto& row = holder.add(std::make_shared<CommonRewardLayout>(rewards, style));
    row.setPosition(holder.width() / 2, holder.height() / 2);
    return row;
}

CommonRewardLayout::CommonRewardLayout(const Rewards& rewards, const Style& style)
{
    setName("rewards");
    // Must come before the line count, where size() - 1 would wrap round for an empty list.
    if (rewards.empty()) return;
    float pitch = style.cell.size + style.spacing;
    auto offset = [pitch](size_t place, size_t count) {
        return pitch * (static_cast<float>(place) - static_cast<float>(count - 1) / 2);
    };
    auto columnsOf = [&](size_t line) {
        // With 6 rewards, 4 per line and `columns` 0, the second line counts 2 places and is
        // centred. With `columns` 4 it counts 4, so its two cells stand below the first two.
        return std::min(style.perLine, std::max(style.columns, rewards.size() - line * style.perLine));
    };
    size_t lines = (rewards.size() - 1) / style.perLine + 1;
    for (size_t i = 0; i < rewards.size(); ++i) {
        size_t line = i / style.perLine;
        cells_.push_back(&add(std::make_shared<RewardCell>(rewards[i], style.cell)));
        cells_.back()->setPosition(offset(i % style.perLine, columnsOf(line)), -offset(line, lines));
    }
    // The last cell has no spacing after it. A natural width of 800 under a limit of 660 gives
    // scale 0.825.
    float natural = pitch * static_cast<float>(columnsOf(0)) - style.spacing;
    totalWidth_ = std::min(natural * style.maxScale, style.maxWidth);
    setScale(totalWidth_ / natural);
}
