/*
 * Turns spin replies into bubbles, keeps the sidebar's cream count behind the server's until each
 * bubble breaks, and claims the bubbles that the server has stored. onBatchSpin parses a reply,
 * queues its cream in pendingToken1_ and hands the bubble to the theme's bubble manager.
 * applySpinBubbleBreakData later takes that amount off the queue, and getSidebarDisplayTokenCnt
 * subtracts whatever is still queued. Leaving the theme, a new day and reset empty the queue.
 * Stored gifts take a separate path, from the state's bubble_prize through merging to the claim
 * and its dialogs.
 */
#include "src/Systems/Activity/Activities/CakeClimb/CakeBubbles.h"

#include "engine/core/Random.h"
#include "engine/scene/Screen.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/HeaderFooter.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_BubbleManager.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace Config = Act_5007804_ActivityConfig;
namespace Fly = Act_5007804_ActivityConfig::bubbleFlyConfig;
using EVENTNAMES::C_ACT_5007804::REFRESH_DAILY_GIFT;
using EVENTNAMES::C_ACT_5007804::REFRESH_SIDEBAR_RED;
using EVENTNAMES::C_ACT_5007804::REFRESH_THEME_BOARD;

namespace {

// The id under frame_id, or under frame where that gives no number. Callers take a result of 0 as
// no frame.
int64_t frameOf(const Value& prize)
{
    return Value(prize["frame_id"].toNumber(prize["frame"].toNumber())).countUpTo(INT32_MAX);
}

/// What a spin has earned by itself, or a whole bubble that the server keeps.
CakeBubbles::Bubble bubbleOf(const Value& payload)
{
    // The first form is what the spin itself earned. Its cream also goes into reward_list, because
    // empty() looks only at the list and the frame: without that, a bubble of cream alone would be
    // dropped.
    CakeBubbles::Bubble bubble;
    bubble.delta_token1 = std::max(0.0, payload["delta_token1"].number());
    if (bubble.delta_token1 > 0) bubble.reward_list.add({{"token1", bubble.delta_token1}});
    // A prize with a frame sets only frame_id, and the last such prize wins. The others are copied
    // deeply, so that the bubble shares no tables with the reply.
    for (const Value& prize : payload["new_bubble_prize"].list())
        if (frameOf(prize) > 0)
            bubble.frame_id = frameOf(prize);
        else if (prize.isTable())
            bubble.reward_list.add(prize.deepCopy());
    if (!bubble.empty()) return bubble;

    // The second form is a whole bubble, which may sit alone or first in a list; lists count from
    // 1. The first candidate with a bubble_id or a reward_list is taken, and later ones are not
    // looked at even if it turns out empty. Its reward_list is used as it comes, with no cream
    // added.
    Value one = payload["new_bubble"];
    for (const Value& other :
         {one[1], one, payload, payload["delta_bubble"], payload["delta_bubble_list"][1]}) {
        if (!other.has("bubble_id") && !other["reward_list"].isTable()) continue;
        for (const Value& prize : other["reward_list"].list()) bubble.reward_list.add(prize.deepCopy());
        bubble.delta_token1 = other["delta_token1"].number();
        bubble.frame_id = frameOf(other["frame_reward"]);
        bubble.bubble_id = other["bubble_id"].toText();
        return bubble;
    }
    return bubble;
}

} // namespace

CakeBubbles::CakeBubbles(ActivityBaseConfig config) : CakeProgress(std::move(config))
{
    on("batch_spin", &CakeBubbles::onBatchSpin);
    onEvent(EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP_MID,
            [this](const Value& spawnConfig) { judgeActSpecialTopMid(spawnConfig); });
    // Once the player is out of the theme, the icon returns to the full count, even if some bubble
    // has not broken yet.
    for (const char* event : {EVENTNAMES::THEME::EXIT_THEME, EVENTNAMES::HEADER::ON_ENTER_LOBBY})
        onEvent(event, [this](const Value&) { clearPendingSidebarToken1Queue(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [](const Value&) {
        EventCenter::pushEvent(REFRESH_DAILY_GIFT);
        EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
    });
    onEvent(EVENTNAMES::SYSTEM::CROSS_DAY, [this](const Value&) { onCrossDay(); });
}

bool CakeBubbles::isShownInTheme() const
{
    return CurrentScene::inTheme() && SpinActivity::takesPart(getActivityName());
}

void CakeBubbles::clearCustomCacheData()
{
    // Takes back the time until which onBubbleRewardCollected holds its tip.
    libMM::setIntegerForKey(Config::cacheKey::sideTip, 0);
}

// --- Spins ---

CakeBubbles::Bubble CakeBubbles::parseBatchSpinBubble(const Value& reply)
{
    const std::string id = std::to_string(CakeClimbRules::kId);
    Value updated =
        reply["activity_data_updated"].isTable() ? reply["activity_data_updated"] : reply["activity_data"];
    // The spin's own result comes before the updated activity data, and there the entry under the
    // activity's id before the data as a whole. The first payload that yields a bubble ends the
    // search, so one reply never gives two.
    for (const Value& payload : {reply[id + "_res"], updated[id], updated})
        if (Bubble bubble = bubbleOf(payload); !bubble.empty()) return bubble;
    return {};
}

void CakeBubbles::onBatchSpin(const Value& reply)
{
    if (!isShownInTheme()) return;
    Bubble bubble = parseBatchSpinBubble(reply);
    if (bubble.empty()) return;
    // Queued before the sidebar is told to refresh, or the icon would count the cream too early.
    // With 120 tokens in the state and 20 of them in this bubble, it shows 100 until the bubble
    // breaks.
    if (bubble.delta_token1 > 0) pendingToken1_.push_back(bubble.delta_token1);
    if (auto* manager = Act_5007804_BubbleManager::getThemeInstance()) manager->addBubble(bubble);
    EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
    EventCenter::pushEvent(REFRESH_THEME_BOARD);
}

void CakeBubbles::applySpinBubbleBreakData(const Bubble& bubble)
{
    // Off the queue first, so that the refresh below already counts this cream. The amount may be
    // missing if the queue was emptied during the flight; that does no harm, and the result is not
    // needed.
    consumePendingSidebarToken1(bubble.delta_token1);
    EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
    EventCenter::pushEvent(REFRESH_DAILY_GIFT);
    onBubbleRewardCollected(bubble);
}

// --- The flight ---

CakeBubbles::FlyStyle CakeBubbles::pickBubbleFlyStyle()
{
    // The first two styles start beside the middle. The other four start in it and pair each bend
    // with each end. The draw takes its range from the table, so a new row joins by itself.
    constexpr FlyStyle kStyles[] = {
        {-Fly::startOffsetX, 1, -Fly::endOffsetX},
        {Fly::startOffsetX, -1, Fly::endOffsetX},
        {0, -1, -Fly::endOffsetX},
        {0, -1, Fly::endOffsetX},
        {0, 1, -Fly::endOffsetX},
        {0, 1, Fly::endOffsetX},
    };
    return kStyles[Random::shared().whole(0, std::ssize(kStyles) - 1)];
}

float CakeBubbles::getFrameBubbleSideOffsetX(const FlyStyle& style)
{
    // A start beside the middle puts the frame towards the other side; a start in the middle puts
    // it against the bend. So {0, -1, ...} gives a positive offset. copysign uses only the size of
    // the configured offset, not its sign.
    float side = style.startOffsetX != 0 ? -style.startOffsetX : -style.bendSign;
    return std::copysign(Fly::frameSideOffsetX, side);
}

Vec2 CakeBubbles::getBubbleFlyWorldStartPos(float startOffsetX)
{
    return {Screen::width() / 2 + startOffsetX, Fly::startOffsetY};
}

/// Below the node that hangs under the header, and below the counters that stand above the reels.
Vec2 CakeBubbles::getBubbleFlyWorldEndPos(float endOffsetX)
{
    constexpr float kOverReels = 0.36f; // of the way from the footer to the header
    // Without layout data from the theme, the free band runs from the bottom of the screen to
    // three quarters of its height. On a screen 1000 high that is 0 to 750, and the limit over the
    // reels is 0.36 * 750 = 270. The lower of the two limits is the end.
    auto band = Ports::HeaderFooter::getThemeAdaptInfo().value_or(
        Ports::HeaderFooter::FreeBand{0, Screen::height() * 0.75f});
    return {Screen::width() / 2 + endOffsetX, std::min(band.top - Fly::endBelowSuspension + Fly::endOffsetY,
                                                       band.bottom + kOverReels * (band.top - band.bottom))};
}

Node* CakeBubbles::getBubbleFlyLayerParent()
{
    return CurrentScene::inTheme() ? Stage::shared().scene()->find("footer_header_top") : nullptr;
}

// --- Gifts ---

Value CakeBubbles::mergeBubblePrize(const Value& prize)
{
    // Takes one prize table or a list of them. Numbers under the same name are added up and lists
    // are joined: {coins 100, ach_token 2} and {coins 50, achievementToken 1} become {coins 150,
    // achievementToken 3}. Frames are gathered apart, since adding ids would name a different
    // frame.
    Value sum = Value::table();
    Value fragments = prize[1].isTable() ? prize : Value::list({prize});
    for (int64_t id : extractFrameIdsFromBubblePrize(prize)) {
        if (!sum["frame_list"]) sum.set("frame_list", Value::table());
        sum["frame_list"].add(id);
    }
    for (const Value& fragment : fragments.list())
        for (const auto& [key, value] : fragment.fields()) {
            if (key == "frame" || key == "frame_id" || key == "frame_list") continue; // ids, not counts
            // Both spellings have to end under one name, or the tokens would show as two gifts.
            Value name = key == "ach_token" ? Value("achievementToken") : key;
            if (value.isNumber()) {
                sum.set(name, sum[name].number() + value.number());
                continue;
            }
            if (!sum[name]) sum.set(name, Value::table());
            for (const Value& item : value.list()) sum[name].add(item.deepCopy());
        }
    return sum;
}

Rewards CakeBubbles::getBubbleCollectDisplayPrizeList() const
{
    return Config::normalizeActFlatPrize(mergeBubblePrize(getBubblePrizeList()));
}

std::vector<int64_t> CakeBubbles::extractFrameIdsFromBubblePrize(const Value& prize)
{
    std::vector<int64_t> ids;
    // Keeps the order in which ids first appear and leaves out 0 and repeats. A frame_list of 3
    // and 5 beside a frame_id of 5 gives {3, 5}.
    auto add = [&ids](int64_t id) {
        if (id > 0 && std::ranges::count(ids, id) == 0) ids.push_back(id);
    };
    Value fragments = prize[1].isTable() ? prize : Value::list({prize});
    for (const Value& fragment : fragments.list()) {
        for (const Value& id : fragment["frame_list"].list()) add(id.integer());
        add(frameOf(fragment));
    }
    return ids;
}

void CakeBubbles::requestCollectBubblePrize(const std::vector<std::string>& bubbleIds, Once<Prize> callback)
{
    Value request = {{"id", getActId()}};
    for (const std::string& id : bubbleIds) {
        // The list is created only for a first id, so a claim of everything carries no
        // bubble_id_list at all.
        if (!request["bubble_id_list"]) request.set("bubble_id_list", Value::table());
        request["bubble_id_list"].add(id);
    }
    // The refreshes go out before the caller continues. If the claim fails, neither is pushed and
    // the callback is dropped instead of called.
    auto answered = [callback](const Prize& prize) {
        EventCenter::pushEvent(REFRESH_DAILY_GIFT);
        EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
        callback(prize);
    };
    collect_.send(request, {answered, [callback] { callback.drop(); }});
}

/// The reply's state may still list what was paid, or be missing.
void CakeBubbles::onReceiveCollectedBubbles() const
{
    if (!isEmptyData()) state().set("bubble_prize", Value::table());
}

void CakeBubbles::openBubbleCollectDialog(const Value& data, Once<Value> callback) const
{
    PopupController::getInstance().popupDialogDirectly(Config::popupNameEnum::BUBBLE_COLLECT_DIALOG, data,
                                                       std::move(callback));
}

/// At once, since a queued popup would wait for the dialog that is still open.
void CakeBubbles::showCollectFrameDialog(int64_t frameId, const Once<>& callback)
{
    // Without a frame the callback still runs, so a chain of dialogs does not stop here.
    if (frameId <= 0) return callback();
    // Used for the dialog's answer and for its being dropped: either way the caller goes on.
    auto closed = [callback] { callback(); };
    PopupController::getInstance().popupDialogDirectly("collect_frame", {{"frame_id", frameId}},
                                                       {[closed](const Value&) { closed(); }, closed});
}

void CakeBubbles::showPendingFrameDialogs(std::vector<int64_t> frameIds, const Once<>& callback)
{
    // Each dialog's callback holds the ids that are left. With {3, 5}, closing 3 calls this again
    // with {5}, and closing 5 calls it with an empty list, which ends in the callback.
    if (frameIds.empty()) return callback();
    int64_t first = frameIds.front();
    frameIds.erase(frameIds.begin());
    showCollectFrameDialog(first, [frameIds, callback] { showPendingFrameDialogs(frameIds, callback); });
}

// --- The sidebar ---

double CakeBubbles::getSidebarDisplayTokenCnt() const
{
    double inFlight = 0;
    for (double delta : pendingToken1_) inFlight += delta;
    // The state can hold less than the queue, for example after it was replaced, and the icon must
    // not fall below 0. Otherwise 120 tokens with 20 and 15 in flight show as 85.
    return std::max(0.0, getActTokenCnt() - inFlight);
}

int64_t CakeBubbles::getSidebarPlayerRank() const
{
    return isPlayerInRank() ? state().at("rank_info.focus.placing").integer() : 0;
}

bool CakeBubbles::consumePendingSidebarToken1(double delta)
{
    // The amount identifies the bubble, so bubbles may break in any order. Of two with 20 each,
    // only one entry goes. Comparing doubles exactly works because the amount is copied from the
    // bubble and never calculated anew.
    auto found = std::ranges::find(pendingToken1_, delta);
    if (found == pendingToken1_.end()) return false;
    pendingToken1_.erase(found);
    return true;
}

void CakeBubbles::clearPendingSidebarToken1Queue()
{
    if (pendingToken1_.empty()) return;
    pendingToken1_.clear();
    EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
}

/// A tip in the sidebar, after the day's first bubble with cream.
bool CakeBubbles::onBubbleRewardCollected(const Bubble& bubble) const
{
    constexpr double kDay = 86'400;
    // The server clock counts in milliseconds, the stored time in seconds.
    double now = ServerClock::getNewServerTime() / 1000;
    if (bubble.delta_token1 <= 0 || now <= libMM::getTimeForKey(Config::cacheKey::sideTip, libMM::kDay))
        return false;
    // The tip is held until the next day begins. If that time is already past, a full day from now
    // is used: with now at 999,000 and next at 998,000, the stored time is 1,085,400.
    double next = User::getInstance().getNextDayTs();
    libMM::setIntegerForKey(Config::cacheKey::sideTip, std::floor(next > now ? next : now + kDay));
    ActivitySidebarController::getInstance().addTips(getActivityName(), Value::table());
    return true;
}

void CakeBubbles::forceCollectFloatingBubblesOnSidebarEnter()
{
    if (auto* manager = Act_5007804_BubbleManager::getThemeInstance())
        manager->forceCollectAllFloatingGroups();
}

void CakeBubbles::onCrossDay()
{
    if (auto* manager = Act_5007804_BubbleManager::getThemeInstance())
        manager->clearFloatingBubblesOnCrossDay();
    // Emptied directly, because clearPendingSidebarToken1Queue pushes nothing when the queue is
    // empty, while the new day needs a refresh in any case. It comes before the events, so the
    // icon no longer subtracts yesterday's cream.
    pendingToken1_.clear();
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    EventCenter::pushEvent(REFRESH_SIDEBAR_RED);
    if (isShownInTheme()) EventCenter::pushEvent(REFRESH_THEME_BOARD);
}

void CakeBubbles::judgeActSpecialTopMid(const Value& spawnConfig) const
{
    if (!isShownInTheme() || !spawnConfig["spawnSpecialTopMidFunc"].isFunction()) return;
    // The name must match the entry that the bet board registers. If no row is created, the
    // board's function is not called.
    auto row = ClassRegistry::create<Node>("act_5007804/Act_5007804_ThemeBetBoard");
    if (row) spawnConfig["spawnSpecialTopMidFunc"](Value(row));
}
