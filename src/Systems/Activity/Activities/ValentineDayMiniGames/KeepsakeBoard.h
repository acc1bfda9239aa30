#pragma once

#include "src/Systems/Activity/Activities/MatchingPairs/PairsBoard.h"

class ValentineDayMiniGamesControl;

/// The earlier edition's board. A round begins with a glimpse of its first cards.
class KeepsakeBoard : public PairsBoard {
public:
    KeepsakeBoard(ValentineDayMiniGamesControl& game, const Value& data);

private:
    std::string cardBack() const override;
    void finishPairs(const Prize& prize, Node& source) override;
    void onIdle() override;

    ValentineDayMiniGamesControl& game_;
};
