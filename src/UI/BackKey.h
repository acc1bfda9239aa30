#pragma once

#include "engine/scene/Node.h"

class Button;

/// Gives a node a handler for the device's back key. A press reaches only the topmost listener on the screen.
///
///     BackKey::listen(*this, [this] { hide(); });
class BackKey : public Component {
public:
    /// Replaces the node's earlier handler. A null handler only keeps the key from nodes below.
    static void listen(Node& node, std::function<void()> pressed);
    static void ignore(Node& node);
    /// Makes the key tap this button, whenever the player could tap it.
    static void taps(Button& button);
    /// Taps the button now, if the player could tap it. Other keys use this too.
    static void tap(Button& button);

    /// Handles a key press. False when there is no listener, or the press follows the last one too closely.
    static bool press();

private:
    std::function<void()> pressed_;
    bool listens_ = true;
};
