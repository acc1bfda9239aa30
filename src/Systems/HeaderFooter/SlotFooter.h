#pragma once

#include "engine/widgets/Button.h"
#include "src/SlotGameTheme/core/ThemeFooter.h"
#include "src/Systems/HeaderFooter/AutoplayPanel.h"
#include "src/Systems/HeaderFooter/BigWinDisplay.h"

class BaseSlotControl;
class Label;

/// The footer below the reels. Its origin is the middle of the screen's lower edge.
class SlotFooter : public ThemeFooter {
public:
    /// The player's input goes to `theme`.
    explicit SlotFooter(std::shared_ptr<BaseSlotControl> theme);

    void setSpinButtonState(bool disabled) override;
    void enableOtherBtns(bool enabled) override;
    void onSpinStart() override;
    void setStopBtn() override { showSpin(Spin::Stop); }
    void onFastStop() override { showSpin(Spin::Waiting); }
    void onAllReelStop() override { showSpin(Spin::Waiting); }
    void onFinishSpin() override;
    void copySpinBtnEvent() override;

    bool canToAutoSpin() const override { return !isFree_; }
    void displayAutoplayInterface(bool shown) override;
    void enableAuto(bool on) override;
    void playSpinChargeSpine() override;
    void hideSpinChargeSpine() override;

    void setBetInfo(double bet) override;
    void setMaxBetState(bool on) override;
    void setMaxBetBtnEnable(bool enabled) override;
    void setSubAndAddBetBtnEnable(bool enabled) override;
    void showMaxTip() override;

    void setWinCoins(double coins) override;
    void setWinCoinsEffect(double delta, double from, double totalBet, std::function<void()> onEnd,
                           const Value& extend) override;
    void changeLabelDescription(std::string_view key) override;

    void changeNormalLayout() override { showFreeGames(false); }
    void changeFreeSpinLayout() override { showFreeGames(true); }
    void exitFreeSpin() override;
    void enterCollectFreeSpin() override { showSpin(Spin::Waiting); }
    void setFreeSpinLabel(int left, int total, const std::string& customDisplay) override;

    Vec2 getWinWordPos() const override { return need("totalwin_node.win_label").worldCenter(); }
    Vec2 getFSCntWordPos() const override { return need("freespin_node.count").worldCenter(); }
    Vec2 getTotalBetWorldPos() const override { return need("totalbet_node").worldCenter(); }
    Vec2 getBetLabelWorldPos() const override { return need("totalbet_node.bet_label").worldCenter(); }

    bool getIsInLevelUpToTwo() const override { return isNewAtLevelTwo_; }
    void clearIsInLevelUpToTwo() override { isNewAtLevelTwo_ = false; }
    void leaveTheme() override;

    /// Where the footer begins, in the world.
    Vec2 getFooterReferenceInfo() const;
    std::string betText() const;
    /// After the offers for a player who could not pay his bet: the theme lowers it, and he is told.
    void goOnWithSmallerBet();

private:
    enum class Spin {
        Ready,
        Waiting,
        Stop,
        Counting, // a win, which a tap shows at once
        Auto
    };
    void bindButtons();
    void lowerBet();
    void explainMaxBet();
    void showExtraRate();
    Node& showBetBubble();
    void onSpinTouch(Button::Phase phase);
    void onConfirmKey();
    void startAuto(std::optional<int> spins);
    void showSpin(Spin state);
    void letSpin(bool allowed);
    Spin spinNow() const;
    void showFreeGames(bool on);
    void showBigWin(BigWinDisplay::Win win);
    void showAutoCoins(double coins);
    void endCount();
    void stopRollupSound();

    std::shared_ptr<BaseSlotControl> theme_;
    Handle<Button> spin_;
    Handle<Label> spinWords_, spinHint_, win_, description_, bet_;
    Handle<AutoplayPanel> autoplay_;
    Handle<BigWinDisplay> bigWin_;
    std::function<void()> counted_; // while a win counts up in the footer
    Value keyOwner_;                // who has taken the key that spins: `touch_from`, `touch_func`
    std::optional<int> autoLeft_;   // spins until auto spin ends by itself
    Spin shownSpin_ = Spin::Waiting;
    double wonBets_ = 0; // the win being counted up, in bets
    double shownBet_ = 0;
    double autoStoppedAt_ = -1; // when the player last pressed STOP during auto spin
    double bigWinLeftAt_ = -1;
    double loweredAt_ = -1; // when the player last tapped for a lower bet
    bool isAuto_ = false, isFree_ = false, isTouchOurs_ = false;
    bool isMaxBet_ = false, isNewAtLevelTwo_ = false;
};
