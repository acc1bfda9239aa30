/*
 * Keeps the listeners of each event name in two lists, one for those under a text tag and one for
 * those tied to an object, and calls them at once when the event is pushed, the tagged ones first.
 * A push walks copies of the lists, but the cells in them are shared, so a removal or a
 * replacement during the push still reaches the cells that it has not come to yet.
 */
#include "src/Event/EventCenter.h"

#include "engine/core/Singles.h"

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace {

struct Cell {
    std::string tag; // or:
    Handle<const Object> node;
    std::shared_ptr<const EventCenter::Listener> fn; // null once removed

    bool listensFor(const Handle<const Object>& other) const
    {
        // Two handles mean the same object when neither sorts before the other. The empty handles
        // of tagged cells tie as well, which lets `put` use one test for both lists.
        return !node.before(other) && !other.before(node);
    }
    // A tagged cell is never gone by itself; it stays until it is removed.
    bool isGone() const { return tag.empty() && !node; }
};
using Cells = std::vector<std::shared_ptr<Cell>>;

struct Registry {
    struct Event {
        Cells tags, nodes;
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

void put(Cells& cells, Cell fresh)
{
    for (auto& cell : cells)
        if (cell->tag == fresh.tag && cell->listensFor(fresh.node)) {
            // The new function keeps the old one's place in the order. The old one is freed only
            // when `fresh` goes, after the list has been dealt with.
            std::swap(cell->fn, fresh.fn);
            return;
        }
    cells.push_back(std::make_shared<Cell>(std::move(fresh)));
}

void removeIf(Cells& cells, const std::function<bool(const Cell&)>& test)
{
    // Freed after the loop: what a listener holds may come back here when it goes.
    std::vector<std::shared_ptr<const EventCenter::Listener>> freed;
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
        // An earlier listener of the same push may have removed this one or destroyed its object.
        if (!fn || cell->isGone()) continue;
        (*fn)(data);
        heard = true;
    }
    return heard;
}

} // namespace

void EventCenter::registerEvent(std::string_view eventName, std::string_view observerTag, Listener fn)
{
    // An empty tag is refused, because a cell with neither tag nor node counts as gone and would
    // not be called.
    if (eventName.empty() || observerTag.empty() || !fn) return;
    put(registry().events[std::string(eventName)].tags,
        {std::string(observerTag), {}, std::make_shared<const Listener>(std::move(fn))});
}

void EventCenter::registerObjectEvent(std::string_view eventName, Listener fn, const Object& node)
{
    Handle<const Object> handle(node);
    if (eventName.empty() || !fn || !handle) return;
    put(registry().events[std::string(eventName)].nodes,
        {"", handle, std::make_shared<const Listener>(std::move(fn))});
}

bool EventCenter::pushEvent(std::string_view eventName, const Value& data)
{
    Registry::Event* event = registry().find(eventName);
    if (!event) return false;
    Cells tags = event->tags, nodes = event->nodes; // copies: whoever joins now is not called yet
    bool heard = call(tags, data);
    heard |= call(nodes, data);
    // Cells of destroyed objects stay listed, and are skipped, until a push of their event sweeps
    // them here.
    if (std::any_of(nodes.begin(), nodes.end(), [](const auto& cell) { return cell->isGone(); }))
        cleanObjectEvent(eventName);
    return heard;
}

void EventCenter::removeEvent(std::string_view eventName, std::string_view observerTag)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->tags, [&](const Cell& cell) { return cell.tag == observerTag; });
}

void EventCenter::removeTag(std::string_view observerTag)
{
    // Removal empties the lists but leaves the events in the map, so this loop stays valid even
    // when a freed listener registers or removes others.
    for (auto& [name, event] : registry().events)
        removeIf(event.tags, [&](const Cell& cell) { return cell.tag == observerTag; });
}

void EventCenter::removeObjectEvent(std::string_view eventName, const Object& node)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->nodes, [&](const Cell& cell) { return cell.listensFor(node); });
}

void EventCenter::removeObject(const Object& node)
{
    for (auto& [name, event] : registry().events)
        removeIf(event.nodes, [&](const Cell& cell) { return cell.listensFor(node); });
}

void EventCenter::cleanObjectEvent(std::string_view eventName)
{
    if (auto* event = registry().find(eventName))
        removeIf(event->nodes, [](const Cell& cell) { return cell.isGone(); });
}
