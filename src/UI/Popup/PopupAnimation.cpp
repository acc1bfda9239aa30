/*
 * Builds every entrance and exit from timed actions that run side by side on a node. Most
 * entrances go through start(), which hangs the callback on the scaling; popWin_5 has no scaling
 * and hangs it on the fade. popExitWin, popExitEase and fadeoutWin leave the callback and the
 * removal to finish(), whose timers may run on another node. popWin_2 and fadeoutWin share a touch
 * shield through the window's mark "shieldLayer", so a window opened by the one is closed by the
 * other.
 */
#include "src/UI/Popup/PopupAnimation.h"

#include "engine/scene/Screen.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

// With the defaults popWin scales until 0.01 + 0.3 * 1.6 = 0.49 s, so a caller that goes on after
// this time is ahead of the callback.
constexpr double kEntranceTime = 0.4; // what entrances answer, however long they take

void after(Node& node, double delay_, Action action)
{
    node.run(sequence(delay(delay_), std::move(action)));
}

// The window becomes visible at once, not after the delay, so the opacity and scale it starts from
// must be set before this call.
double start(Node& win, const PopupAnimation::Entrance& entrance, Action scaling, double fading)
{
    win.setVisible(true);
    after(win, entrance.delay, sequence(std::move(scaling), call(entrance.callback)));
    after(win, entrance.delay, fadeIn(fading));
    return kEntranceTime;
}

/// The callback, and some time after it the removal.
void finish(Node& win, const PopupAnimation::Exit& exit, double length)
{
    Node& root = exit.rootNode ? *exit.rootNode : win;
    double callbackDelay = exit.callbackDelay.value_or(length);
    // The removal has to follow the callback. With a length of 0.21 and no callbackDelay they come
    // at 0.21 and 0.31; with a callbackDelay of 0.1 they come at 0.1 and 0.21.
    double removeDelay = length <= callbackDelay ? callbackDelay + 0.1 : length;
    if (exit.callback) after(root, callbackDelay, call(exit.callback));
    if (exit.isRemoveSelf) after(root, removeDelay, sequence(call(exit.removeCallback), removeSelf()));
}

} // namespace

double PopupAnimation::popWin(Node& win, const Entrance& entrance)
{
    double seconds = entrance.duration * 1.6;
    win.setScale(0.1f);
    win.setOpacity(0);
    return start(win, entrance, eased(ease::backOut, scaleTo(seconds, entrance.scale)), seconds / 2);
}

double PopupAnimation::popWin_2(Node& win, const Entrance& entrance)
{
    if (win.parent()) {
        // One below the window in z, so that the window itself can still be touched.
        Node& shield = win.parent()->add(touchShield(), win.z() - 1);
        shield.setPosition(win.parent()->fromWorld(Screen::center()));
        // The shield is a sibling of the window, not its child, so it stays when only the window
        // is removed. fadeoutWin finds it by this mark.
        win.mark("shieldLayer", Value(shield.shared_from_this()));
    }
    return popWin(win, entrance);
}

// Grows from the scale that the window has now and settles at 1. With the defaults the callback
// comes at 0.01 + 0.3 + 0.1 = 0.41 s.
double PopupAnimation::popWin_3(Node& win, const Entrance& entrance)
{
    win.setOpacity(0);
    return start(win, entrance, sequence(scaleTo(entrance.duration, 1.1f), scaleTo(0.1, 1)),
                 entrance.duration);
}

double PopupAnimation::popWin_4(Node& win, const Entrance& entrance)
{
    win.setScale(0.8f * entrance.scale);
    win.setOpacity(0);
    return start(win, entrance, eased(ease::backOut, scaleTo(0.2, entrance.scale)), 0.1);
}

double PopupAnimation::popWin_5(Node& win, const Entrance& entrance)
{
    win.setVisible(true);
    win.setOpacity(125);
    after(win, entrance.delay,
          sequence(eased(ease::cubicOut, fadeIn(entrance.duration * 1.6)), call(entrance.callback)));
    return kEntranceTime;
}

double PopupAnimation::popExitWin(Node& win, const Exit& exit)
{
    // A greater speed is slower: 0.5 gives 0.05 s of swelling and 0.15 s of shrinking, 1 gives
    // twice that.
    double speed = exit.speed.value_or(0.5);
    Vec2 scale = win.scale(); // a window that was fitted to the screen does not jump
    after(win, exit.delay,
          sequence(scaleTo(0.1 * speed, scale.x * 1.1f, scale.y * 1.1f), scaleTo(0.3 * speed, 0)));
    after(win, exit.delay, fadeOut(0.3 * speed));
    double length = exit.delay + 0.4 * speed;
    finish(win, exit, length);
    return length;
}

double PopupAnimation::popExitEase(Node& win, const Exit& exit)
{
    double speed = exit.speed.value_or(1), step = speed * 6 / 30;
    Vec2 target;
    if (exit.targetNode && win.parent()) target = win.parent()->fromWorld(exit.targetNode->worldCenter());
    after(win, exit.delay,
          sequence(eased(ease::out(2), scaleTo(step, 0.4f)), eased(ease::in(2), scaleTo(step, 0))));
    // The flight starts with the second half of the shrinking. At speed 1 that is 0.2 s after the
    // delay, and it lasts 5/30 s, so it arrives just before the window has shrunk to nothing.
    after(win, exit.delay + step, eased(ease::in(2), moveTo(speed * 5 / 30, target + exit.diff_pos)));
    finish(win, exit, exit.delay + 0.4 * speed);
    // The extra 0.1 s is the gap that finish() leaves before the removal when no callbackDelay is
    // given.
    return exit.delay + 0.4 * speed + 0.1;
}

double PopupAnimation::popExitWin_4(Node& win, const Entrance& entrance)
{
    double seconds = entrance.duration * 1.6;
    win.setVisible(true);
    win.setScale(entrance.scale);
    win.setOpacity(255);
    // The callback waits for the whole time, though the fade takes half of it. The window is not
    // removed here.
    after(win, entrance.delay, sequence(delay(seconds), call(entrance.callback)));
    after(win, entrance.delay, fadeOut(seconds / 2));
    return kEntranceTime;
}

double PopupAnimation::fadeoutWin(Node& win, double delay_, std::function<void()> callback,
                                  std::optional<double> callbackDelay, double outTime)
{
    after(win, delay_, fadeOut(outTime));
    Exit exit{.callback = std::move(callback), .callbackDelay = callbackDelay};
    finish(win, exit, delay_ + outTime);
    if (auto shield = win.marks()["shieldLayer"].object<Node>()) {
        double callbackAt = callbackDelay.value_or(delay_ + outTime);
        // The same reckoning as in finish(), so the shield still takes touches while the callback
        // runs. By default the callback comes at 0.21 s and the shield goes at 0.31 s.
        double end = delay_ + outTime <= callbackAt ? callbackAt + 0.1 : delay_ + outTime;
        after(*shield, end, removeSelf());
        win.mark("shieldLayer", nullptr);
    }
    return delay_ + outTime;
}

double PopupAnimation::showCPop(Node& node, double delay_, std::function<void()> callback)
{
    after(node, delay_, sequence(show(), call(std::move(callback))));
    return delay_;
}

std::optional<double> PopupAnimation::hideCPop(Node& node, double delay_, std::function<void()> callback)
{
    // The mark is set at the first call, not at the removal, so a second call during the delay
    // cannot remove the node twice; its callback is dropped.
    if (node.marks()["isHiding"]) return {};
    node.mark("isHiding", true);
    if (auto* dialog = dynamic_cast<CreatorNode*>(&node)) {
        dialog->enableButtons(false);
        dialog->hideMask(delay_);
    }
    after(node, delay_, call([&node, callback = std::move(callback)] {
              auto alive = node.shared_from_this(); // the node owns this action
              node.removeFromParent();
              if (callback) callback();
          }));
    return delay_;
}

std::shared_ptr<Node> PopupAnimation::touchShield()
{
    auto shield = std::make_shared<Node>();
    shield->setName("shield");
    TouchHandler handler;
    handler.began = [](const Touch&) { return true; };
    shield->setTouch(std::move(handler));
    return shield;
}
