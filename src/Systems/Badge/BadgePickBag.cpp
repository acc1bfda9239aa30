/*
 * Shows the picks left and, in a bubble, the prizes won so far, both read from the controller at
 * each refresh(). The layout belongs to the game; this class only looks up its nodes and changes
 * them. The info and sign bubbles share showBubble(), which closes both before it opens one.
 */
#include "src/Systems/Badge/BadgePickBag.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"

#include <algorithm>

BadgePickBag::BadgePickBag(Node& root) : root_(root)
{
    for (Node* bubble : {&info_, &sign_}) bubble->setVisible(false);
    refresh();
}

void BadgePickBag::refresh()
{
    int left = std::max(BadgeController::getInstance().getPickLeft(), 0);
    root_.need<Label>("bottom_node.label_left").setText(format("PICKS LEFT: %d", left));
    refreshInfoOtherPrize();
}

/// Rows of five fill up from the bottom; the lowest has the rest.
void BadgePickBag::refreshInfoOtherPrize()
{
    constexpr float kScale = 0.6f;
    constexpr int kRow = 5;
    // The holder is scaled by 0.6, so the pitch is divided by it: cells end up 80 by 73 apart in
    // the bubble's own units.
    const Vec2 kPitch = Vec2{80, 73} * (1 / kScale);
    Node& holder = info_.need("other_prize");
    holder.setScale(kScale);
    auto cells = BadgeArt::fillCells(holder, BadgeController::getInstance().getPickPrize(),
                                     {.size = 133, .icon_scale = 1.2f, .num_scale = 1.3f});
    auto count = static_cast<int>(cells.size());
    // Seven cells make 2 rows with 7 - 5 = 2 in the lowest: cells 0 and 1 go to row 0, cells 2 to
    // 6 to row 1.
    int rows = (count + kRow - 1) / kRow, inFirst = count - kRow * (rows - 1);
    for (int i = 0; i < count; ++i) {
        int row = i < inFirst ? 0 : (i - inFirst) / kRow + 1;
        int place = i < inFirst ? i : (i - inFirst) % kRow;
        cells[static_cast<size_t>(i)]->setPosition((static_cast<float>(place) + 0.5f) * kPitch.x,
                                                   (static_cast<float>(row) + 0.5f) * kPitch.y);
    }
    Size size{static_cast<float>(std::min(count, kRow)) * 75 + 68, static_cast<float>(rows) * 64 + 77};
    for (const char* ground : {"normal_bg", "booster_bg"}) info_.need(ground).setSize(size);
}

void BadgePickBag::showInfoNode(bool isBoosterPick)
{
    info_.need("normal_bg").setVisible(!isBoosterPick);
    info_.need("booster_bg").setVisible(isBoosterPick);
    showBubble(info_);
}

/// There is one bubble at a time.
void BadgePickBag::showBubble(Node& bubble)
{
    // Read before the loop hides both bubbles; otherwise a second call could not tell that it has
    // to close this one.
    bool isOpen = bubble.isVisible();
    for (Node* any : {&info_, &sign_}) {
        // Cancels the timed hiding of an earlier call, which would cut the new showing short.
        any->stopAll();
        any->setVisible(false);
    }
    if (isOpen) return;
    bubble.setVisible(true);
    bubble.setScale(0);
    bubble.run(sequence(scaleTo(0.2, 1.1f), scaleTo(0.1, 1), delay(5), scaleTo(0.1, 1.1f), scaleTo(0.2, 0),
                        ::hide()));
}
