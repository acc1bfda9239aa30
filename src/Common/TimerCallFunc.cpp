/*
 * Keeps a book of scheduled calls by group, on top of the scheduler that runs them. Both public
 * ways to add a call lead to one function, which refuses invalid or doubled requests, schedules
 * the call and files its id. Cancelling looks the ids up again. A call that has run is not removed
 * at once: finished entries are swept out when a later call is added.
 */
#include "src/Common/TimerCallFunc.h"

#include "engine/core/Singles.h"
#include "engine/scene/Stage.h"

#include <algorithm>
#include <map>
#include <vector>

namespace {

struct Call {
    std::string key;
    Scheduler::Id id;

    bool isPending() const { return Scheduler::shared().isPending(id); }
    bool isOver() const { return !isPending(); }
};
using Calls = std::vector<Call>;

struct Groups {
    std::map<TimerCallFunc::Group, Calls> calls;
};

std::map<TimerCallFunc::Group, Calls>& groups()
{
    return Singles::get<Groups>().calls;
}

// A group without any calls counts as idle too, since `all_of` is true for an empty list.
void forgetIdleGroups()
{
    std::erase_if(groups(), [](const auto& group) {
        return std::all_of(group.second.begin(), group.second.end(), std::mem_fn(&Call::isOver));
    });
}

Scheduler::Id add(std::function<void()> func, double delay, const TimerCallFunc::Group& group,
                  std::string_view key, bool isLoop)
{
    if (!func || !group.exists()) return 0;
    // Swept only when a new group is about to appear, so groups of past scenes do not pile up. It
    // must come before the reference to the group's calls is taken.
    if (!groups().contains(group)) forgetIdleGroups();
    Calls& calls = groups()[group];
    // Only a pending call holds its key; once it is over, the same key can be used again.
    auto isTaken = [key](const Call& call) { return call.key == key && call.isPending(); };
    if (!key.empty() && std::any_of(calls.begin(), calls.end(), isTaken)) return 0;
    // Finished calls are dropped just before the vector would have to grow, so a busy group does
    // not search its list for them at each addition.
    if (calls.size() == calls.capacity()) std::erase_if(calls, std::mem_fn(&Call::isOver));
    Scheduler& scheduler = Scheduler::shared();
    auto id = isLoop ? scheduler.every(delay, std::move(func)) : scheduler.after(delay, std::move(func));
    calls.push_back({std::string(key), id});
    return id;
}

} // namespace

TimerCallFunc::Group::Group()
{
    if (Scene* scene = Stage::shared().scene()) object_ = *scene;
}

TimerCallFunc::Group::Group(const Object& object) : object_(object) {}

bool TimerCallFunc::Group::exists() const
{
    return !name_.empty() || object_;
}

bool TimerCallFunc::Group::operator<(const Group& other) const
{
    // Groups made from objects all have an empty name, so among them the object decides.
    return name_ != other.name_ ? name_ < other.name_ : object_.before(other.object_);
}

Scheduler::Id TimerCallFunc::addCallFunc(std::function<void()> func, double delay, const Group& group,
                                         std::string_view key)
{
    return add(std::move(func), delay, group, key, false);
}

Scheduler::Id TimerCallFunc::addLoopCallFunc(std::function<void()> func, double delay, const Group& group,
                                             std::string_view key)
{
    return add(std::move(func), delay, group, key, true);
}

void TimerCallFunc::unscheduleFunc(std::string_view key, const Group& group)
{
    auto found = groups().find(group);
    if (found == groups().end()) return;
    // An empty key cancels every call of the group that was added without one.
    for (const Call& call : found->second)
        if (call.key == key) Scheduler::shared().cancel(call.id);
}

void TimerCallFunc::unscheduleGroup(const Group& group)
{
    auto found = groups().find(group);
    if (found == groups().end()) return;
    for (const Call& call : found->second) Scheduler::shared().cancel(call.id);
    groups().erase(found);
}
