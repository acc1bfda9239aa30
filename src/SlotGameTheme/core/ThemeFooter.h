#pragma once

#include "engine/scene/Node.h"

/// The footer below the reels as a theme uses it: the spin button, the bet, the win, and in free games their
/// count. What the player does with it goes to the theme's controller.
class ThemeFooter : public Node {
public:
    // --- Spin button ---
    virtual void setSpinButtonState(bool disabled) = 0;
    /// All buttons but the spin button.
    virtual void enableOtherBtns(bool enabled) = 0;
    /// The spin has begun; the button waits.
    virtual void onSpinStart() = 0;
    /// The button now stops the reels.
    virtual void setStopBtn() = 0;
    virtual void onFastStop() = 0;
    virtual void onAllReelStop() = 0;
    virtual void onFinishSpin() = 0;
    /// Presses the spin button for a board that has a spin button of its own.
    virtual void copySpinBtnEvent() = 0;

    // --- Auto spin ---
    /// Whether holding the button may open the auto spin choice.
    virtual bool canToAutoSpin() const = 0;
    virtual void displayAutoplayInterface(bool shown) = 0;
    virtual void enableAuto(bool on) = 0;
    /// The button charges while it is held.
    virtual void playSpinChargeSpine() = 0;
    virtual void hideSpinChargeSpine() = 0;

    // --- Bet ---
    virtual void setBetInfo(double bet) = 0;
    virtual void setMaxBetState(bool on) = 0;
    virtual void setMaxBetBtnEnable(bool enabled) = 0;
    virtual void setSubAndAddBetBtnEnable(bool enabled) = 0;
    virtual void showMaxTip() = 0;

    // --- Win ---
    /// Shows the win at once, without counting.
    virtual void setWinCoins(double coins) = 0;
    /// Counts up by `delta`, and calls back at the end. A big win is celebrated, as the grand jackpot
    /// when `extend` has `hideFont`.
    virtual void setWinCoinsEffect(double delta, double from, double totalBet, std::function<void()> onEnd,
                                   const Value& extend) = 0;
    /// The line below the win, by its key: "notFS_notWin".
    virtual void changeLabelDescription(std::string_view key) = 0;

    // --- Free games ---
    virtual void changeNormalLayout() = 0;
    virtual void changeFreeSpinLayout() = 0;
    virtual void exitFreeSpin() = 0;
    virtual void enterCollectFreeSpin() = 0;
    /// A `customDisplay` that is not empty is shown in place of the count.
    virtual void setFreeSpinLabel(int left, int total, const std::string& customDisplay) = 0;

    // --- World positions, for things that fly to the footer ---
    virtual Vec2 getWinWordPos() const = 0;
    virtual Vec2 getFSCntWordPos() const = 0;
    virtual Vec2 getTotalBetWorldPos() const = 0;
    virtual Vec2 getBetLabelWorldPos() const = 0;

    // --- The rest of the game ---
    /// True once after the player has reached level 2.
    virtual bool getIsInLevelUpToTwo() const = 0;
    virtual void clearIsInLevelUpToTwo() = 0;
    virtual void leaveTheme() = 0;
};
