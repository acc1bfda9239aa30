#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/BigGuyClash/ClashRound.h"

#include <optional>

/// The clash's row on the bet board: the bet against the round's two lines, and the bananas that wins bring.
class BigGuyClashThemeBetBoard : public Node {
public:
    explicit BigGuyClashThemeBetBoard(bool bVIPLounge);

private:
    void onThemeBetChange();
    double getProgressPercentage(double bet) const;

    const ClashRound::BetLines lines_;
    Node* progress_ = nullptr;
    std::optional<double> shownBet_;
};
