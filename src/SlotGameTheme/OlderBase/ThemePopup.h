#pragma once

#include "src/Common/Once.h"

class Node;

/// A popup of a theme on the older base, with the base's callbacks around it. The theme may take one out and
/// call it at a moment of its own.
struct ThemePopup {
    std::function<void(Node& popup)> dress = {}; // changes its looks before it is seen
    std::function<void()> enter_event = {};      // it has appeared
    std::function<void()> click_event = {};      // its button was touched
    /// The scene beneath may change.
    std::function<void()> changeLayer_event = {};
    Once<> end_event = {};          // the game goes on
    Value numbers = Value::table(); // `win_spins`, `win_coins`
};
