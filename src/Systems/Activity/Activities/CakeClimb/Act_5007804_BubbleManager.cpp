/*
 * Floats reward bubbles over the running theme and hands each one's contents to the controller
 * once it has burst. addBubble builds a group and starts its flight; a tap, the end of the flight
 * or a forced collection all lead to burst. The visibility of a group's button is the shared
 * state: visible means still afloat, hidden means already burst. The controller is told of the
 * bubble only when its rewards have reached the icon, and the group then removes itself.
 */
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_BubbleManager.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/FlightPath.h"
#include "src/UI/Popup/OnScreen.h"

#include <algorithm>

namespace {

namespace Config = Act_5007804_ActivityConfig;
namespace Fly = Act_5007804_ActivityConfig::bubbleFlyConfig;

constexpr const char* kCakeBubbleLayer = "cake_bubbles";
constexpr float kBubbleCell = 78;
constexpr float kFooterTop = 190; // with the spin button
const RewardCell::Style kBubbleCellStyle = {
    .size = kBubbleCell, .num_scale = 1.15f, .outline_color = {90, 16, 62}};

// Puts each reward on a place that the layout gives for this many rewards. The loop stops at the
// shorter of the two lists, so rewards beyond the last place are not drawn.
void addRewards(Node& holder, const Rewards& rewards)
{
    auto places = Config::bubbleRewardLayout(rewards.size());
    for (size_t i = 0; i < std::min(rewards.size(), places.size()); ++i) {
        auto& cell = holder.add(std::make_shared<RewardCell>(rewards[i], kBubbleCellStyle));
        cell.setAnchor(0.5f, 0.5f);
        cell.setPosition(places[i]);
        // Fewer rewards are drawn larger: one at 1.3, two at 1.1, three or more at 0.9.
        cell.setScale(rewards.size() == 1 ? 1.3f : rewards.size() == 2 ? 1.1f : 0.9f);
    }
}

/// A path that swings to one side and then to the other.
Action bentPath(Vec2 start, Vec2 end, float bendSign)
{
    Vec2 way = end - start;
    // The two control points get the bend with opposite signs, which makes the S shape. For a way
    // of (0, 600) they lie 198 and 396 above the start, one shifted sideways by bend and the other
    // by -bend.
    float bend = bendSign * Fly::flyBendAmplitude * way.y;
    return bezierTo(Fly::flyDuration, start + Vec2{way.x * 0.3f + bend, way.y * 0.33f},
                    start + Vec2{way.x * 0.7f - bend, way.y * 0.66f}, end);
}

/// The place of the event's icon, or of the button that opens the sidebar.
Vec2 iconInWorld()
{
    auto* icon = ActivitySidebarController::getInstance().getSideBarItemNode(Config::resName);
    // Without a sidebar item the rewards fly to the world's origin.
    if (!icon) return {0, 0};
    return icon->getSideBarPos().value_or(icon->getButtonWorldPos());
}

} // namespace

Act_5007804_BubbleManager::Act_5007804_BubbleManager()
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::ABOVE_REELS::OPEN, [this](const Value&) { forceCollectAllFloatingGroups(); }, *this);
    // The big win is looked for in every frame, as a node named "big_win" on the Win layer. The
    // test for children comes first and spares the search while nothing floats.
    run(eachFrame([this](double) {
        auto isBigWin = [](const Node* win) { return win->name() == "big_win"; };
        if (!children().empty() && std::ranges::any_of(OnScreen::seenOn(Layer::Win), isBigWin))
            forceCollectAllFloatingGroups();
    }));
}

// The layer owns the manager, and it is found again by its name rather than through a static
// pointer. A new layer therefore gets a manager of its own.
Act_5007804_BubbleManager* Act_5007804_BubbleManager::getThemeInstance()
{
    Node* layer = CakeBubbles::getBubbleFlyLayerParent();
    if (!layer) return nullptr;
    if (auto* present = layer->find<Act_5007804_BubbleManager>(kCakeBubbleLayer)) return present;
    auto& made = layer->add(std::make_shared<Act_5007804_BubbleManager>(), Fly::flyLayerZOrder);
    made.setName(kCakeBubbleLayer);
    return &made;
}

// The style is picked once per bubble, so the frame's side, both ends of the path and the
// direction of the bend belong together.
void Act_5007804_BubbleManager::addBubble(const CakeBubbles::Bubble& bubble)
{
    auto style = CakeBubbles::pickBubbleFlyStyle();
    Node& group = add(CreatorUITools::getInstance().createUi("activities/act_5007804/ui/Node_Bubble"));
    group.setName("bubble");
    Value flat = CakeBubbles::mergeBubblePrize(bubble.reward_list);
    addRewards(group.need("root.rewards"), Config::normalizeActFlatPrize(flat));
    Node& frame = group.need("root.frame_bubble");
    frame.setVisible(bubble.frame_id > 0);
    frame.setScale(Fly::frameBubbleScale);
    frame.setPosition(CakeBubbles::getFrameBubbleSideOffsetX(style), 40);
    if (bubble.frame_id > 0)
        addRewards(frame.need("rewards"), Rewards{{RewardKind::Frame, 1, std::to_string(bubble.frame_id)}});

    // The start and end are given in world coordinates, while the group moves in this node's
    // space.
    Vec2 start = fromWorld(CakeBubbles::getBubbleFlyWorldStartPos(style.startOffsetX));
    Vec2 end = fromWorld(CakeBubbles::getBubbleFlyWorldEndPos(style.endOffsetX));
    group.setPosition(start);
    // Shared by the tap and the end of the flight; burst ignores whichever comes second.
    auto pop = [this, &group, bubble] { burst(group, bubble); };
    auto& button = group.need<Button>("root.btn");
    button.onClick(pop);
    // On its way across the footer it leaves all touches to the buttons there.
    group.run(eachFrame([&button](double) { button.setTouchable(button.toWorld({}).y > kFooterTop); }));
    group.run(sequence(eased(ease::sineOut, bentPath(start, end, style.bendSign)), delay(Fly::hoverDuration),
                       call(pop)));
    // The pulse runs on the inner root and the flight on the group, so scaling and moving don't
    // disturb each other. It is also why burst has to stop both nodes.
    group.need("root").run(forever(sequence(eased(ease::sineInOut, scaleTo(0.9, 1.05f, 0.97f)),
                                            eased(ease::sineInOut, scaleTo(0.9, 0.97f, 1.05f)))));
}

void Act_5007804_BubbleManager::burst(Node& group, const CakeBubbles::Bubble& bubble)
{
    // A hidden button means that this bubble has burst already, so its rewards are not applied
    // twice.
    if (!group.need("root.btn").isVisible()) return;
    auto& controller = Act_5007804_ActivityController::getInstance();
    controller.playActSound(Config::soundConfig::bubbleBreak);
    // Ends the flight together with the pop waiting at its end, and the check that switches
    // touches on and off. Otherwise the group would drift on while its contents fly.
    group.stopAll();
    group.need("root").stopAll();
    group.need("root.btn").setVisible(false);
    group.need<Skeleton>("root.burst").setVisible(true);
    group.need<Skeleton>("root.burst").play("posui", false);

    // The target is taken relative to the group, since the parts that fly are inside it.
    Vec2 icon = fromWorld(iconInWorld()) - group.position();
    for (const char* part : {"root.rewards", "root.frame_bubble"})
        group.need(part).run(
            sequence(delay(Fly::posuiDuration / 2),
                     together(eased(ease::sineIn, FlightPath::coinArc({}, icon).move(Fly::rewardFlyDuration)),
                              scaleTo(Fly::rewardFlyDuration, 0.4f)),
                     hide()));
    // Waits as long as the parts above need for their pause and flight, so the controller applies
    // the bubble just as they arrive. The bubble is captured by value, because the call runs after
    // burst has returned.
    group.run(sequence(delay(Fly::posuiDuration / 2 + Fly::rewardFlyDuration),
                       call([&controller, bubble] { controller.applySpinBubbleBreakData(bubble); }),
                       delay(0.3), removeSelf()));
}

// Clicks the buttons instead of calling burst, so a forced collection takes the same way as a tap.
// Groups that are bursting have a hidden button and are left to finish.
void Act_5007804_BubbleManager::forceCollectAllFloatingGroups()
{
    auto floating = children(); // a copy, since a click may change the list
    for (const auto& group : floating)
        if (auto& button = group->need<Button>("root.btn"); button.isVisible()) button.click();
}
