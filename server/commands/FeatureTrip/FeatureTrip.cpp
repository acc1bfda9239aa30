/*
 * Carries a won feature from its award to its payment, with the event's state as the record of
 * what waits. Trips register themselves when constructed, and the shared handlers find theirs by
 * command, theme or id. collect() copies the waiting feature into the theme's free games,
 * countDown() writes the remaining count back after a free spin, and finish() removes the record
 * once the games are paid. When a run ends, moveToMail() puts the record into the inbox, and the
 * flag `is_from_mail` on the theme's games decides which of the two records is updated.
 */
#include "server/commands/FeatureTrip/FeatureTrip.h"

#include "server/Levels.h"
#include "server/slots/FeatureGames.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kFeatureFields[] = {"feature_state", "bet", "row", "hammer"};

std::vector<const FeatureTrip*>& featureTrips()
{
    // Being local, the list is built on first use, so trips that are globals of other source files
    // can register in whatever order those files are initialized.
    static std::vector<const FeatureTrip*> trips;
    return trips;
}

const FeatureTrip* tripTo(int64_t theme)
{
    auto trip = std::ranges::find(featureTrips(), theme, [](auto* each) { return each->theme; });
    return trip == featureTrips().end() ? nullptr : *trip;
}

/// As the inbox keeps it.
Value described(const FeatureTrip::Feature& feature)
{
    return {{"fg_num", feature.games},
            {"feature_state", feature.type},
            {"bet", feature.bet},
            {"row", feature.rows},
            {"hammer", feature.hammers}};
}

Value collectFeature(Call& call)
{
    for (const FeatureTrip* trip : featureTrips())
        if (call.command == trip->collectCommand) return trip->collect(call);
    return call.refuse("no_feature");
}

void countFreeSpin(Call& call, const Value&)
{
    const FeatureTrip* trip = tripTo(call.stake.theme);
    if (trip && call.stake.isFree) trip->countDown(call);
}

const Addition countsDown("batch_spin", countFreeSpin);

} // namespace

// The list and the callbacks of `higherBet_` keep `this`, so a trip must stay where it was built
// for as long as commands run. The items are read from `rules`, because `own` has been moved from
// by then.
FeatureTrip::FeatureTrip(const GameFacts& game, Rules own, CodePlace where)
    : GameFacts(game), rules(std::move(own)),
      higherBet_("feature_bet", id,
                 {.offers = [this](Call& call) { return offers(call); },
                  .verified = [this](Call& call, Order& order, const Value&) { raiseBet(call, order); }},
                 rules.higherBetItems)
{
    if (!collectCommand.empty())
        command_.emplace(collectCommand.data(), collectFeature, Command::Plain, where);
    featureTrips().push_back(this);
}

const FeatureTrip* FeatureTrip::find(int id)
{
    for (const FeatureTrip* trip : featureTrips())
        if (trip->id == id) return trip;
    return nullptr;
}

// --- Winning it ---

bool FeatureTrip::award(Call& call, const Feature& feature) const
{
    Value state = call.activity(id);
    if (!state || waits(state)) return false;
    keep(state, feature);
    offerHigherBet(call, state);
    return true;
}

// The inbox calls the count `fg_num`, while the state stores it under `gamesField`; the other
// names are the same in both.
void FeatureTrip::keep(const Value& state, const Feature& feature) const
{
    for (const auto& [field, value] : described(feature).fields())
        state.set(field == "fg_num" ? Value(std::string(gamesField)) : field, value);
}

std::optional<FeatureTrip::Feature> FeatureTrip::waitingIn(const Value& state) const
{
    if (!waits(state)) return std::nullopt;
    auto countOf = [&state](std::string_view field) { return static_cast<int>(state[field].integer()); };
    return Feature{.bet = state["bet"].number(),
                   .games = countOf(gamesField),
                   .rows = countOf("row"),
                   .hammers = countOf("hammer"),
                   .type = countOf("feature_state")};
}

// Without items of its own the offer has index 1; otherwise the feature's type picks the item, and
// a feature must be waiting, or value() throws.
Offer FeatureTrip::raiseOffer(const Value& state) const
{
    return {rules.higherBetItems.empty() ? 1 : waitingIn(state).value().type, rules.price, Value::table()};
}

// Needs the feature in the state already, since it reads the number of games from there. The bet
// is rounded up to a multiple of the usual one: if the pack holds 1,210,000 coins, games times
// kLeastReturn is 50 and the usual bet is 1,000, then 24,200 is needed and 25,000 is offered.
void FeatureTrip::offerHigherBet(Call& call, const Value& state) const
{
    double usualBet = Levels::defaultBet(call.player());
    // A feature whose games are all played still waits for its coins with a count of 0, which
    // would otherwise be a divisor below.
    int games = std::max(1, waitingIn(state).value_or(Feature{}).games);
    double coins = packCash(rules.price) * Levels::oneDollarCoins(call.player());
    Value offer = higherBet_.describe(raiseOffer(state));
    offer.set("bet", usualBet * std::ceil(coins / (games * FeatureGames::kLeastReturn) / usualBet));
    state.set("buy_bet", offer);
}

void FeatureTrip::priceHigherBet(Call& call, const Value& state) const
{
    // An empty offer stays empty: the bet has been raised or the games have begun, and neither may
    // be offered again.
    if (!state["buy_bet"].empty()) offerHigherBet(call, state);
}

std::vector<Offer> FeatureTrip::offers(Call& call) const
{
    Value state = call.activity(id);
    if (!state || state["buy_bet"].empty() || !waitingIn(state)) return {};
    return {raiseOffer(state)};
}

// The new bet comes from the stored offer, not from the order. Emptying the offer makes offers()
// return nothing, so one feature is raised once.
void FeatureTrip::raiseBet(Call& call, Order& order) const
{
    Value state = call.activity(id);
    Feature feature = waitingIn(state).value();
    feature.bet = state["buy_bet"]["bet"].number();
    keep(state, feature);
    state.set("buy_bet", Value::table());
    order.isDelivered = true; // the inbox keeps the feature with its bet
}

void FeatureTrip::clear(const Value& state) const
{
    for (const char* field : kFeatureFields) state.set(field, 0);
    state.set(gamesField, 0);
    state.set("buy_bet", Value::table());
}

// --- Playing it ---

/// The theme may hold a feature already, which is then played first: the one that the player has left, or one
/// from the inbox.
bool FeatureTrip::open(Call& call, const Value& feature, bool isFromMail) const
{
    // Opening replaces the theme's whole entry, so games still held there would be lost.
    if (gamesIn(call)) return false;
    Value game{{"fg_type", feature["feature_state"]},
               {"free_spins", feature["fg_num"]},
               {"free_spin_total", feature["fg_num"]},
               {"total_win", 0},
               {"is_from_mail", isFromMail}};
    for (const char* field : {"bet", "row", "hammer"}) game.set(field, feature[field]);
    call.player().of("slot_features").set(std::to_string(theme), {{"free_game", game}});
    return true;
}

Value FeatureTrip::gamesIn(Call& call) const
{
    return call.player().of("slot_features")[std::to_string(theme)]["free_game"];
}

Value FeatureTrip::collect(Call& call) const
{
    Value state = call.activity(id);
    auto feature = state ? waitingIn(state) : std::nullopt;
    if (!feature) return call.refuse("no_feature");
    // If the theme is occupied, the feature goes on waiting and keeps its offer; the reply is the
    // same.
    if (open(call, described(*feature), false)) state.set("buy_bet", Value::table()); // the bet is fixed now
    Value reply = Value::table();
    EventRules::tell(call, id, reply);
    return reply;
}

void FeatureTrip::countDown(Call& call) const
{
    // The flag is read after call.activity(), which may find the run over; moveToMail() then marks
    // these games as the inbox's, and the count belongs there.
    Value game = gamesIn(call), state = call.activity(id);
    int left = static_cast<int>(game["free_spins"].integer());
    if (!game["is_from_mail"].boolean()) {
        auto feature = state ? waitingIn(state) : std::nullopt;
        if (!feature) return;
        feature->games = left;
        return keep(state, *feature);
    }
    Value mail = call.player().of("inbox_expired_prize")[std::to_string(id)];
    if (mail["features"].length() == 0) return;
    mail["features"][1].set("fg_num", left);
    describeMail(mail);
}

void FeatureTrip::finish(Call& call, int64_t theme, const Value& game, const Value& reply)
{
    const FeatureTrip* trip = tripTo(theme);
    if (!trip) return;
    int id = trip->id;
    Value state = call.activity(id); // before the inbox is looked at: the run may be over just now
    Value inbox = call.player().of("inbox_expired_prize"), mail = inbox[std::to_string(id)];
    if (!game["is_from_mail"].boolean() && state && trip->waitingIn(state)) {
        trip->clear(state);
        // Called after clear(), so that the callback can award a new feature, and before tell(),
        // so that the reply shows it.
        if (trip->rules.played) trip->rules.played(call);
        return EventRules::tell(call, id, reply, "activity_data_updated");
    }
    if (mail["features"].length() == 0) return;
    mail["features"].removeItem(1);
    // Dropping the empty list lets an entry without other prizes count as empty below and leave
    // the inbox.
    if (mail["features"].length() == 0) mail.set("features", {});
    trip->describeMail(mail);
    if (mail.empty()) inbox.set(std::to_string(id), {});
    reply.set("inbox_expired_prize", inbox);
}

// --- The inbox ---

/// Free games that have begun go first, where finish() expects those that it removes.
void FeatureTrip::moveToMail(Call& call, const Value& state, const Value& mail) const
{
    auto feature = waitingIn(state);
    if (!feature) return;
    if (!mail["features"].isTable()) mail.set("features", Value::table());
    Value games = gamesIn(call);
    bool hasBegun = games && !games["is_from_mail"].boolean();
    // From here on countDown() and finish() turn to the inbox for these games.
    if (hasBegun) games.set("is_from_mail", true);
    // With two features in the mail, a begun one becomes the first, and one not yet begun the
    // third.
    mail["features"].insert(hasBegun ? 1 : mail["features"].length() + 1, described(*feature));
    describeMail(mail);
}

void FeatureTrip::describeMail(const Value& mail) const
{
    constexpr int kWaiting = 2; // 1 stands for a feature that has been played
    mail.set("prize_dict", mail["features"].length() == 0 ? Value() : Value{{"1", kWaiting}});
}

Value FeatureTrip::collectMail(Call& call, const Value& mail) const
{
    if (mail["features"].length() == 0) return call.refuse("no_feature");
    // The feature stays in the mail while it is played; finish() removes it.
    open(call, mail["features"][1], true);
    return Value::table();
}
