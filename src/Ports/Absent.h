#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// The one table of what this build does not have; docs/waiting.md tells of it.
namespace Absent {

/// Returns the fixed result of "module.question" for a module that this product lacks; it may be null. Throws
/// for a module that the table does not list.
Value answer(std::string_view question);

/// True when the feature that owns this header of ports ("Ads") is not in the build.
bool isOwner(std::string_view owner);

} // namespace Absent
