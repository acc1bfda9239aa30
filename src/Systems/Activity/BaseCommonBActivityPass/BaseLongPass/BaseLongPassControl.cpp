/*
 * Works out what the tokens of a long pass can buy, sends the collects, converts spare tokens
 * after the last level and follows the player's placing. The state is read anew from the activity
 * at each use, while the ranking and its trend are kept here, and the last placing and the run's
 * end time under stored keys. A reply to a collect is first announced to the screens, then the
 * ranking is asked for again, and only then does the caller get its answer. What can be bought
 * rests on getContinuousCollectFreeLevelRange(), which the count, price and reward methods share.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassSideTip.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/UI/Popup/PopupController.h"

BaseLongPassControl::BaseLongPassControl(std::string act_name, Claim& collect)
    : PassTokens(std::move(act_name)), collect_(collect)
{
    on("login", [this](const Value&) { sendGetPassRanking(); });
    addListenEvent();
}

void BaseLongPassControl::addListenEvent()
{
    using namespace EVENTNAMES;
    onEvent(HOLIDAY_STORE::SIGN_IN, [this](const Value&) { checkConversePoint(); });
    onEvent(ACTIVITY_B::COLLECT_TOKEN, [this](const Value& data) {
        flyToken(data);
        sendGetPassRanking();
    });
    // An event without an id is meant for every pass, one with an id only for that pass.
    auto isMeant = [this](const Value& data) { return !data.has("id") || data["id"] == getActId(); };
    onEvent(ACTIVITY_B::SEND_REFRESH_RANK, [this, isMeant](const Value& data) {
        if (isMeant(data)) sendGetPassRanking(data["isOperateUser"] == 1);
    });
    onEvent(ACTIVITY_B::REFRESH_RANK, [this, isMeant](const Value& data) {
        // Without a state there is no end time to tell the run by, and updateRankData() needs one.
        if (isMeant(data) && state().isTable()) updateRankData(data);
    });
}

void BaseLongPassControl::reset()
{
    // The stored placing and end time are not touched, so a later ranking can still be compared
    // with them.
    rank_info = {};
    trend_ = 0;
    collect_point = 0;
}

bool BaseLongPassControl::isRunning() const
{
    return ActivityCenterControl::getInstance().canPlay(getActivityName());
}

std::string BaseLongPassControl::formatCount(double count)
{
    // 99,999 is still written in full; the short form starts above it.
    return count > 99'999 ? FONTS::formatByCount4(count, 5, true, true) : format("%.0f", count);
}

Rewards BaseLongPassControl::mergeStampList(const Value& prize)
{
    return Rewards::described(prize.has("stamp_list") ? Value{{"stamp_list", prize["stamp_list"]}} : prize);
}

void BaseLongPassControl::listenEvent(const char* name, const Object& owner,
                                      std::function<void(const Value&)> handler) const
{
    // The activity name in front keeps the events of several passes apart, though they use the
    // same short names.
    EventCenter::registerObjectEvent(getActivityName() + "." + name, std::move(handler), owner);
}

void BaseLongPassControl::updateEvent(const char* name, const Value& data) const
{
    EventCenter::pushEvent(getActivityName() + "." + name, data);
}

// --- State and levels ---

Value BaseLongPassControl::getData() const
{
    // The copy is deep because the loop below changes the prizes in place, and the shared state
    // must keep its cash.
    Value data = state().isTable() ? state().deepCopy() : Value::table();
    for (const char* list : {"rank_prize", "free_prize", "deluxe_prize", "pro_prize"})
        for (const Value& prize : data[list].list())
            if (prize.isTable()) PrizeDataGenerator::getCommonCoins(prize, data).set("cash", {});
    if (hasRankData()) data.set("rank_info", rank_info.deepCopy()); // the state loses it with the next spin
    return data;
}

BaseLongPassControl::LevelRange BaseLongPassControl::getContinuousCollectFreeLevelRange() const
{
    Value prices = state()["level_up_limit"];
    // Level 3 of 10 gives 4. Level 10 of 10 would give 11 and is held at 10.
    int first = static_cast<int>(std::clamp<double>(state()["level"].number() + 1, 0, getTotalLevel()));
    LevelRange range;
    double sum = 0;
    // Ends at a price of 0, which is a level sold for money, or at the end of the list. With level
    // 3, 80 tokens and prices of 30, 40 and 50 from level 4 on, the sums are 30, 70 and 120, so
    // the range is 4 to 5. A sum equal to the tokens still counts.
    for (int level = first; prices[level].number() > 0; ++level) {
        sum += prices[level].number();
        if (sum > getTokens()) break;
        range = {first, level};
    }
    return range;
}

int BaseLongPassControl::getCanCollectNum() const
{
    auto [first, last] = getContinuousCollectFreeLevelRange();
    // The test is needed because an empty range, 0 to 0, would otherwise count as one level.
    return first > 0 ? last - first + 1 : 0;
}

double BaseLongPassControl::getContinuousCollectTotalPrice() const
{
    auto [first, last] = getContinuousCollectFreeLevelRange();
    double sum = 0;
    // Starting from 1 at least, the loop does not run for an empty range, whose last is 0.
    for (int level = std::max(first, 1); level <= last; ++level)
        sum += state()["level_up_limit"][level].number();
    return sum;
}

Value BaseLongPassControl::getCanCollectReward() const
{
    auto [first, last] = getContinuousCollectFreeLevelRange();
    Value rewards = Value::table();
    double points = 0;
    for (int level = std::max(first, 1); level <= last; ++level) {
        // A deep copy, since the points are taken out of it below and the state must keep them.
        Value prize = state()["sale_prize"][level].deepCopy();
        // Points are summed over the levels: 20 and 30 become a single entry of 50 at the end. A
        // level that gives nothing but points thus leaves an empty prize, which is skipped.
        if (double own = prize[pointKey()].number(); own > 0) {
            points += own;
            prize.set(pointKey(), {});
        }
        if (!prize.empty()) rewards.add({{"prize_list", prize}});
    }
    if (points > 0) rewards.add({{"prize_list", {{pointKey(), points}}}});
    return rewards;
}

std::string BaseLongPassControl::runKey(const char* suffix) const
{
    return "c_activity_" + std::to_string(getActId()) + suffix;
}

bool BaseLongPassControl::isFirstEnter() const
{
    return libMM::isOtherRun(runKey("_end_ts"), getEndTs());
}

void BaseLongPassControl::updateSystemEndTs() const
{
    libMM::setIntegerForKey(runKey("_end_ts"), getEndTs());
}

// --- Collecting ---

void BaseLongPassControl::requestCollectHolidaySale(CollectKind p_type, CollectScope c_type,
                                                    std::optional<int> index, Once<Prize> answered)
{
    Value fields{{"id", getActId()}, {"p_type", p_type}, {"c_type", c_type}};
    if (index) fields.set("index", *index);
    // The events go out before the caller is answered, so the listening screens have already
    // reacted when the caller starts to show its prize.
    collect_.send(fields, [this, answered](const Prize& prize) {
        onCollectHolidaySale(prize.reply());
        answered(prize);
    });
}

void BaseLongPassControl::onCollectHolidaySale(const Value& reply)
{
    updateEvent(PriavteEvent::ON_COLLECT_HOLIDAY_SALE, reply);
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::ON_COLLECT_HOLIDAY_SALE);
    sendGetPassRanking();
}

void BaseLongPassControl::checkConversePoint()
{
    // Exactly the price is enough. This test is made again at each retry, so the waiting ends by
    // itself when the pass stops or the tokens have been spent.
    if (!isRunning() || !isUnlockEndlessMode() || getTokens() < getConversePrice()) return;
    if (!collect_.waiting()) return requestConversePoint();
    // Another collect is still awaited and a request now would be dropped, so this looks again in
    // a second.
    TimerCallFunc::addCallFunc([this] { checkConversePoint(); }, 1, *this, "conversion");
}

void BaseLongPassControl::requestConversePoint()
{
    requestCollectHolidaySale(CollectKind::Tokens, CollectScope::All, {}, [this](const Prize& prize) {
        // A refusal raises no event and is not tried again here; the next checkConversePoint() may
        // ask anew.
        if (!prize.isRefused()) updateEvent(PriavteEvent::ON_CONVERSE_POINT, prize.reply());
    });
}

// --- Rank ---

void BaseLongPassControl::sendGetPassRanking(bool isOperateUser) const
{
    if (!isRunning()) return;
    Socket::getInstance().send("get_pass_ranking",
                               {{"id", getActId()}, {"debug_saved", isOperateUser ? Value(1) : Value()}});
}

void BaseLongPassControl::updateRankData(const Value& data)
{
    rank_info = data.deepCopy();
    // The first ranking of a run clears what an earlier run left. Both this test and
    // getOldPlayerRank() below go by the stored end time, so updateSystemEndTs() has to come after
    // them.
    if (isFirstEnter()) {
        trend_ = 0;
        forgetBubbles();
    }
    int64_t before = getOldPlayerRank(), now = data.at("focus.placing").integer(-1);
    // A smaller placing is better: from 12 to 8 gives 1, from 8 to 12 gives -1. If either is -1,
    // for unranked, or both are equal, the trend stays as it was.
    if (before > 0 && now > 0 && before != now) trend_ = now < before ? 1 : -1;
    // Written only after the old placing has been read. An unranked -1 is stored too, so the next
    // placing has nothing to be compared with.
    libMM::setIntegerForKey(oldRankKey(), static_cast<double>(now));
    updateSystemEndTs();
    // Sent last, so that the listeners find the new ranking, trend and placing.
    updateEvent(PriavteEvent::INNER_RANK_REFRESH);
}

/// The calendar runs a pass again under the same id.
int64_t BaseLongPassControl::getOldPlayerRank() const
{
    return isFirstEnter() ? -1 : libMM::getIntegerForKey(oldRankKey(), -1);
}

bool BaseLongPassControl::isTodayEnteredRank() const
{
    return libMM::getTimeForKey(runKey("_rank_ts"), libMM::kDay) > User::getInstance().getLastDayTs();
}

// --- Screens ---

void BaseLongPassControl::openLongPassMainDialog(const Value& data, Once<Value> callback) const
{
    // The main dialog goes by the activity name alone, and the others add a suffix such as
    // "_rules" or "_rank", so each name used here has to match a popup known under it.
    PopupController::getInstance().popupDialogDirectly(getActivityName(), data, std::move(callback));
}

bool BaseLongPassControl::openLongPassCollectAllDialog(const Value& data, Once<Value> callback) const
{
    if (!canOpenCollectAllDialog()) return false;
    PopupController::getInstance().popupDialogDirectly(getActivityName() + "_collect_all", data,
                                                       std::move(callback));
    return true;
}

void BaseLongPassControl::openLongPassRuleDialog() const
{
    PopupController::getInstance().popupDialogDirectly(getActivityName() + "_rules");
}

void BaseLongPassControl::openLongPassRankDialog(const Value& data) const
{
    PopupController::getInstance().popupDialogDirectly(getActivityName() + "_rank", data);
}

std::shared_ptr<Node> BaseLongPassControl::createLobbyAd(const Value& data)
{
    return ActivityPackages::createObject<Node>(getActivityName(), "LobbyAd", data);
}

std::shared_ptr<Node> BaseLongPassControl::createSideTipNode(const Value& data)
{
    return std::make_shared<BaseLongPassSideTip>(getActivityName(), data);
}
