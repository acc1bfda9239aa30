#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <optional>

/// The shared ways in which windows open and close. Each starts actions on the window and returns the seconds
/// after which the caller may go on; none waits.
namespace PopupAnimation {

struct Entrance {
    double delay = 0.01;
    double duration = 0.3;
    float scale = 1;
    std::function<void()> callback; // when the scaling has ended
};
/// Grows from a tenth of its size, beyond it and back, while it fades in.
double popWin(Node& win, const Entrance& entrance = {});
/// The same, and nothing below the window can be touched until fadeoutWin.
double popWin_2(Node& win, const Entrance& entrance = {});
/// Swells a little while it fades in.
double popWin_3(Node& win, const Entrance& entrance = {});
/// The quick one: from 0.8 of its size in 0.2 s, whatever the duration says.
double popWin_4(Node& win, const Entrance& entrance = {});
/// Only fades in, from half opacity.
double popWin_5(Node& win, const Entrance& entrance);

struct Exit {
    Node* rootNode = nullptr; // carries callback and removal; the window itself when missing
    double delay = 0.01;
    bool isRemoveSelf = false;
    std::function<void()> callback;
    std::optional<double> callbackDelay; // else when the animation ends
    std::optional<double> speed;         // factor on all durations

    // for popExitEase
    Handle<Node> targetNode; // where it flies; the origin of its parent when missing
    Vec2 diff_pos;
    std::function<void()> removeCallback; // just before the removal
};
/// Swells by a tenth and shrinks to nothing while it fades.
double popExitWin(Node& win, const Exit& exit = {});
/// Shrinks towards a target, as a reward does that drops into an icon.
double popExitEase(Node& win, const Exit& exit = {});
/// Fades in place.
double popExitWin_4(Node& win, const Entrance& entrance = {});
double fadeoutWin(Node& win, double delay = 0.01, std::function<void()> callback = {},
                  std::optional<double> callbackDelay = {}, double outTime = 0.2);

/// Without animation: shows the node after the delay, then calls back.
double showCPop(Node& node, double delay = 0, std::function<void()> callback = {});
/// Without animation: removes the node after the delay, in which a dialog's mask fades, then calls back. Does
/// nothing, and returns nothing, for a node that is hiding already.
std::optional<double> hideCPop(Node& node, double delay = 0, std::function<void()> callback = {});

/// A node that takes every touch, so that nothing drawn before it can be touched.
std::shared_ptr<Node> touchShield();

} // namespace PopupAnimation
