#pragma once

#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/UI/Popup/CreatorNode.h"

/// A page of the events center that tells of one thing, with a button that leads there.
class ActivityCenterInfoPage : public CreatorNode {
public:
    struct Info {
        ActivityLook look;
        const char* caption; // of the button
        /// After the events center has begun to close.
        std::function<void()> open = {};
        std::function<double()> secondsLeft = {};
    };
    explicit ActivityCenterInfoPage(const Info& info);

    /// A look in the colours of no season. The motifs are those of art/activity_common.json.
    static ActivityLook lookOf(std::string title, std::string line, std::string motif,
                               std::string secondMotif);
};
