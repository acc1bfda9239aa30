/*
 * Keeps what the server has told about the badges: a brief bit mask for each theme, detailed task
 * records, and the state and prizes of the pick game. Updates may be partial, so they are merged
 * into the stored records. setTaskStatus() also finds the tasks that were just completed and then
 * brings the brief masks into line with the details.
 */
#include "src/Systems/Badge/BadgeStatus.h"

#include <algorithm>

namespace {

/// The fields that the update has replace those of the record.
void replaceFields(const Value& record, const Value& update, std::initializer_list<const char*> fields)
{
    for (const char* field : fields)
        if (update.has(field)) record.set(field, update[field].deepCopy());
}

/// A theme's record says which tasks are done in bits, or else how many of the first.
unsigned doneTasks(const Value& item)
{
    constexpr unsigned kAll = (1u << BadgeConfig::kTasks) - 1;
    if (item["bin"].isNumber()) return static_cast<unsigned>(item["bin"].integer()) & kAll;
    // A count of 3 gives (1 << 3) - 1 = 7, the bits of tasks 1 to 3. Clamping keeps the shift
    // within the tasks.
    return (1u << std::clamp<int64_t>(item["count"].integer(), 0, BadgeConfig::kTasks)) - 1;
}

} // namespace

const BadgeStatus::Brief* BadgeStatus::getItemFromStatus(int theme) const
{
    auto found = std::ranges::find(allBriefStatus_, theme, &Brief::tid);
    return found == allBriefStatus_.end() ? nullptr : &*found;
}

std::array<int, BadgeConfig::totalType> BadgeStatus::getTotalCompleteCount() const
{
    std::array<int, BadgeConfig::totalType> counts{};
    // Task n is bit n - 1, so a mask of 5 means tasks 1 and 3. Types count from 1 as well, hence
    // the index less one.
    for (const Brief& theme : allBriefStatus_)
        for (int task = 1; task <= BadgeConfig::kTasks; ++task)
            counts[static_cast<size_t>(BadgeConfig::getTaskType(task)) - 1] += theme.bin >> (task - 1) & 1;
    return counts;
}

Value BadgeStatus::getPickInfo(bool multiplied, int index) const
{
    // An entry without a multiplied prize falls back to its plain one.
    return multiplied && pickMulInfo_.has(index) ? pickMulInfo_[index] : pickInfo_[index];
}

void BadgeStatus::setBriefStatus(const Value& list)
{
    allBriefStatus_.clear();
    for (const Value& item : list.list())
        allBriefStatus_.push_back({static_cast<int>(item["tid"].integer()), doneTasks(item)});
}

std::vector<BadgeStatus::Badge> BadgeStatus::setTaskStatus(const Value& block)
{
    std::vector<Badge> earned;
    for (const auto& [key, update] : block.fields()) {
        std::string theme = key.toText();
        if (!taskStatus_[theme]) taskStatus_.set(theme, Value::table());
        replaceFields(taskStatus_[theme], update,
                      {"current_list", "target_list", "token_list", "min_bet_list"});
        if (!update["ts_list"].isTable()) continue;
        if (!taskStatus_[theme]["ts_list"]) taskStatus_[theme].set("ts_list", Value::table());
        Value times = taskStatus_[theme]["ts_list"];
        for (int task = 1; task <= BadgeConfig::kTasks; ++task) {
            Value time = update["ts_list"][task];
            bool wasDone = times[task].number() > 0, isDone = time.number() > 0;
            // The reply to a spin that was sent again is older than the message that completed its task.
            if (!time.exists() || (wasDone && !isDone)) continue;
            // A task is earned only if its time was already stored as not done. When a theme is
            // first heard of, its finished tasks are stored without being announced.
            if (isDone && !wasDone && times.has(task))
                earned.push_back({Value(key.toNumber()).countUpTo(INT32_MAX), task});
            times.set(task, time);
        }
    }
    refreshBriefStatus();
    return earned;
}

void BadgeStatus::refreshBriefStatus()
{
    for (Brief& theme : allBriefStatus_) {
        // Themes without a detailed record keep the mask from setBriefStatus().
        if (!record(theme.tid)) continue;
        theme.bin = 0;
        for (int task = 1; task <= BadgeConfig::kTasks; ++task)
            if (isTaskComplete(theme.tid, task)) theme.bin |= 1u << (task - 1);
    }
}

void BadgeStatus::setGameStatus(const Value& record)
{
    replaceFields(gameStatus_, record, {"picks", "progress", "pick_target", "game_prize", "multi"});
}

void BadgeStatus::setPickInfo(const Value& reply)
{
    // A part that the reply lacks stays as it was.
    if (reply["pick_info"]) pickInfo_ = reply["pick_info"].deepCopy();
    if (reply["multi_prize"]) pickMulInfo_ = reply["multi_prize"].deepCopy();
}
