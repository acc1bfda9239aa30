#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"

#include <functional>
#include <string_view>

/// The application's event bus: publishers do not know their listeners.
///
///     EventCenter::registerObjectEvent(EVENTNAMES::USER::LEVEL, [this](const Value&) { refresh(); }, *this);
///     EventCenter::pushEvent(EVENTNAMES::USER::LEVEL, {{"level", 12}});
///
/// All listeners get the same data and may change it. To ask a
/// question, push a function that they call with their answer.
class EventCenter {
public:
    using Listener = std::function<void(const Value& data)>;

    /// Listens until removed. A tag has one listener per event; a new one replaces the old.
    static void registerEvent(std::string_view eventName, std::string_view observerTag, Listener fn);
    /// Listens as long as the object exists. An object also has one listener per event.
    static void registerObjectEvent(std::string_view eventName, Listener fn, const Object& node);

    /// Calls all listeners at once, those with tags first. False when nobody listened. An error in a listener
    /// ends the push and reaches the caller.
    static bool pushEvent(std::string_view eventName, const Value& data = {});

    static void removeEvent(std::string_view eventName, std::string_view observerTag);
    static void removeTag(std::string_view observerTag);
    static void removeObjectEvent(std::string_view eventName, const Object& node);
    static void removeObject(const Object& node);
    /// Drops the event's listeners whose objects are gone.
    static void cleanObjectEvent(std::string_view eventName);
};
