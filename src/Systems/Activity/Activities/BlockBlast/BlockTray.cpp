/*
 * Lets the player drag offered blocks from their slots onto the board. Touches on a slot's button
 * move its piece and have the board light up the landing place; letting go either sends the piece
 * back or reports the drop. The owner then answers with take() or putBack(), and show() fills the
 * slots anew. Slots are numbered from 1 outside and from 0 in the array.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockTray.h"

#include "engine/core/Text.h"
#include "engine/scene/Window.h"
#include "engine/widgets/Button.h"
#include "src/UI/ActionTools.h"

namespace {

constexpr float kSlotScale = 0.5f;
constexpr float kTap = 40; // a finger that moved less has only tapped the block
constexpr int kDragTag = 1;

} // namespace

BlockTray::BlockTray(Node& stage, BlockBoardView& board, Dropped dropped)
    : board_(board), dropped_(std::move(dropped))
{
    for (int number = 1; Slot & slot : slots_) {
        slot.holder = &stage.need(format("slot_%d", number));
        auto& button = slot.holder->need<Button>("btn");
        button.setFeedback(Button::Feedback::None);
        // The handler keeps `this`, so the tray must stay where it is while the buttons can be
        // touched. Any phase other than Began and Moved, not just a lifted finger, ends in drop().
        button.onTouch([this, number](Button::Phase phase, const Touch& touch) {
            if (phase == Button::Phase::Began || phase == Button::Phase::Moved)
                drag(slots_.at(number - 1), touch);
            else
                drop(number, touch.moved().length() > kTap);
        });
        ++number;
    }
}

void BlockTray::show(const Value& block_list)
{
    for (int number = 1; Slot & slot : slots_) {
        Value block = block_list[number++];
        // Comes before the comparison, since a block that stays may still be grey from refuse().
        if (slot.piece) slot.piece->setGrey(false);
        if (slot.piece && slot.block.sameAs(block)) continue;
        if (slot.piece) slot.piece->removeFromParent();
        slot.block = block.deepCopy();
        if (!block) continue;
        Node& piece = slot.holder->add(board_.createBlock(block), 1);
        piece.setScale(0);
        // Tagged, so that drag() can stop the growing before it sets a scale of its own.
        piece.run(eased(ease::backOut, scaleTo(0.25, kSlotScale)), kDragTag);
        slot.piece = Handle<Node>(piece);
    }
}

Value BlockTray::take(int slot)
{
    Slot& taken = slots_.at(slot - 1);
    if (taken.piece) taken.piece->removeFromParent();
    return std::exchange(taken.block, {});
}

void BlockTray::putBack(int slot)
{
    Handle<Node>& piece = slots_.at(slot - 1).piece;
    if (!piece) return;
    piece->stop(kDragTag);
    piece->run(eased(ease::backOut, together(moveTo(0.25, {}), scaleTo(0.25, kSlotScale))), kDragTag);
}

void BlockTray::turn() const
{
    for (const Slot& slot : slots_) {
        int64_t type = slot.block["type"].integer();
        // A block whose type turns into itself stands still.
        if (slot.piece && BlockBoard::turned(type) != type)
            slot.piece->run(eased(ease::backOut, rotateBy(0.25, 90)));
    }
}

void BlockTray::refuse() const
{
    for (const Slot& slot : slots_) {
        if (!slot.piece) continue;
        slot.piece->setGrey(true);
        ActionTools::shakeScene(*slot.holder, 0.4, 8);
    }
}

// --- Dragging ---

/// The block hangs above the finger, which would hide it. The mouse holds it in its middle.
void BlockTray::drag(Slot& slot, const Touch& touch)
{
    constexpr float kAboveFinger = 70;
    if (!slot.piece) return;
    // Gives the piece the board's size on the screen: with world scales of 0.8 for the board and
    // 0.4 for the slot it is 2.
    float scale = board_.worldScale().x / slot.holder->worldScale().x;
    // Half the block's height plus 70, so its lower edge clears the finger: 84 + 42 + 70 = 196 for
    // three rows.
    float lift = touch.id == Window::kMouse
                     ? 0
                     : kAboveFinger + BlockBoardView::cornerOf(slot.block).y + BlockBoardView::kCell / 2;
    slot.piece->stop(kDragTag);
    slot.piece->setScale(scale);
    slot.piece->setPosition(slot.holder->fromWorld(touch.position) + Vec2{0, lift * scale});
    slot.holder->bringToFront();
    board_.aim(slot.block, placeOf(slot));
}

void BlockTray::drop(int number, bool isMoved)
{
    Slot& slot = slots_.at(number - 1);
    // Comes first, so that the lights go out even if the slot has no piece.
    board_.aim({}, {});
    if (!slot.piece) return;
    auto place = placeOf(slot);
    if (!place || !isMoved) return putBack(number);
    // Snaps the middle of the upper left cell onto the place, by taking the scaled way to that
    // corner off the piece's origin.
    slot.piece->setPosition(slot.holder->fromWorld(board_.toWorld(board_.positionOf(*place))) -
                            BlockBoardView::cornerOf(slot.block) * slot.piece->scale().x);
    dropped_(number, *place);
}

std::optional<BlockBoard::Place> BlockTray::placeOf(const Slot& slot) const
{
    return board_.placeFor(slot.block, slot.piece->toWorld(BlockBoardView::cornerOf(slot.block)));
}
