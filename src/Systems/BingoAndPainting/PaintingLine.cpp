/*
 * Shows the prize of one line in its three states and passes taps to the owner, whatever the
 * state; the owner decides what a tap does.
 */
#include "src/Systems/BingoAndPainting/PaintingLine.h"

#include "engine/widgets/Button.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingControl.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

PaintingLine::PaintingLine(int number, std::function<void()> tapped)
    : root_(add(CreatorUITools::getInstance().createUi(BingoAndPaintingControl::getUiPath("line"))))
{
    setName("line_" + std::to_string(number));
    root_.need<Button>("btn").onClick(std::move(tapped));
}

void PaintingLine::show(const Rewards& prize, State state)
{
    bool isReady = state == State::Ready;
    // Fills the same items() node on every call, so a prize in flight must not hang from it.
    CommonRewardLayout::fill(items(), prize,
                             {.cell = {.size = 66, .num_scale = 1.3f}, .spacing = 2, .maxWidth = 120});
    items().setPosition(0, isReady ? 14.f : 2.f);
    items().setOpacity(state == State::Collected ? 120 : 255);
    for (const char* part : {"glow", "collect"}) root_.need(part).setVisible(isReady);
    root_.need("check").setVisible(state == State::Collected);
    Node& button = root_.need("collect");
    // A line can leave Ready, so the pulse has to be stopped explicitly in the other states.
    isReady ? ActionTools::respirationNode(button) : ActionTools::stopRespirationAction(button);
}
