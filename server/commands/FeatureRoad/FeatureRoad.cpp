/*
 * Runs a road of stops that players move along by spinning. walk() turns paid bets into tokens and
 * raises `level` when they reach the limit; collectStop() then pays a plain stop, or passes a stop
 * with a board on to the free games. `level`, `collect_flag`, `prize_list` and `ab_dict` in the
 * event's state carry everything between calls, and waitingIn() reads the next board to play from
 * them. At the end of the event, unclaimed stops and boards move to mail, and payMail() pays the
 * plain ones.
 */
#include "server/commands/FeatureRoad/FeatureRoad.h"

#include "rules/Store/StoreItems.h"
#include "server/Levels.h"
#include "server/commands/Pass/PassMail.h"

#include <cmath>

namespace {

constexpr double kTokenLimit = 100;
constexpr double kPaidBack = 0.04; // of what a player stakes on the way to a stop, as its prize
constexpr int kFirstGames = 5;

std::vector<const FeatureRoad*>& featureRoads()
{
    // Created at first use, so a road built during static initialisation finds the list ready,
    // whatever the order of the source files.
    static std::vector<const FeatureRoad*> roads;
    return roads;
}

/// At the usual bet. The first stops come soon.
double spinsTo(int64_t stop)
{
    // Stop 1 takes 5 spins, stop 20 takes 24.
    return 4 + static_cast<double>(stop);
}

Value prizeOf(int stop, double usualBet)
{
    // The order of the tests matters little, as no stop passes both: stop 8 gives one card and
    // stop 16 two, stop 3 gives 3 chips and stop 7 gives 5. With a usual bet of 1000, stop 1 gives
    // 1000 * 5 * 0.04 = 200 coins.
    if (stop % 8 == 0) return {{"card_list", Value::list({Value::list({0, stop / 8})})}};
    if (stop % 4 == 3) return {{"chips", 2 + stop / 2}};
    return {{"coins", std::round(usualBet * spinsTo(stop) * kPaidBack)}};
}

std::vector<int64_t> higherBetsOf(const FeatureRoads::Road& road)
{
    std::vector<int64_t> items;
    // The growing size is the offset: three boards and a first high bet of 1000 give the steps 10,
    // 11 and 12.
    while (items.size() < road.boards.size())
        items.push_back(STORE_ITEMS::idOf(0, static_cast<int>(road.firstHighBet / 100 + std::ssize(items)),
                                          FeatureTrip::Rules().price));
    return items;
}

Value collectRoadPrize(Call& call)
{
    const FeatureRoad* road = FeatureRoad::find(call.fields["act_id"].integer());
    return road ? road->collectStop(call) : call.refuse("no_activity");
}

void walkRoads(Call& call, const Value& reply)
{
    for (const FeatureRoad* road : featureRoads()) road->walk(call, reply["list"][1]);
}

const Command collectRoadCommand("collect_spring_festival_prize", collectRoadPrize, Command::Grants);
const Addition roadsAtSpin("batch_spin", walkRoads);

} // namespace

// The base is built before `road`, so its arguments use the parameter, and the callbacks read the
// member only when they run. They and the list of roads hold `this`, so a road must stay at its
// address while they are in use.
FeatureRoad::FeatureRoad(const GameFacts& game, const FeatureRoads::Road& itsRoad, CodePlace where)
    : FeatureTrip(game,
                  {.played =
                       [this](Call& call) {
                           Value state = call.activity(id);
                           if (waitingIn(state)) offerHigherBet(call, state);
                       },
                   .higherBetItems = higherBetsOf(itsRoad)},
                  where),
      road(itsRoad),
      event_(id,
             {.begin = [this](Call& call, const Value& state) { lay(call, state); },
              .price = [this](Call&, const Value& state) { adoptEarlierState(state); },
              .end = [this](Call& call, const Value& state, const Value& mail) { end(call, state, mail); },
              .supply =
                  [this](Call& call, const Value& state) {
                      // Puts the player one stop before the first board with 90 of 100 tokens and
                      // nothing collected, so that a little play reaches it.
                      arrange(call, state, road.boards.front().stop - 1, 0, kTokenLimit * 0.9);
                  },
              .collectMail = [this](Call& call, const Value& mail) { return payMail(call, mail); }},
             where)
{
    featureRoads().push_back(this);
}

const FeatureRoad* FeatureRoad::find(int64_t id)
{
    for (const FeatureRoad* road : featureRoads())
        if (road->id == id) return road;
    return nullptr;
}

// --- The road ---

/// The first stop is reached at once, as a welcome.
void FeatureRoad::lay(Call& call, const Value& state) const
{
    for (const char* list : {"prize_list", "collect_flag", "ab_dict"}) state.set(list, Value::table());
    // One 0 for each stop. reset() searches for a remaining 0 to see whether anything is
    // uncollected.
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop) state["collect_flag"].add(0);
    priceStops(state, 1, Levels::defaultBet(call.player()));
    state.set("end_time", state["end_ts"]);
    state.set("level", 1);
    state.set("token_limit", kTokenLimit);
    for (const char* way : {"exp", "token"}) state.set(way, 0);
}

/// The prizes from this stop on, and what the way there takes.
void FeatureRoad::priceStops(const Value& state, int64_t first, double usualBet) const
{
    // Kept so that walk() can notice when the player's usual bet has grown.
    state.set("usual_bet", usualBet);
    for (int stop = static_cast<int>(first); stop <= FeatureRoads::kStops; ++stop) {
        // Plain stops give 0 here, boards their number from 1. The first board brings 5 free
        // games, the second 6.
        int board = FeatureRoads::boardAt(road.boards, stop);
        state["prize_list"].set(
            stop, board ? Value{{FeatureRoads::kFreeGames, {{"count", kFirstGames + board - 1}}}}
                        : prizeOf(stop, usualBet));
        if (board) state["ab_dict"].set(std::to_string(stop), std::round(usualBet * FeatureTrip::kBetShare));
    }
}

void FeatureRoad::walk(Call& call, const Value& result) const
{
    Value state = call.activity(id);
    if (call.stake.paid <= 0 || !state || call.player().level < kLevel) return;
    int64_t level = state["level"].integer();
    if (level >= FeatureRoads::kStops) return;
    double usualBet = Levels::defaultBet(call.player());
    // Prices only rise: a lower usual bet changes nothing, and the stops already reached keep
    // their prizes.
    if (state["usual_bet"].number() < usualBet) priceStops(state, level + 1, usualBet);
    // On the way to stop 5, which takes 9 spins, the usual bet brings 100 / 9 = 11.11 tokens and
    // twice that bet 22.22.
    double steps = kTokenLimit / spinsTo(level + 1) * call.stake.bet / usualBet;
    double before = state["token"].number();
    // Capped at the limit. On arrival the count restarts at 0, so one spin moves at most one stop
    // and the surplus is lost.
    double after = std::min(kTokenLimit, std::round((before + steps) * 100) / 100);
    bool hasArrived = after >= kTokenLimit;
    if (hasArrived) state.set("level", level + 1);
    for (const char* way : {"exp", "token"}) state.set(way, hasArrived ? 0 : after);
    // Has to follow the raised level, or a board at the stop just reached would not be seen.
    auto board = hasArrived ? waitingIn(state) : std::nullopt;
    if (board && stopOf(board->type) == level + 1) offerHigherBet(call, state); // no other waits for longer

    EventRules::tell(call, id, result, "activity_data_updated");
    Value told = result["activity_data_updated"];
    // Tells the gain, not the new count: from 95 tokens an arrival tells 5 although the state is
    // back at 0.
    told.set(tokenKey(), after - before);
    if (hasArrived) told.set(FeatureRoads::stopsKey(*this), 1);
}

Value FeatureRoad::reset(Call& call) const
{
    Value state = call.activity(id), reply;
    // Both are needed, the last stop reached and no flag still 0, or a new road would wipe prizes
    // that are due.
    bool isDone = state["level"].integer() >= FeatureRoads::kStops && state["collect_flag"].placeOf(0) == 0;
    if (isDone) lay(call, state);
    reply = isDone ? Value::table() : call.refuse("road_not_done");
    if (state) EventRules::tell(call, id, reply);
    return reply;
}

void FeatureRoad::arrange(Call& call, const Value& state, int64_t level, int64_t collected,
                          double token) const
{
    state.set("level", level);
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
        state["collect_flag"].set(stop, stop <= collected ? 1 : 0);
    for (const char* way : {"exp", "token"}) state.set(way, token);
    // Drops the offer for the previous position before another is made for the board that waits
    // now.
    state.set("buy_bet", Value::table());
    if (waitingIn(state)) offerHigherBet(call, state);
}

// --- Prizes ---

bool FeatureRoad::take(Call& call, const Value& state, int stop, const Value& prize) const
{
    bool isDue = stop >= 1 && stop <= state["level"].integer() && state["collect_flag"][stop] != 1;
    // Boards are refused here even when due, as their prize is games to play, not something to
    // merge.
    if (!isDue || FeatureRoads::boardAt(road.boards, stop)) return false;
    // Flagged as it is merged, so a stop can't be paid twice, whether by request or by mail.
    state["collect_flag"].set(stop, 1);
    PassMail::merge(call, prize, state["prize_list"][stop]);
    return true;
}

Value FeatureRoad::collectStop(Call& call) const
{
    Value state = call.activity(id), index = call.fields["index"], reply;
    if (!state) return call.refuse("no_activity");
    if (int board = FeatureRoads::boardAt(road.boards, index.integer())) {
        auto waiting = waitingIn(state);
        // Only the first unplayed board can start. Asking for the second while the first still
        // waits is refused.
        reply = waiting && waiting->type == board ? collect(call) : call.refuse("no_feature");
    } else {
        Value prize = Value::table();
        // Without an index every plain stop that is due is collected together.
        for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
            if (!index || index == stop) take(call, state, stop, prize);
        reply = prize.empty() ? call.refuse("no_prize") : call.grant(prize);
    }
    if (index) reply.set("index", index);
    EventRules::tell(call, id, reply);
    return reply;
}

// --- Free games ---

/// Boards are played in the order of the road.
std::optional<FeatureTrip::Feature> FeatureRoad::waitingIn(const Value& state) const
{
    int type = 0;
    for (const FeatureRoads::Board& board : road.boards) {
        // Counted before any board is skipped, so the type stays equal to the number that
        // boardAt() gives for the stop.
        ++type;
        if (board.stop > state["level"].integer() || state["collect_flag"][board.stop] == 1) continue;
        Value games = state["prize_list"][board.stop][FeatureRoads::kFreeGames];
        return Feature{.bet = state["ab_dict"][std::to_string(board.stop)].number(),
                       .games = static_cast<int>(games["count"].integer()),
                       .rows = board.rows(),
                       .hammers = board.hammers(),
                       .type = type};
    }
    return std::nullopt;
}

void FeatureRoad::keep(const Value& state, const Feature& feature) const
{
    int stop = stopOf(feature.type);
    // Writes to the same fields that waitingIn() reads, so a changed bet or number of games is
    // found again at the next call.
    state["ab_dict"].set(std::to_string(stop), feature.bet);
    state["prize_list"][stop][FeatureRoads::kFreeGames].set("count", feature.games);
}

void FeatureRoad::clear(const Value& state) const
{
    // The flag makes the next waitingIn() move on to the following board, or return nothing.
    if (auto waiting = waitingIn(state)) state["collect_flag"].set(stopOf(waiting->type), 1);
    state.set("buy_bet", Value::table());
}

/// Earlier versions kept the bet that was paid for beside the road.
void FeatureRoad::adoptEarlierState(const Value& state) const
{
    if (!state.has("feature_state")) return;
    // The paid bet is carried over only when it is above the one on the road, so a player never
    // loses by the change.
    if (auto waiting = waitingIn(state); waiting && state["bet"].number() > waiting->bet) {
        waiting->bet = state["bet"].number();
        keep(state, *waiting);
    }
    for (const char* field : {"feature_state", "bet", "row", "fg_num", "hammer"}) state.set(field, {});
}

// --- The inbox ---

/// A player who is too new for the event has never seen its road.
void FeatureRoad::end(Call& call, const Value& state, const Value& mail) const
{
    if (call.player().level < kLevel) return;
    // take() passes over boards and collected stops. Each other reached stop is filed under its
    // number, the name payMail() looks for.
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
        if (Value prize = Value::table(); take(call, state, stop, prize))
            PassMail::add(call, mail, std::to_string(stop).c_str(), prize);
    // clear() is what ends the loop: each pass mails one board and flags it as done.
    for (; waitingIn(state); clear(state)) moveToMail(call, state, mail);
}

void FeatureRoad::describeMail(const Value& mail) const
{
    // Entries of an earlier call are dropped first, so that the check below only tells apart
    // features within this list. When two share a stop, the first is shown.
    for (const FeatureRoads::Board& board : road.boards) mail.set(std::to_string(board.stop), {});
    for (const Value& feature : mail["features"].list()) {
        std::string stop = std::to_string(stopOf(feature["feature_state"].integer()));
        Value games{{"count", feature["fg_num"]}, {"bet", feature["bet"]}};
        if (!mail.has(stop)) mail.set(stop, {{FeatureRoads::kFreeGames, games}});
    }
    mail.set("prize_dict", {}); // of an earlier version
}

Value FeatureRoad::payMail(Call& call, const Value& mail) const
{
    Value prize = Value::table();
    std::vector<std::string> names{"prize"}; // of an earlier version
    // Board stops are left out, because their entries describe games and are no prize to merge.
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
        if (!FeatureRoads::boardAt(road.boards, stop)) names.push_back(std::to_string(stop));
    for (const std::string& name : names) {
        PassMail::merge(call, prize, mail[name]);
        // Emptied as it is paid, so collecting the same mail again ends in a refusal.
        mail.set(name, {});
    }
    return prize.empty() ? call.refuse("no_prize") : call.grant(prize);
}
