#pragma once

#include "engine/scene/Node.h"

/// Builds an event's own row of the inbox: the layout below `row`, with the event's colours, motifs and
/// title. Returns the layout's root.
Node& createActivityMailRow(Node& row, std::string_view layout, const std::string& activityName);
