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
/// Listeners run by descending priority, then in the order they registered. They may register, remove and
/// dispatch while they are called; an error in one does not stop the others.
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

    /// The optional target is the listener's owner.
    Registration regist(std::string_view eventName, Handler handler, const Object* target = nullptr,
                        int priority = 0, bool once = false);
    Registration once(std::string_view eventName, Handler handler, const Object* target = nullptr,
                      int priority = 0)
    {
        return regist(eventName, std::move(handler), target, priority, true);
    }
    void unregist(const Registration& registration);
    void unregistTarget(const Object& target);
    void unregistTarget(std::string_view eventName, const Object& target);

    /// Calls the current listeners. Without data they share a new, empty table. An event that is not
    /// immediate waits for processQueue().
    void dispatch(std::string_view eventName, const Value& data = {}, bool immediate = true);
    void processQueue();

    size_t getListenerCount() const;
    size_t getListenerCount(std::string_view eventName) const;
    bool hasListener(std::string_view eventName) const { return getListenerCount(eventName) > 0; }
    /// Logs each registration.
    void setDebugMode(bool enabled) { isDebug_ = enabled; }
    /// Removes all listeners, even during a dispatch.
    void destroy();

private:
    using Listeners = std::vector<Registration>;
    void removeIf(const std::function<bool(const Listener&)>& isOut);

    std::map<std::string, Listeners, std::less<>> listeners_;
    std::vector<std::pair<std::string, Value>> queue_;
    bool isDebug_ = false;
    int life_ = 0; // counts destroy() calls, to abort a dispatch
};
