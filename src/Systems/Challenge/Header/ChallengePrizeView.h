#pragma once

#include "engine/widgets/ListView.h"

class ChallengeTagNode;

/// Fills the board's list: the endless entry on top, a row for each level, and the track of tags beside them.
class ChallengePrizeView {
public:
    ChallengePrizeView(ListView& list, bool hasEndless);

    /// Shows the ladder as it is now.
    void reloadData();
    /// Level 1 is at the bottom.
    void scrollToLevel(int level, double duration);

private:
    void buildTrack();
    std::shared_ptr<Node> makeRow(int row) const;

    ListView& prizeTableView;
    const bool hasEndless_;
    const int maxLevel;
    Handle<Node> progress, spineTag;
    std::vector<ChallengeTagNode*> index_list;
};
