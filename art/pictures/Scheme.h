#pragma once

#include "art/Finish.h"

#include <string>

/// The colours of a pack, so that a winter event looks like winter. Gold and light are the same in all.
struct Scheme {
    Ramp panel;         // within frames, from bottom to top
    Ramp sky;           // of backgrounds
    Tint glow;          // light behind what matters
    std::string ribbon; // finishes of ribbons and of things without a colour of their own
    std::string accent;

    /// Finds a scheme by name, or by words in a pack's name ("activities/halloween_offer"); else the default
    /// one.
    static const Scheme& find(const std::string& name);
};
