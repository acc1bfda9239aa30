// The raffle. Spins earn tickets and complete missions, and all tickets take part in each draw. The state:
//
//   token, token_count   the tickets, and how many open the draw of the grand prize
//   spin_progress        the way to the next ticket, 0 to 1
//   booster              the spins that still earn twice the tickets
//   mission              {number, kind, target, progress, reward, claimed}: those completed, the current one,
//                        and nine more
//   raffle_prize         {prize_type, draw_slot, reward} for each that waits to be collected
//   draw_prize           the cash of each type of prize
//   drawn_ts             the latest draw that was held for this player

#include "rules/Games.h"
#include "rules/LuckyLumo/LuckyLumoConfig.h"
#include "server/Days.h"
#include "server/EventRules.h"
#include "server/commands/MiniGame/EventDollar.h"
#include "server/commands/Pass/PassMail.h"
#include "server/commands/Pass/PassRanking.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace LuckyLumoConfig;

constexpr int kRaffle = Games::kLuckyLumo.id;
constexpr int64_t kRaffleFromLevel = 100; // of the player
constexpr double kGrandPrizeTickets = 2000, kTrialTickets = 1800;
constexpr double kDoubledSpins = 5; // after each mission

struct DrawPrize {
    const char* prize_type;
    int winners;
    double cash;
};
constexpr DrawPrize kDrawPrizes[] = {{"grand", 1, 30}, {"major", 2, 5}, {"minor", 5, 1}};

/// Below the level there is no raffle.
Value raffleOf(Call& call)
{
    return call.player().level < kRaffleFromLevel ? Value() : call.activity(kRaffle);
}

// --- Missions ---

/// The missions take turns, and each turn asks for more.
Value raffleMission(int64_t number)
{
    constexpr struct {
        const char* kind;
        double target, growth;
    } kMissions[] = {{"spin", 10, 10}, {"ticket", 250, 250}, {"win", 5, 4}, {"big_win", 2, 1}};
    constexpr int64_t kKinds = std::size(kMissions), kCardEvery = 3, kChipsEvery = 2;
    double turn = std::floor(static_cast<double>((number - 1) / kKinds));
    const auto& [kind, target, growth] = kMissions[(number - 1) % kKinds];
    Value reward{{"cash", 0.2 + 0.1 * turn}};
    if (number % kCardEvery == 0) reward.set("card_list", Value::list({Value::list({0, 1})}));
    if (number % kChipsEvery == 0) reward.set("chips", 20 + 10 * turn);
    return {{"number", number}, {"kind", kind},     {"target", target + growth * turn},
            {"progress", 0},    {"reward", reward}, {"claimed", 0}};
}

Value currentMission(const Value& state)
{
    return state["mission"][static_cast<int>(state["mission"].length()) - kLockedMissions];
}

/// Another mission is told, and collected ones at the head of the list are dropped.
void completeMission(const Value& state)
{
    Value missions = state["mission"];
    currentMission(state).set("progress", currentMission(state)["target"]);
    missions.add(raffleMission(missions[static_cast<int>(missions.length())]["number"].integer() + 1));
    while (missions.length() > kLockedMissions + 1 && missions[1]["claimed"] == 1) missions.removeItem(1);
    state.set("booster", state["booster"].number() + kDoubledSpins);
}

double countsForMission(const std::string& kind, const Call::Stake& stake, double tickets)
{
    constexpr double kBigWin = 3; // bets
    if (kind == "ticket") return tickets;
    if (kind == "win") return stake.win > 0;
    if (kind == "big_win") return stake.win >= kBigWin * stake.bet;
    return 1;
}

/// The sum of a list of reward descriptors.
Value sumOf(Call& call, const Value& rewards)
{
    Value sum = Value::table();
    for (const Value& reward : rewards.list()) PassMail::merge(call, sum, reward);
    return sum;
}

/// Marks the waiting prizes of completed missions as collected, or only that of one, and returns them.
Value takeMissionPrizes(const Value& state, const Value& number = {})
{
    Value taken = Value::table();
    for (const Value& mission : state["mission"].list()) {
        if (mission["number"] == currentMission(state)["number"]) break;
        if (mission["claimed"] != 0 || (number && mission["number"] != number)) continue;
        mission.set("claimed", 1);
        taken.add(mission["reward"].deepCopy());
    }
    return taken;
}

Value takeDrawPrizes(const Value& state)
{
    Value taken = Value::table();
    for (const Value& prize : state["raffle_prize"].list()) taken.add(prize["reward"].deepCopy());
    state.set("raffle_prize", Value::table());
    return taken;
}

// --- Draws ---

/// Takes the winner out, so that nobody wins twice in a draw. Null without any tickets.
Value drawTicket(Random& random, std::vector<Value>& entrants,
                 const std::function<bool(const Value&)>& mayWin)
{
    double tickets = 0;
    for (const Value& entrant : entrants)
        if (mayWin(entrant)) tickets += entrant["score"].number();
    double drawn = random.between(0, tickets);
    for (auto entrant = entrants.begin(); entrant != entrants.end(); ++entrant) {
        if (!mayWin(*entrant) || (drawn -= (*entrant)["score"].number()) >= 0) continue;
        Value winner = *entrant;
        entrants.erase(entrant);
        return winner;
    }
    return {};
}

void holdDraw(Call& call, const Value& state, int64_t time)
{
    const Player& player = call.player();
    std::vector<Value> entrants = {PassRanking::entryOf(player)};
    entrants[0].set("score", state["token"]);
    Value rivals = PassRanking::standings(player, state, time)["leader_board"];
    for (const Value& rival : rivals.list())
        if (rival["user_id"] != player.id) entrants.push_back(rival);

    Value records = Value::table();
    for (const auto& [type, winners, cash] : kDrawPrizes) {
        double coins = std::round(cash * Levels::oneDollarCoins(player));
        auto mayWin = [&, isGrand = type == kDrawPrizes[0].prize_type](const Value& entrant) {
            return !isGrand || entrant["user_id"] != player.id ||
                   state["token"].number() >= state["token_count"].number();
        };
        for (int i = 0; i < winners; ++i) {
            Value winner = drawTicket(call.random(), entrants, mayWin);
            if (!winner) continue;
            if (winner["user_id"] == player.id)
                state["raffle_prize"].add(
                    {{"prize_type", type}, {"draw_slot", time}, {"reward", {{"coins", coins}}}});
            for (const char* field : {"score", "placing", "wt_lv", "vip"}) winner.set(field, {});
            winner.set("prize_type", type);
            winner.set("prize_amount", coins);
            records.add(winner);
        }
    }
    call.player().of("lucky_lumo")["draw_records"].add({{"draw_slot", time}, {"records", records}});
    state.set("drawn_ts", time);
}

/// Holds all draws that are due, also those that fell while the player was away.
void holdDraws(Call& call, const Value& state)
{
    int64_t until = std::min(call.now(), state["end_ts"].integer());
    for (int64_t day = Days::of(state["drawn_ts"].integer()) * Days::kSeconds; day < until;
         day += Days::kSeconds)
        for (std::string_view clockTime : scheduleConfig)
            if (int64_t time = day + *secondsOf(clockTime);
                time > state["drawn_ts"].integer() && time <= until)
                holdDraw(call, state, time);
}

/// After a login, the client itself shows a prize that waits. A player without tickets has taken no part.
void tellDraws(Call& call, const Value&)
{
    Value state = raffleOf(call);
    if (!state) return;
    for (const char* field : {"one_dollar_coins", "system_mul_1m"})
        state.set(field, eventDollarCoins(call.player()));
    int64_t drawnBefore = state["drawn_ts"].integer();
    size_t wonBefore = state["raffle_prize"].length();
    holdDraws(call, state);
    if (state["drawn_ts"] == drawnBefore || state["token"] == 0 || call.command == "login") return;
    if (state["raffle_prize"].length() == wonBefore)
        return call.push("lucky_lumo_broadcast_spc", {{"draw_slot", state["drawn_ts"]}});
    Value news = Value::table();
    EventRules::tell(call, kRaffle, news);
    call.push("lucky_lumo_prize_spc", news);
}

// --- Spins ---

void earnTickets(Call& call, const Value& reply)
{
    tellDraws(call, reply);
    Value state = call.stake.paid > 0 ? raffleOf(call) : Value();
    if (!state) return;
    bool isDoubled = state["booster"].number() > 0;
    if (isDoubled) state.set("booster", state["booster"].number() - 1);
    double earned = state["spin_progress"].number() + kTicketsPerDollar * call.stake.bet /
                                                          state["one_dollar_coins"].number() *
                                                          (isDoubled ? 2 : 1);
    double tickets = std::floor(earned);
    state.set("spin_progress", earned - tickets);
    state.set("token", state["token"].number() + tickets);

    Value result{{"delta_token", tickets}}, mission = currentMission(state);
    mission.set("progress",
                mission["progress"].number() + countsForMission(mission["kind"].text(), call.stake, tickets));
    if (mission["progress"].number() >= mission["target"].number()) {
        completeMission(state);
        result.set("completed_mission", mission["number"]);
    }
    reply["list"][1].set(std::to_string(kRaffle) + "_res", result);
    EventRules::tell(call, kRaffle, reply["list"][1], "activity_data_updated");
}

// --- Commands ---

Value replyWithRaffle(Call& call, const Value& prize)
{
    Value reply = prize.empty() ? call.refuse("no_reward") : call.grant(prize);
    EventRules::tell(call, kRaffle, reply);
    return reply;
}

/// {number}: that mission's prize, or without it those of all completed missions.
Value collectMissionPrize(Call& call)
{
    Value state = raffleOf(call);
    return state ? replyWithRaffle(call, sumOf(call, takeMissionPrizes(state, call.fields["number"])))
                 : call.refuse("no_activity");
}

/// Everything that the draws have brought.
Value collectRafflePrize(Call& call)
{
    Value state = raffleOf(call);
    return state ? replyWithRaffle(call, sumOf(call, takeDrawPrizes(state))) : call.refuse("no_activity");
}

/// The share of the other players who have fewer tickets, in percent.
Value getRaffleRank(Call& call)
{
    Value state = raffleOf(call);
    if (!state) return call.refuse("no_activity");
    Value board = PassRanking::standings(call.player(), state, call.now())["leader_board"];
    double behind = 0, others = 0;
    for (const Value& rival : board.list()) {
        if (rival["user_id"] == call.player().id) continue;
        ++others;
        behind += rival["score"].number() < state["token"].number();
    }
    return {{"rank_percent", std::floor(100 * behind / others)}};
}

Value getDrawRecords(Call& call)
{
    if (!raffleOf(call)) return call.refuse("no_activity");
    tellDraws(call, {});
    return {{"draw_records", call.player().of("lucky_lumo")["draw_records"]}};
}

// --- A run ---

void beginRaffle(Call& call, const Value& state)
{
    constexpr double kLeastTickets = 1, kLeaderTickets = 30'000;
    PassRanking::begin(call, state, {"token", kLeastTickets, kLeaderTickets});
    state.set("rank_prize", {}); // the places win nothing here
    for (const char* count : {"token", "spin_progress", "booster"}) state.set(count, 0);
    for (const char* field : {"one_dollar_coins", "system_mul_1m"})
        state.set(field, eventDollarCoins(call.player()));
    state.set("token_count", kGrandPrizeTickets);
    state.set("drawn_ts", state["start_ts"]);
    for (const char* list : {"mission", "raffle_prize", "draw_prize"}) state.set(list, Value::table());
    for (int number = 1; number <= kLockedMissions + 1; ++number) state["mission"].add(raffleMission(number));
    for (const auto& [type, winners, cash] : kDrawPrizes) state["draw_prize"].set(type, {{"cash", cash}});
    call.player().of("lucky_lumo").set("draw_records", Value::table());
}

/// The mail has a list of reward descriptors for the missions, and one for the draws.
void endRaffle(Call& call, const Value& state, const Value& mail)
{
    holdDraws(call, state);
    auto leave = [&](const char* prize_type, const Value& rewards) {
        for (const Value& reward : rewards.list()) {
            if (!mail[prize_type]) mail.set(prize_type, Value::table());
            mail[prize_type].add(sumOf(call, Value::list({reward}))); // in coins, as they are worth today
        }
    };
    leave("mission_prize", takeMissionPrizes(state));
    leave("raffle_prize", takeDrawPrizes(state));
    call.player().data.set("lucky_lumo", {});
}

Value collectRaffleMail(Call& call, const Value& mail)
{
    std::string type = call.fields["prize_type"].text();
    if (type != "mission_prize" && type != "raffle_prize") return EventRules::payPrize(call, mail);
    Value prize = sumOf(call, mail[type]);
    mail.set(type, {});
    return prize.empty() ? call.refuse("no_prize") : call.grant(prize);
}

const EventRules raffleRules(kRaffle, {.begin = beginRaffle,
                                       .end = endRaffle,
                                       .supply =
                                           [](Call&, const Value& state) {
                                               state.set("token", kTrialTickets);
                                               completeMission(state);
                                           },
                                       .guide = Games::kLuckyLumo.guide,
                                       .collectMail = collectRaffleMail});
const Addition raffleAdditions[] = {
    {"login", tellDraws}, {"keepalive", tellDraws}, {"batch_spin", earnTickets}};
const Command raffleCommands[] = {{"collect_lucky_lumo_mission_prize", collectMissionPrize, Command::Grants},
                                  {"collect_lucky_lumo_raffle_prize", collectRafflePrize, Command::Grants},
                                  {"get_lucky_lumo_rank_info", getRaffleRank},
                                  {"get_lucky_lumo_raffle_records", getDrawRecords}};

} // namespace
