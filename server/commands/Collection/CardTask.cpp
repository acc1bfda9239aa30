/*
 * Runs a task of three rounds on the table it is given, each with a target for normal and one for
 * golden cards. begin() stamps the period and opens round 1. count() adds a card, and once both
 * targets are met it returns the prize and opens the next round from the cards still missing.
 */
#include "server/commands/Collection/CardTask.h"

#include "rules/Profile/ProfileItems.h"
#include "server/Days.h"

#include <algorithm>

namespace {

struct TaskRound {
    int normal, golden;
    double cash;
};
constexpr TaskRound kTaskRounds[] = {{12, 2, 10}, {24, 5, 25}, {48, 10, 60}};
constexpr int64_t kAllRoundsDone = -1;

/// The prize is raised in the first week of a period.
constexpr double kEarlyRate = 1.5;
constexpr int64_t kEarlySeconds = 7 * Days::kSeconds;

} // namespace

CardTask::CardTask(Value record, const CardSeason& season, int64_t now)
    : record_(std::move(record)), season_(season), now_(now)
{
}

void CardTask::begin(Missing missing)
{
    record_.set("period", season_.period());
    startRound(1, missing);
}

/// When no round is left, the figures of the last one stay.
void CardTask::startRound(int64_t round, Missing missing)
{
    // With nothing missing both targets would be 0 and count() could never finish the round, so
    // the task ends here too.
    if (round > std::ssize(kTaskRounds) || missing.normal + missing.golden == 0)
        return record_.set("mission_round", kAllRoundsDone);
    const TaskRound& rules = kTaskRounds[round - 1];
    record_.set("mission_round", round);
    record_.set("prize", {{"cash", rules.cash}});
    if (round == std::ssize(kTaskRounds))
        record_["prize"].set(
            "frame", ProfileItems::kSeasonFrames[season_.period() % std::ssize(ProfileItems::kSeasonFrames)]);
    record_.set("normal_current", 0);
    // With 8 normal cards missing, round 1 asks for 8 instead of 12.
    record_.set("normal_target", std::min(rules.normal, missing.normal));
    record_.set("gold_current", 0);
    record_.set("gold_target", std::min(rules.golden, missing.golden));
}

double CardTask::count(bool isGolden, Missing missing)
{
    int64_t round = record_["mission_round"].integer();
    auto lacks = [this](const std::string& kind) {
        return record_[kind + "_current"].number() < record_[kind + "_target"].number();
    };
    std::string kind = isGolden ? "gold" : "normal";
    if (round == kAllRoundsDone || !lacks(kind)) return 0;
    record_.set(kind + "_current", record_[kind + "_current"].number() + 1);
    if (lacks("normal") || lacks("gold")) return 0;
    // Must be read before startRound() replaces the prize. Round 1 pays 10, or 15 in the early
    // week.
    double cash = record_.at("prize.cash").number() * rate();
    startRound(round + 1, missing);
    return cash;
}

double CardTask::rate() const
{
    return now_ < season_.start() + kEarlySeconds ? kEarlyRate : 1;
}

Value CardTask::info() const
{
    // A copy, because isOutdated() still needs the `period` that is blanked below.
    Value info = record_.deepCopy();
    info.set("period", {});
    info.set("extra_rate", record_["mission_round"].integer() == kAllRoundsDone ? 1 : rate());
    info.set("end_ts", season_.start() + kEarlySeconds);
    return info;
}
