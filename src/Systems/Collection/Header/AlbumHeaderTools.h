#pragma once

#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"

/// What the panels of the album's header share.
namespace AlbumHeaderTools {

/// Builds the season's own layout of this name into the owner, or else the one that all seasons share.
void buildSeasonLayout(const std::string& name, Node& owner);
/// Show a frame of the season's sheet, and a file. Without it they return false and leave the sprite as it
/// is.
bool showSeasonFrame(Sprite& sprite, const std::string& name);
bool showFile(Sprite& sprite, const std::string& path);

/// For an invisible button over the node `pressed`.
void bindButton(Button& button, Node& pressed, Button::Feedback feedback, std::function<void()> clicked);
/// A tap pops the bubble up in `tipNode`, pointing at `anchor`.
void bindTip(Button& button, const std::string& layout, Node& tipNode, Node& anchor);

} // namespace AlbumHeaderTools
