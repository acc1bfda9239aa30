#pragma once

#include "engine/scene/Node.h"

/// The button on a mini-game's board that opens the challenge, about 120 points square around its origin.
class CardStampChallengeEntrance : public Node {
public:
    explicit CardStampChallengeEntrance(int act_id) : actId_(act_id) { setName("stamp_entrance"); }

protected:
    void onEnter() override;

private:
    void refresh();

    int actId_;
};
