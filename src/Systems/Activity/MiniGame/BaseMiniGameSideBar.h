#pragma once

#include "src/Systems/Activity/MiniGame/TokenBarPlay.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

class MiniGameController;

/// The sidebar's icon of every mini-game whose package registers none of its own: tokens, booster, full mark
/// and, where spins earn the tokens, their bar and the hint to raise the bet.
///
/// The count follows the flights, not the stored block: won tokens are added when they land.
class BaseMiniGameSideBar : public SidebarItem, public MiniGameIcon {
public:
    /// `params` is {is_temp, extra: {key, delta_count}} for a copy that only receives one flight.
    explicit BaseMiniGameSideBar(MiniGameController& game, const Value& params = {});

    void on_enter_btn_clicked() override;
    /// For a subclass whose game must not open during a spin; takes the data of THEME::SPIN_OR_FEATURE.
    void setBoxBtnEnable(const Value& data);

    void prepareForFlyToken(const SpinGain& gain) override;
    void onSidebarAction(Once<> callback) override;
    void stopSidebarAction() override;
    void prepareReelToken(double) override {} // prepareForFlyToken() tells more
    void onFlyTokenStart(const ChallengeFlight& tokens) override;
    void challengeFlyCallback(const ChallengeFlight& landed) override;
    void onSidebarShowed() override;
    void onSidebarHide() override;

protected:
    void onEnter() override;
    void updateWithData() override;
    virtual bool shouldShowBooster() const;

    MiniGameController& ActCtrl;

private:
    enum class TipType { First = 1, Enough, Full };
    struct Tip {
        TipType tip_type;
        double token_cnt;
    };

    void listen();
    void onDataUpdate();
    bool hasProgress() const;
    bool getIsTokenMax() const;

    void initCornerNode();
    void changeSideBarState();
    void setRaiseBetNode(bool is_show);
    void setTokenMaxAndBoosterState();
    void playUnlockAni();

    /// In a theme the bar takes the place of the time; on the last day the two take turns.
    void startChangeAction();
    void stopChangeAction(bool show_time_node);

    void onReelTokenArrived(const Once<>& callback);
    void playRestOfAction(const Once<>& callback);
    void countIn(double tokens, std::function<void()> counted = {});
    void rollTokenNum();
    void showToken(double token, std::function<void()> shown = {});
    void showStoredValues();
    void clearQueueAndUpdateProgress();

    void checkShowSidebarTip(double tokenCnt, double delta_count);
    void showSidebarTip();

    Node &parts_, &time_node, &progress_node;
    Node& newly_node; // holds the NEW mark, which stands in for the time
    TokenBarPlay play_;
    Handle<Node> raiseBetNode;
    std::optional<Tip> WSideTipData;
    bool disable = false, wasLocked_ = false, isSidebarClosed_ = false;
};
