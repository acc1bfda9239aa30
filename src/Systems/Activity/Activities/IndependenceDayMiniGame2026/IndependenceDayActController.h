/*
 * Declares a road game that adds just its constructor to `FeatureRoadController`, and is reached
 * as a `Single`.
 */
#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadController.h"

/// Independence Day's road through the harbour.
class IndependenceDayMiniGame2026ActController : public FeatureRoadController,
                                                 public Single<IndependenceDayMiniGame2026ActController> {
public:
    IndependenceDayMiniGame2026ActController();
};
