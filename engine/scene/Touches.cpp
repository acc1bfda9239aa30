#include "engine/scene/Touches.h"

#include "engine/core/Asked.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Crossfade.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Stage.h"

namespace {

constexpr float kSamePlace = 30; // points between two clicks that are meant for the same thing

/// What was hidden or removed under the finger cannot be tapped any more.
bool canBeTouched(const Node& node)
{
    for (const Node* above = &node; above; above = above->parent())
        if (!above->isVisible()) return false;
    return node.isRunning();
}

/// A finger below 0 belongs to the program.
bool isPlayers(int id)
{
    return id >= 0 || Asked::now();
}

/// Whether a node of this path can be touched there. One that was made anew has the same path.
bool takesTouch(const Node& node, const std::string& path, Vec2 position)
{
    if (!node.isVisible()) return false;
    if (node.touch() && node.containsWorld(position) && node.path() == path) return true;
    return std::ranges::any_of(node.children(),
                               [&](const auto& child) { return takesTouch(*child, path, position); });
}

bool isInside(const Node& node, const Node& outer)
{
    for (const Node* above = node.parent(); above; above = above->parent())
        if (above == &outer) return true;
    return false;
}

} // namespace

Touches::Finger* Touches::finger(int id)
{
    for (Finger& finger : fingers_)
        if (finger.touch.id == id) return &finger;
    return nullptr;
}

void Touches::onChange()
{
    changedAt_ = Clock::now();
}

/// The scene's last picture may still cover what has taken its place. The second click of a double click may
/// come late, but it comes to the same place.
bool Touches::isTooSoon(Vec2 position) const
{
    constexpr double kMoment = 0.3, kDoubleClick = 0.6;
    if (Crossfade::isCovering() || LateTap::isLate(position)) return true;
    bool isSamePlace = (position - touched_).length() < kSamePlace;
    if (isSamePlace && Clock::now() - touchedAt_ < kDoubleClick && isClickedGone()) return true;
    return changedAt_ >= 0 && Clock::now() - changedAt_ < (isSamePlace ? kDoubleClick : kMoment);
}

/// What the last click met is no longer there.
bool Touches::isClickedGone() const
{
    Stage& stage = Stage::shared();
    return !clicked_.empty() && !takesTouch(stage.overlay(), clicked_, touched_) &&
           !(stage.scene() && takesTouch(*stage.scene(), clicked_, touched_));
}

void Touches::begin(int id, Vec2 position)
{
    Asked asked(isPlayers(id));
    if (id >= 0) {
        touchedAt_ = Clock::now();
        touched_ = position;
    }
    cancel(id);
    fingers_.push_back({{id, position, position, position}, {}});
    lastTaker_ = nullptr;
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()}) {
        auto keep = root ? root->shared_from_this() : nullptr;
        if (root && offer(*root, id)) break;
    }
    if (id >= 0) { // of a node that takes touches beside its box, nobody can tell whether it is still there
        bool isInBox = lastTaker_ && lastTaker_->containsWorld(position);
        clicked_ = isInBox ? lastTaker_->path() : "";
    }
    std::erase_if(fingers_, [](const Finger& finger) { return finger.followers.empty(); });
}

bool Touches::offer(Node& node, int id)
{
    Finger* held = finger(id);
    if (!held || !node.isVisible()) return false;
    if (node.clipsTouches() && !node.containsWorld(held->touch.position)) return false;
    size_t before = held->followers.size();
    bool swallowed = false;
    auto children = node.children(); // a handler may change them
    for (auto child = children.rbegin(); child != children.rend() && !swallowed; ++child)
        swallowed = offer(**child, id);

    TouchHandler* handler = node.touch();
    held = finger(id); // a handler may have cancelled it
    if (!held || !handler || !handler->began) return swallowed;
    bool watches = handler->watchesInside;
    if (swallowed && !(watches && held->followers.size() > before)) return true;
    bool takes = false;
    auto began = handler->began;
    Touch touch = held->touch;
    errors::guard("touch", [&] { takes = began(touch); });
    held = finger(id);
    if (!takes || !held) return swallowed;
    // Who watches what lies inside hears of a movement first, and may take it over.
    size_t place = watches ? std::min(before, held->followers.size()) : held->followers.size();
    held->followers.insert(held->followers.begin() + static_cast<long>(place), Handle<Node>(node));
    bool swallows = node.touch() && node.touch()->swallows;
    // A node that only overhears a touch beside it covers nothing.
    if (!lastTaker_ && (swallows || node.containsWorld(touch.position))) lastTaker_ = Handle<Node>(node);
    return swallowed || swallows;
}

void Touches::tell(int id, std::function<void(const Touch&)> TouchHandler::*what)
{
    Asked asked(isPlayers(id));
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
    Asked asked(isPlayers(id));
    // Each leaves before it hears of it, so that a handler may end the others' part in the touch.
    for (Finger* held = finger(id); held && !held->followers.empty(); held = finger(id)) {
        auto node = held->followers.front().lock();
        held->followers.erase(held->followers.begin());
        if (!node || !node->touch()) continue;
        auto call = canBeTouched(*node) ? node->touch()->*what : node->touch()->cancelled;
        Touch touch = held->touch;
        if (call) errors::guard("touch", [&] { call(touch); });
    }
    std::erase_if(fingers_, [id](const Finger& finger) { return finger.touch.id == id; });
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
    if (id >= 0 && finger(id)) { // not after a click that came too soon
        touchedAt_ = Clock::now();
        if ((position - touched_).length() >= kSamePlace) clicked_.clear(); // it was no click
    }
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
    cancelFor(id, [&node](const Node& other) { return isInside(other, node) || isInside(node, other); });
}

void Touches::cancelInside(int id, const Node& node)
{
    cancelFor(id, [&node](const Node& other) { return isInside(other, node); });
}

void Touches::cancelFor(int id, const std::function<bool(const Node&)>& loses)
{
    Finger* held = finger(id);
    if (!held) return;
    std::vector<Handle<Node>> losers;
    std::erase_if(held->followers, [&](const Handle<Node>& follower) {
        const Node* other = follower.get();
        bool isLoser = other && loses(*other);
        if (isLoser) losers.push_back(follower);
        return isLoser;
    });
    Touch touch = held->touch;
    for (auto& follower : losers) {
        auto loser = follower.lock();
        if (!loser || !loser->touch()) continue;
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
