#pragma once

#include "engine/scene/Node.h"

#include <map>

class Button;

struct KeyOptions {
    bool onetimeonly = false;           // the handler is removed when it is called
    double min_colddown_interval = 0.3; // seconds since the last press that any listener took
    std::string key_code;               // the name of another key than the back key, such as "F1"
};

/// Gives a node a handler for the device's back key. A press reaches only the topmost listener on the screen.
///
///     BackKey::listen(*this, [this] { hide(); });
class BackKey : public Component {
public:
    /// Replaces the node's earlier handler of that key. A null handler only keeps the key from nodes below.
    static void listen(Node& node, std::function<void()> pressed, KeyOptions options = {});
    /// Removes the node's handlers.
    static void ignore(Node& node);
    /// Makes the key tap this button, whenever the player could tap it.
    static void taps(Button& button);
    /// Taps the button now, if the player could tap it. Other keys use this too.
    static void tap(Button& button);

    /// Handles a key press. False when there is no listener, or the press follows the last one too closely.
    static bool press(const std::string& key_code = "");
    /// The same for the listeners in this node alone.
    static bool pressIn(Node& node, const std::string& key_code = "");
    /// The node in this one whose listener would get the press; null for none.
    static const Node* hearerIn(Node& node, const std::string& key_code = "");

private:
    struct Listener {
        std::function<void()> pressed;
        KeyOptions options;
    };
    static BackKey* topmost(Node& node, const std::string& key_code);

    std::map<std::string, Listener> listeners_; // by key code
};
