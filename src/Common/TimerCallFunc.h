#pragma once

#include "engine/core/Object.h"
#include "engine/core/Scheduler.h"

#include <functional>
#include <string>
#include <string_view>

/// Delayed and repeated calls that belong to no node. They are filed in groups, so that an owner can cancel
/// all of its calls at once, and outlive every scene until then.
///
///     TimerCallFunc::addLoopCallFunc([this] { beat(); }, 5, "HeartBeatControl");
///     TimerCallFunc::unscheduleGroup("HeartBeatControl");
class TimerCallFunc {
public:
    /// Identifies a group by a name or an object; by default, the scene running at the time of the call.
    class Group {
    public:
        Group();
        Group(const char* name) : name_(name) {}
        Group(const std::string& name) : name_(name) {}
        Group(const Object& object);

        bool exists() const;
        bool operator<(const Group& other) const;

    private:
        std::string name_;
        Handle<const Object> object_;
    };

    /// Names of groups that several features share.
    struct COMMON_GROUP {
        static constexpr const char* HEADER_NODE_FLY_COINS = "header_node_flyCoins";
        static constexpr const char* HEADER_NODE_FLY_CHIPS = "header_node_flyChips";
        static constexpr const char* QUEST_FLY_SKIP = "quest_fly_skip";
    };

    /// Calls once after `delay` seconds, or repeatedly. A key names the call within its group: while one is
    /// pending, another with the same key is ignored. Returns 0 when nothing was registered.
    static Scheduler::Id addCallFunc(std::function<void()> func, double delay, const Group& group = {},
                                     std::string_view key = "");
    static Scheduler::Id addLoopCallFunc(std::function<void()> func, double delay, const Group& group = {},
                                         std::string_view key = "");
    static void unscheduleFunc(std::string_view key, const Group& group = {});
    static void unscheduleGroup(const Group& group = {});
    static void clearGroup(const Group& group) { unscheduleGroup(group); }
};
