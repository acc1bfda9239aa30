/*
 * Passes events on to EventCenter with "engine:" before their names, so "resize" travels as
 * "engine:resize". Registration and removal are tied to this object's ear_, while a dispatch is
 * not and can reach listeners of other objects too.
 */
#include "src/Event/EventWrapper.h"

namespace {

// The engine's events have names of their own on the bus.
std::string engineEvent(std::string_view name)
{
    return "engine:" + std::string(name);
}

} // namespace

void EventWrapper::dispatchEvent(std::string_view eventName, const Value& data) const
{
    EventCenter::pushEvent(engineEvent(eventName), data);
}

void EventWrapper::addEventListener(std::string_view eventName, EventCenter::Listener fn)
{
    EventCenter::registerObjectEvent(engineEvent(eventName), std::move(fn), ear_);
}

void EventWrapper::removeEventListenerbyName(std::string_view eventName)
{
    EventCenter::removeObjectEvent(engineEvent(eventName), ear_);
}

void EventWrapper::removeAllEventListeners()
{
    EventCenter::removeObject(ear_);
}
