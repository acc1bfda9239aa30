#pragma once

#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

class LuckyLumoController;

/// The raffle's row on the bet board: the tickets that a spin at the current bet earns.
class LuckyLumoThemeBetBoard : public ThemeBoardRow {
public:
    explicit LuckyLumoThemeBetBoard(const LuckyLumoController& raffle);
    bool isDue() const override;

private:
    void showBet();

    const LuckyLumoController& raffle_;
};
