#pragma once

#include "engine/scene/Node.h"

class Button;

/// Lets a node hear the device's back key. One press reaches one listener: the topmost on the screen.
///
///     BackKey::listen(*this, [this] { hide(); });
class BackKey : public Component {
public:
    /// Takes the place of what the node heard before. A null handler only keeps the key from nodes below.
    static void listen(Node& node, std::function<void()> pressed);
    static void ignore(Node& node);
    /// The key taps this button, as far as a finger could.
    static void taps(Button& button);

    /// The device's key. False when nobody listens, or so soon after the last press that it counts with it.
    static bool press();

private:
    std::function<void()> pressed_;
    bool listens_ = true;
};
