/*
 * Shows the prize cells, asks the server for a draw and plays its result. A draw goes from
 * drawPrize() through an advert, unless it is free, to haveLookedAd(), then to the reply in
 * onGetRewardData(), the lamp's run, the prize's flight and becomeIdle(). From the request to the
 * end the collecting flag is set; updateDraws() derives from it and from the count of draws left
 * what the buttons show and allow. A failed request goes straight to becomeIdle(), so the board
 * stays open.
 */
#include "engine/core/Text.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Systems/Advantisement/AdBaseCreatorNode.h"
#include "src/Systems/Advantisement/MarqueeLamp.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"

namespace {

/// The marquee board, the lobby's daily lottery. A draw costs an advert, except the day's first; the lamp
/// runs to the cell that the server has drawn.
class AdRewardsDialogs : public AdBaseCreatorNode {
public:
    AdRewardsDialogs()
        : AdBaseCreatorNode("advantisement/ad_rewards/ui/main", AdvantisementConfig::dialogType::marquee,
                            "process_node", -610)
    {
        for (int cell = 1; cell <= MarqueeLamp::kCells; ++cell) updateMarqueeReward(cell);
        auto& countdown = root().need("countdown_node").add(std::make_shared<CommonCountDownNode>());
        countdown.updateWithTime(secondsToNewDay);
        countdown.updateBg(frame("time_bg.png"));
        // What a lost reply has counted comes with the refreshed blocks.
        for (const char* event :
             {EVENTNAMES::ADVERTISE::ON_COLLECT_AD_REWARD, EVENTNAMES::USER::BLOCKS_REFRESHED})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { updateDraws(); }, *this);
        for (Button* button : {&draw_, &tip_}) button->mark("sound", "common_press_button_open");
        becomeIdle();
        // An opened board is recorded as an offer only while a draw is left.
        if (ctl.getMarqueeCount() > 0) ctl.recordOfferShown(dialogType());
    }

private:
    static std::string frame(const char* file)
    {
        return std::string("#advantisement/ad_rewards/textures/main/") + file;
    }
    static double secondsToNewDay()
    {
        return std::max(0.0, ServerClock::getTsLeftTime(User::getInstance().getNextDayTs()));
    }
    static void showResetBanner()
    {
        Banner::show("More chances in " + ServerClock::formatTime(secondsToNewDay()) + "!");
    }

    Node& cellNode(int cell) const { return board_.need("reward_node.reward_" + std::to_string(cell)); }

    /// A cell for which the server names no prize stays empty.
    void updateMarqueeReward(int cell, double multiplier = 1)
    {
        // The prize is described anew from the controller's data, so multipliers do not pile up:
        // 1000 with 2 shows 2000, and a later call without a multiplier shows 1000 again.
        Rewards prize = Rewards::described(ctl.getAdsData()["marquee_prize"][cell]);
        if (prize.empty()) return;
        prize.front().amount *= multiplier;
        cellNode(cell).removeAllChildren();
        cellNode(cell).add(std::make_shared<RewardCell>(
            prize.front(),
            RewardCell::Style{.size = 156, .outline_color = {39, 0, 92}, .common_item_btn = true}));
    }

    void updateDraws()
    {
        int left = ctl.getMarqueeCount();
        board_.need<Label>("spin_time_lbl").setText(format("%d/%d", left, ctl.getMarqueeMaxCount()));
        board_.need<Sprite>("daily_spins_left").setPicture(frame(left <= 1 ? "tip_0.png" : "tip_1.png"));

        // At most one of the three holds. Idle with 2 draws left is ready, idle with 0 is spent;
        // during a draw only isBusy is true, which also locks the close button.
        bool isBusy = isCollecting(), isReady = !isBusy && left > 0, isSpent = !isBusy && left == 0;
        draw_.need<Sprite>("press").setPicture(frame(isBusy    ? "press.png"
                                                     : isReady ? "allow.png"
                                                               : "ban.png"));
        draw_.need("free").setVisible(isReady && ctl.checkisFirstMarquee());
        draw_.need("idle").setVisible(isReady && !ctl.checkisFirstMarquee());
        draw_.need("spent").setVisible(isSpent);
        draw_.setTouchable(isReady);
        tip_.setVisible(isSpent);
        close_.setEnabled(!isBusy);
    }

    void becomeIdle()
    {
        // The flag must fall before updateDraws() reads it, or the buttons would stay locked.
        setCollecting(false);
        lamp_.latticeLotteryIdle();
        updateDraws();
    }

    void drawPrize()
    {
        if (!ctl.checkisFirstMarquee()) return watchAd();
        // A free draw plays no advert, so the request is recorded here and the flow goes on as if
        // one had been watched.
        ctl.recordWatchRequest(dialogType());
        haveLookedAd();
    }

    void haveLookedAd() override
    {
        setCollecting(true);
        updateDraws();
        requestReward();
    }

    void onRewardFailed(bool) override { becomeIdle(); }

    void onGetRewardData() override
    {
        int64_t cell = reward.prize.reply()["marquee_res"].integer();
        // For a number outside the board, such as 0, the lamp does not run and the prize flies
        // from the draw button. cellNode() would look for a node that is not there.
        if (cell < 1 || cell > MarqueeLamp::kCells) return collectSingleReward(draw_, {});
        Jukebox::playMusic("mar", {.resPath = "advantisement/ad_common/sounds/"});
        lamp_.latticeLotteryRun(static_cast<int>(cell),
                                [this, cell] { receiveReward(static_cast<int>(cell)); });
    }

    void receiveReward(int cell)
    {
        SpineTools::addSpineAnimation(board_.need("win_node"),
                                      {.file = "advantisement/ad_rewards/spines/main/zhongjiang_jili",
                                       .pos = cellNode(cell).position()});
        auto collect = [this, cell] { collectSingleReward(cellNode(cell), cell); };
        after(0.5, [this, cell, collect] {
            // The reply's amounts are doubled already. The boost only changes what the cell shows,
            // before the prize flies.
            if (!reward.isDoubled()) return collect();
            playDoubleAdBoost(
                cellNode(cell), DOUBLE_AD_REWARD_SPINE, [this, cell] { updateMarqueeReward(cell, 2); },
                collect);
        });
    }

    void collectSingleReward(Node& source, std::optional<int> cell)
    {
        auto landed = [this, cell] {
            // The cell goes back to its single amount for the next draw. The board is unlocked
            // only when updateAcc() calls back.
            if (cell) updateMarqueeReward(*cell);
            updateAcc([this] { becomeIdle(); });
        };
        reward.prize.flyFrom(
            source, landed,
            {.chain = {.from = "", .flyNode = Handle<Node>(root().need("fly_node"))}, .pause = 1});
    }

    // The order of these members matters: they are built as declared, and the lamp takes its node
    // from `board_`.
    Node& board_ = root().need("board_node");
    MarqueeLamp lamp_{board_.need("choose_node")};
    Button& draw_ = onClick("root.board_node.btn_node.ad_btn", [this] { drawPrize(); });
    Button& tip_ = onClick("root.board_node.btn_node.tip_btn", showResetBanner);
    Button& close_ = onClick("root.btn_close", [this] { hide(); });
};

const Popup<AdRewardsDialogs> adMarqueePopup("ad_marquee", {"ad_rewards", "ad_common", "double_ad_rewards"});

} // namespace
