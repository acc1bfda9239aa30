/*
 * Adds only a constructor to FeatureRoadController and Single, so the behaviour of the road comes
 * from those base classes.
 */
#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadController.h"

/// The spring festival's road of lanterns.
class SpringFestivalMiniGame2026ActController : public FeatureRoadController,
                                                public Single<SpringFestivalMiniGame2026ActController> {
public:
    SpringFestivalMiniGame2026ActController();
};
