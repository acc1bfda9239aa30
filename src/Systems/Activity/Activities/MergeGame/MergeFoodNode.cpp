/*
 * Draws one thing from its value: all marks are created once, hidden, and refreshSelf() then
 * switches them and the picture. The node remembers the last value, so refreshing it again costs
 * little. Place and movement are left to the owner; the node itself animates just its scale, in
 * lift().
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeFoodNode.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

namespace {

constexpr float kFoodSide = 104;

Sprite& addMark(Node& node, const char* name, const char* picture, Vec2 at, int z)
{
    Sprite& mark = node.add(std::make_shared<Sprite>(picture), z);
    mark.setName(name);
    mark.setPosition(at);
    mark.setVisible(false);
    return mark;
}

} // namespace

MergeFoodNode::MergeFoodNode(const MergeController& game)
    : game_(game), shadow_(addMark(*this, "shadow", "game_boards/nopack/merge_shadow.png", {0, -44}, -1)),
      icon_(add(std::make_shared<Sprite>())),
      tick_(addMark(*this, "tick", "game_boards/nopack/tick.png", {36, 34}, 2)),
      max_(addMark(*this, "max", "game_boards/nopack/merge_max.png", {0, -44}, 2)),
      bubble_(addMark(*this, "bubble", "game_boards/nopack/merge_bubble.png", {}, 1)),
      web_(addMark(*this, "web", "game_boards/nopack/merge_web.png", {}, 1)),
      time_(BoardKit::addText(*this, "", 24, 90))
{
    icon_.setName("icon");
    tick_.setScale(0.6f);
    time_.setName("time");
    time_.setPosition(0, -38);
    time_.setVisible(false);
    time_.setZ(3);
}

void MergeFoodNode::refreshSelf(const MergeFood& food)
{
    // Comes before the early return, because an order can begin or cease to want a thing whose
    // value stays the same.
    tick_.setVisible(food.selected && game_.board.bindsOrders);
    if (std::exchange(value_, food.value) == food.value) return;
    bool isInBubble = MergeMap::isInBubble(value_), isDimmed = MergeMap::isDimmed(value_);
    icon_.setPicture(game_.getFoodPicture(value_));
    // In a bubble the picture is fitted to 104 * 0.75 = 78, which leaves a rim around it.
    BoardKit::fitInto(icon_, isInBubble ? kFoodSide * 0.75f : kFoodSide);
    icon_.setColor(Color::hex(isDimmed ? 0x8C84A8 : 0xFFFFFF));
    web_.setVisible(isDimmed);
    bubble_.setVisible(isInBubble);
    time_.setVisible(isInBubble);
    int type = MergeMap::typeOf(value_);
    // The test for a wild thing looks at the last two digits alone, so 203 is tested as 3.
    max_.setVisible(!MergeMap::isWild(value_ % 100) && MergeMap::levelOf(value_) == MergeMap::topLevel(type));
}

void MergeFoodNode::showTime(int64_t secondsLeft) const
{
    if (time_.isVisible()) time_.setText(ServerClock::formatTime(static_cast<double>(secondsLeft), true));
}

void MergeFoodNode::hideMarks() const
{
    // The bubble, the web and the countdown stay, as they are part of what is seen leaving.
    for (Sprite* mark : {&tick_, &max_, &shadow_}) mark->setVisible(false);
}

void MergeFoodNode::lift(bool isLifted)
{
    constexpr int kLiftTag = 7501;
    shadow_.setVisible(isLifted);
    if (isLifted) bringToFront();
    // A quick lift and drop would otherwise leave two actions pulling at the scale. The tag
    // differs from that of MergeField's moves, so the node can shrink back while it travels home.
    stop(kLiftTag);
    run(eased(ease::backOut, scaleTo(0.1, isLifted ? 1.18f : 1)), kLiftTag);
}
