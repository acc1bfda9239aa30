/*
 * Runs one step of a guide. After the popup's opening animation, showNext() finds the header,
 * places the tip and the countdown relative to it, and calls the subclass's hooks as the tip
 * appears. The guide node's callback then hides the popup.
 */
#include "src/Systems/Challenge/Dialogs/ChallengeHeaderGuide.h"

#include "src/Systems/Challenge/ChallengeConfig.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/PopupAnimation.h"

ChallengeHeaderGuide::ChallengeHeaderGuide(const Step& step)
    : step_(step), guide_node(node().add(std::make_shared<CommonGuideNode>(ChallengeConfig::kName)))
{
    isPlayCommonMusicShow = isPlayCommonMusicClose = false;
}

void ChallengeHeaderGuide::show(double)
{
    // The caller's delay is dropped for a fixed one.
    CreatorNode::show(0.2);
}

void ChallengeHeaderGuide::playShow()
{
    PopupAnimation::popWin_5(node(), {.delay = 0, .callback = [this] { showNext(); }});
}

void ChallengeHeaderGuide::showNext()
{
    Node* header = SuspensionHeaderControl::getInstance().suspensionNode();
    // Checked only now, as the header may have gone or the popup begun to close during the opening
    // animation.
    if (!header || isHiding()) return hide();
    // The header's origin in the guide's coordinates, taken once. If it is (100, 600), a tip of
    // {256, -127} lands at (356, 473).
    Vec2 origin = NodeTools::toNodePos(guide_node.content(), *header);
    guide_node.startGuide({.step = step_.number,
                           .node_list = {Handle<Node>(*header)},
                           .show_func =
                               [this, origin](Node& tip) {
                                   tip.setPosition(origin + step_.tip);
                                   onTipPlaced();
                                   ActionTools::scaleShow(tip, 0, 0.3, [this] { onTipShown(); });
                               },
                           .callback = [this] { hide(); },
                           .count_down_pos = [at = origin + step_.countdown] { return at; }});
}

double ChallengeHeaderGuide::playHide()
{
    return PopupAnimation::fadeoutWin(node());
}
