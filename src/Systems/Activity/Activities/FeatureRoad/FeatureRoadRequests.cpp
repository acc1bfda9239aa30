/*
 * Hands the activity data of a prize reply to the activity center under the key for updates.
 */
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadRequests.h"

#include "src/Common/Feature.h"
#include "src/Systems/Activity/ActivityCenterControl.h"

const Feature<FeatureRoadRequests> featureRoadRequests;

void FeatureRoadRequests::keepStates(const Value& reply)
{
    ActivityCenterControl::getInstance().updateActivityData(
        {{"activity_data_updated", reply["activity_data"]}});
}
