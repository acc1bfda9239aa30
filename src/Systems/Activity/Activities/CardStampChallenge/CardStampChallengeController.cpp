/*
 * Keeps a copy of the challenge's state and works out from it which prizes wait, which tracks are
 * owned and what the prizes add up to. Replies to the mini-games' moves renew the copy and are
 * announced by CONSUME_TOKEN, on which the entrance redraws itself. Prizes are collected by the
 * challenge's own command, with the flags cleared locally, or through the inbox once the challenge
 * is over. Calls of getData() without an argument see the old copy until someone asks for a new
 * one.
 */
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeEntrance.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

namespace {

using StampTrack = CardStampChallengeController::Track;

const std::string kStampStatePath = "user.activity_data." + std::to_string(Games::kCardStampChallenge);
constexpr const char* kStampOpenedKey = "opened_50028_pass";

const char* prizeListOf(StampTrack track)
{
    return track == StampTrack::Free ? "prize_list" : "pur_prize_list";
}

const char* flagListOf(StampTrack track)
{
    return track == StampTrack::Free ? "can_collect_flag" : "pur_collect_flag";
}

// The kinds set here are the only ones that are counted, since addToStampTotals() skips a kind
// that the table lacks: a card pack of tier 3 would leave no trace.
Value emptyStampTotals()
{
    Value totals = Value::table();
    for (const char* kind :
         {"coins", "card_1", "card_2", "wild_card", "stamp_2", "stamp_3", "stamp_4", "stamp_5"})
        totals.set(kind, 0);
    return totals;
}

/// A pack counts 1 whatever its count, and only a prize's first stamp pack does.
void addToStampTotals(const Value& totals, const Value& prize)
{
    // `totals` is const, yet set() changes the caller's table, because a Value refers to its
    // table. This is how the sums get back to the caller.
    auto add = [&totals](const std::string& kind, double amount) {
        if (totals.has(kind) && amount > 0) totals.set(kind, totals[kind].number() + amount);
    };
    auto addPack = [&add](const char* kind, const Value& tier) {
        add(kind + std::to_string(tier.integer()), 1);
    };
    // For example, 500 coins, a `card` of tier 2 and a `stamp_list` of {{3, 4}, {4, 1}} add 500 to
    // coins, 1 to card_2 and 1 to stamp_3; stamp_4 stays as it is.
    for (const char* kind : {"coins", "wild_card"}) add(kind, prize[kind].number());
    addPack("card_", prize["card"][2]);
    for (Value packs = prize["card_list"]; const Value& pack : packs.list()) addPack("card_", pack[2]);
    if (Value stamps = prize["stamp_list"][1]; stamps[2].number() > 0) addPack("stamp_", stamps[1]);
}

} // namespace

const Feature<CardStampChallengeController> cardStampChallengeFeature;

CardStampChallengeController::CardStampChallengeController()
{
    on("collect_inbox_expired_prize", &CardStampChallengeController::onCollectExpiredChest);
    // The moves are read once, here. A game must have been registered before this object is
    // constructed, or the replies to its moves are not listened to.
    for (const auto& game : getActInfoConfig())
        for (const std::string& move : game.moves) on(move, &CardStampChallengeController::keepState);
}

// --- State ---

Value CardStampChallengeController::getData(bool is_new)
{
    // An empty table counts as a copy too: if there was no state at the last reading, it is
    // returned until someone passes `is_new` or reset() drops it.
    if (data_.isTable() && !is_new) return data_;
    Value block = DataCenter::get(kStampStatePath);
    // The conversion works on DataCenter's own prizes, before they are copied. The cash is cleared
    // along with it because each new reading passes over the same prizes and would otherwise
    // convert it again.
    for (Value prizes = block["pur_prize_list"]; const Value& prize : prizes.list())
        if (prize.isTable()) PrizeDataGenerator::getCommonCoins(prize, block).set("cash", {});
    // A deep copy stays as it was when DataCenter changes, which lets the pass dialog compare the
    // state it has drawn with a newer one.
    return data_ = block.isTable() ? block.deepCopy() : Value::table();
}

void CardStampChallengeController::keepState(const Value& reply)
{
    // The reply only shows that the challenge's state came along. The values are then read from
    // DataCenter, which must have taken them in by now.
    if (!reply["activity_data"][std::to_string(kId)].isTable()) return;
    getData(true);
    EventCenter::pushEvent(EVENTNAMES::CARD_STAMP_CHALLENGE::CONSUME_TOKEN);
}

Value CardStampChallengeController::getPrize(Track track, int level)
{
    return getData()[prizeListOf(track)][level];
}

bool CardStampChallengeController::isWaiting(Track track, int level)
{
    // Both conditions are needed: with a flag of 1 at level 4 and the player at level 3, the prize
    // does not wait yet.
    return getData()[flagListOf(track)][level] == 1 && getData()["level"].number() >= level;
}

int CardStampChallengeController::getRedNum()
{
    if (!ActivityCenterControl::getInstance().canPlay(kName)) return 0;
    Value data = getData(true);
    if (libMM::getIntegerForKey(kStampOpenedKey) == 0) return RedPointTools::kExclamation;
    // Each flag adds 1 at most, and the deluxe flags are left out until the track is bought.
    int count = 0;
    for (Track track : {Track::Free, Track::Deluxe})
        if (ownsTrack(track))
            for (Value flags = data[flagListOf(track)]; const Value& flag : flags.list())
                count += flag.countUpTo(1);
    return count;
}

void CardStampChallengeController::markOpened()
{
    // The key must be stored before the event goes out, since the entrance answers it by calling
    // getRedNum(), which reads the key.
    libMM::setIntegerForKey(kStampOpenedKey, 1);
    EventCenter::pushEvent(EVENTNAMES::CARD_STAMP_CHALLENGE::CONSUME_TOKEN);
}

// --- Totals ---

Value CardStampChallengeController::getLBCanCollectPrize()
{
    // Reads the state anew once, and the calls below then use that copy. Without a state the table
    // has no kinds at all, as opposed to zeros when nothing waits.
    if (getData(true).empty()) return Value::table();
    Value totals = emptyStampTotals();
    // Levels count from 1, and the loop ends at the first one without a flag, so a gap in the list
    // would hide the levels behind it.
    for (Track track : {Track::Free, Track::Deluxe})
        if (ownsTrack(track))
            for (int level = 1; getData()[flagListOf(track)].has(level); ++level)
                if (isWaiting(track, level)) addToStampTotals(totals, getPrize(track, level));
    return totals;
}

Value CardStampChallengeController::getTotals(Track pass_state, bool is_unlock_collect)
{
    Value totals = emptyStampTotals();
    // Ownership is not checked, which lets the collect dialog total a deluxe track that is still
    // for sale. At level 3, `is_unlock_collect` limits the sum to levels 1 to 3.
    for (int level = 1; getPrize(pass_state, level).exists(); ++level)
        if (!is_unlock_collect || getData()["level"].number() >= level)
            addToStampTotals(totals, getPrize(pass_state, level));
    return totals;
}

double CardStampChallengeController::getValue(std::string_view prize_type, Track pass_state,
                                              bool is_unlock_collect)
{
    return getTotals(pass_state, is_unlock_collect)[prize_type].number();
}

Rewards CardStampChallengeController::rewardsOf(const Value& totals)
{
    // Turns the flat counts into pairs of tier and count: card_1 = 2 and card_2 = 0 become {{1,
    // 2}, {2, 0}}.
    auto packs = [&totals](const char* kind, std::initializer_list<int> tiers) {
        Value counts = Value::table();
        for (int tier : tiers) counts.add(Value::list({tier, totals[kind + std::to_string(tier)].number()}));
        return counts;
    };
    return Rewards::described({{"coins", totals["coins"]},
                               {"wild_card", totals["wild_card"]},
                               {"card_pack", packs("card_", {1, 2})},
                               {"stamp_list", packs("stamp_", {2, 3, 4, 5})}});
}

// --- Requests ---

void CardStampChallengeController::sendCollectPass(Scope c_type, std::optional<int> index,
                                                   bool is_disconnection, std::optional<Track> p_type,
                                                   Once<Prize> answered)
{
    // The inbox hands over the kept prize as a whole, so scope, index and track are ignored here,
    // and no flags are cleared.
    if (is_disconnection)
        return InboxControl::getInstance().sendCollectExpire({{"id", kId}, {"prize_type", "prize"}},
                                                             std::move(answered));
    Value request = {{"id", kId}, {"c_type", static_cast<int>(c_type)}};
    if (index) request.set("index", *index);
    if (p_type) request.set("p_type", static_cast<int>(*p_type));
    // markCollected() gets the same index and track as the request, so that the flags it clears
    // match what was asked for.
    collect_.send(request, std::move(answered), [this, index, p_type] { markCollected(index, p_type); });
}

/// The server has paid them, and need not tell so.
void CardStampChallengeController::markCollected(std::optional<int> index, std::optional<Track> p_type)
{
    for (Track track : {Track::Free, Track::Deluxe}) {
        // The flags are cleared in DataCenter and not in data_, so the screens see the change only
        // with their next getData(true).
        Value flags = DataCenter::get(kStampStatePath)[flagListOf(track)];
        // A given track is taken as it is; without one, the owned tracks are meant. Index 4 with
        // Track::Free clears one flag, while neither of the two clears all flags of the owned
        // tracks.
        bool isMeant = p_type ? *p_type == track : ownsTrack(track);
        for (int level = 1; isMeant && flags.has(level); ++level)
            if (!index || *index == level) flags.set(level, 0);
    }
    EventCenter::pushEvent(EVENTNAMES::CARD_STAMP_CHALLENGE::CONSUME_TOKEN);
}

void CardStampChallengeController::onCollectExpiredChest(const Value& reply)
{
    EventCenter::pushEvent(EVENTNAMES::CARD_STAMP_CHALLENGE::COLLECT_PASS, reply);
}

void CardStampChallengeController::buyDeluxe()
{
    Value offer = getData()["product"];
    PurchaseControl::getInstance().betterBuy(
        {.item_id = offer["item_id"].integer(),
         .whereTag = kName,
         .payment_link_coins = offer.at("benefits.payment_link_coins").number(),
         .extra_params = {{"tip", "The deluxe rewards are unlocked!"}, {"event", kName}}});
}

// --- Screens ---

std::shared_ptr<Node> CardStampChallengeController::createEntrance(int act_id)
{
    return std::make_shared<CardStampChallengeEntrance>(act_id);
}

void CardStampChallengeController::openPassDialog(std::optional<int> act_id)
{
    // Without a game's id nothing opens. The id travels on to the pass, which then shows that
    // game.
    if (act_id)
        PopupController::getInstance().popupDialogDirectly("card_stamp_challenge_pass",
                                                           {{"act_id", *act_id}});
}

ClassRegistry::Factory CardStampChallengeController::getPassDialog()
{
    // A version above 0 means that there is a deluxe track, which only the second class draws.
    return ActivityPackages::getObjectClass(kName, getVersion() > 0 ? "CardStampChallengePassDialog2"
                                                                    : "CardStampChallengePassDialog");
}

ClassRegistry::Factory CardStampChallengeController::getCollectAllDialog(const Value& data)
{
    // An ended challenge gets the plain form even if the deluxe track was never bought, as there
    // is nothing left to unlock.
    bool offersDeluxe = !data["is_disconnection"] && getVersion() > 0 && !isDeluxePurchased();
    return ActivityPackages::getObjectClass(kName, offersDeluxe ? "CardStampChallengeCollectDialog2"
                                                                : "CardStampChallengeCollectAllDialog");
}

std::string CardStampChallengeController::pathIn(const char* folder, std::string_view name)
{
    // An empty name stays empty instead of turning into the path of the bare folder.
    return name.empty() ? "" : std::string("activities/card_stamp_challenge/") + folder + std::string(name);
}
