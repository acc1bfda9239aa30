/*
 * Keeps one node for each thing on a merge board and turns touches into moves on that board, which
 * alone decides what lies where. The grid's callbacks lead to drag(), which keeps a node under the
 * finger, and to drop(), which gets a verdict from dropOnBoard() and then shows it. refreshFood()
 * matches nodes to things by id, so a node survives when its thing changes cells, and it sends
 * such nodes to their new homes. playMerge() makes the same merge without a finger. To animate a
 * thing that leaves, release() has to come before the board forgets it.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeField.h"

#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeFoodNode.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"

namespace {

// Marks the actions that bring a node to its cell, so that moveHome() can tell that one is
// running, and drag() and playMerge() can stop it.
constexpr int kMoveTag = 7502;

Handle<Node> handleOf(Node* node)
{
    return node ? Handle<Node>(*node) : Handle<Node>();
}

} // namespace

MergeField::MergeField(MergeController& game, Listener listener)
    : game_(game), listener_(std::move(listener)),
      grid_(&add(std::make_shared<BoardGrid>(MergeMap::kRows, MergeMap::kColumns, Size{kPitch, kPitch}))),
      foods_(add(std::make_shared<Node>()))
{
    foods_.setName("foods");
    grid_->listen({.tapped =
                       [this](BoardGrid::Place cell) {
                           Place place{cell.row, cell.column};
                           // While a thing is held, a tap on its own cell counts as putting it
                           // down there, and taps elsewhere do nothing. Otherwise a second tap on
                           // the selected cell clears the selection.
                           if (held_) return held_->from == place ? drop(place) : void();
                           if (!listener_.isFrozen())
                               select(place == selected_ ? std::nullopt : std::optional(place));
                       },
                   .dragged =
                       [this](BoardGrid::Place cell, Vec2 point) {
                           drag({cell.row, cell.column}, point);
                       },
                   .dropped =
                       [this](BoardGrid::Place from, std::optional<BoardGrid::Place> to) {
                           // drop() needs something held. Nothing is if drag() refused to pick the
                           // thing up, or if refreshFood() found it gone in the meantime.
                           if (!held_ || held_->from != Place{from.row, from.column}) return;
                           drop(to ? std::optional(Place{to->row, to->column}) : std::nullopt);
                       }});
}

// --- Cells and things ---

void MergeField::refreshFood(Node* source)
{
    // This comes first because it brings `shown_` up to date, which the loop below reads.
    showCells();
    // Only what can be picked up takes touches.
    for (size_t i = 0; i < shown_.cells.size(); ++i)
        cellAt(MergeMap::placeOf(i)).need<Button>("btn").setTouchable(MergeMap::isItem(shown_.cells[i]));
    // All nodes start out as gone, and each thing on the board takes its own back by id. What is
    // left at the end has no thing any more.
    std::map<int, MergeFoodNode*> gone = std::exchange(nodes_, {});
    double wait = 0;
    for (Place place : game_.board.places()) {
        const MergeFood& food = *game_.board.foodAt(place);
        auto found = gone.find(food.id);
        MergeFoodNode* node = found == gone.end() ? nullptr : found->second;
        if (node) {
            gone.erase(found);
            // The held node stays under the finger, even if its thing has a new place.
            if (!held_ || held_->id != food.id) moveHome(*node, place);
        } else {
            node = &createNode(place, food, source);
            node->run(sequence(delay(wait), eased(ease::backOut, scaleTo(0.25, 1))));
            // New things pop in one after the other: from a source the third starts after 0.12
            // seconds, without one after 0.02.
            wait += source ? 0.06 : 0.01;
        }
        node->refreshSelf(food);
        nodes_[food.id] = node;
    }
    if (held_ && gone.contains(held_->id)) held_.reset();
    for (auto [id, node] : gone) node->removeFromParent();
    if (selected_ && !game_.board.foodAt(*selected_)) select({});
    updateBubbles();
}

void MergeField::showCells()
{
    // A cell gets a new ground only if it has none yet or its lock has changed. On the first call
    // the test for a ground fails first, so `shown_` is not read before it has been filled.
    MergeMap map = game_.board.getNewMap();
    bool isFirst = !cellAt({1, 1}).find("ground");
    for (size_t i = 0; i < map.cells.size(); ++i) {
        Place place = MergeMap::placeOf(i);
        bool isLocked = map.cells[i] == MergeMap::kLocked;
        if (cellAt(place).find("ground") && isLocked == (shown_.cells[i] == MergeMap::kLocked)) continue;
        if (Node* old = cellAt(place).find("ground")) old->removeFromParent();
        auto& ground = cellAt(place).add(
            std::make_shared<Sprite>(game_.getPicturePath(isLocked ? "cell_locked.png" : "cell.png")), -1);
        ground.setName("ground");
    }
    // `shown_` changes only after the loop, which compares with the old map. The first filling
    // plays no unlock effects, or blocks that were open long ago would seem to open now.
    MergeMap before = std::exchange(shown_, map);
    if (!isFirst) showOpenedBlocks(before);
}

void MergeField::showOpenedBlocks(const MergeMap& before) const
{
    for (const MergeMap::Block& block : MergeMap::mapBlockConfig)
        if (shown_.isBlockOpen(block) && !before.isBlockOpen(block))
            game_.createSpine("unlock_level", foods_,
                              (homeOf(block.start_pos) + homeOf(block.end_pos)) * 0.5f);
}

MergeFoodNode& MergeField::createNode(Place place, const MergeFood& food, Node* source)
{
    auto& node = foods_.add(std::make_shared<MergeFoodNode>(game_));
    node.setName("food_" + std::to_string(food.id));
    // The node is invisible at scale 0 until refreshFood() lets it pop in.
    node.setScale(0);
    Vec2 home = homeOf(place);
    node.setPosition(source ? foods_.fromWorld(source->worldCenter()) : home);
    // The jump carries the move tag, so a refresh during its 0.35 seconds does not replace it with
    // a straight move.
    if (source) node.run(eased(ease::sineOut, jumpTo(0.35, home, 60, 1)), kMoveTag);
    return node;
}

MergeFoodNode* MergeField::nodeAt(Place place) const
{
    // The way leads over the board, so this follows a thing to its new cell as soon as the board
    // has changed, even if its node is still elsewhere.
    const MergeFood* food = game_.board.foodAt(place);
    auto found = food ? nodes_.find(food->id) : nodes_.end();
    return found == nodes_.end() ? nullptr : found->second;
}

Handle<Node> MergeField::release(Place place)
{
    MergeFoodNode* node = nodeAt(place);
    if (!node) return {};
    // The selection goes while the thing is still on the board. After the erase, nodeAt() no
    // longer finds the node and refreshFood() leaves it alone, so its last animation can run to
    // the end.
    if (selected_ == place) select({});
    nodes_.erase(game_.board.foodAt(place)->id);
    node->hideMarks();
    return Handle<Node>(*node);
}

void MergeField::moveHome(MergeFoodNode& node, Place place) const
{
    Vec2 home = homeOf(place);
    if (node.position() == home || node.isActing(kMoveTag)) return;
    node.run(eased(ease::sineOut, moveTo(0.14, home)), kMoveTag);
}

// --- Dragging ---

void MergeField::drag(Place from, Vec2 point)
{
    // The first movement picks the thing up, later ones only move it. If the board refuses,
    // `held_` stays empty and the drop that follows is ignored.
    if (!held_) {
        MergeFoodNode* node = nodeAt(from);
        if (!node || !game_.board.canMove(from)) return;
        held_ = {from, game_.board.foodAt(from)->id};
        stopFoodTipPop();
        // A move home that is still running would pull the node away from the finger.
        node->stop(kMoveTag);
        node->lift(true);
        BoardKit::playSound("pick");
    }
    if (held_->from != from || !nodes_.contains(held_->id)) return;
    nodes_[held_->id]->setPosition(point);
    auto under = grid_->placeAt(point);
    showMergeTip(under ? std::optional(Place{under->row, under->column}) : std::nullopt);
}

void MergeField::drop(std::optional<Place> to)
{
    // Callers make sure that something is held. It is let go of before anything else, so the tip
    // goes out and the listener already finds nothing held.
    Held held = *std::exchange(held_, {});
    showMergeTip({});
    auto found = nodes_.find(held.id);
    if (found == nodes_.end()) return;
    MergeFoodNode& node = *found->second;
    node.lift(false);
    auto result = dropOnBoard(held.from, to);
    if (result == MergeBoard::Drop::Merged) {
        // The dragged node is forgotten first, since its thing has merged into the other. It then
        // shrinks and removes itself.
        nodes_.erase(found);
        showMerged(*to, &node);
    }
    if (result == MergeBoard::Drop::Back) {
        moveHome(node, held.from);
        // Putting a thing back on its own cell selects it, as a tap would. Off the board or on a
        // cell that refuses it, it is a miss.
        return to == held.from ? select(to) : BoardKit::playSound("miss");
    }
    BoardKit::playSound(result == MergeBoard::Drop::Merged ? "hit" : "swap");
    // A thing that was moved or swapped has its node still where the finger left it; the next
    // refreshFood() brings it home. The selection comes after the listener, so the frame goes to
    // what lies there by then.
    listener_.dropped(result, *to);
    select(to);
}

MergeBoard::Drop MergeField::dropOnBoard(Place from, std::optional<Place> to) const
{
    if (!to || listener_.isFrozen()) return MergeBoard::Drop::Back;
    // The question is asked only for a merge that the board allows, and before the board has
    // changed.
    if (game_.board.canMerge(from, *to) && listener_.asksBeforeMerge({from, *to}))
        return MergeBoard::Drop::Back;
    return game_.board.drop(from, *to);
}

void MergeField::showMerged(Place place, Node* merged)
{
    if (merged) merged->run(sequence(together(scaleTo(0.1, 0), fadeOut(0.1)), removeSelf()));
    // Looked up anew, because playMerge() gets here 0.22 seconds after the board has merged, and
    // the thing may have left by then.
    MergeFoodNode* node = nodeAt(place);
    if (!node) return;
    node->refreshSelf(*game_.board.foodAt(place));
    BoardKit::pulse(*node);
    game_.createSpine("merge", foods_, node->position());
}

void MergeField::showMergeTip(std::optional<Place> under)
{
    bool fits = held_ && under && game_.board.canMerge(held_->from, *under);
    // The board keeps a held thing on its old cell until the drop, so that cell does not count as
    // free.
    bool isFree = held_ && under && game_.board.getNewMap().at(*under) == MergeMap::kEmpty;
    if (!fits && !isFree) under.reset();
    // This runs with each movement of the finger; without the early return the effect would start
    // over each time.
    if (under == tipPlace_) return;
    tipPlace_ = under;
    if (tip_) tip_->removeFromParent();
    if (under) tip_ = handleOf(game_.createSpine(fits ? "merge_tip" : "board_accept", cellAt(*under)));
}

void MergeField::playMerge(const MergeBoard::Pair& pair)
{
    MergeFoodNode* node = nodeAt(pair.first);
    if (!node || held_) return;
    stopFoodTipPop();
    node->bringToFront();
    // The id is read before the drop, after which the first place no longer leads to this thing.
    int id = game_.board.foodAt(pair.first)->id;
    if (game_.board.drop(pair.first, pair.second) != MergeBoard::Drop::Merged) return;
    nodes_.erase(id);
    Vec2 to = homeOf(pair.second);
    node->stop(kMoveTag);
    // The board has merged already, and the picture catches up: the node travels for 0.22 seconds,
    // then the result and the sound follow. The listener does not wait for that.
    node->run(sequence(eased(ease::sineInOut, moveTo(0.22, to)), call([this, pair, node] {
                           showMerged(pair.second, node);
                           BoardKit::playSound("hit");
                       })));
    listener_.dropped(MergeBoard::Drop::Merged, pair.second);
    select({}); // the bar tells whether more can be merged
}

// --- Selection, hint and bubbles ---

void MergeField::select(std::optional<Place> place)
{
    selected_ = place;
    if (frame_) frame_->removeFromParent();
    // The frame is a child of the node, so it moves along with it. The listener is told even if
    // the place has not changed.
    if (MergeFoodNode* node = place ? nodeAt(*place) : nullptr)
        frame_ = handleOf(game_.createSpine("food_selected", *node));
    listener_.selected(place);
}

void MergeField::playFoodTipPop(const MergeBoard::Pair& pair)
{
    stopFoodTipPop(); // each tap on an unfinished order asks for a tip
    for (Place place : {pair.first, pair.second})
        if (MergeFoodNode* node = nodeAt(place)) {
            ActionTools::respirationNode(*node);
            // Handles rather than pointers, as a node may be removed while it breathes;
            // stopFoodTipPop() skips those.
            breathing_.emplace_back(*node);
        }
    if (!game_.hasMerged()) showHand(pair);
}

void MergeField::showHand(const MergeBoard::Pair& pair)
{
    constexpr double kWay = 0.9;
    Node& hand = add(std::make_shared<Node>(), 1);
    hand.setName("hand");
    game_.createSpine("lion_hand", hand, {30, -50});
    // The move of no duration puts the hand back at the start of each round. A round lasts 0.2 +
    // 0.9 + 0.2 + 0.6 = 1.9 seconds.
    hand.run(forever(sequence(moveTo(0, homeOf(pair.first)), fadeIn(0.2),
                              eased(ease::sineInOut, moveTo(kWay, homeOf(pair.second))), fadeOut(0.2),
                              delay(0.6))));
    hand_ = hand;
}

void MergeField::stopFoodTipPop()
{
    for (const Handle<Node>& node : std::exchange(breathing_, {}))
        if (node) ActionTools::stopRespirationAction(*node);
    if (hand_) hand_->removeFromParent();
}

void MergeField::updateBubbles()
{
    int64_t now = MergeController::now();
    for (Place place : game_.board.places()) {
        const MergeFood& food = *game_.board.foodAt(place);
        if (!MergeMap::isInBubble(food.value) || !nodeAt(place)) continue;
        // With an end at 97 and now at 100, this shows 0 rather than -3.
        nodeAt(place)->showTime(std::max<int64_t>(0, food.end_ts - now));
        // A bubble in the player's hand does not burst there, but at the first update after it has
        // been put down.
        if (food.end_ts > now || (held_ && held_->id == food.id)) continue;
        // release() finds the node through the board, so it has to run before the removal.
        Handle<Node> node = release(place);
        game_.board.removeFoodFromBoard(place);
        game_.createSpine("bubble_burst", foods_, node->position());
        node->run(sequence(together(scaleTo(0.2, 1.3f), fadeOut(0.2)), removeSelf()));
    }
}
