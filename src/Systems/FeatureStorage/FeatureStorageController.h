#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

namespace EVENTNAMES::QUEST {
inline constexpr const char* UPDATE_FEATURE_LIST = "QUEST.UPDATE_FEATURE_LIST";
} // namespace EVENTNAMES::QUEST

/// Keeps `user.feature_list`, the slot themes in which free games or a bonus game wait for the player, and
/// pushes EVENTNAMES::QUEST::UPDATE_FEATURE_LIST when it may have changed.
class FeatureStorageController : public Controller, public Single<FeatureStorageController> {
public:
    static constexpr const char* kPopup = "feature_storage_center";

    struct Stored {
        int tid;
        bool is_high;
        bool isBoosted; // played with the Zezu Rerez booster
    };

    FeatureStorageController();

    /// The entries of the list "quest" or "normal", without the theme that is played and events' themes.
    static std::vector<Stored> listable(const char* list);
    /// A theme that stands in both lists counts twice.
    static int getFeatureListNum();

private:
    void takeList(const Value& reply);
};
