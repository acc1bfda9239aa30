/*
 * Compares the card album between client and server, arranges an album for a scenario, and lets
 * the player win a reward in the middle of a run. For the comparison an album is flattened into
 * one table of owned things, so that both sides' layouts reduce to the same keys. The `cards` step
 * changes the server's record alone, while `win` books on the server and then feeds the reply to
 * the client, as a Claim would.
 */
#include "engine/core/Clock.h"
#include "engine/scene/Stage.h"
#include "server/Rewards.h"
#include "server/commands/Collection/Album.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <stdexcept>

namespace {

/// The part of a block, or of the server's record, that the player owns.
Value ownedCards(const Value& block)
{
    // Cards become keys of set and card, so 2 copies of card 5 in set 3 are "3.5" with the value
    // 2. Cards with 0 copies are left out, which makes a zero on one side equal to a missing entry
    // on the other.
    Value owned = Value::table();
    for (const auto& [id, row] : block["album"].fields())
        for (const auto& [index, copies] : row.fields())
            if (copies.integer() > 0) owned.set(id.toText() + "." + index.toText(), copies);
    for (const char* count : {"collect_count", "exc_points", "exc_count", "store_points"})
        owned.set(count, block[count].number());
    int wildCards = 0;
    // Wild cards are compared by how many have not expired. Their expiry times are not part of the
    // holding.
    for (const Value& expiry : block["wild_stock"].list()) wildCards += expiry.number() > Clock::wall();
    owned.set("wild_cards", wildCards);
    owned.set("store_card", block["store_card"]);
    return owned;
}

const Holding albumCards(
    "cards", [] { return ownedCards(DataCenter::get("user.card_system")); },
    [](const Player& player) { return ownedCards(player.data[Album::kBlock]); });

/// [set index, card index, ...]
CardInfo cardNamedBy(const Value& entry)
{
    return {static_cast<int>(entry[1].integer()), static_cast<int>(entry[2].integer())};
}

// Runs from the broad to the particular: `count` fills the album from its start, then `own` sets
// single cards and may change some of those just given.
void arrangeAlbum(Player& player, const Value& state)
{
    constexpr int kEachSet = CollectionConfig::CARD_COUNT_EACH_SET;
    Album album(player, static_cast<int64_t>(Clock::wall()));
    // Cards are counted from 0 and sets and places from 1. If a set had 10 cards, card 12 would be
    // the third of set 2.
    for (int card = 0; card < state["count"].integer(); ++card)
        album.setCopies({card / kEachSet + 1, card % kEachSet + 1}, 1);
    // The number of copies may be left out of an entry and is then 1.
    for (const Value& entry : state["own"].list())
        album.setCopies(cardNamedBy(entry), static_cast<int>(entry[3].integer(1)));
    for (int card = 0; card < state["wild"].integer(); ++card) album.addWildCard();
    album.addPoints(static_cast<int>(state["points"].integer()));
    if (state["stored"]) album.record.set("store_card", state["stored"].deepCopy());
    // The list is emptied first, so that the named cards replace those still waiting from before.
    // Without `next` the old list stays.
    if (state["next"]) album.record.set("next_cards", Value::table());
    for (const Value& entry : state["next"].list())
        album.record["next_cards"].add(
            Value::list({CollectionConfig::convertSetIdx(cardNamedBy(entry).set_idx), entry[2]}));
    // `true` is short for the steps 6, 3 and 4, in the order of the guides below. A list may leave
    // a place empty, and that guide then keeps its step.
    Value steps = state["guides"].boolean() ? Value::list({6, 3, 4}) : state["guides"];
    int place = 0;
    for (const char* guide : {"guide", "guide_extra", "guide_wild"})
        if (Value step = steps[++place]) album.record.set(guide, step);
    for (const auto& [field, value] : state["task"].fields()) album.record["task"].set(field, value);
}

void giveCards(Scenario& scenario, Scenario::Line& line)
{
    scenario.server().change([state = line.value()](Player& player) { arrangeAlbum(player, state); });
}

/// The server books the reward, and the client gets it as the reply of a feature's Claim.
void winReward(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    GameServer& server = scenario.server().server();
    // A guest made for this one call carries the logged-in player, so that the booking can go
    // through an ordinary Call.
    Guest guest({});
    guest.player = scenario.server().player();
    if (!guest.player) throw std::runtime_error("nobody is logged in");
    Call call(server, guest, "win", {});
    Value reply = Grant::bookAll(call, line.value(), 1);
    // The player is saved before the client takes the reply, so what the client shows is already
    // booked.
    server.players().save(*guest.player);
    Balance::getInstance().forgetReels(); // as a Claim does
    Keeper::take("win", reply);
    // The balance is read after the Keeper has taken the reply, so this line has to stay behind
    // it.
    Prize(reply, User::getInstance().balanceNumber()).flyFrom(*Stage::shared().scene());
}

const bool cardSteps = [] {
    Scenario::addStep("cards",
                      "cards STATE: the player's album on the server, after `clock`; a running client hears "
                      "of it with its next "
                      "reward. {\"count\": the first so many cards, \"own\": [[SET, CARD, COPIES]], "
                      "\"wild\": N, \"points\": N, "
                      "\"stored\": [NORMAL, GOLDEN, WILD], \"guides\": true for finished or their three "
                      "steps, \"task\": fields "
                      "of task_info, \"next\": [[SET, CARD]] that the next packs and gifts hold}",
                      giveCards);
    Scenario::addStep("win", "win DESCRIPTOR: the player wins this reward now, as {\"card_pack\": [[1, 2]]}",
                      winReward);
    return true;
}();

} // namespace
