#pragma once

#include "engine/core/Value.h"
#include "engine/scene/Node.h"

/// One level on the ladder's board: done, being played, or locked. It is anchored at its middle.
class ChallengeItem : public Node {
public:
    static constexpr Size kSize{226, 100};

    ChallengeItem();

    /// `index` counts rows from 1 at the top, which is the last of the prizes in `dataList`. With
    /// `updateFlag` the row follows the live level, else that of the controller's snapshot.
    void updateNode(int index, const Value& dataList, bool updateFlag);

private:
    void createCurReward(const Value& prize, bool is_cur_level);

    Node& ui_;
    const bool hasExtraPrizeFlag;
};
