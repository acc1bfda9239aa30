#pragma once

#include "engine/scene/Node.h"

class Button;
class SpriteBar;

/// Keeps auto spin going when nobody is at the screen: a window that opened by itself goes on by itself after
/// seven seconds, and what follows there, or opens right after it, after four. It does then what its back key
/// does, which closes it and so declines what it asks. A window with something to collect has its button
/// tapped by that key:
///
///     BackKey::taps(onClick("root.btn_collect", [this] { collect(); }));
///
/// A window that the player has opened stays until he closes it, with all that he opens from there. One that
/// opened by itself waits for half a minute once he has touched it, and so does what his touch there opens.
///
/// The scene of a slot theme has one.
class HandsFree : public Node {
public:
    HandsFree();

    /// For a window whose back key leaves something behind that the player has won: it goes on by this
    /// button.
    static void taps(Button& button);
    /// Whether what opens now goes on by itself.
    static bool isOn();
    /// The seconds since a window has covered the reels, or the theme has opened; kForever without auto spin.
    static double reelsFreeFor();
    /// Whether a window has opened by itself over the reels since the last spin began.
    static bool hasWindowOpened();
    /// For what has a countdown of its own, the node: the seconds until it goes on by itself, at most as many
    /// as given, which hold without auto spin.
    static double patience(const Node& countdown, double seconds);
    static constexpr double kForever = 1e9;
    static constexpr double kTogether = 2; // a window that opens so soon after another belongs to it

protected:
    void update(double seconds) override;

private:
    static HandsFree* ofTheme();
    static HandsFree* current(); // null unless what opens now goes on by itself
    /// Whether the topmost window waits to go on by itself.
    bool waits();
    void goOn(Node& window);

    Node& track_; // of the bar that runs out while a window waits without a countdown of its own
    SpriteBar& timeLeft_;
    double nextPatience_ = 0; // for what opens while the reels are covered
    double coveredAt_;        // when a window lay over the reels last, on the clock
    double heardTouch_ = -1;
    bool hasWindowOpened_ = false;
    // Of the topmost window:
    Handle<Node> window_;
    double patience_ = 0, waited_ = 0; // since it opened, or was touched
    int tries_ = 0;
    Handle<const Node> countdown_;
};
