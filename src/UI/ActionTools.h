#pragma once

#include "engine/scene/Node.h"

#include <functional>

class Label;

/// Ready-made motions of nodes: how things appear, breathe, shake and go. They run as actions of the node.
namespace ActionTools {

using Done = std::function<void()>;

/// Pops in by scale to the size it has now, and shrinks away and hides; the size is kept for the next time.
void scaleShow(Node& node, double delay = 0, double duration = 0.3, Done done = {});
void scaleHide(Node& node, double delay = 0, double duration = 0.2, Done done = {});
/// Fades in, and out until it is hidden.
void graduallyShow(Node& node, double delay = 0, double duration = 0.3, Done done = {}, int opacity = 255);
void graduallyHide(Node& node, double delay = 0, double duration = 0.3, Done done = {}, int opacity = 0);
/// Shows the child of this name and hides the others.
void showOnlyChild(Node& node, std::string_view name);
/// The nodes pop in one after the other.
void popupSuccessively(const std::vector<Node*>& nodes, double delay, double step);

/// Swells and shrinks gently until it is stopped.
void respirationNode(Node& node);
void stopRespirationAction(Node& node);
/// Floats up and down and breathes with it.
void floatingBreathNode(Node& node);
void stopFloatingBreathAction(Node& node);
/// A side icon breathes together with its badge.
void sidebarIconBreath(Node& icon, Node& badge);
void stopsidebarIconBreath(Node& icon, Node& badge);

/// Blinks red for a moment, for example to mark an amount that is too small.
void redBlinkNode(Node& node);

struct Strike {
    float lineDiffLength = 0; // longer than the label's text by so much
    Vec2 diff_pos;
    double runTime = 0.3; // 0: it is there at once
};
/// Strikes a label through, as an old price.
Node& drawLineOnNode(Label& label, const Strike& strike = {});

/// Shakes the node around its place, for `duration` seconds or, at 0, until it is stopped.
void shakeScene(Node& layer, double duration = 0, float value = 14, double interval = 0.08);
void stopShakeScene(Node& layer);

/// A light that sweeps over a picture in the middle of the parent, one round in `duration` seconds.
void patrolCircle(Node& parent, double duration, float length, std::string_view picture);
/// A band of light that runs over a button every few seconds, seen only where its picture is solid. False
/// when a picture is missing.
bool addBtnFlash(Node& button, const std::string& buttonPicture, const std::string& flashPicture);

} // namespace ActionTools
