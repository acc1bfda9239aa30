/*
 * Delivers named events to the handlers registered for them, at once or from a queue. regist()
 * keeps each event's list sorted, so dispatch() only has to walk it from front to back. It walks a
 * copy, which leaves handlers free to change the lists, and it checks after each call whether the
 * manager still exists and destroy() has not run. Queued events take the same path once
 * processQueue() is called.
 */
#include "src/SlotGameTheme/core/SlotEventManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>
#include <utility>

SlotEventManager::Registration SlotEventManager::regist(std::string_view eventName, Handler handler,
                                                        const Object* target, int priority, bool once)
{
    if (isDebug_)
        logs::debug(
            format("[SlotEventManager] regist %s %d %d", std::string(eventName).c_str(), priority, once));
    // Whether a target was given is stored apart from the handle: an empty handle alone could not
    // tell a listener whose owner is gone from one that never had an owner.
    auto listener =
        std::make_shared<const Listener>(std::move(handler), target ? Handle<const Object>(*target) : nullptr,
                                         target != nullptr, priority, once);
    Listeners& listeners = listeners_[std::string(eventName)];
    // Goes in front of the first lower priority, hence behind its equals: a new 5 in 10, 5, 0
    // lands between 5 and 0.
    auto place = std::find_if(listeners.begin(), listeners.end(),
                              [priority](const auto& other) { return other->priority < priority; });
    listeners.insert(place, listener);
    return listener;
}

void SlotEventManager::unregist(const Registration& registration)
{
    // Compares identity, so an empty registration matches nothing.
    removeIf([&](const Listener& listener) { return &listener == registration.get(); });
}

void SlotEventManager::unregistTarget(const Object& target)
{
    removeIf([&](const Listener& listener) { return listener.target.get() == &target; });
}

void SlotEventManager::unregistTarget(std::string_view eventName, const Object& target)
{
    auto found = listeners_.find(eventName);
    if (found == listeners_.end()) return;
    std::erase_if(found->second, [&](const auto& listener) { return listener->target.get() == &target; });
}

void SlotEventManager::removeIf(const std::function<bool(const Listener&)>& isOut)
{
    for (auto& [name, listeners] : listeners_)
        std::erase_if(listeners, [&](const auto& listener) { return isOut(*listener); });
}

void SlotEventManager::dispatch(std::string_view eventName, const Value& data, bool immediate)
{
    // Listeners are looked up when the queue is processed, so those registered in the meantime are
    // called too.
    if (!immediate) return void(queue_.emplace_back(eventName, data));
    auto found = listeners_.find(eventName);
    if (found == listeners_.end() || found->second.empty()) return;

    // A listener added during the calls waits for the next dispatch, while a removed one is still
    // in this copy.
    Listeners listeners = found->second; // they may come and go
    Event event{std::string(eventName), data.exists() ? data : Value::table(), false,
                std::floor(Clock::wall())};
    std::string where = "[SlotEventManager] handler error:\t" + event.name;
    Handle<SlotEventManager> self(*this);
    int life = life_;
    for (const Registration& listener : listeners) {
        if (listener->isBound && !listener->target) continue;
        if (listener->once) unregist(listener); // before its call, which may dispatch the event again
        errors::guard(where.c_str(), [&] { listener->handler(event.data, event); });
        // The handle is tested first, because a handler may have deleted the manager and life_
        // could then not be read.
        if (!self || life_ != life || event.stopped) return; // another life: the theme was left
    }
}

void SlotEventManager::processQueue()
{
    // The queue is emptied before the calls, so events queued by a handler wait for the next round
    // and cannot keep this loop going.
    for (const auto& [name, data] : std::exchange(queue_, {})) dispatch(name, data);
}

size_t SlotEventManager::getListenerCount() const
{
    size_t count = 0;
    for (const auto& [name, listeners] : listeners_) count += listeners.size();
    return count;
}

size_t SlotEventManager::getListenerCount(std::string_view eventName) const
{
    auto found = listeners_.find(eventName);
    return found == listeners_.end() ? 0 : found->second.size();
}

void SlotEventManager::destroy()
{
    if (isDebug_) logs::debug("[SlotEventManager] unregist all");
    listeners_.clear();
    queue_.clear();
    ++life_;
}
