#pragma once

#include <functional>
#include <string>

class Button;
class Node;

/// The bubbles of the album, of which one is up at a time, and the rules for those of the sidebar icon. A
/// base of CollectionControl.
class CollectionTips {
public:
    /// Places and fills a bubble; it gets the layout's container.
    using FillTip = std::function<void(Node& tip)>;
    enum class SidebarTipKey { unlock, new_season, season_end };

    /// Replaces the children of `parent` with a bubble of this layout. It leaves after three seconds, at a
    /// touch, or when another one pops up.
    static void showTip(const std::string& tip_path, Node& parent, const FillTip& pop_up_func = {});
    /// A tap on the button shows the bubble; `dark_node` darkens while it is pressed.
    static void setTipBtn(Button& btn, const std::string& tip_path, Node& parent, Node& dark_node,
                          FillTip pop_up_func = {});

    /// Whether the sidebar should show this bubble now, and the note that it has.
    static bool needShowTip(SidebarTipKey key);
    static void updateTipCache(SidebarTipKey key);
};
