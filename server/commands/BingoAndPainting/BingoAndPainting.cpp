// The monthly painting board. The event's state is the block `bingo_painting` of the client, whose fields
// BingoAndPaintingControl.h lists. Missions count deeds (server/Achievements.h), and the days on which the
// player came; a day that was missed can be bought back with chips.

#include "engine/core/Clock.h"
#include "rules/BingoAndPainting/PaintingRules.h"
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/ChipsUse.h"
#include "server/commands/Pass/PassMail.h"

#include <array>
#include <chrono>
#include <cmath>

namespace {

using namespace PaintingRules;

constexpr const char* kPaintingBlock = "bingo_painting";
constexpr const char* kDaysMission = "played_days";
constexpr double kDayPrice = 50, kTrialShare = 0.5;

struct PaintingMission {
    const char* deed;
    std::array<double, kTargets> targets;
};
using PaintingMissions = std::array<PaintingMission, kMissions>;
// clang-format off
/// Of a month, in turn. The first counts days.
constexpr PaintingMissions kMissionsOfMonths[] = {
    {{{kDaysMission,   {2, 5, 9, 14, 20}},
      {"spins",        {100, 300, 700, 1200, 2000}},
      {"big_wins",     {2, 6, 12, 20, 30}},
      {"time_bonuses", {3, 10, 20, 35, 50}},
      {"cards",        {5, 20, 40, 70, 100}}}},
    {{{kDaysMission,   {2, 5, 9, 14, 20}},
      {"spins",        {100, 300, 700, 1200, 2000}},
      {"free_games",   {1, 3, 6, 10, 15}},
      {"time_bonuses", {3, 10, 20, 35, 50}},
      {"sign_ins",     {2, 5, 9, 14, 20}}}},
};
// clang-format on

/// The last line also brings the month's picture.
Value linePrize(int line, const Value& state)
{
    switch (line) {
    case 1:
        return {{"cash", 0.5}};
    case 2:
        return {{"card", Value::list({0, 1})}};
    case 3:
        return {{"cash", 1.5}};
    case 4:
        return {{"card", Value::list({0, 2})}};
    default:
        return {{"cash", 5}, {"background", state["bg_num"]}};
    }
}

/// The player's state, unless the run is over. It may be read outside a call.
Value paintingOf(const Player& player)
{
    Value state = player.data["activity_data"][std::to_string(kPainting)];
    return state["end_ts"].number() > Clock::wall() ? state : Value();
}

/// Empty when the board is not open to the player.
Value openPainting(Call& call)
{
    if (call.player().level < unlockLevel(static_cast<double>(call.now()))) return {};
    Value state = call.activity(kPainting);
    return state["all_finish"] == -1 ? Value() : state;
}

void countForPainting(const Value& state, std::string_view deed, double amount)
{
    for (Value missions = state["mission_info"]; const Value& mission : missions.list()) {
        if (mission["deed"].text() != deed) continue;
        mission.set("current", mission["current"].number() + amount);
        int finish = static_cast<int>(mission["finish"].integer());
        while (finish < kTargets && mission["current"].number() >= mission["target"][finish + 1].number())
            ++finish;
        mission.set("finish", finish);
    }
}

bool isLineComplete(const Value& state, int line)
{
    for (Value missions = state["mission_info"]; const Value& mission : missions.list())
        if (mission["finish"].integer() < line) return false;
    return true;
}

// --- Prizes ---

/// Coins follow the player's level until their line is complete.
void pricePaintingLines(Call& call, const Value& state)
{
    for (int line = 1; line <= kTargets; ++line) {
        if (state["prize_list"].has(line) && isLineComplete(state, line)) continue;
        Value prize = Value::table();
        PassMail::merge(call, prize, linePrize(line, state));
        state["prize_list"].set(line, prize);
    }
}

/// Marks complete lines as collected, one or all (0), and returns the sum of their prizes.
Value takePaintingPrizes(Call& call, const Value& state, int64_t only)
{
    Value sum = Value::table();
    for (int line = 1; line <= kTargets; ++line) {
        if ((only != 0 && only != line) || state["collect_flag"][line] == 1 || !isLineComplete(state, line))
            continue;
        state["collect_flag"].set(line, 1);
        PassMail::merge(call, sum, state["prize_list"][line]);
    }
    return sum;
}

/// {type, index}. `type` 1 collects the line `index`, 2 all that are complete.
Value collectPainting(Call& call)
{
    Value state = openPainting(call), line = call.fields["index"];
    if (!state) return call.refuse("no_activity");
    bool isAll = call.fields["type"] == 2;
    if (!isAll && (call.fields["type"] != 1 || line.integer() < 1)) return call.refuse("no_line");
    Value prize = takePaintingPrizes(call, state, isAll ? 0 : line.integer());
    Value reply = prize.empty() ? call.refuse("no_reward") : call.grant(prize);
    reply.set(kPaintingBlock, state);
    return reply;
}

// --- Days ---

/// A past day without a visit can be bought back, as long as the mission is open that counts them.
void offerMissedDay(const Value& state)
{
    bool isOpen = state["mission_info"][1]["finish"].integer() < kTargets;
    int day = isOpen ? static_cast<int>(state["day"].integer()) - 1 : 0;
    while (day > 0 && state["day_flag"][day] == 1) --day;
    state.set("max_resign_day", day > 0 ? Value(day) : Value());
}

/// On the last day, missed ones cost half.
void turnPaintingDay(Call& call, const Value& state)
{
    int64_t day = state["day"].integer();
    for (int64_t missed = state["day_flag"].length() + 1; missed < day; ++missed)
        state["day_flag"].set(missed, 0);
    if (state["day_flag"][state["day"]] != 1) countForPainting(state, kDaysMission, 1);
    state["day_flag"].set(day, 1);
    offerMissedDay(state);
    bool isLastDay = state["end_ts"].integer() - call.now() <= Days::kSeconds;
    state.set("resign_price", isLastDay ? kDayPrice / 2 : kDayPrice);
    if (state["collect_flag"].placeOf(0) == 0) state.set("all_finish", -1);
}

/// {m_type, day}
Value buyBackDay(Call& call)
{
    Value state = openPainting(call);
    int day = call.fields["day"].countUpTo(INT32_MAX);
    if (!state) return call.refuse("no_activity");
    if (day < 1 || day > state["max_resign_day"].integer() || state["day_flag"][day] == 1)
        return call.refuse("no_day");
    if (!ChipsUse::pay(call, state["resign_price"].number())) return call.refuse("no_chips");
    state["day_flag"].set(day, 1);
    countForPainting(state, kDaysMission, 1);
    offerMissedDay(state);
    return {{kPaintingBlock, state}};
}

// --- Runs ---

void beginPainting(Call& call, const Value& state)
{
    using namespace std::chrono;
    year_month_day date{floor<days>(sys_seconds(seconds(call.now())))};
    int month = int(date.year()) * 12 + static_cast<int>(unsigned(date.month())) - 1;
    state.set("bg_num", kFirstPicture + month % kPictures);
    state.set("all_finish", 0);
    for (const char* list : {"mission_info", "collect_flag", "prize_list", "day_flag"})
        state.set(list, Value::table());
    for (const auto& [deed, targets] : kMissionsOfMonths[month % std::size(kMissionsOfMonths)]) {
        Value mission = {{"deed", deed}, {"finish", 0}, {"current", 0}, {"target", Value::table()}};
        for (double target : targets) mission["target"].add(target);
        state["mission_info"].add(mission);
    }
    for (int line = 1; line <= kTargets; ++line) state["collect_flag"].add(0);
    pricePaintingLines(call, state);
}

/// The mail holds one picture. An older one that still waits there becomes the player's.
void makeRoomForPicture(const Player& player, const Value& mail)
{
    Value older = mail["prize"]["background"], owned = player.of("bg_list");
    if (!older) return;
    if (owned.placeOf(older) == 0) owned.add(older);
    mail["prize"].set("background", {});
}

/// The board has no id in the inbox, but its own name.
void endPainting(Call& call, const Value& state, const Value&)
{
    if (call.player().level < unlockLevel(state["end_ts"].number())) return;
    Value left = takePaintingPrizes(call, state, 0), inbox = call.player().of("inbox_expired_prize");
    if (left.empty()) return;
    Value mail = inbox[kPaintingBlock].isTable() ? inbox[kPaintingBlock] : Value::table();
    if (left["background"]) makeRoomForPicture(call.player(), mail);
    PassMail::add(call, mail, "prize", left);
    inbox.set(kPaintingBlock, mail);
}

void tellPainting(Call& call, const Value& reply)
{
    if (call.guest.isKicked) return;
    Value told = reply["list"] ? reply["list"][1] : reply, state = call.activity(kPainting);
    if (!state) return;
    pricePaintingLines(call, state);
    told.set(kPaintingBlock, state);
}

const EventRules paintingRules(
    kPainting, {.begin = beginPainting,
                .end = endPainting,
                .supply =
                    [](Call&, const Value& state) {
                        for (Value missions = state["mission_info"]; const Value& mission : missions.list())
                            countForPainting(state, mission["deed"].text(),
                                             std::floor(mission["target"][2].number() * kTrialShare));
                    },
                .newDay = turnPaintingDay});
const Achievements::Listener paintingDeeds([](Player& player, std::string_view deed, double amount) {
    if (Value state = paintingOf(player)) countForPainting(state, deed, amount);
});
const Command collectPaintingCommand("bingo_painting_collect_prize", collectPainting, Command::Grants);
const ChipsUse paintingDays(kPaintingBlock, buyBackDay);

constexpr int kAfterPaintingDeeds = 10;
const Addition paintingAdditions[] = {{"login", tellPainting, kAfterPaintingDeeds},
                                      {"keepalive", tellPainting, kAfterPaintingDeeds},
                                      {"enter_lobby", tellPainting, kAfterPaintingDeeds},
                                      {"batch_spin", tellPainting, kAfterPaintingDeeds},
                                      {"collect_coins", tellPainting, kAfterPaintingDeeds},
                                      {"collect_cash_bonus", tellPainting, kAfterPaintingDeeds}};

} // namespace
