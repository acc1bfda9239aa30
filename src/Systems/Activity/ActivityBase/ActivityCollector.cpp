/*
 * Declares the collector as a Feature, through a constant built at program start.
 */
#include "src/Systems/Activity/ActivityBase/ActivityCollector.h"

#include "src/Common/Feature.h"

const Feature<ActivityCollector> activityCollectorFeature;
