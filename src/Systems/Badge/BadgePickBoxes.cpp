/*
 * Plays the three boxes through a pick: a tap stores which box was chosen and calls `picked`, and
 * the caller then runs the steps one by one. open() must come first, as it gives each box its
 * entry in the server's prizes; the later steps tell the picked box from the others by it. empty()
 * and wait() bring the boxes back to their closed, untinted state. The multiplier nodes are hidden
 * at first, appear when flyMultiplier() arrives, and go again in playMultiAddSpine() or
 * hideMultiplier().
 */
#include "src/Systems/Badge/BadgePickBoxes.h"

#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/AnimationCommon.h"
#include "src/UI/NodeTools.h"

namespace {

constexpr double kBoxTick = 1 / 30.0;
constexpr Color kGreyed{123, 123, 123}, kPlain{255, 255, 255};
constexpr Vec2 kMultiplierPlace{92.5f, -108.5f};

// The nth entry is the layout for n cells, and its digits are the cells in each row: the seventh,
// "34", stands for 3 + 4.
constexpr BadgeArt::Rows kBoxRows{"1",   "2",   "3",   "22",  "32",   "33",   "34",  "44",
                                  "333", "334", "344", "444", "3334", "3344", "3444"};

void tintBox(Node& box, Color color)
{
    // Lets the colour reach the box's children; without it only the node itself would be tinted.
    NodeTools::setEnableRecursiveCascading(box, true);
    box.setColor(color);
}

} // namespace

BadgePickBoxes::BadgePickBoxes(Node& root, const std::function<void()>& picked) : root_(root)
{
    for (size_t i = 0; i < boxes_.size(); ++i) {
        Box& box = boxes_[i];
        box.node = &root.need(format("pick_node.box%zu", i + 1));
        box.spine = BadgeArt::playSpine(box.node->need("spine_box"), "pick", "animation1");
        box.node->need<Button>("btn_pick").onClick([this, i, picked] {
            // Stored before the callback, because the steps it may start work on pickIndex.
            pickIndex = i;
            picked();
        });
    }
    hideMultiplier();
}

void BadgePickBoxes::setTouchable(bool touchable)
{
    for (Box& box : boxes_) box.node->need<Button>("btn_pick").setTouchable(touchable);
}

Vec2 BadgePickBoxes::pickedPlace() const
{
    return root_.fromWorld(boxes_[pickIndex].node->need("particle").worldCenter());
}

void BadgePickBoxes::open()
{
    // The picked box gets entry 1 and the others 2 and 3 from left to right: a tap on the middle
    // box gives 2, 1, 3.
    for (int entry = 2; Box & box : boxes_) box.entry = &box == &boxes_[pickIndex] ? 1 : entry++;
    boxes_[pickIndex].spine->play("animation2", false);
    for (Box& box : boxes_)
        if (box.entry > 1) tintBox(*box.node, kGreyed);
    playOthers("animation5");
}

void BadgePickBoxes::playOthers(const char* animation)
{
    for (Box& box : boxes_)
        if (box.entry > 1) box.spine->play(animation, false);
}

void BadgePickBoxes::showPrize(bool multiplied)
{
    refreshOtherPrizeNode(boxes_[pickIndex], multiplied);
}

void BadgePickBoxes::showOtherPrizes(bool multiplied)
{
    for (Box& box : boxes_)
        if (box.entry > 1) refreshOtherPrizeNode(box, multiplied);
}

void BadgePickBoxes::refreshOtherPrizeNode(Box& box, bool multiplied)
{
    constexpr float kScale = 0.6f;
    constexpr Vec2 kPitch{80, 73};
    Node& holder = box.node->need("other_prize");
    holder.stopAll();
    holder.setScale(kScale);
    // The prize is looked up by the entry, not by the box's place, so the first prize shows
    // wherever the player tapped.
    Value prize = BadgeController::getInstance().getPickInfo(multiplied, box.entry);
    auto cells = BadgeArt::fillCells(holder, prize, {.size = 290, .num_scale = 1.2f});
    auto places = BadgeArt::places(cells.size(), kBoxRows, kPitch * (1 / kScale));
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->setPosition(places[i]);
    // Tinted again after the cells are filled, so that these are grey too.
    if (box.entry > 1) tintBox(*box.node, kGreyed);
    // A multiplied prize swells from 0.6 to 1.08 and back, in a third of a second altogether;
    // other prizes pop up.
    if (multiplied && box.entry == 1)
        holder.run(sequence(scaleTo(5 * kBoxTick, 1.8f * kScale), scaleTo(5 * kBoxTick, kScale)));
    else
        Build::createAnimPop(holder)->runAnim();
}

void BadgePickBoxes::playMultiAddSpine()
{
    Box& picked = boxes_[pickIndex];
    for (Box& box : boxes_)
        if (&box != &picked) ActionTools::graduallyHide(box.factor(), 0, 0.5);
    Node& factor = picked.factor();
    factor.run(sequence(together(scaleTo(10 * kBoxTick, 2), moveTo(10 * kBoxTick, {-4.5f, -24.5f})),
                        scaleTo(5 * kBoxTick, 0), ::hide(), call([&factor, &picked] {
                            // Scale and place are put back while the node is hidden, so that the
                            // next multiplier appears at its usual spot. Only then is the prize
                            // drawn anew with its multiplied value.
                            factor.setScale(1);
                            factor.setPosition(kMultiplierPlace);
                            refreshOtherPrizeNode(picked, true);
                        })));
}

void BadgePickBoxes::takePrize()
{
    boxes_[pickIndex].spine->play("animation3", false);
    boxes_[pickIndex].node->need("other_prize").removeAllChildren();
}

void BadgePickBoxes::close()
{
    for (Box& box : boxes_) box.spine->play("animation4", false);
}

void BadgePickBoxes::empty()
{
    for (Box& box : boxes_) {
        box.node->need("other_prize").removeAllChildren();
        // Takes back the grey of tintBox(), which would otherwise last into the next pick.
        box.node->setColor(kPlain);
    }
}

void BadgePickBoxes::wait()
{
    for (Box& box : boxes_) box.spine->play("animation1", true);
}

void BadgePickBoxes::flyMultiplier(Vec2 from, int factor)
{
    for (Box& box : boxes_)
        BadgeArt::flyLight(root_, from, root_.fromWorld(box.factor().worldCenter()), [&box, factor] {
            // Runs when the light arrives, so the number does not show early. The opacity is
            // restored because playMultiAddSpine() fades out the badges of the boxes that were not
            // picked.
            box.factor().need<Label>("label_mul").setText(format("x%d", factor));
            box.factor().setOpacity(255);
            box.factor().setVisible(true);
        });
}

void BadgePickBoxes::hideMultiplier()
{
    for (Box& box : boxes_) box.factor().setVisible(false);
}
