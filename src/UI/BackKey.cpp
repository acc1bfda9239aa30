/*
 * Finds the listener for a key by walking the node tree from the front, and calls its handler. The
 * overlay is searched before the scene. The time of the last accepted press is shared by all nodes
 * and keys, so a press taken by one listener also holds back the next one.
 */
#include "src/UI/BackKey.h"

#include "engine/core/Asked.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"

namespace {

struct Heard {
    double last = -1; // press, on the clock
};

} // namespace

void BackKey::listen(Node& node, std::function<void()> pressed, KeyOptions options)
{
    auto* key = node.component<BackKey>();
    if (!key) key = &node.attach(std::make_shared<BackKey>());
    key->listeners_[options.key_code] = {std::move(pressed), options};
}

void BackKey::ignore(Node& node)
{
    if (auto* key = node.component<BackKey>()) key->listeners_.clear();
}

void BackKey::taps(Button& button)
{
    listen(button, [&button] { tap(button); });
}

void BackKey::tap(Button& button)
{
    constexpr int kFinger = -1;
    // The player's key may come late, as a tap does. What goes on by itself does not.
    if (Asked::now() && LateTap::isLate(button.worldCenter())) return;
    Touches& touches = Stage::shared().touches();
    touches.begin(kFinger, button.worldCenter());
    // The touch is begun first to learn who takes it. Ending it on another node would tap that one
    // instead.
    if (touches.lastTaker() == &button)
        touches.end(kFinger, button.worldCenter());
    else
        touches.cancel(kFinger); // something covers it
}

BackKey* BackKey::topmost(Node& node, const std::string& key_code)
{
    // An invisible node silences everything below it too.
    if (!node.isVisible()) return nullptr;
    const auto& children = node.children();
    // Later children lie in front, so the search runs backwards, and children come before the node
    // itself.
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (BackKey* found = topmost(**child, key_code)) return found;
    auto* key = node.component<BackKey>();
    return key && key->listeners_.contains(key_code) ? key : nullptr;
}

bool BackKey::press(const std::string& key_code)
{
    Asked byPlayer(true);
    // The first root with a listener decides. If that one refuses the press as too early, the
    // scene does not get it.
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()})
        if (root && topmost(*root, key_code)) return pressIn(*root, key_code);
    return false;
}

const Node* BackKey::hearerIn(Node& node, const std::string& key_code)
{
    BackKey* key = topmost(node, key_code);
    return key ? &key->node() : nullptr;
}

bool BackKey::pressIn(Node& node, const std::string& key_code)
{
    BackKey* key = topmost(node, key_code);
    if (!key) return false;
    // A copy, because the entry may be erased below or by the handler itself while it runs.
    auto [pressed, options] = key->listeners_.at(key_code);
    double& last = Singles::get<Heard>().last;
    // The interval is that of the listener about to be called. A refused press leaves `last`
    // alone, so rapid presses do not prolong the wait.
    if (last >= 0 && Clock::now() - last <= options.min_colddown_interval) return false;
    last = Clock::now();
    if (!pressed) return true;
    // Erased before the call, so that a handler which listens again keeps its new entry.
    if (options.onetimeonly) key->listeners_.erase(key_code);
    errors::guard("back key", pressed);
    return true;
}
