#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// The screens that open from header, footer, menu and lobby. A feature provides its screen's port; while a
/// port has no provider, its buttons say when the feature comes.
namespace Features {

/// Opens a screen by its name in the table of Features.cpp: "store".
void open(std::string_view name);
/// Whether the player's level is high enough for the feature.
bool isUnlocked(std::string_view name);

} // namespace Features
