/*
 * Provides two pages behind one popup name: the cake with its climbers, and the leaderboard.
 * makeCakeDialog picks between them when the popup is opened. The cake page takes its data from
 * the controller and redraws its room and gifts on events, while a repeated request keeps the room
 * up to date. Each redraw of the room compares the stored focus with the current one, plays the
 * climb between them and then stores the current one. The leaderboard adds a gift button or an
 * entry hint below its frame, and hides itself when the event ends.
 */
#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Gauge.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_CakeRoomHistory.h"
#include "src/Systems/Activity/Activities/CakeClimb/CakeHeads.h"
#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/LongCoinReward.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

namespace Config = Act_5007804_ActivityConfig;

/// The day's cake with everybody who climbs it, its rewards, and the gifts of the player's bubbles.
class CakePage : public ActivityScreen {
public:
    // The members are set up in the order of their declaration: heads_ is added below page_, so
    // page_ has to be declared before it.
    explicit CakePage(const Value& data)
        : ActivityScreen(Config::resName, "activities/act_5007804/ui/Act_5007804_CakePage", data),
          cake_(Act_5007804_ActivityController::getInstance()), page_(root().need("page")),
          heads_(page_.need("heads").add(std::make_shared<CakeHeads>())), day_(cake_.getActDay())
    {
        useCommonResolution = false;
        onClick("root.page.btn_close", [this] { close(); });
        onClick("root.page.btn_rules", [this] { cake_.openRuleDialog(); });
        onClick("root.page.progress.btn_ranking", [this] { cake_.openRankDialog(); });
        UICommonButton::create(page_.need("gifts.collect_node"),
                               {"COLLECT", [this] { cake_.openBubbleCollectDialog(); }, 3});
        CountDownLabel::start(page_.need<Label>("time.label"),
                              [this] { return cake_.getTodayRemainSeconds(); }, {},
                              {.before = "Daily Reset in "});
        page_.need<Label>("day.label").setText(format("DAY %d OF %d", day_, CakeClimbRules::kDays));
        page_.need<Sprite>("cake").setPicture(
            format("activities/act_5007804/nopack/cake_%d.png", cake_.getCakeLevel()));
        fillRewards();
        listen();
    }

protected:
    // The history is read and the climb played here and not in the constructor, so a climb begins
    // only when the page is being shown.
    void onShowStart() override
    {
        onScreenResize();
        showRoom();
        showGifts();
        // The delay comes first, so the first request goes out one interval after the page
        // appears. The loop runs on this node.
        run(forever(
            sequence(delay(Config::roomPollInterval), call([this] { cake_.requestJumpTheCakeRoom(); }))));
    }
    void showAfterFunc() override { cake_.tryShowFirstEnterGuide(); }
    void onScreenResize() override
    {
        constexpr float kPageHeight = 1270;
        Node& background = root().need("background");
        // The background takes the largest factor, so it covers the screen in both directions and
        // is never shrunk below its own size.
        background.setScale(
            std::max({1.f, Screen::height() / background.height(), Screen::width() / background.width()}));
        // Shrinks the page on low screens and never enlarges it: a height of 1016 gives 0.8, and
        // anything from 1270 up gives 1.
        page_.setScale(std::min(1.f, Screen::height() / kPageHeight));
    }

private:
    void listen()
    {
        // Registers each handler with this page as its object and drops the event's value, since
        // the handlers read their data from the controller.
        auto on = [this](const char* event, std::function<void()> handler) {
            EventCenter::registerObjectEvent(
                event, [handler](const Value&) { handler(); }, *this);
        };
        on(EVENTNAMES::C_ACT_5007804::REFRESH_CAKE_PAGE, [this] { showRoom(); });
        on(EVENTNAMES::C_ACT_5007804::REFRESH_DAILY_GIFT, [this] { showGifts(); });
        // The next visit begins with the settlement of the day that is over.
        on(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this] {
            // Data updates within the same day leave the page open; day_ is the day for which it
            // was built.
            if (cake_.getActDay() != day_) close();
        });
    }

    void fillRewards()
    {
        Value state = cake_.getActData();
        // The widest stage sets the number of columns for all stages, so their rewards line up.
        // With prizes of 2, 3 and 3 kinds, each row is laid out in 3 columns.
        size_t columns = 0;
        for (const Value& prize : state["stage_prize"].list())
            columns = std::max(columns, Config::normalizeActFlatPrize(prize).size());
        for (int stage = 1; stage <= CakeClimbRules::kStages; ++stage) {
            CommonRewardLayout::fill(stageRow(stage).need("rewards"),
                                     Config::normalizeActFlatPrize(state["stage_prize"][stage]),
                                     {.cell = {.size = 76, .num_scale = 1.1f},
                                      .spacing = -18,
                                      .columns = columns,
                                      .maxWidth = 170});
            auto& tick = stageRow(stage).add(std::make_shared<Sprite>("game_boards/nopack/tick.png"));
            // showProgress finds the tick by this name, so fillRewards has to run before the first
            // showRoom.
            tick.setName("tick");
            BoardKit::fitInto(tick, 42).setPosition(-100, 32);
        }
        for (int place = 1; place <= 3; ++place)
            fillPodiumRow(page_.need("podium_rewards.podium_" + std::to_string(place) + ".rewards"),
                          Config::normalizeActFlatPrize(state["stage_rank_prize"][place]));
        // This gift lies inside gifts.empty, so it is seen only while there are no bubble gifts to
        // collect.
        CommonRewardLayout::fill(page_.need("gifts.empty.daily_gift"),
                                 Config::normalizeActFlatPrize(state["daily_gift"]),
                                 {.cell = {.size = 104}, .spacing = 2, .perLine = 5, .maxWidth = 210});
    }

    Node& stageRow(int stage) const { return page_.need("stage_rewards.stage_" + std::to_string(stage)); }

    /// In one low line: the coins, then the other rewards with their counts beside them.
    static void fillPodiumRow(Node& holder, const Rewards& prize)
    {
        constexpr float kIcon = 40, kCount = 44;
        // x is the left edge of the next entry. Coins 100 wide move it to 106; the first icon is
        // then centred at 126, its count at 168, and the next entry starts at 190.
        float x = 0;
        if (double sum = prize.amountOf(RewardKind::Coins)) {
            auto& coins = holder.add(std::make_shared<LongCoinReward>(
                LongCoinReward::Options{.coins = sum, .maxLabelHeight = 32, .maxWidth = 150}));
            coins.setPosition(coins.width() / 2, 0);
            x = coins.width() + 6;
        }
        for (const Reward& reward : prize) {
            if (reward.kind == RewardKind::Coins) continue;
            auto& icon = holder.add(std::make_shared<Sprite>(reward.picture()));
            // Scaled by the longer side, so the picture keeps its shape within 40 by 40: one of 80
            // by 50 becomes 40 by 25.
            icon.setScale(kIcon / std::max(icon.width(), icon.height()));
            icon.setPosition(x + kIcon / 2, 0);
            auto& count = holder.add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 24));
            count.setText(reward.amountText());
            count.setColor(Color::hex(0xFFE08A));
            count.setOutline(Color::hex(0x3A0E3A), 3);
            count.setPosition(x + kIcon + kCount / 2, 0);
            x += kIcon + kCount;
        }
    }

    /// A climb since the last visit is played from where that left the player.
    void showRoom()
    {
        // `before` is null when there is no usable record. The room is then shown at the current
        // focus and the bar has no way to go.
        Value focus = cake_.getCakeRoomFocus(),
              before = Act_5007804_CakeRoomHistory::loadCakeRoomHistory(focus);
        heads_.showRoom(cake_.getCakeRoomLeaderBoard(), before ? before : focus);
        showProgress(before ? before["total_token1"].number() : focus["total_token1"].number(),
                     focus["total_token1"].number());
        // The room has been laid out at `before` by now, so the climb starts from where the
        // player's head stands. A record equal to the focus comes through here too.
        if (before)
            heads_.climb(before, focus, [this](Vec2 place, bool isPodium) { celebrate(place, isPodium); });
        // Saved last, since saving any earlier would overwrite the starting point before it is
        // read. The next refresh then plays only what has been added since this one.
        Act_5007804_CakeRoomHistory::saveCakeRoomHistory(focus);
    }

    void celebrate(Vec2 place, bool isPodium)
    {
        cake_.playActSound(isPodium ? Config::soundConfig::reachTop : Config::soundConfig::climbUp);
        auto& light = page_.need<Skeleton>("shuaxin");
        // `place` is relative to the heads' node, while the light lies directly in the page, so
        // the position of that node is added.
        light.setPosition(page_.need("heads").position() + place);
        light.setVisible(true);
        light.play("1", false);
    }

    // A target of 0 leaves out the second half. showProgress uses this on the top floor, where
    // nothing is left to reach.
    static std::string countOf(double collected, double target)
    {
        return FONTS::format(collected, true) + (target > 0 ? " / " + FONTS::format(target, true) : "");
    }

    // `before` matters only for the start of the bar; the ticks, captions and counts show `now` at
    // once.
    void showProgress(double before, double now)
    {
        int stage = cake_.deriveClimbStageByToken(now);
        for (int won = 1; won <= CakeClimbRules::kStages; ++won)
            stageRow(won).need("tick").setVisible(won <= stage);
        bool isOnTop = stage == CakeClimbRules::kStages;
        // The stage is the number of floors won and also the index of the next floor's target. On
        // the top floor the index is held at the last target, so the bar still has something to
        // measure by.
        double target = cake_.getStageTokenTarget(std::min(stage, CakeClimbRules::kStages - 1));
        // Both ends of the bar are measured against the current target, even if `before` belongs
        // to a lower floor. With 50 before, 150 now and a target of 200, it fills from 25 to 75. A
        // target of 0 gives an empty bar instead of a division by zero.
        auto share = [target](double count) { return target > 0 ? 100 * count / target : 0; };
        page_.need<Label>("progress.caption")
            .setText(isOnTop ? "TOP FLOOR REACHED!" : format("CREAM: FLOOR %d", stage + 1));
        page_.need<Label>("progress.count").setText(countOf(now, isOnTop ? 0 : target));
        auto& bar = page_.need<Gauge>("progress.bar");
        bar.setPercentage(share(before));
        bar.progressTo(Config::cakeRoomTransitionConfig::progressFillDuration, share(now));

        double candles = cake_.getRankTokenCnt(), needed = cake_.getRankTokenTarget();
        page_.need<Label>("level.caption").setText(format("CAKE LEVEL %d", cake_.getCakeLevel()));
        page_.need<Label>("level.count").setText(countOf(candles, needed));
        // Guarded in the same way: without a target for the level, the bar stays empty.
        page_.need<Gauge>("level.bar").setPercentage(needed > 0 ? 100 * candles / needed : 0);
    }

    void showGifts()
    {
        constexpr size_t kMostShown = 4;
        Rewards gifts = cake_.getBubbleCollectDisplayPrizeList();
        page_.need("gifts.empty").setVisible(gifts.empty());
        page_.need("gifts.collect_node").setVisible(!gifts.empty());
        // Only the first four gifts are previewed here. The dialog behind the collect button reads
        // the full list again.
        if (gifts.size() > kMostShown) gifts.resize(kMostShown);
        CommonRewardLayout::fill(page_.need("gifts.rewards"), gifts,
                                 {.cell = {.size = 104}, .spacing = 2, .maxWidth = 420});
    }

    Act_5007804_ActivityController& cake_;
    Node& page_;
    CakeHeads& heads_;
    // Fixed at construction, so that a data update can tell whether the event has moved on to
    // another day.
    const int day_;
};

/// The event's leaderboard, and how to get onto it.
class CakeRankPage : public BaseRankDialog {
public:
    explicit CakeRankPage(const Value& data)
        : BaseRankDialog(Config::resName, Act_5007804_ActivityController::getInstance().getActData(),
                         {{"score_picture", Reward{RewardKind::Token, 1, "token1"}.picture()},
                          {"isOperateUser", data["isOperateUser"]}})
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        EventCenter::registerObjectEvent(
            EVENTNAMES::C_ACT_5007804::DEBUG_RANK_OPERATOR,
            [this, &cake](const Value& season) {
                // The page is not refilled for another season: it hides and a new one is opened.
                // An empty value leads back to the ordinary ranking.
                hide();
                cake.openRankDialog(
                    {{"isOperateUser", !season.empty()}, {"season_num", season["season_num"]}});
            },
            *this);
        // Checked once a second. The server clock is divided by 1000 to compare it with the
        // event's end, which is in seconds.
        run(forever(sequence(delay(1), call([this, &cake] {
                                 if (cake.getActEndTs() <= ServerClock::getNewServerTime() / 1000) hide();
                             }))));
        // With this flag set, the page is the plain leaderboard: gifts_ and hint_ remain empty
        // nodes, and gift events are not listened to.
        if (data["isOperateUser"].boolean()) return;
        addGiftButton();
        addEntryHint();
        showGifts();
        EventCenter::registerObjectEvent(
            EVENTNAMES::C_ACT_5007804::REFRESH_DAILY_GIFT, [this](const Value&) { showGifts(); }, *this);
    }

private:
    static constexpr float kBelowFrame = -672;

    /// For players without a cake page.
    void addGiftButton()
    {
        gifts_.setName("gifts");
        gifts_.setPosition(0, kBelowFrame);
        UICommonButton::create(
            gifts_, {"COLLECT GIFTS",
                     [] { Act_5007804_ActivityController::getInstance().openBubbleCollectDialog(); }});
    }

    // Tells a player without a place what is still needed: cream if already in the ranking,
    // otherwise the cake level that opens it.
    void addEntryHint()
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        // For a placed player the hint stays an empty node, so showGifts can switch its visibility
        // without anything appearing.
        if (cake.getRankInfo().at("focus.placing").number() > 0) return;
        hint_.setName("entry_hint");
        hint_.setPosition(0, kBelowFrame + 18);
        hint_.add(std::make_shared<NineSlice>("game_boards/nopack/plate.png")).setSize({520, 56});
        BoardKit::addText(hint_,
                          cake.isPlayerInRank()
                              ? format("Collect %.0f cream to enter!", CakeClimbRules::kRankEntry)
                              : format("Reach cake level %d to enter!", CakeClimbRules::kRankLevel),
                          30, 480)
            .setColor(Color::hex(0xFFE08A));
    }

    // The button and the hint share the space below the frame, so exactly one of the two nodes is
    // visible. Players outside the ranking get no button here even if they have gifts, as their
    // cake page offers it.
    void showGifts()
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        bool hasGifts = cake.isPlayerInRank() && !cake.getBubblePrizeList().empty();
        gifts_.setVisible(hasGifts);
        hint_.setVisible(!hasGifts);
    }

    // Created with the members, before the constructor's body runs, so showGifts finds both nodes
    // whether or not they were filled.
    Node& gifts_ = root().add(std::make_shared<Node>(), 30);
    Node& hint_ = root().add(std::make_shared<Node>(), 30);
};

// A player in the ranking gets the leaderboard whatever was asked for. Others get it only by
// asking for "rank", and the cake page otherwise.
std::shared_ptr<CreatorNode> makeCakeDialog(const Value& data)
{
    bool isRanking =
        data["main_page_type"] == "rank" || Act_5007804_ActivityController::getInstance().isPlayerInRank();
    if (isRanking) return std::make_shared<CakeRankPage>(data);
    return std::make_shared<CakePage>(data);
}

// The template names CakePage, but makeCakeDialog builds the node, so this one popup name can open
// either page.
const Popup<CakePage> cakePromo(Config::popupNameEnum::PROMO_DIALOG,
                                {"act_5007804", "game_boards", "pass_common"}, makeCakeDialog);

} // namespace
