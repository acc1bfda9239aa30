#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// Pages outside the game. Their addresses stand in the table `links`.
namespace Links {

Value table();
/// False when the platform knows no application for the address.
bool openUrl(const Value& address);
bool openPage(std::string_view name);
/// The game's own page in the store that this build came from.
bool openStorePage();
/// The address of a social-network user's picture; empty for an id that is not letters and digits.
std::string getFbIconPic(int width, int height, const std::string& id);

} // namespace Links
