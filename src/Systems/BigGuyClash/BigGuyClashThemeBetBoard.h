#pragma once

#include "src/Systems/BigGuyClash/ClashRound.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

#include <optional>

/// The clash's row on the bet board: the bet against the round's two lines, and the bananas that wins bring.
class BigGuyClashThemeBetBoard : public ThemeBoardRow {
public:
    explicit BigGuyClashThemeBetBoard(bool bVIPLounge);
    bool isDue() const override;

private:
    void onThemeBetChange();
    double getProgressPercentage(double bet) const;

    const ClashRound::BetLines lines_;
    Node* progress_ = nullptr;
    std::optional<double> shownBet_;
};
