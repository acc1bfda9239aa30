#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// The screens that open from header, footer, menu and lobby. Whoever builds one provides its port, and
/// its buttons find it; until then they say when it comes.
namespace Features {

/// By its name in the table of Features.cpp: "store".
void open(std::string_view name);
/// The player's level is high enough.
bool isUnlocked(std::string_view name);

} // namespace Features
