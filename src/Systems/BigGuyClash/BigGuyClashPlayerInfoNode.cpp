/*
 * Draws both sides' heads, bananas and coins, and turns the round's totals into gains.
 * `playerShown_` and `robotShown_` hold the totals last reported; an update swaps in the present
 * one and returns the difference, by which the theme's header judges whether to celebrate.
 * resetNode redraws without touching them, so a gain not yet reported still comes with the next
 * update.
 */
#include "src/Systems/BigGuyClash/BigGuyClashPlayerInfoNode.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Model/User.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// Three digits and a unit.
std::string coinText(double coins)
{
    return FONTS::format(coins, false, false, 3);
}

void setBananas(Node& bananaNode, double bananas)
{
    // Stopping a pop also drops its last steps, so the scale and the light have to be put right by
    // hand.
    bananaNode.stopAll();
    bananaNode.setScale(1);
    bananaNode.need("up_ani").setVisible(false);
    bananaNode.need<Label>("lbl").setText(ClashLook::bananaText(bananas));
}

void popBananas(Node& bananaNode, double bananas, const char* animation)
{
    auto& light = bananaNode.need<Skeleton>("up_ani");
    light.setVisible(true);
    light.play(animation, false);
    auto count = [&bananaNode, bananas] {
        bananaNode.need<Label>("lbl").setText(ClashLook::bananaText(bananas));
    };
    // A pop cut off here loses its pending count, which does no harm since this one writes a newer
    // total.
    bananaNode.stopAll();
    bananaNode.setScale(1);
    // The number changes at the peak of the swell, after 0.2 seconds, and the light goes out after
    // 1 second in all.
    bananaNode.run(sequence(scaleTo(0.2, 1.2f), call(count), scaleTo(0.1, 1), delay(0.7),
                            call([&light] { light.setVisible(false); })));
}

} // namespace

// The totals start at the present score, so a header built in mid-round does not report all
// earlier bananas as one gain.
BigGuyClashPlayerInfoNode::BigGuyClashPlayerInfoNode()
    : clash_(BigGuyClashControl::getInstance()), playerShown_(clash_.getPlayerCurrentBanana()),
      robotShown_(clash_.getCurrentRobotProgress())
{
    constexpr float kHeadSize = 68;
    setName("sides");
    CreatorUITools::getInstance().createUi("big_guy_clash/ui/player_info_node", *this);
    ClashLook::addPlayerHead(need("blue_node.header_node.head"), kHeadSize);
    ClashLook::addOpponentHead(need("red_node.header_node.head"), kHeadSize);
    need<Label>("red_node.name_lbl").setText(clash_.getRobotName(7, 7));
    resetNode();
}

double BigGuyClashPlayerInfoNode::updatePlayerBananaNode(bool withoutAnimation)
{
    // With 12 shown and 22 now, this returns 10, and a second call returns 0.
    double bananas = clash_.getPlayerCurrentBanana(), gain = bananas - std::exchange(playerShown_, bananas);
    if (gain == 0) return 0;
    Node& node = need("blue_node.banana_node");
    withoutAnimation ? setBananas(node, bananas) : popBananas(node, bananas, "sj_token1");
    return gain;
}

double BigGuyClashPlayerInfoNode::updateRobotNode()
{
    double bananas = clash_.getCurrentRobotProgress();
    // At zero bananas the coins and `robotShown_` are left alone. Above zero the coins are redrawn
    // even when the bananas have not changed.
    if (bananas == 0) return 0;
    updateRobotCoinNode();
    double gain = bananas - std::exchange(robotShown_, bananas);
    if (gain != 0) popBananas(need("red_node.banana_node"), bananas, "sj_token2");
    return gain;
}

void BigGuyClashPlayerInfoNode::updatePlayerCoinNode()
{
    need<Label>("blue_node.coin_node.lbl").setText(coinText(User::getInstance().getCoins()));
}

void BigGuyClashPlayerInfoNode::updateRobotCoinNode()
{
    need<Label>("red_node.coin_node.lbl").setText(coinText(clash_.getCurrentRobotCoin()));
}

void BigGuyClashPlayerInfoNode::resetNode()
{
    setBananas(need("blue_node.banana_node"), clash_.getPlayerCurrentBanana());
    setBananas(need("red_node.banana_node"), clash_.getCurrentRobotProgress());
    updatePlayerCoinNode();
    updateRobotCoinNode();
}
