/*
 * Offers each new touch to the overlay and then to the scene, front nodes first, and remembers the
 * nodes that took it as followers of that finger. Later movements and the end go to these
 * followers, wherever the finger is by then. A touch that nobody took is not kept, so later calls
 * with its id do nothing. Handlers may remove nodes or end fingers while they run, hence the weak
 * handles, the copied lists and the repeated searches.
 */
#include "engine/Touches.h"

#include "engine/Log.h"
#include "engine/Screen.h"
#include "engine/Stage.h"

Touches::Finger* Touches::finger(int id)
{
    for (Finger& finger : fingers_)
        if (finger.touch.id == id) return &finger;
    return nullptr;
}

void Touches::begin(int id, Vec2 position)
{
    // If the id is still held, its old followers hear that their touch is cancelled before it
    // begins anew.
    cancel(id);
    Finger fresh;
    fresh.touch = {id, position, position, position};
    lastTaker_ = nullptr;
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()}) {
        // Keeps the root alive if a handler replaces the scene during the offer.
        auto keep = root ? root->shared_from_this() : nullptr;
        if (root && offer(*root, fresh, Screen::bounds())) break;
    }
    // Until here finger() does not find the new touch, so capture() has no effect when a began
    // handler calls it.
    if (!fresh.followers.empty()) fingers_.push_back(std::move(fresh));
}

// Returns whether the touch was swallowed, which keeps it from siblings further back and from the
// next root.
bool Touches::offer(Node& node, Finger& finger, const Rect& clip)
{
    if (!node.isVisible()) return false;
    Rect inside = clip;
    if (node.clipsTouches()) {
        // Nodes that clip are the only ones tested for the position, and they rule out all that
        // they contain. Others have to refuse a touch in their own began.
        inside = clip.intersection(node.world().bounds({0, 0, node.width(), node.height()}));
        if (!inside.contains(finger.touch.position)) return false;
    }
    size_t before = finger.followers.size();
    bool swallowed = false;
    auto children = node.children(); // a handler may change them
    for (auto child = children.rbegin(); child != children.rend() && !swallowed; ++child)
        swallowed = offer(**child, finger, inside);

    TouchHandler* handler = node.touch();
    if (!handler || !handler->began) return swallowed;
    bool takenInside = finger.followers.size() > before;
    // A swallowed touch still reaches a parent that watches, if something inside it took the
    // touch. With followers A and B, where B lies inside, such a parent goes in at index 1: A,
    // parent, B.
    if (swallowed && !(handler->watchesInside && takenInside)) return true;
    bool takes = false;
    auto began = handler->began;
    errors::guard("touch", [&] { takes = began(finger.touch); });
    if (!takes) return swallowed;
    // Who watches what lies inside hears of a movement first, and may take it over.
    auto place = handler->watchesInside ? finger.followers.begin() + static_cast<long>(before)
                                        : finger.followers.end();
    finger.followers.insert(place, Handle<Node>(node));
    if (!lastTaker_) lastTaker_ = Handle<Node>(node);
    return swallowed || (node.touch() && node.touch()->swallows);
}

void Touches::tell(int id, std::function<void(const Touch&)> TouchHandler::*what)
{
    Finger* held = finger(id);
    if (!held) return;
    auto followers = held->followers;
    for (auto& follower : followers) {
        held = finger(id); // a handler may have ended it or taken it over
        if (!held ||
            std::find(held->followers.begin(), held->followers.end(), follower) == held->followers.end())
            continue;
        auto node = follower.lock();
        if (!node || !node->touch()) continue;
        auto call = node->touch()->*what;
        Touch touch = held->touch;
        if (call) errors::guard("touch", [&] { call(touch); });
    }
}

void Touches::finish(int id, std::function<void(const Touch&)> TouchHandler::*what)
{
    Finger* held = finger(id);
    if (!held) return;
    Finger last = std::move(*held);
    // Removed before the calls, so a handler that ends or cancels the same finger finds nothing
    // and nobody is told twice.
    std::erase_if(fingers_, [id](const Finger& finger) { return finger.touch.id == id; });
    for (auto& follower : last.followers) {
        auto node = follower.lock();
        if (!node || !node->touch()) continue;
        auto call = node->touch()->*what;
        if (call) errors::guard("touch", [&] { call(last.touch); });
    }
}

void Touches::move(int id, Vec2 position)
{
    Finger* held = finger(id);
    if (!held || held->touch.position == position) return;
    held->touch.previous = held->touch.position;
    held->touch.position = position;
    tell(id, &TouchHandler::moved);
}

void Touches::end(int id, Vec2 position)
{
    // Followers hear of the last stretch as a movement first. If one of them cancels the finger
    // there, finish() does nothing.
    move(id, position);
    finish(id, &TouchHandler::ended);
}

void Touches::cancel(int id)
{
    finish(id, &TouchHandler::cancelled);
}

void Touches::cancelAll()
{
    while (!fingers_.empty()) cancel(fingers_.back().touch.id);
}

void Touches::capture(int id, Node& node)
{
    Finger* held = finger(id);
    if (!held) return;
    auto others = std::move(held->followers);
    // The new owner is in place before the others hear that they lost, and it need not have
    // followed the finger before.
    held->followers = {Handle<Node>(node)};
    // Copied, since a cancelled handler may end the finger that held points to.
    Touch touch = held->touch;
    for (auto& other : others) {
        auto loser = other.lock();
        if (!loser || loser.get() == &node || !loser->touch()) continue;
        auto call = loser->touch()->cancelled;
        if (call) errors::guard("touch", [&] { call(touch); });
    }
}

bool Touches::isHeld(const Node& node) const
{
    for (const Finger& finger : fingers_)
        for (const auto& follower : finger.followers)
            if (follower.get() == &node) return true;
    return false;
}
