/*
 * Wires the header's buttons: bindButton() lets another node show the press, and bindTip() adds a
 * bubble placed at its anchor.
 */
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"

#include "src/Systems/Collection/CollectionTips.h"
#include "src/UI/NodeTools.h"

namespace AlbumHeaderTools {

void bindButton(Button& button, Node& pressed, Button::Feedback feedback, std::function<void()> clicked)
{
    button.setFeedback(feedback);
    button.setPressedNode(pressed);
    button.onClick(std::move(clicked));
}

void bindTip(Button& button, const std::string& layout, Node& tipNode, Node& anchor,
             std::function<void(Node&)> fill)
{
    // Both nodes are held by reference and must outlive the button's use. The anchor may hang
    // under another parent, so its place is converted into the space of tipNode.
    CollectionTips::setTipBtn(button, layout, tipNode, *button.parent(),
                              [&tipNode, &anchor, fill](Node& tip) {
                                  tip.setPosition(NodeTools::toNodePos(tipNode, anchor));
                                  if (fill) fill(tip);
                              });
}

} // namespace AlbumHeaderTools
