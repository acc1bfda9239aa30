#pragma once

#include "src/Systems/Activity/Activities/CakeClimb/CakeBubbles.h"

#include <optional>

/// The bubbles that float over the running theme. One rises, hovers below the header and bursts, or earlier
/// when the player taps it or opens a panel, which it would cover; what was in it then flies to the event's
/// icon.
class Act_5007804_BubbleManager : public Node {
public:
    Act_5007804_BubbleManager();

    /// Made on first use; null outside of themes.
    static Act_5007804_BubbleManager* getThemeInstance();

    void addBubble(const CakeBubbles::Bubble& bubble);
    void forceCollectAllFloatingGroups();
    /// Removes them without a flight: the server's new day counts anew.
    void clearFloatingBubblesOnCrossDay() { removeAllChildren(); }

private:
    void burst(Node& group, const CakeBubbles::Bubble& bubble);
};
