#include "server/commands/FeatureRoad/FeatureRoad.h"

#include "server/Levels.h"
#include "server/commands/Pass/PassMail.h"

#include <cmath>

namespace {

constexpr double kTokenLimit = 100;
constexpr double kPaidBack = 0.04; // of what a player stakes on the way to a stop, as its prize
constexpr int kFirstGames = 5;

std::vector<const FeatureRoad*>& featureRoads()
{
    static std::vector<const FeatureRoad*> roads;
    return roads;
}

/// At the usual bet. The first stops come soon.
double spinsTo(int64_t stop)
{
    return 4 + static_cast<double>(stop);
}

Value prizeOf(int stop, double usualBet)
{
    if (stop % 8 == 0) return {{"card_list", Value::list({Value::list({0, stop / 8})})}};
    if (stop % 4 == 3) return {{"chips", 2 + stop / 2}};
    return {{"coins", std::round(usualBet * spinsTo(stop) * kPaidBack)}};
}

Value collectRoadPrize(Call& call)
{
    const FeatureRoad* road = FeatureRoad::find(call.fields["act_id"].integer());
    return road ? road->collect(call) : call.refuse("no_activity");
}

void walkRoads(Call& call, const Value& reply)
{
    for (const FeatureRoad* road : featureRoads()) road->walk(call, reply["list"][1]);
}

const Command collectRoadCommand("collect_spring_festival_prize", collectRoadPrize, Command::Grants);
const Addition roadsAtSpin("batch_spin", walkRoads);

} // namespace

FeatureRoad::FeatureRoad(const GameFacts& game, Rules own, CodePlace where)
    : GameFacts(game), rules(own),
      event_(id,
             {.begin = [this](Call& call, const Value& state) { lay(call, state); },
              .end = [this](Call& call, const Value& state, const Value& mail) { end(call, state, mail); },
              .supply =
                  [this](Call&, const Value& state) {
                      state.set("level", rules.boards.front().stop - 1);
                      for (const char* way : {"exp", "token"}) state.set(way, kTokenLimit * 0.9);
                  }},
             where),
      trip_(game, {.played = [this](Call& call) { finishBoard(call); }}, where)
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
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop) state["collect_flag"].add(0);
    priceStops(state, 1, Levels::defaultBet(call.player()));
    state.set("end_time", state["end_ts"]);
    state.set("level", 1);
    state.set("token_count", FeatureRoads::kStops);
    state.set("token_limit", kTokenLimit);
    for (const char* way : {"exp", "token"}) state.set(way, 0);
}

/// The prizes from this stop on, and what the way there takes.
void FeatureRoad::priceStops(const Value& state, int64_t first, double usualBet) const
{
    state.set("usual_bet", usualBet);
    for (int stop = static_cast<int>(first); stop <= FeatureRoads::kStops; ++stop) {
        int board = FeatureRoads::boardAt(rules.boards, stop);
        state["prize_list"].set(
            stop, board ? Value{{FeatureRoads::kFreeGames, {{"count", kFirstGames + board - 1}}}}
                        : prizeOf(stop, usualBet));
        if (board) state["ab_dict"].set(std::to_string(stop), std::round(usualBet * FeatureTrip::kBetShare));
    }
}

void FeatureRoad::walk(Call& call, const Value& result) const
{
    Value state = call.activity(id);
    if (call.stake.paid <= 0 || !state || call.player().level < rules.level) return;
    int64_t level = state["level"].integer();
    if (level >= FeatureRoads::kStops) return;
    double usualBet = Levels::defaultBet(call.player());
    if (state["usual_bet"].number() < usualBet) priceStops(state, level + 1, usualBet);
    double steps = kTokenLimit / spinsTo(level + 1) * call.stake.bet / usualBet;
    double before = state["token"].number();
    double after = std::min(kTokenLimit, std::round((before + steps) * 100) / 100);
    bool hasArrived = after >= kTokenLimit;
    if (hasArrived) state.set("level", level + 1);
    for (const char* way : {"exp", "token"}) state.set(way, hasArrived ? 0 : after);
    if (hasArrived) offerBoard(call, state);

    EventRules::tell(call, id, result, "activity_data_updated");
    Value told = result["activity_data_updated"];
    told.set(tokenKey(), after - before);
    if (hasArrived) told.set(FeatureRoads::stopsKey(*this), 1);
}

Value FeatureRoad::reset(Call& call) const
{
    Value state = call.activity(id), reply;
    bool isDone = state["level"].integer() >= FeatureRoads::kStops && state["collect_flag"].placeOf(0) == 0;
    if (isDone) lay(call, state);
    reply = isDone ? Value::table() : call.refuse("road_not_done");
    if (state) EventRules::tell(call, id, reply);
    return reply;
}

void FeatureRoad::arrange(Call& call, int64_t level, int64_t collected, double token) const
{
    Value state = call.activity(id);
    state.set("level", level);
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
        state["collect_flag"].set(stop, stop <= collected ? 1 : 0);
    for (const char* way : {"exp", "token"}) state.set(way, token);
    state.set("feature_state", 0);
    offerBoard(call, state);
}

// --- Prizes ---

bool FeatureRoad::take(Call& call, const Value& state, int stop, const Value& prize) const
{
    bool isDue = stop >= 1 && stop <= state["level"].integer() && state["collect_flag"][stop] != 1;
    if (!isDue || FeatureRoads::boardAt(rules.boards, stop)) return false;
    state["collect_flag"].set(stop, 1);
    PassMail::merge(call, prize, state["prize_list"][stop]);
    return true;
}

Value FeatureRoad::collect(Call& call) const
{
    Value state = call.activity(id), index = call.fields["index"], reply;
    if (!state) return call.refuse("no_activity");
    if (int board = FeatureRoads::boardAt(rules.boards, index.integer())) {
        reply = state["feature_state"] == board ? trip_.collect(call) : call.refuse("no_feature");
    } else {
        Value prize = Value::table();
        for (int stop = 1; stop <= FeatureRoads::kStops; ++stop)
            if (!index || index == stop) take(call, state, stop, prize);
        reply = prize.empty() ? call.refuse("no_prize") : call.grant(prize);
    }
    if (index) reply.set("index", index);
    EventRules::tell(call, id, reply);
    return reply;
}

FeatureTrip::Feature FeatureRoad::gamesOf(const Value& state, int board) const
{
    const FeatureRoads::Board& row = rules.boards[static_cast<size_t>(board - 1)];
    Value games = state["prize_list"][row.stop][FeatureRoads::kFreeGames];
    return {.bet = state["ab_dict"][std::to_string(row.stop)].number(),
            .games = static_cast<int>(games["count"].integer()),
            .rows = row.rows(),
            .hammers = row.hammers(),
            .type = board};
}

std::vector<int> FeatureRoad::waitingBoards(const Value& state) const
{
    std::vector<int> boards;
    int number = 0;
    for (const FeatureRoads::Board& board : rules.boards)
        if (++number; board.stop <= state["level"].integer() && state["collect_flag"][board.stop] != 1)
            boards.push_back(number);
    return boards;
}

void FeatureRoad::offerBoard(Call& call, const Value& state) const
{
    if (auto boards = waitingBoards(state); !boards.empty())
        trip_.award(call, gamesOf(state, boards.front()));
}

/// Boards are played in the order of the road, so it was the first of those that wait.
void FeatureRoad::finishBoard(Call& call) const
{
    Value state = call.activity(id);
    if (auto boards = waitingBoards(state); !boards.empty())
        state["collect_flag"].set(rules.boards[static_cast<size_t>(boards.front() - 1)].stop, 1);
    offerBoard(call, state);
}

/// A player who is too new for the event has never seen its road.
void FeatureRoad::end(Call& call, const Value& state, const Value& mail) const
{
    if (call.player().level < rules.level) return;
    Value prize = Value::table();
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop) take(call, state, stop, prize);
    if (!prize.empty()) PassMail::add(call, mail, "prize", prize);
    for (int board : waitingBoards(state)) {
        if (state["feature_state"] != board) trip_.write(state, gamesOf(state, board));
        trip_.moveToMail(call, state, mail);
    }
    state.set("feature_state", 0); // they are all in the mail
}
