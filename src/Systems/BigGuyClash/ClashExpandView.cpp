/*
 * Turns the round's bananas and jar indexes into the expanded header. Both sides' indexes are
 * first reduced to one stage, which picks the main picture, the scale of the two bars and the jars
 * still to be drawn. The seesaw and the rank signs depend on the leader instead, and stay neutral
 * until one side has bananas. Nothing is remembered between drawings, so redraw() can be called at
 * any time to bring the view up to date.
 */
#include "src/Systems/BigGuyClash/ClashExpandView.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/BigGuyClashPlayerInfoNode.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/ActionTools.h"

#include <algorithm>

namespace {

// Also the number of entries in kAtTarget below and of the role skeletons, which have to change
// along with it.
constexpr int kClashJars = 3;

/// Stages 1 to 3 lead to the jar of their number. In 4 one side has reached the top jar, in 5 both have.
int clashStageOf(int playerJar, int opponentJar)
{
    // Jars 0 and 0 give stage 1, 2 and 1 give stage 3, 3 and 2 give stage 4, and 3 and 3 give
    // stage 5. The test for both sides comes first, since the second line cannot exceed 4.
    if (std::min(playerJar, opponentJar) >= kClashJars) return 5;
    return std::min(std::max(playerJar, opponentJar), kClashJars) + 1;
}

// Gives the height of one side's bar; the caller swaps the two amounts for the other side. Up to
// stage 4 the bar grows in proportion to the stage's target: in stage 2, half the target gives 82
// * 0.5 = 41. Stage 4 still measures against jar 3, for the side that has yet to reach it. In
// stage 5 only the order counts, and equal amounts put both bars at 150.
float clashBarHeight(int stage, double bananas, double otherBananas)
{
    constexpr double kAtTarget[] = {50, 82, 122};
    constexpr float kPastTop = 150, kAhead = 230;
    if (stage == 5) return bananas > otherBananas ? kAhead : kPastTop;
    int jar = std::min(stage, kClashJars);
    double target = ClashLook::targetOf(jar);
    // A jar that the round lacks has target 0, which the comparison catches before the division.
    return bananas >= target ? kPastTop : static_cast<float>(kAtTarget[jar - 1] * bananas / target);
}

// The line marks the bar's upper end, measured from the foot: a height of 150 puts it at y = 22.
// An empty bar has no line.
void showClashBar(Node& stage, const std::string& side, float height)
{
    constexpr float kWidth = 77, kFoot = -128;
    stage.need(side + "_progress").setSize({kWidth, height});
    Node& line = stage.need("line_" + side);
    line.setVisible(height > 0);
    line.setPosition(line.x(), kFoot + height);
}

// The clamp lets a side without a jar appear as role1. Before the round has begun neither side
// leads, so both play the same animation.
void showClashRole(Node& role, int jar, bool leads)
{
    std::string name = "role" + std::to_string(std::clamp(jar, 1, kClashJars));
    ActionTools::showOnlyChild(role, name);
    role.need<Skeleton>(name).play(leads ? "ani_tiaoxin" : "ani_fali", true);
}

} // namespace

ClashExpandView::ClashExpandView(Node& expand_node)
    : clash_(BigGuyClashControl::getInstance()), view_(expand_node),
      info_(view_.need("play_info_node").add(std::make_shared<BigGuyClashPlayerInfoNode>()))
{
    // The title is chosen only here; redraw() does not revisit it.
    view_.need<Skeleton>("title").play(clash_.getChallengeType() == 1 ? "animation2" : "animation1", true);
}

void ClashExpandView::redraw()
{
    updateExpandMainNode();
    updateExpandSeesawNode();
    updateExpandRankNode();
    info_.resetNode();
}

// The leader is always one of the two sides, even at 0 to 0, so the seesaw and the ranks need this
// extra test.
bool ClashExpandView::hasBegun() const
{
    return clash_.getPlayerCurrentBanana() > 0 || clash_.getCurrentRobotProgress() > 0;
}

void ClashExpandView::updateExpandMainNode()
{
    int stage = clashStageOf(clash_.getCurrentCrownIndex(), clash_.getRobotCrownIndex());
    std::string name = "main_" + std::to_string(stage);
    ActionTools::showOnlyChild(view_.need("main_node"), name);
    Node& main = view_.need("main_node." + name);
    double own = clash_.getPlayerCurrentBanana(), other = clash_.getCurrentRobotProgress();
    showClashBar(main, "blue", clashBarHeight(stage, own, other));
    showClashBar(main, "red", clashBarHeight(stage, other, own));
    // Draws just the jars that are still ahead: all three in stage 1, only the third, as a big
    // jar, in stage 3, and none in stages 4 and 5.
    for (int jar = stage; jar <= kClashJars; ++jar) {
        Node& node = main.need("jar_node_" + std::to_string(jar));
        node.need<Sprite>("sprt_jar")
            .setPicture(
                ClashLook::picture(format("expand_jar/%s_%d_%d", stage == kClashJars ? "big_jar" : "jar", jar,
                                          clash_.getChallengeType())));
        ClashLook::showCrowns(node.need("token_node"), ClashLook::crownsOf(jar));
    }
}

void ClashExpandView::updateExpandSeesawNode()
{
    constexpr float kTilt = 3; // degrees
    Node& seesaw = view_.need("seesaw_node");
    bool playerLeads = hasBegun() && clash_.getCurrentState() == ClashRound::Leader::Player;
    bool opponentLeads = hasBegun() && !playerLeads;
    showClashRole(seesaw.need("blue_role"), clash_.getCurrentCrownIndex(), playerLeads);
    showClashRole(seesaw.need("red_role"), clash_.getRobotCrownIndex(), opponentLeads);
    // The beam tilts by -3 for the player and 3 for the opponent, and lies level before the first
    // bananas.
    seesaw.setRotation(playerLeads ? -kTilt : opponentLeads ? kTilt : 0);

    int reached = std::min(clash_.getMaxCrownIndex(), kClashJars);
    std::string name = reached > 0 ? "unlock_node" : "lock_node";
    ActionTools::showOnlyChild(seesaw.need("jar_node"), name);
    Node& prize = seesaw.need("jar_node." + name);
    // With no jar reached, the locked prize advertises the crowns of jar 1.
    ClashLook::showCrowns(prize, ClashLook::crownsOf(std::max(reached, 1)));
    if (reached == 0) return;
    prize.need<Sprite>("jar").setPicture(
        ClashLook::picture(format("expand_jar/big_jar_%d_%d", reached, clash_.getChallengeType())));
    ClashLook::shine(prize, reached);
}

// While the round has not begun, !playerLeads may be true without meaning anything, but both signs
// are hidden then.
void ClashExpandView::updateExpandRankNode()
{
    bool playerLeads = clash_.getCurrentState() == ClashRound::Leader::Player;
    for (auto [name, leads] : {std::pair{"blue_rank", playerLeads}, {"red_rank", !playerLeads}}) {
        view_.need(name).setVisible(hasBegun());
        ActionTools::showOnlyChild(view_.need(name), leads ? "one" : "tow");
    }
}
