#pragma once

#include "engine/scene/Node.h"

/// A row of a pass's leaderboard, around its origin. An item with a `nick_name` is a player; any other is the
/// header of a band of places, `first` to `last`, with their rewards in `prize_config`.
class RankItem : public Node {
public:
    /// The picture shows what the scores count.
    RankItem(const Value& item, const std::string& scorePicture);

    static float heightOf(const Value& item) { return item.has("nick_name") ? 102 : 71; }
    static bool isOwn(const Value& item);
    /// The player's note for a friend, else the entry's name.
    static std::string getRankDisplayNick(const Value& entry);
    /// For a row without room for a sliding name: its first ten bytes, in whole characters, and "...".
    static std::string getSimpleName(const std::string& name);

private:
    void showBand(const Value& item);
    void showPlayer(const Value& item, const std::string& scorePicture);
    void showPlacing(int64_t placing);
    void showTitle(int64_t title);
};
