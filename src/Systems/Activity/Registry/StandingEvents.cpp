/*
 * Assembles the long-running rows: slot theme previews, the card album, token games, purchases,
 * and features reached through services. Row makers cover groups that differ in little more than
 * name and id, and the table at the end combines them with single rows. Where a tap depends on its
 * origin, the lobby tends to lead to a page of the events center and an automatic popup to a
 * promotion. Locks and taps query services and controllers when they run, so a tap may check again
 * what the lock checked before.
 */
#include "engine/scene/Node.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/BonusCenter.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Ports/Collection.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/Popup/PopupController.h"

namespace ActivityRows {
namespace {

/// From the lobby's advert, a page of the events center at once; else the popup.
Tap pageOrPopup(int id, int page, const char* popupKey)
{
    // Everything is captured by copy, but popupKey is only a pointer and must refer to lasting
    // text. The id need not be the row's own: `zezu_rerez_intro` opens the page of 2001.
    return [=](const Row& row, const TouchRequest& request) {
        if (!request.isFrom(Origin::kLobby) || !hasEventsCenterPopup()) return tail(popupKey)(row, request);
        open(row, OpenStyle::AtOnce, kEventsCenterPopup,
             {{"form", Origin::kLobby}, {"act_id", id}, {"default_page", page}});
    };
}

// --- Slot themes ---

bool isThemeQuestOver(const Value& state)
{
    // A round of 2 with `replay` 1 is not over, because the replay keeps the quest going; without
    // the replay it is.
    return state["round_ac"] != 0 && state["replay"] != 1;
}

Row newSlotPreview(const char* name, int id)
{
    // The previews share one package and one tap. A running VIP boost decides about their
    // automatic popup, and is looked up afresh each time.
    return Row(name, id, level(2), newSlotThemeMainTouchFunc)
        .package("new_slot")
        .with(&Row::theme_activity, true)
        .with(&Row::is_auto_pop_func, [] { return VIPController::getInstance().isVipBoostAvailable(); });
}

Node* zezuRerezAd(const Row& row, Node& parent, const Value& slot)
{
    Node* advert = layout("adv")(row, parent, slot);
    bool isBoosted = VIPController::getInstance().isVipBoostAvailable();
    bool isHighVip = VIPController::getInstance().getVipLevel() >= VIPController::kAllGMThemesLevel;
    // Exactly one icon and one of the three nodes end up visible. A boost picks node1 whatever the
    // VIP level; without it, a level at or above the threshold picks node3 and a lower one node2.
    // Keep the conditions exclusive, or texts will overlap.
    showPart(*advert, "root.bg.icon1", !isBoosted);
    showPart(*advert, "root.bg.icon2", isBoosted);
    showPart(*advert, "root.node1", isBoosted);
    showPart(*advert, "root.node2", !isBoosted && !isHighVip);
    showPart(*advert, "root.node3", !isBoosted && isHighVip);
    return advert;
}

// --- The card album ---

Row albumSeason(const char* name, int id, Tap promotion)
{
    // The id is copied into the function, which outlives this call, and goes to the album as text.
    auto openAlbum = [id](const Row&, const TouchRequest&) {
        Ports::Collection::popupCollectionDialog(2, {{"from", std::to_string(id)}});
    };
    // No unlock level means that the row stays hidden.
    auto albumLevel = [](const Row&) { return Ports::Collection::getUnlockLevel().value_or(kHidden); };
    return Row(name, id, albumLevel, autoPopOr(std::move(promotion), openAlbum), packageAd())
        .tapOpens()
        .with(&Row::resource_key_func, albumSeasonPackage(name));
}

void promoUntilAlbumIsFull(const Row& row, const TouchRequest& request)
{
    // With a complete album nothing opens and the callback is not called here.
    if (!Ports::Collection::isSeasonCompleted()) tail("@_popup")(row, request);
}

// --- Games ---

Row tokenGame(const char* name, int id)
{
    return Row(name, id, ifBuilt(rookie(100)), popupOrGame("@_ad"), packageAd()).tapOpens();
}

double bigWinWheelLevel(const Row& row)
{
    // A player with data for the wheel needs level 35, one without needs 100.
    return row.state().empty() ? 100 : 35;
}

/// The wheel while a level waits to be collected, else its offer.
void popBigWinWheel(const Row& row, const TouchRequest& request)
{
    // Level 3 with 2 collected leads to the wheel; 3 with 3 leads to the offer. If both are
    // missing, 1 against 1 gives the offer as well.
    if (row.state()["level"].number(1) <= row.state()["collect_level"].number(1))
        return tail("@_offer_popup")(row, request);
    // Skips a wheel popup that is already in the list, so it is not queued twice.
    if (!PopupController::getInstance().checkPopupListHasAct("big_win_wheel_main_popup"))
        tail("@_main_popup")(row, request);
}

// --- Purchases ---

void openPurchaseBlast(const Row& row, const TouchRequest& request)
{
    ActivityController* offer = controllerOf(row, Owner::PromoIfAll);
    // Tested before the branches below, as the last one calls the controller. The empty callback
    // tells the caller that nothing was opened.
    if (!offer) return request.callback({});
    if (request.isFrom(Origin::kAutoPop) || request.isFrom(Origin::kStore))
        return styledPromo(Owner::PromoIfAll)(row, request);
    // The page needs both a center popup and this row being shown in it; if either is missing, the
    // promotion dialog below opens instead.
    if (hasEventsCenterPopup() &&
        ActivityCenterControl::getInstance().isActivityShowInActivityCenter(row.id()))
        return open(row, OpenStyle::Tail, kEventsCenterPopup,
                    {{"form", Origin::kLobby}, {"act_id", row.id()}}, request.callback);
    // Keeps a style that the caller chose and fills in 2 otherwise.
    request.params.set("style", request.params["style"].number(2));
    offer->openPromoDialog(request.params, request.callback);
}

Row firstPurchaseBooster(const char* name, int id, Row::Test isRunning,
                         const Ports::ChargeBonus::AdvertMaker& createAd)
{
    auto openPage = [](const Row& row, const TouchRequest& request) {
        // Other origins have no page to go to, so the tap does nothing there.
        if (request.isFrom(Origin::kLobby))
            open(row, OpenStyle::Tail, kEventsCenterPopup, {{"form", Origin::kLobby}, {"act_id", row.id()}});
    };
    // Holds a reference to createAd, not a copy. The argument must be a lasting AdvertMaker; a
    // temporary made from some other callable would be gone when the advert is built.
    auto advert = [&createAd](const Row&, Node& parent, const Value&) {
        return place(parent, createAd(slotSize(parent)));
    };
    return Row(name, id, when(std::move(isRunning), 1), openPage, advert).package("charge_bonus").silent();
}

// --- Events of features that this product does not have ---

bool hasInvitations()
{
    // Anything but a clear yes to "finished" keeps the invitations, including no answer.
    return !Services::isTrue("InviteRewardsControl.isFinished");
}

/// Only the inbox's slots carry an `act_name`.
void openInvitation(const Row& row, const TouchRequest& request)
{
    open(row, request.slot["act_name"] ? OpenStyle::AtOnce : OpenStyle::Tail, "invite_view_pop",
         {{"from", "activity"}}, request.callback);
}

Node* invitationAd(const Row& row, Node& parent, const Value& slot)
{
    // Outside the inbox there is no advert, so whoever asks for one must accept null.
    return slot["act_name"] ? layout("invite_rewards/ui/adv")(row, parent, slot) : nullptr;
}

void openDailyMissions(const Row& row, const TouchRequest&)
{
    Services::tell("DailyMissionControl.popupMission", {{"index", 1}, {"from", row.name}});
}

bool hasUnions()
{
    // Asks whether there is an answer at all, not what it is. A false one means that unions exist
    // but the player has not joined, and the row must still show.
    return Services::value("winnerUnionCtl.checkJoinClub").exists();
}

void openUnionTreasure(const Row& row, const TouchRequest& request)
{
    if (!hasUnions()) return;
    // Here the answer itself counts: a player without a union gets the lock popup. Members go on
    // to the popup or, for a tap, the treasure's main dialog.
    if (!Services::isTrue("winnerUnionCtl.checkJoinClub")) return tail("@_lock")(row, request);
    if (request.isFrom(Origin::kAutoPop)) return tail("@")(row, request);
    if (auto* treasure = controllerOf(row, Owner::Package))
        treasure->openMainDialog(request.params, request.callback);
}

bool isQuestTournamentOpen()
{
    // Both are required: an available tournament in chapter 1 stays closed, in chapter 2 it opens.
    return Services::isTrue("questCtl.isTournamentAvailable") &&
           Services::value("questCtl.getCurrentChapter").number() >= 2;
}

Node* questTournamentAd(const Row&, Node& parent, const Value&)
{
    // The advert class is created by its registered path, so that text must change along with the
    // registration.
    return place(parent,
                 ClassRegistry::create<Node>("Systems/Quest/Tournament/AdNode", {{"isQuestAd", false}}));
}

// Rows whose name differs from their package set it with `package`; `bonus_center_trigger_paid`
// borrows that of `bonus_center_trigger` and spells out the popup key for the same reason.
// Functions wrapped in std::cref are referred to, not copied, and have to outlive the rows.
// isQuestTournamentOpen serves `quest_tournament` twice, for the lock and for the automatic popup,
// so a change to it affects both.
Rows standingEvents()
{
    // clang-format off
    return {
        Row("facebook_christmas", 30063, level(2), tail("@_pop"), layout("adv")),
        Row("smash_ad", 30052, level(2), tail("@_pop")),
        Row("theme_quest25", 10016, unless(isThemeQuestOver, 15), withMusic(tail("@_10024_popup")), packageAd()).package("theme_quest25_10024").with(&Row::theme_activity, true),
        Row("invite_friends", 30068, when(hasInvitations, 15), openInvitation, invitationAd).package("invite_rewards").blank(),
        newSlotPreview("new_slot_one", 30073),
        newSlotPreview("new_slot_two", 30074),
        newSlotPreview("new_slot_three", 30075),
        Row("points_rush", 50017, whenService("DailyMissionControl.isAvailable", 2), autoPopOr(tail("@_popup"), openDailyMissions), countdown(layout("adv"), "node_countdown")).tapOpens(),
        albumSeason("collection_season", 50019, tail("@_popup")),
        albumSeason("collection_season_end", 50021, promoUntilAlbumIsFull),

        tokenGame("magic_merge", 50086).needs({"common_choose_mode", "card_stamp_challenge"}),
        tokenGame("block_blast", 50081).needs({"common_choose_mode", "card_stamp_challenge"}),
        tokenGame("lucky_lumo", 50092),
        Row("joyful_harvest", 50058, ifBuilt(level(100)), resumeOrPromo(), controllerAd()).needsTheme(30007).tapOpens(),
        Row("genie_treasure", 50071, ifBuilt(level(100)), resumeOrPromo(), controllerAd()).needsTheme(30009).tapOpens(),
        Row("choose_mini_game", 50061, level(100), emptyTap),
        Row("act_5007804", 5007804, ifBuilt(level(100)), promo(Owner::Game)),
        Row("act_5007804_daily", 0),
        Row("lucky_lottery", 50040, ifBuilt(level(2)), mainDialog(Owner::Package), packageAd("LotteryLobbyAdv")).tapOpens(),
        Row("big_win_wheel", 50036, bigWinWheelLevel, autoPopOr(popBigWinWheel, tail("@_main_popup")), packageAd()).tapOpens(),

        Row("c_act_50072", 50072, withData(Owner::Promo, 100, 100), promo(Owner::Promo)),
        Row("purchase_blast", 50088, withData(Owner::PromoIfAll, 100, 100), openPurchaseBlast, controllerAd(Owner::PromoIfAll)).tapOpens(),
        Row("bonus_center_trigger", 50091, when(std::cref(Ports::BonusCenter::isTriggerShow), 1), storeDirect("@_ad"), packageAd()),
        Row("bonus_center_trigger_paid", 1093, when(std::cref(Ports::BonusCenter::isTriggerPaidShow), 1), storeDirect("bonus_center_trigger_ad"), packageAd()).package("bonus_center_trigger"),
        firstPurchaseBooster("all_theme_unlock", 1090, std::cref(Ports::ChargeBonus::canPlayAllUnLock), Ports::ChargeBonus::createAllThemeUnLockAd).tapOpens(),
        firstPurchaseBooster("exp_double", 1091, std::cref(Ports::ChargeBonus::canPlayExpDouble), Ports::ChargeBonus::createExpDoubleAd),

        Row("union_treasure", 50027, when(hasUnions, 40), openUnionTreasure, countdown(layout("adv"))).tapOpens(),
        Row("zezu_rerez_intro", 50030, level(2), pageOrPopup(2001, 2, "@"), zezuRerezAd).blank().silent().tapOpens(),
        Row("quest_tournament", 50034, when(isQuestTournamentOpen, 2), pageOrPopup(50034, 1, "@_promotion"), questTournamentAd).blank().with(&Row::is_auto_pop_func, isQuestTournamentOpen),
    };
    // clang-format on
}

const Family standingEventFamily(140, standingEvents);

} // namespace
} // namespace ActivityRows
