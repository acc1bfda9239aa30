#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// What the running season's package replaces in the album.
namespace AlbumSkin {

/// Builds the season's own layout of this name into the owner, or else the one that all seasons share.
void buildLayout(const std::string& name, Node& owner);
/// The picture names of a frame in one of the season's sheets, and of one of its single files. Empty when the
/// season has none.
std::optional<std::string> frame(const std::string& sheet, const std::string& name);
std::optional<std::string> file(const std::string& name);

} // namespace AlbumSkin
