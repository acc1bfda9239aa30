#pragma once

#include "engine/widgets/Button.h"

/// What the panels of the album's header share.
namespace AlbumHeaderTools {

/// For an invisible button over the node `pressed`.
void bindButton(Button& button, Node& pressed, Button::Feedback feedback, std::function<void()> clicked);
/// A tap pops the bubble up in `tipNode`, pointing at `anchor`. `fill` writes its texts.
void bindTip(Button& button, const std::string& layout, Node& tipNode, Node& anchor,
             std::function<void(Node& tip)> fill = {});

} // namespace AlbumHeaderTools
