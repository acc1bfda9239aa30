#pragma once

#include "src/Event/EventCenter.h"

/// Base for what publishes and receives the engine's own events, such as a window that changes its size.
/// Listeners end with the object.
class EventWrapper {
public:
    void dispatchEvent(std::string_view eventName, const Value& data = {}) const;
    /// Replaces this object's earlier listener of that name.
    void addEventListener(std::string_view eventName, EventCenter::Listener fn);
    void removeEventListenerbyName(std::string_view eventName);
    void removeAllEventListeners();

private:
    struct Ear : Object {};
    Ear ear_;
};
