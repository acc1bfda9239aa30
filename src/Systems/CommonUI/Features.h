#pragma once

#include <string_view>

/// The screens that open from header, footer, menu and a theme's drawer, by their names in the table of
/// Features.cpp: "store". A feature provides its screen's port; a button is shown only while it does.
namespace Features {

bool isPresent(std::string_view name);
/// Whether the player's level is high enough for the feature.
bool isUnlocked(std::string_view name);
/// Opens the screen, or tells the level that it needs.
void open(std::string_view name);

} // namespace Features
