/*
 * Shows the pile of tiles and the tool wall, and lets the player take pairs without waiting for
 * the server. A second matching tap leads from tapTile to takePair, which stores the pair with the
 * controller, sends the tiles flying and settles the board. The controller's pile already contains
 * such pairs, so showState can redraw from it at any moment. From onIdle, sendDuePairs decides
 * whether the stored pairs go out now or wait for more. Tiles are found by their place number in
 * the deal held in shownDeal_, and flying_ keeps a new tool in shadow until it reaches the wall.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame/LaborDayBoard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/Counted.h"
#include "src/Systems/Activity/Activities/ChristmasMergeMiniGames/ChristmasMergeController.h"
#include "src/Systems/Activity/Activities/LaborMiniGame/LaborDayMiniGamesControl.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

namespace {

// The touch area is 2 smaller than the tile each way, so neighbours in a layer do not share an
// edge.
constexpr Size kTile{100, 110}, kTouch{98, 108};
// Each tag names one running action, so that it can be stopped or replaced without touching the
// others on the same node.
constexpr int kSendTag = 7501, kHintTag = 7502, kSwayTag = 7503;
constexpr double kPairTime = 0.38; // from the tap until the two tiles have met

/// Higher tiles lie a little further up, so that one sees the sides of those below.
Vec2 pointOf(const ToolPile::Place& place)
{
    auto layer = static_cast<float>(place.layer);
    // Places count y downwards and nodes upwards, hence the minus. Place (1, 2) on layer 1 lies at
    // (100 - 3, -220 + 10) = (97, -210).
    return {place.x * kTile.width - 3 * layer, -place.y * kTile.height + 10 * layer};
}

/// The tool's place on the wall.
std::string pegOf(int tool)
{
    // Takes the last set start that is not above the tool, so kFirstTools must be sorted and the
    // tool no lower than its first entry. In a set that starts at 5, tool 7 gets cell 3.
    int first = *std::prev(std::ranges::upper_bound(ToolPile::kFirstTools, tool));
    return format("tools.grid.cell_1_%d", tool - first + 1);
}

} // namespace

LaborDayBoard::LaborDayBoard(LaborDayMiniGamesControl& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    ChristmasMergeController::getInstance().addConsoleButton(root().need("top"));
    LaborDayBoard::onScreenResize();
}

/// A low screen leaves the stage wider than high: the wall then stands beside a larger bench.
void LaborDayBoard::onScreenResize()
{
    constexpr float kColumn = 200;
    GameBoard::onScreenResize();
    float width = stageWidth();
    bool isWide = isStageWide();
    for (const char* name : {"wall", "tools"}) {
        // On a stage 1200 wide the wall is centred at -500, in a column from -600 to -400. The
        // bench is then 984 wide around x = 100, from -392 to 592, which leaves 8 free on both
        // sides.
        stage().need(name).setPosition(isWide ? Vec2{(kColumn - width) / 2, 0} : Vec2{0, 458});
        stage().need(name).setRotation(isWide ? 90 : 0);
    }
    Node& bench = stage().need("bench");
    bench.setSize(isWide ? Size{width - kColumn - 16, kStage.height - 10} : Size{716, 900});
    bench.setPosition(isWide ? Vec2{kColumn / 2, 0} : Vec2{0, -92});
    stage().need("pile").setPosition(bench.position() + Vec2{0, 26});
    stage().need("counter").setPosition(bench.x(), -508);
    // Makes showWall hang the tools anew, because their counter-rotation is set when they are made
    // and the wall may just have turned.
    wallLevel_ = 0;
    fitPile(game_.getPile());
    // Until a pile has been laid level_ is 0, and there is no wall to refresh yet.
    if (level_ != 0) showWall(game_.getPile());
}

double LaborDayBoard::playHide()
{
    // Pairs still held back go out before the board starts to hide, whatever their number.
    game_.sendLeftPairs();
    return GameBoard::playHide();
}

// --- The state ---

void LaborDayBoard::showState()
{
    ToolPile pile = game_.getPile();
    // A new deal gives the place numbers a new meaning, so the whole pile is laid again. Within
    // the same deal the loop below just corrects the differences.
    if (std::exchange(shownDeal_, pile.deal()) != pile.deal()) layPile(pile);
    for (int place = 1; place <= pile.count(); ++place) {
        Node* tile = tileAt(place);
        bool isThere = pile.kindAt(place) != ToolPile::kRemoved;
        if (tile && !isThere) tile->removeFromParent();
        // A tile may come back, for instance when a refused pair is no longer counted in the pile.
        if (!tile && isThere) addTile(pile, place);
        if (isThere) tileAt(place)->setColor(pile.isFree(place) ? Color() : Color::hex(0x8C90B4));
    }
    showWall(pile);
    stage().need<Label>("counter.text").setText(counterText(pile));
    Node& booster = stage().need("booster");
    if (!game_.hasBooster())
        booster.removeAllChildren();
    else if (booster.children().empty())
        game_.createSpine("board_booster", booster);
}

/// A new pile tells what it costs to clear.
std::string LaborDayBoard::counterText(const ToolPile& pile) const
{
    // The order of the cases matters: a cleared final level is praised before it is called free,
    // and the price shows only while no tile has been taken.
    if (pile.isComplete()) return "WELL DONE!";
    if (pile.level == ToolPile::kLevels) return "FREE OF CHARGE!";
    if (pile.tilesLeft() < pile.count()) return counted("{} TILE(S) LEFT", pile.tilesLeft());
    return counted("{} TILES: ", pile.count()) +
           counted("{} TOKEN(S)", game_.getCurLevelAllToken() * game_.getTokenPerConsume());
}

void LaborDayBoard::layPile(const ToolPile& pile)
{
    Node& holder = stage().need("pile");
    holder.removeAllChildren();
    // The selection is a place number of the old pile and would point to some other tile in the
    // new one.
    selected_ = 0;
    // The transition plays between two levels. The first pile has level_ 0 before it, and a
    // shuffle keeps the level, so neither gets one.
    if (std::exchange(level_, pile.level) != 0 && level_ != pile.level)
        game_.createSpine("qie_ping", stage());
    fitPile(pile);
    for (int place = 1; place <= pile.count(); ++place) {
        if (pile.kindAt(place) == ToolPile::kRemoved) continue;
        addTile(pile, place);
        Node& tile = *tileAt(place);
        Vec2 at = tile.position();
        tile.setPosition(at + Vec2{0, 500});
        tile.setOpacity(0);
        // Lower layers land first, and within a layer the tiles follow by number: place 10 on
        // layer 2 starts after 0.05 + 0.32 + 0.04 = 0.41 s.
        tile.run(sequence(delay(0.05 + 0.16 * pile.places[place - 1].layer + 0.004 * place),
                          together(fadeIn(0.12), eased(ease::backOut, moveTo(0.28, at)))));
    }
}

// Finds the largest scale at which the pile fits the bench. The extents are measured from the
// pile's origin to both sides, so a lopsided pile gets the same room left and right. With the
// farthest places at 3 both ways, half is 3.5: on the 716 by 900 bench that allows 690 / 700
// across and 770 / 770 down, and the smaller, about 0.99, wins.
void LaborDayBoard::fitPile(const ToolPile& pile)
{
    constexpr float kLargest = 1.6f;
    constexpr Size kRim{26, 50 + 80}; // the counter stands on the lower one
    Size bench = stage().need("bench").size(), half;
    for (const auto& place : pile.places) {
        half.width = std::max(half.width, std::abs(place.x) + 0.5f);
        half.height = std::max(half.height, std::abs(place.y) + 0.5f);
    }
    stage().need("pile").setScale(
        std::min({kLargest, (bench.width - kRim.width) / (2 * half.width * kTile.width),
                  (bench.height - kRim.height) / (2 * half.height * kTile.height)}));
}

void LaborDayBoard::addTile(const ToolPile& pile, int place)
{
    const auto& lies = pile.places[place - 1];
    auto& tile = stage().need("pile").add(std::make_shared<Node>(),
                                          100 * lies.layer + static_cast<int>(10 + 2 * lies.y));
    tile.setName("tile_" + std::to_string(place));
    tile.setPosition(pointOf(lies));
    // The node has no picture of its own, so the tint from showState and the fade from layPile
    // have to reach its children.
    tile.setCascade(true, true);
    tile.add(std::make_shared<Sprite>(game_.getPicturePath("tile.png"))).setName("face");
    auto& tool = tile.add(std::make_shared<Sprite>(game_.getToolPicture(pile.kindAt(place))));
    tool.setName("tool");
    tool.setPosition(0, 5);
    auto& button = tile.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize(kTouch);
    button.setFeedback(Button::Feedback::None);
    button.onTouch([this, place](Button::Phase phase, const Touch&) {
        // Reacts to the press, not the release, which suits fast play.
        if (phase == Button::Phase::Began) tapTile(place);
    });
}

Node* LaborDayBoard::tileAt(int place) const
{
    return stage().find("pile.tile_" + std::to_string(place));
}

/// The tools of the level, as shadows until they are found.
void LaborDayBoard::showWall(const ToolPile& pile)
{
    Value found = game_.getIllustratedList();
    // A level's tools run from its own start up to the next one's, so kFirstTools needs one entry
    // more than there are levels.
    int first = ToolPile::kFirstTools[pile.level - 1], count = ToolPile::kFirstTools[pile.level] - first;
    if (!stage().find(pegOf(first)) || std::exchange(wallLevel_, pile.level) != pile.level) {
        auto& pegs = BoardGrid::fill(stage().need("tools"), 1, count, {158, 150});
        for (int peg = 1; peg <= count; ++peg) {
            auto& tool =
                pegs.cell({1, peg}).add(std::make_shared<Sprite>(game_.getToolPicture(first + peg - 1)));
            tool.setName("tool");
            BoardKit::fitInto(tool, 116);
            // Turns the picture back, so that it stands upright on a wall rotated by 90 degrees.
            tool.setRotation(-stage().need("tools").rotation());
        }
    }
    for (int id = first; id < first + count; ++id) {
        // A found tool that is still in the air remains a shadow; hangTool takes it out of flying_
        // and lights it.
        bool isHung = found[id] == 1 && !flying_.contains(id);
        Node& tool = stage().need(pegOf(id)).need("tool");
        tool.setColor(isHung ? Color() : Color::hex(0x10203C));
        tool.setOpacity(isHung ? 255 : 110);
    }
}

void LaborDayBoard::onIdle()
{
    // While a guide is shown, neither the hint's timer nor the sending is started.
    if (guide(1, stage().need("pile"), "Tap two tools of a kind. Tiles below others must wait!")) return;
    awaitTap();
    sendDuePairs();
}

/// A player who looks for too long gets a hint.
void LaborDayBoard::awaitTap()
{
    constexpr double kPatience = 6;
    // The old timer goes first, so that each tap starts the six seconds afresh.
    stage().stop(kHintTag);
    stage().run(sequence(delay(kPatience), call([this] { hint(); })), kHintTag);
}

/// A pair that can be taken sways until the next tap.
void LaborDayBoard::hint()
{
    auto pair = game_.getPile().getCanEliminateBlocks();
    // The chain of hints ends here when the board is busy or has no pair; awaitTap starts it
    // again.
    if (isBusy() || !pair) return;
    for (int place : {pair->first, pair->second})
        if (Node* tile = tileAt(place))
            tile->run(
                repeat(3, sequence(rotateTo(0.09, 7), rotateTo(0.16, -7), rotateTo(0.09, 0), delay(0.3))),
                kSwayTag);
    // One round of swaying takes 3 * 0.64 = 1.92 s, so it is over before the next begins.
    stage().run(sequence(delay(4), call([this] { hint(); })), kHintTag);
}

// --- Pairs ---

void LaborDayBoard::tapTile(int place)
{
    if (isBusy()) return;
    ToolPile pile = game_.getPile();
    Node* tile = tileAt(place);
    // After a shuffle the controller already has the new deal while the old tiles are still on
    // screen. A tap in that gap would mean a different tile, so it is ignored.
    if (!tile || pile.deal() != shownDeal_) return;
    awaitTap();
    // A covered tile only shakes, and the tile selected before stays selected.
    if (!pile.isFree(place)) {
        BoardKit::playSound("miss");
        tile->run(sequence(rotateTo(0.05, 5), rotateTo(0.08, -5), rotateTo(0.05, 0)), kSwayTag);
        return;
    }
    if (selected_ != 0 && selected_ != place && pile.kindAt(selected_) == pile.kindAt(place))
        return takePair(pile, place);
    BoardKit::playSound("pick");
    // A second tap on the selected tile puts it down; a tile of another kind takes over the
    // selection.
    select(selected_ == place ? 0 : place);
}

void LaborDayBoard::select(int place)
{
    constexpr int kLiftTag = 7504;
    // The list is evaluated from left to right: first the old selection, with selected_ already
    // changed, then the new one. That is why isPicked is false for the first, and 0 on either side
    // is skipped.
    for (int changed : {std::exchange(selected_, place), place}) {
        Node* tile = changed != 0 ? tileAt(changed) : nullptr;
        if (!tile) continue;
        bool isPicked = changed == selected_;
        tile->stop(kLiftTag);
        tile->run(eased(ease::backOut, scaleTo(0.12, isPicked ? 1.14f : 1)), kLiftTag);
        tile->need<Sprite>("face").setPicture(
            game_.getPicturePath(isPicked ? "tile_picked.png" : "tile.png"));
    }
}

void LaborDayBoard::takePair(const ToolPile& before, int place)
{
    bool isFinal = before.level == ToolPile::kLevels;
    if (!beginMove(isFinal ? 0 : ToolPile::kTokensPerPair)) return select(0);
    int kind = before.kindAt(place), first = std::exchange(selected_, 0);
    // Must be asked before the pair is stored, since the controller counts stored pairs as found
    // and the tool would no longer be new.
    bool isNewTool = game_.isFirstDisATool(kind) || kind == ToolPile::kFinalTool;
    game_.saveLocalSelect(Value::list({before.tile(first), before.tile(place)}));
    flyPair(kind, *tileAt(first), *tileAt(place), isNewTool);
    isDue_ |= isNewTool;

    // Read again with the stored pair played. A different deal means that the pile has been
    // shuffled by this pair.
    ToolPile after = game_.getPile();
    if (after.deal() == before.deal()) return settle();
    isShuffled_ = true;
    auto& notice = BoardKit::addText(stage(), "No pair left: shuffle!", 52, 660);
    notice.setColor(Color::hex(0xFFE08A));
    notice.setPosition(0, 290);
    notice.run(sequence(delay(1.4), fadeOut(0.3), removeSelf()));
    BoardKit::pulse(notice);
    // The new pile is laid once the old tiles have met; settling at once would cut their flight
    // short on screen.
    run(sequence(delay(kPairTime), call([this] {
                     BoardKit::playSound("swap");
                     settle();
                 })));
}

/// The two tiles meet and burst; a new tool then flies to its place on the wall.
void LaborDayBoard::flyPair(int kind, Node& first, Node& second, bool isNewTool)
{
    Node& layer = stage().need("flying");
    Vec2 middle = layer.fromWorld((first.toWorld({}) + second.toWorld({})) * 0.5f);
    // Half a tile at the pile's present scale. The sign flips for each tile, so at scale 1 the
    // first stops 50 left of the middle and the second 50 right, edge to edge.
    float side = 0.5f * kTile.width * stage().need("pile").scale().x;
    for (Node* tile : {&first, &second}) {
        tile->stopAll();
        tile->changeParent(layer);
        // Under another name and parent the tile is out of reach of tileAt, so showState can
        // neither remove nor recolour it in flight.
        tile->setName("taken");
        tile->need<Button>("btn").setTouchable(false);
        side = -side;
        tile->run(sequence(eased(ease::quadOut, moveBy(0.1, {side / 3, 24})),
                           eased(ease::quadIn, moveTo(kPairTime - 0.1, middle + Vec2{side, 0})),
                           together(scaleTo(0.14, 0), fadeOut(0.14)), removeSelf()));
    }
    auto met = [this, kind, middle, isNewTool, &layer] {
        BoardKit::playSound(isNewTool ? "win" : "hit");
        auto& spark = layer.add(std::make_shared<Sprite>("game_boards/nopack/glow.png"));
        spark.setPosition(middle);
        spark.setScale(0.4f);
        spark.run(sequence(together(scaleTo(0.25, 1.3f), fadeOut(0.25)), removeSelf()));
        if (!isNewTool) return;
        Node* peg = stage().find(pegOf(kind));
        if (!peg) return void(flying_.erase(kind));
        BoardKit::fly(stage(), game_.getToolPicture(kind), spark, *peg, [this, kind] { hangTool(kind); });
    };
    // Marked before the board settles, or showWall would light the tool ahead of its arrival.
    if (isNewTool) flying_.insert(kind);
    layer.run(sequence(delay(kPairTime), call(met)));
}

void LaborDayBoard::hangTool(int tool)
{
    // Has to precede showWall, which would otherwise still draw the tool as a shadow. The peg may
    // be missing if the wall has changed meanwhile.
    flying_.erase(tool);
    showWall(game_.getPile());
    if (Node* peg = stage().find(pegOf(tool))) {
        game_.createSpine(LaborDayMiniGamesControl::getSelectCollectToolSpine(tool), *peg);
        BoardKit::pulse(*peg);
    }
}

// --- The server ---

/// New tools pay, so they are sent at once, as are shuffles and the end of the pile. Other pairs wait for
/// more.
void LaborDayBoard::sendDuePairs()
{
    constexpr size_t kBatch = 6;
    stage().stop(kSendTag);
    // A pile that is complete but has nothing left to send has already been reported.
    bool isDone = game_.getPile().isComplete() && !game_.getMatchedPairs().empty();
    if (!isDone && !isDue_ && !isShuffled_ && game_.getMatchedPairs().length() < kBatch) return;
    // Offline or with a reply pending, it tries again every 0.3 s. If the board is busy at that
    // moment the retry ends.
    if (!game_.canSend())
        return stage().run(sequence(delay(0.3), call([this] {
                                        if (!isBusy()) sendDuePairs();
                                    })),
                           kSendTag);
    isDue_ = false;
    bool isShuffled = std::exchange(isShuffled_, false);
    // The last pairs hold the board as a move, since the level's prize follows. Other pairs are
    // sent without stopping play, as are these if the move cannot begin.
    if (isDone && beginMove(0))
        game_.sendLaborDayDisBlock(
            isShuffled, awaitMove([this](const Prize& prize) {
                run(sequence(delay(1.1), call([this, prize] { finishMove(prize, stage().need("tools")); })));
            }));
    else
        game_.sendLaborDayDisBlock(isShuffled,
                                   [self = Handle<Node>(*this), this, &game = game_](const Prize& won) {
                                       Prize prize = MovePrize::toldAnyway(game, won);
                                       if (self && !isHiding()) playAnswer(prize);
                                   });
}

/// The coins of new tools, while the player goes on.
void LaborDayBoard::playAnswer(const Prize& prize)
{
    if (!prize.empty()) prize.flyFrom(stage().need("tools"));
    if (!isBusy()) settle();
}
