#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// The event bus of one visit to a slot theme. Its modules talk over it and never call each other.
///
/// Listeners with a higher priority hear first, equal ones in the order in which they registered. They may
/// register, remove and dispatch while they are called; an error in one keeps no other from the event.
class SlotEventManager : public Object {
public:
    struct Event {
        std::string name;
        Value data;
        bool stopped = false; // set by a listener: those after it are not called
        double timestamp = 0; // the device's clock in whole seconds
    };
    using Handler = std::function<void(const Value& data, Event& event)>;
    struct Listener {
        Handler handler;
        Handle<const Object> target;
        bool isBound; // ends with its target
        int priority;
        bool once;
    };
    using Registration = std::shared_ptr<const Listener>;

    /// The target, when there is one, is whose listener it is.
    Registration regist(std::string_view eventName, Handler handler, const Object* target = nullptr,
                        int priority = 0, bool once = false);
    Registration once(std::string_view eventName, Handler handler, const Object* target = nullptr,
                      int priority = 0)
    {
        return regist(eventName, std::move(handler), target, priority, true);
    }
    void unregist(const Registration& registration);
    void unregistEvent(std::string_view eventName);
    void unregistTarget(const Object& target);
    void unregistTarget(std::string_view eventName, const Object& target);

    /// Calls all who listen now. Without data they share a new, empty table. One that is not immediate waits
    /// for processQueue().
    void dispatch(std::string_view eventName, const Value& data = {}, bool immediate = true);
    void processQueue();

    size_t getListenerCount() const;
    size_t getListenerCount(std::string_view eventName) const;
    bool hasListener(std::string_view eventName) const { return getListenerCount(eventName) > 0; }
    /// Log lines about who registers.
    void setDebugMode(bool enabled) { isDebug_ = enabled; }
    /// Nobody listens any more, also not to an event that is under way.
    void destroy();

private:
    using Listeners = std::vector<Registration>;
    void removeIf(const std::function<bool(const Listener&)>& isOut);

    std::map<std::string, Listeners, std::less<>> listeners_;
    std::vector<std::pair<std::string, Value>> queue_;
    bool isDebug_ = false;
    int life_ = 0; // counts the ends
};
