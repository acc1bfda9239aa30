#include "src/Event/EventCenter.h"

#include "engine/Singles.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace {

struct Cell {
    std::string tag;                    // or:
    Handle<const Object> object; // with its address, which names it also when it is gone
    const Object* address = nullptr;
    std::shared_ptr<const EventCenter::Listener> fn; // null once removed

    bool isGone() const { return address && !object; }
};
using Cells = std::vector<std::shared_ptr<Cell>>;

struct Registry {
    struct Event {
        Cells tags, objects;
    };
    std::map<std::string, Event, std::less<>> events;

    Event* find(std::string_view name)
    {
        auto found = events.find(name);
        return found == events.end() ? nullptr : &found->second;
    }
};

Registry& registry()
{
    return Singles::get<Registry>();
}

bool isSame(const Cell& a, const Cell& b)
{
    return a.tag == b.tag && a.address == b.address && a.isGone() == b.isGone();
}

void put(Cells& cells, Cell fresh)
{
    for (auto& cell : cells)
        if (isSame(*cell, fresh)) {
            std::swap(cell->fn, fresh.fn);
            return;
        }
    cells.push_back(std::make_shared<Cell>(std::move(fresh)));
}

void removeIf(Cells& cells, const std::function<bool(const Cell&)>& test)
{
    std::vector<std::shared_ptr<const EventCenter::Listener>>
        freed; // only after the loop: it may hold objects
    std::erase_if(cells, [&](const auto& cell) {
        if (!test(*cell)) return false;
        freed.push_back(std::exchange(cell->fn, nullptr)); // a push under way has the cell too
        return true;
    });
}

bool call(const Cells& cells, const Value& data)
{
    bool heard = false;
    for (const auto& cell : cells) {
        auto fn = cell->fn; // it may remove itself
        if (!fn || cell->isGone()) continue;
        (*fn)(data);
        heard = true;
    }
    return heard;
}

} // namespace

void EventCenter::registerEvent(std::string_view eventName, std::string_view observerTag, Listener fn)
{
    if (eventName.empty() || observerTag.empty() || !fn) return;
    Cell cell{std::string(observerTag)};
    cell.fn = std::make_shared<const Listener>(std::move(fn));
    put(registry().events[std::string(eventName)].tags, std::move(cell));
}

void EventCenter::registerObjectEvent(std::string_view eventName, Listener fn, const Object& node)
{
    Handle<const Object> object(node);
    if (eventName.empty() || !fn || !object) return;
    put(registry().events[std::string(eventName)].objects,
        {"", std::move(object), &node, std::make_shared<const Listener>(std::move(fn))});
}

bool EventCenter::pushEvent(std::string_view eventName, const Value& data)
{
    Registry::Event* event = registry().find(eventName);
    if (!event) return false;
    Cells tags = event->tags, objects = event->objects; // copies: whoever joins now is not called yet
    bool heard = call(tags, data);
    heard |= call(objects, data);
    for (const auto& cell : objects)
        if (cell->isGone()) {
            cleanObjectEvent(eventName);
            break;
        }
    return heard;
}

void EventCenter::removeEvent(std::string_view eventName, std::string_view observerTag)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->tags, [&](const Cell& cell) { return cell.tag == observerTag; });
}

void EventCenter::removeTag(std::string_view observerTag)
{
    for (auto& [name, event] : registry().events)
        removeIf(event.tags, [&](const Cell& cell) { return cell.tag == observerTag; });
}

void EventCenter::removeObjectEvent(std::string_view eventName, const Object& node)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->objects, [&](const Cell& cell) { return cell.address == &node; });
}

void EventCenter::removeObject(const Object& node)
{
    for (auto& [name, event] : registry().events)
        removeIf(event.objects, [&](const Cell& cell) { return cell.address == &node; });
}

void EventCenter::cleanObjectEvent(std::string_view eventName)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->objects, [](const Cell& cell) { return cell.isGone(); });
}
