#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// The shared dialog that sells what the activity's state offers; null for an activity that sells nothing.
std::shared_ptr<CreatorNode> makeOfferDialog(const std::string& activityName, const Value& data);

/// Whether the activity is the store's everyday deal in a holiday's dress.
bool isHolidayDeal(int activityId);
