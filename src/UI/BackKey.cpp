#include "src/UI/BackKey.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"

namespace {

constexpr double kBetweenPresses = 0.3;

struct Heard {
    double last = -1; // press, on the clock
};

} // namespace

void BackKey::listen(Node& node, std::function<void()> pressed)
{
    auto* key = node.component<BackKey>();
    if (!key) key = &node.attach(std::make_shared<BackKey>());
    key->pressed_ = std::move(pressed);
    key->listens_ = true;
}

void BackKey::ignore(Node& node)
{
    if (auto* key = node.component<BackKey>()) key->listens_ = false;
}

void BackKey::taps(Button& button)
{
    listen(button, [&button] { tap(button); });
}

void BackKey::tap(Button& button)
{
    constexpr int kFinger = -1;
    Touches& touches = Stage::shared().touches();
    touches.begin(kFinger, button.worldCenter());
    if (touches.lastTaker() == &button)
        touches.end(kFinger, button.worldCenter());
    else
        touches.cancel(kFinger); // something covers it
}

bool BackKey::press()
{
    double& last = Singles::get<Heard>().last;
    double now = Clock::now();
    if (last >= 0 && now - last <= kBetweenPresses) return false;

    std::function<BackKey*(Node&)> topmost = [&](Node& node) -> BackKey* {
        if (!node.isVisible()) return nullptr;
        const auto& children = node.children();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (BackKey* found = topmost(**child)) return found;
        auto* key = node.component<BackKey>();
        return key && key->listens_ ? key : nullptr;
    };
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()}) {
        BackKey* key = root ? topmost(*root) : nullptr;
        if (!key) continue;
        last = now;
        if (auto pressed = key->pressed_) errors::guard("back key", pressed);
        return true;
    }
    return false;
}
