/*
 * Keeps what the server tells about the raffle and decides when its dialogs open. Replies and
 * pushed news enter through the handlers that the constructor registers; they update the state or
 * one of the caches, and then finish a pending request or push an event for the views to read the
 * new values. The result of a spin takes a longer way: onBatchSpin stores it, and onCheckSpin
 * later hands it to the sidebar's icon. The dialogs come back here to send their collect requests.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoCollectDialog.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoMainDialog.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoSideBar.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoThemeBetBoard.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>
#include <cmath>

namespace {

const Feature<LuckyLumoController> luckyLumoFeature;

MiniGameDescriptor describeRaffle()
{
    auto game = MiniGameDescriptor::seasonal(Games::kLuckyLumo, "lucky_lumo", "LUCKY_LUMO");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"mission", "raffle_prize"};
    game.missing.system_mul_1m = 1'000'000;
    game.hasMultiplier = game.spendsTokens = false;
    game.guideForm = MiniGameDescriptor::GuideForm::Slots;
    game.downloadsFirst = true;
    game.tips = "";
    game.popupNameEnum.insert({{"CONFIRM_DIALOG", "lucky_lumo_confirm"},
                               {"COLLECT_ALL_DIALOG", "lucky_lumo_collect_all"},
                               {"COLLECT_GIFT_DIALOG", "lucky_lumo_collect_gift"},
                               {"COLLECT_JP_DIALOG", "lucky_lumo_collect_jp"},
                               {"INBOX_COLLECT_DIALOG", "lucky_lumo_inbox_collect"}});
    game.spines = {{"schedule_dot", {"2_Main/huangdian"}}};
    return game;
}

} // namespace

LuckyLumoController::LuckyLumoController() : LuckyLumoSchedule(describeRaffle())
{
    addDialogs();
    on("batch_spin", &LuckyLumoController::onBatchSpin);
    onGranted("get_lucky_lumo_rank_info", &LuckyLumoController::onGetPassRanking, Refusal::unlessEmpty);
    onGranted("get_lucky_lumo_raffle_records", &LuckyLumoController::onGetRaffleRecords,
              Refusal::unlessEmpty);
    on("lucky_lumo_prize_spc", &LuckyLumoController::onLuckyLumoPrizeSpc);
    on("lucky_lumo_broadcast_spc",
       [this](const Value&) { EventCenter::pushEvent(eventName("RAFFLE_NO_WIN")); });
    onEvent(EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP_MID,
            [this](const Value& request) { judgeThemeBoardTopMid(request); });
    // A draw may have been won while the player was away.
    onEvent(EVENTNAMES::LOBBY::ON_STAGE_READY, [this](const Value& lobby) {
        // The dialog is offered only when the lobby is entered by a login, not at each return to
        // it.
        if (lobby["is_login"].boolean() && canPlay() && isExistRafflePrize())
            openDialogByKey("COLLECT_JP_DIALOG", {}, {}, OpenStyle::Tail);
    });
}

void LuckyLumoController::addDialogs()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<LuckyLumoMainDialog>(*this, data); },
        {{"challenge_token.png", "Spin any slot to earn tickets. Each one takes part in all draws to come."},
         {"hero.png", "There are six draws a day. Gather enough tickets to join in for the grand prize."},
         {"gift.png", "Missions bring prizes, and double the tickets of your next spins."}});
    // Both keys share one factory. Opened with empty data, as the main screen does with
    // COLLECT_ALL_DIALOG, there is no number and the dialog covers all completed missions.
    for (const char* dialog : {"COLLECT_ALL_DIALOG", "COLLECT_GIFT_DIALOG"})
        addDialog(dialog, [this](const Value& data) {
            return LuckyLumoCollectDialog::ofMissions(*this, data["number"]);
        });
    addDialog("COLLECT_JP_DIALOG", [this](const Value&) { return LuckyLumoCollectDialog::ofDraws(*this); });
    addDialog("INBOX_COLLECT_DIALOG", [this](const Value& data) {
        return LuckyLumoCollectDialog::ofMail(*this, data["prize_type"].text());
    });
    addDialog("CONFIRM_DIALOG", [this](const Value&) {
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"WAIT!",
                                            getPicturePath("gift.png"),
                                            "You have prizes to collect. Take them with you?",
                                            {"COLLECT", "collect"},
                                            {"LATER", "later"}});
    });
}

void LuckyLumoController::reset()
{
    LuckyLumoSchedule::reset();
    // These caches lie outside the base class's state and have to be cleared here. The records
    // become an empty table, not null, just as they are at construction.
    spinResult_ = rankInfo_ = {};
    records_ = Value::table();
}

// --- Missions and prizes ---

/// The last ones are locked. A list too short for that ends with the current mission.
LuckyLumoController::Missions LuckyLumoController::getMissions() const
{
    Missions missions;
    Value all = state()["mission"];
    auto count = static_cast<int>(all.length());
    // With nine locked missions, a list of 12 has its current one at 3: numbers 1 and 2 are
    // completed, 4 to 12 locked. A list of 9 is too short, so 9 is the current one and none is
    // locked.
    int current = count > LuckyLumoConfig::kLockedMissions ? count - LuckyLumoConfig::kLockedMissions : count;
    for (int i = 1; i <= count; ++i) {
        if (i == current) missions.cur_mission = all[i];
        if (i > current) missions.unlock_mission.push_back(all[i]);
        // A completed mission whose prize was already taken goes into none of the three groups.
        if (i < current && all[i]["claimed"] == 0) missions.complete_mission.push_back(all[i]);
    }
    return missions;
}

Rewards LuckyLumoController::mergeRewardsConfig(const std::vector<Value>& rewards_config)
{
    Rewards sum;
    for (const Value& entry : rewards_config) {
        if (entry["claimed"].number() != 0) continue;
        for (Reward reward : Rewards::described(entry["reward"])) {
            // This comes before the adding, so packs of variants "3" and "4" both enter the sum as
            // variant "2", while "1" stays as it is.
            if (reward.kind == RewardKind::CardPack && reward.variant != "1") reward.variant = "2"; // golden
            sum.add(reward);
        }
    }
    // Groups the rewards by kind. Being stable, the sort keeps the order of adding within a kind.
    std::ranges::stable_sort(sum, {}, &Reward::kind);
    return sum;
}

Rewards LuckyLumoController::mergeRewardsConfig2(const Value& rewards_config)
{
    std::vector<Value> entries;
    // Wraps each bare descriptor in the shape that mergeRewardsConfig reads. The entries have no
    // `claimed` field, which counts there as not claimed.
    for (const Value& reward : rewards_config.list()) entries.push_back({{"reward", reward}});
    return mergeRewardsConfig(entries);
}

double LuckyLumoController::getDrawPrize(std::string_view prize_type) const
{
    return Rewards::described(state()["draw_prize"][prize_type], state()).amountOf(RewardKind::Coins);
}

void LuckyLumoController::sendCollectSavedRewards(const Value& number, Once<Prize> answered)
{
    Value request = Value::table();
    request.set("number", number);
    // Must be noted before sending, since keepCollected compares it with the tickets after the
    // reply: 500 and 500 need nothing more, 500 and 650 make the balance refresh.
    ticketsBefore_ = state()["token"];
    missions_.send(request, std::move(answered));
}

/// A collect changes no tickets. When they differ, the reply was damaged or has overtaken a spin's.
void LuckyLumoController::keepCollected(const Value& reply)
{
    tellReply(reply);
    if (state()["token"] != ticketsBefore_) Balance::getInstance().refresh();
}

// --- Ranking and records ---

void LuckyLumoController::onGetPassRanking(const Value& reply)
{
    // The cache is filled before finish(), so that whoever waits for the request finds the new
    // ranking.
    rankInfo_ = reply.deepCopy();
    rank_.finish();
}

LuckyLumoController::RankInfo LuckyLumoController::getRankInfo() const
{
    double percent = rankInfo_["rank_percent"].toNumber();
    // Each stage spans 25 percent: 60 gives ceil(2.4) = 3. The clamp lifts 0 to stage 1 and holds
    // anything above 100 at 4. The stage comes from the full percentage, not from the one capped
    // at 98.
    return {std::min(98.0, percent), static_cast<int>(std::clamp(std::ceil(percent / 25), 1.0, 4.0))};
}

void LuckyLumoController::onGetRaffleRecords(const Value& reply)
{
    std::vector<Value> draws;
    for (const Value& draw : reply["draw_records"].list()) draws.push_back(draw.deepCopy());
    // Sorted before the list is filled up, so that the empty places stay behind the real draws.
    std::ranges::stable_sort(draws, {}, [](const Value& draw) { return draw["draw_slot"].number(); });
    // The max keeps a list that is longer than kDraws from being cut; a shorter one gets empty
    // tables at its end.
    draws.resize(std::max<size_t>(draws.size(), LuckyLumoConfig::kDraws), Value::table());
    records_ = Value::table();
    for (const Value& draw : draws) records_.add(draw);
    draws_.finish();
}

void LuckyLumoController::onLuckyLumoPrizeSpc(const Value& news)
{
    tellReply(news);
    if (isExistRafflePrize()) {
        // The stored ranking dates from before this draw, so it is dropped and has to be requested
        // anew.
        rankInfo_ = {};
        // The dialog layer may become free much later. By then the prize may have been collected
        // or its dialog queued from elsewhere, so both are checked at that moment and not now.
        OnScreen::await(Layer::Dialog, [this] {
            bool isThere =
                PopupController::getInstance().checkPopupListHasAct(popupKeyOf("COLLECT_JP_DIALOG"));
            if (!isThere && isExistRafflePrize()) openDialogByKey("COLLECT_JP_DIALOG");
        });
    }
    // Pushed with or without a prize, and after tellReply, so that listeners read the state with
    // the news in it.
    EventCenter::pushEvent(eventName("RAFFLE_RESULT"));
}

// --- Spins ---

void LuckyLumoController::onBatchSpin(const Value& reply)
{
    // The key is made of the activity's id: for id 57 it is "57_res". A reply without it leaves an
    // earlier result in place.
    if (Value result = reply[std::to_string(getActId()) + "_res"]) spinResult_ = result.deepCopy();
}

void LuckyLumoController::onCheckSpin()
{
    // Taking the result out clears it, so the same tickets can't be handed to the icon twice.
    Value result = std::exchange(spinResult_, {});
    if (!result) return;
    BaseTipItem* item = ActivitySidebarController::getInstance().getSideBarItemNode(getActivityName());
    // The cast also gives null when there is no item at all, and then the result is dropped.
    if (auto* icon = dynamic_cast<LuckyLumoSideBar*>(item))
        icon->onGetToken(result["delta_token"].number(), result["completed_mission"]);
}

double LuckyLumoController::curveAt(double dollars) const
{
    // An infinite or NaN amount would spread through all further sums, so it counts as no tickets.
    return std::isfinite(dollars) ? dollars * LuckyLumoConfig::kTicketsPerDollar : 0;
}

double LuckyLumoController::getMaxTokenNum() const
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    return theme ? getTokenNum(theme->getMaxBet()) : 0;
}

void LuckyLumoController::judgeThemeBoardTopMid(const Value& remote_spawn_config) const
{
    if (canPlay() && getIsActUnlock())
        remote_spawn_config["spawnSpecialTopMidFunc"](Value(std::make_shared<LuckyLumoThemeBetBoard>(*this)));
}
