#pragma once

#include "engine/core/Value.h"

/// Resets what the device remembers of activities that no longer run. Both take the states by id.
namespace ActivityLocalData {

/// Marks such as "first seen", so that the next run of an activity greets the player again.
void clearActivityNeedLocalData(const Value& states);
/// A theme quest's marks last only while it runs in the same theme.
void clearThemeActivityLocalData(const Value& states);

} // namespace ActivityLocalData
