#pragma once

#include "src/UI/Popup/CreatorNode.h"

class ListView;

/// The leaderboard of a holiday pass or a long pass: a podium, and a list in which each reward band has a
/// header. The player's own row stays at the list's edge while it is scrolled out of view.
class BaseRankDialog : public CreatorNode {
public:
    /// `passData` is the pass's state with rewards in coins; without a `rank_info` the dialog closes at once.
    /// `data.isOperateUser` shows the board as it came, for debug builds. A board that is no pass's has its
    /// own `data.score_picture`, of what the scores count, and `data.rank_prize_layout` for withBands().
    BaseRankDialog(std::string activityName, const Value& passData, const Value& data);

    void show(double delay = 0) override;

    /// The board's entries with the bands' headers between them, and a blank row for a player without a
    /// place. `layout` has the last place of each band, if these are not the passes' own.
    static std::vector<Value> withBands(const Value& passData, const Value& layout = {});

private:
    void initLeftTime();
    void initTopPlayer(const Value& board);
    void createView();
    void initFloorItem(const Value& passData);
    void onUpdateFloorState();

    const std::string act_name;
    const std::string scorePicture_;
    const bool isOperateUser, hasRanking_;
    std::vector<Value> leader_board;
    ListView& view;
    Node& floor_node;
    std::optional<float> ownRowDepth_; // of the own row's middle, below the top of the list's content
};
