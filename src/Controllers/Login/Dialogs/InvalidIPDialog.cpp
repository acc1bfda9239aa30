/*
 * Builds the region notice from one of two layouts, ties its scroll bar to the scroll view and
 * wires the buttons for closing, help and further tips.
 */
#include "engine/widgets/ScrollView.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Tells what a restriction of the player's region takes away (`ip_state` 1), or that it was lifted (2).
class InvalidIPDialog : public CreatorNode {
public:
    // Only 2 picks the unlock layout; a missing or unexpected state is not told apart from 1.
    explicit InvalidIPDialog(const Value& data)
        : CreatorNode(data["ip_state"].integer() == 2 ? "invalid_ip/ui/invalid_ip_unlock"
                                                      : "invalid_ip/ui/invalid_ip")
    {
        auto& scroll = root().need<ScrollView>("scroll");
        root().need("scroll_bar").component<CreatorScrollBar>()->setScrollView(scroll);
        onClick("root.continue_btn", [this] { hide(); });
        onClick("root.faq_btn", InfoPages::openHelp);
        // Without the tips node no toggle is wired.
        if (Node* tips = root().find("scroll.content.more_tips"))
            onClickIfThere("root.scroll.content.more_btn", [tips] { tips->setVisible(!tips->isVisible()); });
    }
};

const Popup<InvalidIPDialog> invalidIPPopup("invalid_ip", {"invalid_ip"});

} // namespace
