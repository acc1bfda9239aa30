/*
 * Builds the endless prize's entry from a layout and switches it between locked and open. The
 * constructor sets up the fixed parts and then calls updateNode, which reads the ladder afresh.
 * Nothing here listens for changes, so the owner has to call updateNode again when the level or
 * the prize has changed.
 */
#include "src/Systems/Challenge/ChallengeEndlessNode.h"

#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/PrizePair.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/TouchTools.h"

ChallengeEndlessNode::ChallengeEndlessNode()
    : ui_(add(CreatorUITools::getInstance().createUi("challenge/ui/endless_item")))
{
    setName("endlessNode");
    setSize(kSize);
    setAnchor(0.5f, 0.5f);
    ui_.setPosition(kSize.width / 2, kSize.height / 2);

    constexpr double kBeat = 10 / 60.0;
    // One hop up and down takes 1/3 s. The arrow hops twice with 1/6 s between, then rests for a
    // second.
    auto bob = [] { return sequence(moveBy(kBeat, {0, 5}), moveBy(kBeat, {0, -5})); };
    ui_.need("node_title.sprt_arrow").run(forever(sequence(bob(), delay(kBeat), bob(), delay(1))));
    // The level is read at the press, so a ladder completed since the last updateNode pushes no
    // tip.
    TouchTools::addBtnEvent(ui_.need<Button>("btn"), [] {
        if (!ChallengeControl::getInstance().isMaxLevel())
            EventCenter::pushEvent(EVENTNAMES::CHALLENGE::POP_ENDLESS_TIP);
    });
    updateNode();
}

void ChallengeEndlessNode::updateNode()
{
    const ChallengeControl& ladder = ChallengeControl::getInstance();
    Value prize = ladder.getEndlessPrize();
    Node &single = ui_.need("node_prize.node_1"), &both = ui_.need("node_prize.node_2");
    bool isSingle = prize.count() == 1;
    single.setVisible(isSingle);
    both.setVisible(!isSingle);
    if (isSingle)
        ChallengeArt::createCommonReward(prize, single, true, true);
    else
        PrizePair{both.need("item_1"), both.need("item_2")}.showSplit(prize, true);

    bool isLocked = !ladder.isMaxLevel();
    ui_.need("lock").setVisible(isLocked);
    ui_.need("btn").setVisible(isLocked);
    // Has to follow the filling of the prize nodes, so that cells created just above take the grey
    // of a locked entry too.
    NodeTools::setEnableRecursiveCascading(*this, true);
    setColor(isLocked ? Color{144, 144, 144} : Color{255, 255, 255});
}
