/*
 * Gives tests a header and a footer that draw nothing and keep the last thing they were told in
 * public fields, where a test can read it. Calls whose effect is not recorded have empty bodies,
 * and questions get a fixed answer. Time matters for the counting of a win alone, whose end is
 * reported later through the node's own actions.
 */
#pragma once

#include "src/Model/User.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

/// A header and a footer that write down what they are told.
struct TestHeader : ThemeHeader {
    void setCoins(double) override {}
    void addCoins(double, double) override {}
    void addChips(double, double) override {}
    void updateChipsCount() override {}
    void lockHeaderButtons(bool locked) override { isLocked = locked; }
    void loseCoinsReminder(double) override {}
    void registerReferencePos() override {}

    bool isLocked = false;
};

struct TestFooter : ThemeFooter {
    void setSpinButtonState(bool disabled) override { isSpinDisabled = disabled; }
    void enableOtherBtns(bool enabled) override { areOthersEnabled = enabled; }
    // The button's path in an ordinary spin: "spin", "wait" once it starts, "stop" when it may be
    // stopped, "wait" again after a fast stop or when the reels stand, and "spin" at the end.
    void onSpinStart() override { button = "wait"; }
    void setStopBtn() override { button = "stop"; }
    void onFastStop() override { button = "wait"; }
    void onAllReelStop() override { button = "wait"; }
    void onFinishSpin() override { button = "spin"; }
    void copySpinBtnEvent() override {}
    // Always yes, so whether auto spin starts depends on the theme's own conditions.
    bool canToAutoSpin() const override { return true; }
    void displayAutoplayInterface(bool shown) override { isAutoplayShown = shown; }
    void enableAuto(bool on) override { isAuto = on; }
    void playSpinChargeSpine() override { isCharging = true; }
    void hideSpinChargeSpine() override { isCharging = false; }
    void setBetInfo(double coins) override { bet = coins; }
    void setMaxBetState(bool on) override { isMaxBet = on; }
    void setMaxBetBtnEnable(bool) override {}
    void setSubAndAddBetBtnEnable(bool) override {}
    void showMaxTip() override { ++maxTips; }
    void setWinCoins(double coins) override { win = coins; }
    /// Counts for a second.
    void setWinCoinsEffect(double delta, double from, double, std::function<void()> onEnd,
                           const Value&) override
    {
        // The amount is final at once, for example 100 plus 50 gives 150, while the end is told a
        // second later. A test that checks what follows the counting has to let that second pass.
        win = from + delta;
        run(sequence(::delay(1), call(std::move(onEnd))));
    }
    void changeLabelDescription(std::string_view) override {}
    void changeNormalLayout() override {}
    void changeFreeSpinLayout() override {}
    void enterFreeSpin() override { isFree = true; }
    void exitFreeSpin() override { isFree = false; }
    void enterCollectFreeSpin() override {}
    void setFreeSpinLabel(int left, int total) override { freeSpins = {left, total}; }
    void setPopRateUsFlag(bool) override {}
    bool getIsInLevelUpToTwo() const override { return false; }
    void clearIsInLevelUpToTwo() override {}
    void registerReferencePos() override {}
    void leaveTheme() override {}
    Vec2 getWinWordPos() const override { return {}; }
    Vec2 getFSCntWordPos() const override { return {}; }
    Vec2 getTotalBetWorldPos() const override { return {}; }
    Vec2 getBetLabelWorldPos() const override { return {}; }

    std::string button = "spin";
    bool isSpinDisabled = false, areOthersEnabled = true, isAuto = false, isCharging = false;
    bool isAutoplayShown = false, isMaxBet = false, isFree = false;
    // A count and not a flag, so that a tip shown twice can be told from one shown once.
    int maxTips = 0;
    double bet = 0, win = 0;
    // Spins left, then the total. Both are 0 until the label is first set.
    std::pair<int, int> freeSpins;
};
