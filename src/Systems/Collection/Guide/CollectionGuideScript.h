#pragma once

#include "engine/core/Geometry.h"
#include "src/Systems/Collection/CollectionGuideSteps.h"

#include <optional>
#include <string>
#include <vector>

class Node;

/// One step of a CollectionGuide.
struct CollectionGuideStep {
    enum class Tap {
        Anywhere, // the next button lies above the lifted nodes
        Beside,   // the lifted nodes keep their touches
        OnSubject // the next button is locked, and a hand points at the subject
    };

    /// What is lifted, back to front, from the host's root; null where it is missing.
    std::vector<Node*> (*nodes)(const Node& root);
    std::string bubble;  // the layout's name after "guide_"
    Vec2 tip_pos;        // in the subject's space: the first node's, or with Tap::OnSubject the last one's
    bool goesOn = false; // by itself, when the countdown line in the bubble has run out
    Tap tap = Tap::Anywhere;
    bool endsRun = false; // the guide goes on in another screen

    /// Empty when the guide has no such step.
    static std::optional<CollectionGuideStep> of(GuideType gtype, int index);
};
