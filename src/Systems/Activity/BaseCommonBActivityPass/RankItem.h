#pragma once

#include "engine/scene/Node.h"

#include <array>

/// A row of a pass's leaderboard, around its origin. An item with a `nick_name` is a player; any other is the
/// header of the reward band `segmentation_placing`, with its rewards in `prize_config`.
class RankItem : public Node {
public:
    /// The last place of each reward band.
    static constexpr std::array kBandLimits{1, 5, 10, 25, 50, 100};

    explicit RankItem(const Value& item);

    static float heightOf(const Value& item) { return item.has("nick_name") ? 102 : 71; }
    static bool isOwn(const Value& item);
    /// The player's note for a friend, else the entry's name.
    static std::string getRankDisplayNick(const Value& entry);

private:
    void showBand(const Value& item);
    void showPlayer(const Value& item);
    void showPlacing(int64_t placing);
    void showTitle(int64_t title);
};
