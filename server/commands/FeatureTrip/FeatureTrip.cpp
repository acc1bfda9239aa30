#include "server/commands/FeatureTrip/FeatureTrip.h"

#include <algorithm>

namespace {

constexpr double kRaise = 50; // of the bet that is paid for
constexpr const char* kFeatureFields[] = {"feature_state", "bet", "row", "hammer"};

std::vector<const FeatureTrip*>& featureTrips()
{
    static std::vector<const FeatureTrip*> trips;
    return trips;
}

Value collectFeature(Call& call)
{
    for (const FeatureTrip* trip : featureTrips())
        if (trip->rules.command && call.command == trip->rules.command) return trip->collect(call);
    return call.refuse("no_feature");
}

} // namespace

FeatureTrip::FeatureTrip(Rules own, std::source_location where)
    : rules(std::move(own)),
      higherBet_("feature_bet", rules.id,
                 {.offers = [this](Call& call) { return offers(call); },
                  .verified = [this](Call& call, Order&, const Value&) { raiseBet(call); }})
{
    if (rules.command) command_.emplace(rules.command, collectFeature, Command::Plain, where);
    featureTrips().push_back(this);
}

const FeatureTrip* FeatureTrip::find(int id)
{
    for (const FeatureTrip* trip : featureTrips())
        if (trip->rules.id == id) return trip;
    return nullptr;
}

// --- Winning it ---

bool FeatureTrip::award(Call& call, const Feature& feature) const
{
    Value state = call.activity(rules.id);
    if (!state || waits(state)) return false;
    write(state, feature);
    state.set("buy_bet", {{"bet", feature.bet * kRaise}}); // makes the offer
    Value offer = higherBet_.list(call)[1];
    offer.set("bet", feature.bet * kRaise);
    state.set("buy_bet", offer);
    return true;
}

void FeatureTrip::write(const Value& state, const Feature& feature) const
{
    state.set("feature_state", feature.type);
    state.set("bet", feature.bet);
    state.set("row", feature.rows);
    state.set(rules.gamesField, feature.games);
    state.set("hammer", feature.hammers);
}

/// Once the free games have begun, their bet stays as it is.
std::vector<Offer> FeatureTrip::offers(Call& call) const
{
    Value state = call.activity(rules.id);
    bool hasBegun = call.player().of("slot_features")[std::to_string(rules.theme)]["free_game"].exists();
    if (!waits(state) || !state["buy_bet"] || hasBegun) return {};
    return {{1, rules.price, Value::table()}};
}

void FeatureTrip::raiseBet(Call& call) const
{
    Value state = call.activity(rules.id);
    state.set("bet", state["buy_bet"]["bet"]);
    state.set("buy_bet", {});
}

Value FeatureTrip::featureIn(const Value& state) const
{
    Value feature{{"fg_num", state[rules.gamesField]}};
    for (const char* field : kFeatureFields) feature.set(field, state[field]);
    return feature;
}

void FeatureTrip::clear(const Value& state) const
{
    for (const char* field : kFeatureFields) state.set(field, 0);
    state.set(rules.gamesField, 0);
    state.set("buy_bet", {});
}

// --- Playing it ---

/// The theme may hold a feature already, which is then played first: the one that the player has left, or one
/// from the inbox.
void FeatureTrip::open(Call& call, const Value& feature, bool isFromMail) const
{
    Value all = call.player().of("slot_features");
    std::string theme = std::to_string(rules.theme);
    if (all[theme]["free_game"]) return;
    Value game{{"fg_type", feature["feature_state"]},
               {"free_spins", feature["fg_num"]},
               {"free_spin_total", feature["fg_num"]},
               {"total_win", 0},
               {"is_from_mail", isFromMail}};
    for (const char* field : {"bet", "row", "hammer"}) game.set(field, feature[field]);
    all.set(theme, {{"free_game", game}});
}

Value FeatureTrip::collect(Call& call) const
{
    Value state = call.activity(rules.id);
    if (!state || !waits(state)) return call.refuse("no_feature");
    open(call, featureIn(state), false);
    Value reply = Value::table();
    EventRules::tell(call, rules.id, reply);
    return reply;
}

void FeatureTrip::finish(Call& call, int64_t theme, const Value& game, const Value& reply)
{
    auto trip = std::ranges::find(featureTrips(), theme, [](auto* each) { return each->rules.theme; });
    if (trip == featureTrips().end()) return;
    int id = (*trip)->rules.id;
    Value state = call.activity(id); // before the inbox is looked at: the run may be over just now
    Value inbox = call.player().of("inbox_expired_prize"), mail = inbox[std::to_string(id)];
    if (!game["is_from_mail"].boolean() && state && waits(state)) {
        (*trip)->clear(state);
        if ((*trip)->rules.played) (*trip)->rules.played(call);
        return EventRules::tell(call, id, reply, "activity_data_updated");
    }
    if (mail["features"].length() == 0) return;
    mail["features"].removeItem(1);
    if (mail["features"].length() == 0)
        for (const char* field : {"features", "prize_dict"}) mail.set(field, {});
    if (mail.empty()) inbox.set(std::to_string(id), {});
    reply.set("inbox_expired_prize", inbox);
}

// --- The inbox ---

void FeatureTrip::moveToMail(const Value& state, const Value& mail) const
{
    constexpr int kWaiting = 2; // 1 stands for a feature that has been played
    if (!waits(state)) return;
    if (!mail["features"].isTable()) mail.set("features", Value::table());
    mail["features"].add(featureIn(state));
    mail.set("prize_dict", {{"1", kWaiting}});
}

Value FeatureTrip::collectMail(Call& call, const Value& mail) const
{
    if (mail["features"].length() == 0) return call.refuse("no_feature");
    open(call, mail["features"][1], true);
    return Value::table();
}
