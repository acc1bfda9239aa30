/*
 * Counts what a player does in one theme towards a fixed list of tasks, and rewards each finished
 * one with picks for the badge game. Counting stamps the time of completion; the stamps are read
 * back as bits, which decide the open tier and are told to the client. The stored tables are
 * created on first use, so no call has to prepare them.
 */
#include "server/commands/Badge/BadgeBook.h"

#include "rules/Badge/BadgeConfig.h"

#include <algorithm>

namespace {

using Deed = BadgeBook::Deed;

struct Task {
    Deed deed;
    double target;
    int picks;
    double minBet;
};
/// Their names and texts are in the theme's own table.
constexpr Task kGrimvaleTasks[BadgeConfig::kTasks] = {
    {Deed::Spins, 30, 2, 10'000},  {Deed::FreeGames, 1, 2, 10'000},      {Deed::FreeSpins, 40, 3, 50'000},
    {Deed::BigWins, 5, 3, 50'000}, {Deed::CoinsWon, 30'000'000, 4, 1e5}, {Deed::Wheels, 1, 4, 1e5},
};

template <class Member>
Value listOf(Member member)
{
    Value list = Value::table();
    for (const Task& task : kGrimvaleTasks) list.add(task.*member);
    return list;
}

} // namespace

bool BadgeBook::isOpen() const
{
    return isOn() && player_.level >= BadgeConfig::kLevel;
}

/// `current_list` and `ts_list`, the time at which each task was completed.
Value BadgeBook::record() const
{
    if (!notes()["tasks"]) {
        // The second list is a copy, since Values share their table: otherwise progress on a task
        // would read as its completion time.
        Value none = Value::table();
        for (int task = 1; task <= BadgeConfig::kTasks; ++task) none.add(0);
        notes().set("tasks", {{"current_list", none}, {"ts_list", none.deepCopy()}});
    }
    return notes()["tasks"];
}

// Task n is bit n - 1, so tasks 1 and 3 give 5.
unsigned BadgeBook::done() const
{
    unsigned bits = 0;
    for (int task = 1; task <= BadgeConfig::kTasks; ++task)
        if (record()["ts_list"][task].number() > 0) bits |= 1u << (task - 1);
    return bits;
}

bool BadgeBook::count(int64_t theme, double bet, const Amounts& amounts, int64_t now)
{
    if (!isOpen() || !hasTasks(theme)) return false;
    // Taken once before the loop, so a task finished here can open a further tier only at the next
    // call.
    int tier = BadgeConfig::openTier(done());
    Value current = record()["current_list"], times = record()["ts_list"];
    bool hasMoved = false;
    for (int number = 1; number <= BadgeConfig::kTasks; ++number) {
        const Task& task = kGrimvaleTasks[number - 1];
        auto amount = std::ranges::find(amounts, task.deed, &Amounts::value_type::first);
        bool isOpen = BadgeConfig::getTaskType(number) <= tier && bet >= task.minBet;
        if (amount == amounts.end() || amount->second <= 0 || !isOpen || times[number].number() > 0) continue;
        hasMoved = true;
        // Progress stops at the target: 35 of 40 free spins and 10 more give 40, which stamps the
        // time and adds 3 picks. The stamp makes later calls skip the task, so it pays once.
        current.set(number, std::min(task.target, current[number].number() + amount->second));
        if (current[number].number() < task.target) continue;
        times.set(number, now);
        game().set("picks", game()["picks"].number() + task.picks);
    }
    return hasMoved;
}

Value BadgeBook::briefStatus() const
{
    return Value::list({{{"tid", kTheme}, {"bin", done()}}});
}

Value BadgeBook::taskStatus() const
{
    // A copy, so the constant lists below are not stored with the player's progress.
    Value status = record().deepCopy();
    status.set("target_list", listOf(&Task::target));
    status.set("token_list", listOf(&Task::picks));
    status.set("min_bet_list", listOf(&Task::minBet));
    return {{std::to_string(kTheme), status}};
}

Value BadgeBook::game() const
{
    if (!notes()["game"])
        notes().set("game", {{"picks", 0},
                             {"progress", 0},
                             {"pick_target", BadgeConfig::kPickTarget},
                             {"multi", 0},
                             {"game_prize", Value::table()}});
    return notes()["game"];
}
