/*
 * Draws the yarn puzzle from the controller's state and plays out the answer to each move. A tap
 * first checks that it is possible, then calls beginMove, shows the start of its effect and sends
 * the request. The reply's steps become timed actions on the nodes that showState has built, found
 * by their names and not by kept pointers. openChest comes last and hands over to finishMove, so a
 * reply has to get there whatever its steps hold. The chest's progress and the scissors are also
 * kept as they are shown, since the picture and the state differ while a move plays.
 */
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeMainGame.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/OnScreen.h"

#include <cmath>
#include <numbers>

namespace {

// In seconds. Both are shared between methods: playSteps starts after the spool's jump, and times
// a leaving spool by the flight that wind gives each stitch.
constexpr double kSpoolJump = 0.2, kStitchFlight = 0.26;
constexpr Size kKnitArea{660, 480};

// An id that the controller does not know gets the default color instead of an error.
Color yarnColor(int64_t id)
{
    return WoolSwipeController::getColorById(id).value_or(Color{});
}

} // namespace

WoolSwipeMainGame::WoolSwipeMainGame(WoolSwipeController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    // These two handlers ask isBusy themselves, while the tray's spools go through afterMove.
    stage().need<Button>("loom.scissors.btn").onClick([this] { cutRow(); });
    stage().need<Button>("loom.btn_reset").onClick([this] { askForNewKnit(); });
    // A virtual call from GameBoard's constructor would not reach this class yet, so the layout is
    // done here.
    WoolSwipeMainGame::onScreenResize();
}

void WoolSwipeMainGame::onScreenResize()
{
    constexpr float kColumn = 300;
    GameBoard::onScreenResize();
    // A positive side means that the tray fits beside the loom, and is then its x; otherwise the
    // tray lies below.
    float side = growBeside(stage().need("loom"), {716, 824}, {0, 142}, kColumn);
    Node& tray = stage().need("tray");
    tray.setPosition(side > 0 ? Vec2{side, 0} : Vec2{0, -410});
    tray.setRotation(side > 0 ? 90 : 0);
    tray.need("spools").setScale(side > 0 ? 0.92f : 1); // they are higher than wide
    // Turned back against the tray, so that they stay upright: 90 for the tray makes -90 here.
    // showTray does the same for the spools it adds later.
    for (const auto& spool : tray.need("spools").children()) spool->setRotation(-tray.rotation());
}

// --- The state ---

void WoolSwipeMainGame::showState()
{
    game_.setShrinkScale(root().need("stage").scale().x);
    showKnit();
    showPlatform();
    showTray();
    // Spools still on their way to the chest compare this number and then no longer count
    // themselves. It goes together with the next line, which takes the progress from the state.
    ++drawn_;
    chestProgress_ = game_.getChestData()["progress"].number();
    showChest();
    // Drops the count that cutRow had assumed. It has to come before showScissors, which would
    // otherwise show the assumed count again.
    game_.updateWildBuff();
    showScissors();
    // sendOff and openChest ask whether the chest is shown, so hiding it here also turns off its
    // effects in the guide.
    for (const char* tool : {"loom.chest", "loom.scissors", "loom.btn_reset"})
        stage().need(tool).setVisible(!game_.checkGuideGame());
    stage().need("loom.practice").setVisible(game_.checkGuideGame());
    game_.updateDoubleBoosterState(game_.hasBooster());
}

// Opens at most one thing for each call, the most urgent first. A dialog calls settle when it
// closes.
void WoolSwipeMainGame::onIdle()
{
    // The flag is cleared before the dialog opens, so the next call goes on to the other cases.
    if (std::exchange(hasFinishedCatalog_, false)) {
        openOver("COLLECT_CATALOG_DIALOG", {}, [this](const Value&) { settle(); });
    } else if (game_.checkGuideGame()) {
        guide(1, stage().need("tray"), "Tap a spool! It winds the lowest stitches of its color.");
    } else if (game_.getGuideStep(1) < WoolSwipeController::kGuideGameDone) {
        // Noted before the dialog opens. As the step holds at once, this case is not taken a
        // second time.
        game_.setGuideStepWithDelay(1, WoolSwipeController::kGuideGameDone);
        openOver("WELL_DONE_DIALOG", {}, [this](const Value&) { settle(); });
    } else if (!game_.checkLevelChosen()) {
        game_.setLevelChosen();
        openOver("CHOOSE_LEVEL_DIALOG", {}, [this](const Value&) { settle(); });
    } else if (freeSlot() == 0) {
        guide(2, stage().need("loom.platform"), "No room left! Tap a spool on the shelf to take it off.");
    }
}

const WoolSwipeConfig::Layout& WoolSwipeMainGame::levelLayout() const
{
    int last = std::ssize(WoolSwipeConfig::levelConfig) - 1;
    // Entry 0 is the guide's, so a level is its own index. Levels past the end keep the last
    // entry: with 11 entries, level 25 takes entry 10.
    return WoolSwipeConfig::levelConfig[game_.checkGuideGame() ? 0 : std::min(game_.getCurLevel(), last)];
}

/// The stitches that a spool can reach have a loose end.
void WoolSwipeMainGame::showKnit()
{
    constexpr float kFullPitch = 120, kOverlap = 1.3f;
    Value map = game_.state()["map"];
    // An empty map counts as one column, which keeps the division below from dividing by 0.
    float columns = std::max(1.f, static_cast<float>(map.length()));
    // With a wool_scale of 1, ten columns get min(120, 66) = 66 each, and five get min(120, 132) =
    // 120. The height is then 75.9 for ten, and for five it is held at 480 / 6.3, about 76.
    float width = std::min(kFullPitch * levelLayout().wool_scale, kKnitArea.width / columns);
    float height = game_.checkGuideGame() ? width : std::min(width * 1.15f, kKnitArea.height / 6.3f);
    auto& knit = BoardGrid::fill(stage().need("loom.knit"), 1, static_cast<int>(columns), {width, height});
    // A column ends at its first missing entry, so columns may differ in length.
    for (int col = 1; col <= knit.columns; ++col)
        for (int row = 1; Value color = map[col][row]; ++row) {
            // Each hangs behind the one above it, so a column's lowest is its first child.
            auto& stitch =
                knit.cell({1, col}).add(std::make_shared<Sprite>(game_.getPicturePath("stitch.png")), -row);
            // Taller than the pitch by kOverlap, so that neighbours in a column cover each other's
            // edges.
            stitch.setSize({width, height * kOverlap});
            stitch.setPosition(0, height * (0.4f - static_cast<float>(row)));
            stitch.setColor(yarnColor(color.integer()));
            // Only the last entry of a column goes on from here: in a column of three, rows 1 and
            // 2 stop.
            if (map[col][row + 1]) continue;
            auto& end = stitch.add(std::make_shared<Sprite>(game_.getPicturePath("loose_end.png")), -1);
            end.setColor(stitch.color());
            end.setAnchor(0.5f, 1);
            end.setPosition(width / 2, height * 0.2f);
            end.setScale(height / kFullPitch);
            // The first half of the swing lasts 0.73 s in column 1 and 1 s in column 10, so the
            // ends do not sway in step.
            end.run(forever(sequence(rotateTo(0.7 + 0.03 * col, 12), rotateTo(0.7, -12))));
        }
}

void WoolSwipeMainGame::showPlatform()
{
    Value slots = game_.state()["platform"];
    const auto& layout = levelLayout();
    auto& platform = BoardGrid::fill(stage().need("loom.platform"), 1, static_cast<int>(slots.length()),
                                     {layout.platform_delta_x, 130});
    for (int slot = 1; slot <= platform.columns; ++slot) {
        Node& cell = platform.cell({1, slot});
        cell.add(std::make_shared<Sprite>(game_.getPicturePath("peg.png"))).setScale(layout.platform_scale);
        if (slots[slot]["color"].integer() == 0) continue;
        Node& spool = addSpool(cell, slots[slot]["color"].integer());
        spool.setScale(layout.platform_scale);
        showWound(spool, slots[slot]["count"].integer());
        // Crosses appear only on a full platform, the same condition under which deleteSpool
        // accepts a tap.
        if (freeSlot() != 0) continue;
        auto& cross = cell.add(std::make_shared<Sprite>("commonButtons/btn_images/close.png"));
        BoardKit::fitInto(cross, 46 * layout.cancel_scale).setPosition(26, 48);
        ActionTools::respirationNode(cross);
    }
    // The grid has a single row, so a place's column is the slot's number.
    platform.listen({[this](BoardGrid::Place place) { deleteSpool(place.column); }});
}

void WoolSwipeMainGame::showTray()
{
    Value supplies = game_.state()["total_color"];
    const auto& layout = levelLayout();
    Node& tray = stage().need("tray.spools");
    tray.removeAllChildren();
    // The guide has one row. Otherwise an odd count puts the extra spool in the lower row: of 7,
    // three go up and four down.
    int count = static_cast<int>(supplies.length()), upper = game_.checkGuideGame() ? count : count / 2;
    for (int i = 0; i < count; ++i) {
        int color = static_cast<int>(supplies[i + 1]["color"].integer());
        int64_t left = supplies[i + 1]["left"].integer();
        // A used-up color leaves a gap, because places and names go by i. The others stay where
        // they were, and spool_N still matches entry N of total_color.
        if (left <= 0) continue;
        Node& spool = addSpool(tray, color);
        spool.setName(format("spool_%d", i + 1));
        spool.setRotation(-stage().need("tray").rotation());
        Vec2 first = i < upper ? layout.spool_pos1 : layout.spool_pos2;
        spool.setPosition(first.x + layout.spool_delta_x * static_cast<float>(i < upper ? i : i - upper),
                          first.y * 1.15f);
        BoardKit::addText(spool, "", 28, 60).setName("left");
        spool.need("left").setPosition(30, -36);
        showLeft(spool, left);
        auto& button = spool.add(std::make_shared<Button>());
        button.setName("btn");
        button.setSize({110, 116});
        button.setPressedNode(spool);
        // Only the number is captured, so putSpool looks up the color and what is left when it
        // runs.
        button.onClick([this, number = i + 1] { afterMove([this, number] { putSpool(number); }); });
    }
}

void WoolSwipeMainGame::showLeft(Node& spool, int64_t left)
{
    // At 0 the spool is only hidden; the next showTray leaves it out.
    spool.setVisible(left > 0);
    spool.need<Label>("left").setText("x" + std::to_string(left));
}

void WoolSwipeMainGame::showChest() const
{
    double target = game_.getChestData()["target"].number();
    // Spools are counted as they land and may pass the target. With 5 of 4 the bar stays at 100
    // and the label at 4.
    double shown = std::min(chestProgress_, target);
    stage().need<SpriteBar>("loom.chest.bar").setPercentage(100 * shown / std::max(1.0, target));
    Known::showCount(stage().need<Label>("loom.chest.count"), shown, game_.getChestData()["target"]);
}

void WoolSwipeMainGame::showScissors()
{
    // Remembers what is on screen, against which openChest later notices new scissors.
    wilds_ = game_.getWildBuff();
    stage().need<Label>("loom.scissors.count").setText(std::to_string(cutsLeft()));
    stage().need("loom.scissors.btn").setGrey(cutsLeft() == 0);
}

Node& WoolSwipeMainGame::addSpool(Node& parent, int64_t color) const
{
    Node& spool = parent.add(std::make_shared<Node>());
    // wind, sendOff and deleteSpool find a slot's spool by this name, and showWound its yarn by
    // the one below.
    spool.setName("spool");
    auto& yarn = spool.add(std::make_shared<Sprite>(game_.getPicturePath("spool_yarn.png")));
    yarn.setName("yarn");
    yarn.setColor(yarnColor(color));
    spool.add(std::make_shared<Sprite>(game_.getPicturePath("spool.png")));
    return spool;
}

/// The spool grows thicker with each stitch.
void WoolSwipeMainGame::showWound(Node& spool, int64_t count) const
{
    constexpr double kUsualLength = 3;
    double length = std::max(1.0, game_.state()["spool_length"].number(kUsualLength));
    // Only the width grows, from 0.55 when empty to 1.1 when full; 1 of 3 stitches gives about
    // 0.73.
    spool.need("yarn").setScale(static_cast<float>(0.55 + 0.55 * static_cast<double>(count) / length), 1);
    // The label is made on the first call and reused after that. Spools in the tray have none, as
    // they show what is left instead.
    if (!spool.find("count")) BoardKit::addText(spool, "", 26, 70).setName("count");
    spool.need("count").setPosition(0, -72);
    spool.need<Label>("count").setText(format("%d/%.0f", static_cast<int>(count), length));
}

Node* WoolSwipeMainGame::slotAt(int64_t slot) const
{
    // Slots count from 1, so the 0 of a full platform finds nothing. putSpool relies on that.
    return stage().find("loom.platform.grid.cell_1_" + std::to_string(slot));
}

Node* WoolSwipeMainGame::lowestStitch(int64_t column) const
{
    Node* stitches = stage().find("loom.knit.grid.cell_1_" + std::to_string(column));
    // showKnit's order puts the lowest first. Once a stitch has changed its parent, the one above
    // it is found here, and an emptied column gives null.
    return stitches && !stitches->children().empty() ? stitches->children().front().get() : nullptr;
}

int WoolSwipeMainGame::freeSlot() const
{
    // Reads the state and not the nodes, so a spool that is just being put does not count. The
    // leftmost free slot wins, and a state without slots gives 0 as well.
    for (int slot = 1; Value spool = game_.state()["platform"][slot]; ++slot)
        if (spool["color"].integer() == 0) return slot;
    return 0;
}

int WoolSwipeMainGame::cutsLeft() const
{
    // Whole cuts only: 25 scissors at 10 a cut are 2. The upper limit also bounds the number on
    // the button.
    return static_cast<int>(std::clamp(game_.getWildBuff() / game_.getTokenPerConsume(), 0.0, 999.0));
}

// --- Taps ---

void WoolSwipeMainGame::putSpool(int number)
{
    Value supply = game_.state()["total_color"][number];
    int color = static_cast<int>(supply["color"].integer());
    Node* source = stage().find(format("tray.spools.spool_%d", number));
    if (!source) return; // the last one of its color is used up
    Node* slot = slotAt(freeSlot());
    if (!slot) return Banner::show("No room left. Take a spool off first.");
    // Asked last, after everything that can refuse the tap, so that no move begins without a
    // request. The guide's spools cost nothing.
    if (!beginMove(game_.checkGuideGame() ? 0 : 1)) return;
    Node& spool = addSpool(*slot, color);
    showWound(spool, 0);
    spool.setScale(levelLayout().platform_scale);
    // Starts where the tray's spool is seen, given in the slot's own coordinates, and then jumps
    // to the slot's origin.
    spool.setPosition(slot->fromWorld(source->worldCenter()));
    showLeft(*source, supply["left"].integer() - 1);
    spool.run(eased(ease::backOut, moveTo(kSpoolJump, {})));
    // Only nodes have changed so far, so this map and platform are still those from before the
    // tap.
    game_.sendPutSpool(game_.state()["map"], game_.state()["platform"], color,
                       awaitMove([this](const Prize& prize) { playSteps(prize, kSpoolJump); }));
}

/// Only from a full platform, so that no stray tap wastes a spool.
void WoolSwipeMainGame::deleteSpool(int slot)
{
    Node* spool = slotAt(slot)->find("spool");
    if (!spool || freeSlot() != 0 || !beginMove(0)) return;
    spool->run(together(moveBy(kSpoolJump, {0, -80}), fadeOut(kSpoolJump)));
    game_.sendDeleteSpool(slot, awaitMove([this](const Prize& prize) { playSteps(prize, kSpoolJump); }));
}

void WoolSwipeMainGame::cutRow()
{
    if (isBusy()) return;
    if (cutsLeft() == 0) return Banner::show("Find scissors in the chest.");
    if (!beginMove(0)) return;
    // A cut is paid in scissors and not through beginMove. The lower count is shown at once and
    // also becomes wilds_: from 30 at 10 a cut it is 20, and a reply that leaves 25 means that the
    // chest gave some.
    game_.updateWildBuff(game_.getWildBuff() - game_.getTokenPerConsume());
    showScissors();
    game_.sendCutBottomRow(awaitMove([this](const Prize& prize) { playCut(prize); }));
}

void WoolSwipeMainGame::askForNewKnit()
{
    if (isBusy()) return;
    openOver("RESET_DIALOG", {}, [this](const Value& choice) {
        // Whatever else the dialog returns leaves the knit as it is and sends nothing.
        if (choice != "reset") return settle();
        game_.sendResetGame(awaitMove([this](const Prize&) {
            settle();
            // Scales the node around the grid, so the sizes that showKnit has set inside it stay
            // untouched.
            stage().need("loom.knit").setScale(1, 0);
            stage().need("loom.knit").run(eased(ease::backOut, scaleTo(0.4, 1)));
        }));
    });
}

// --- What a move does ---

void WoolSwipeMainGame::playCut(const Prize& prize)
{
    constexpr double kSnip = 0.07, kFall = 0.35;
    Node& flying = stage().need("flying");
    Node& scissors = flying.add(std::make_shared<Sprite>(game_.getPicturePath("icon_wild.png")));
    scissors.setPosition(onStage(stage().need("loom.scissors.btn")));
    std::vector<Action> way;
    double wait = 0;
    for (int col = 1; col <= stage().need<BoardGrid>("loom.knit.grid").columns; ++col) {
        Node* stitch = lowestStitch(col);
        if (!stitch) continue;
        // The way from the button takes longer than the snips from stitch to stitch. Empty columns
        // take no time.
        double seconds = way.empty() ? kSpoolJump : kSnip;
        way.push_back(moveTo(seconds, onStage(*stitch)));
        // Off its column at once, so that a later wind in this column takes the stitch above.
        stitch->changeParent(flying, true, -1);
        // The sum so far is when the scissors arrive: three stitches drop at 0.2, 0.27 and 0.34 s,
        // and the steps start at 0.49, when the scissors have faded.
        stitch->run(sequence(delay(wait += seconds), call([] { BoardKit::playSound("swap"); }),
                             together(moveBy(kFall, {0, -140}), rotateBy(kFall, 60), fadeOut(kFall)),
                             removeSelf()));
    }
    scissors.run(sequence(sequenceOf(std::move(way)), fadeOut(0.15), removeSelf()));
    playSteps(prize, wait + 0.15);
}

void WoolSwipeMainGame::playSteps(const Prize& prize, double wait)
{
    constexpr double kNextStitch = 0.1, kLeaving = 0.3;
    double end = wait;
    // A step with a column winds one stitch; the others take a spool off its slot. The chain
    // counts the full spools of this move, for the combo.
    for (int chain = 0; const Value& step : prize.reply()["step_list"].list()) {
        if (step.has("col")) {
            run(sequence(delay(wait), call([this, step] { wind(step); })));
            end = std::max(end, wait + kStitchFlight + 0.05);
            // Stitches overlap, one every 0.1 s. After a wait of 0.2, three of them start at 0.2,
            // 0.3 and 0.4, and a spool that follows leaves at 0.5 + 0.26 = 0.76, when the last has
            // landed.
            wait += kNextStitch;
        } else {
            chain += step["full"].boolean();
            run(sequence(delay(wait + kStitchFlight), call([this, step, chain] { sendOff(step, chain); })));
            // Needs no max, as wait never shrinks and this is later than any end before it.
            // kLeaving outlasts the jump in sendOff, so the chest has counted the spool before
            // openChest runs.
            end = wait + kStitchFlight + kLeaving;
        }
    }
    run(sequence(delay(end), call([this, prize] { openChest(prize); })));
}

/// The stitch runs down a thread onto its spool.
void WoolSwipeMainGame::wind(const Value& step)
{
    // Looked up when the step is due, not when it is planned, since the steps before it change
    // which stitch is lowest.
    Node *stitch = lowestStitch(step["col"].integer()), *slot = slotAt(step["slot"].integer());
    Node* spool = slot ? slot->find("spool") : nullptr;
    if (!stitch || !spool) return;
    Node& flying = stage().need("flying");
    Vec2 to = onStage(*slot), way = onStage(*stitch) - to;
    auto& thread = flying.add(std::make_shared<Sprite>(game_.getPicturePath("thread.png")));
    thread.setSize({thread.width(), std::hypot(way.x, way.y)});
    thread.setColor(stitch->color());
    thread.setAnchor(0.5f, 0);
    thread.setPosition(to);
    // The angle from straight up, positive to the right: a way of {100, 100} gives 45. The thread
    // is anchored at the slot and reaches up to the stitch.
    thread.setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
    // Shrinks with the same time and easing as the stitch's flight, so its far end stays at the
    // stitch.
    thread.run(sequence(eased(ease::quadIn, scaleTo(kStitchFlight, 1, 0)), removeSelf()));

    // The spool may be gone when the stitch lands, hence the handle.
    auto landed = [this, spool = Handle<Node>(*spool), count = step["count"].integer()] {
        BoardKit::playSound("pick");
        if (spool) showWound(*spool, count);
    };
    // Has to happen now and not on landing: the next stitch starts 0.1 s later and would otherwise
    // find this one again.
    stitch->changeParent(flying);
    stitch->run(
        sequence(eased(ease::quadIn, together(moveTo(kStitchFlight, to), scaleTo(kStitchFlight, 0.3f))),
                 call(landed), removeSelf()));
}

void WoolSwipeMainGame::sendOff(const Value& step, int chain)
{
    Node* slot = slotAt(step["slot"].integer());
    Node* spool = slot ? slot->find("spool") : nullptr;
    if (!spool) return;
    Node &flying = stage().need("flying"), &chest = stage().need("loom.chest.icon");
    // Frees the slot, so that a later lookup there does not find the leaving spool.
    spool->changeParent(flying);
    // A spool that is not full, or one in the guide, where the chest is hidden, just fades and is
    // not counted.
    if (!step["full"] || !chest.isShown())
        return spool->run(sequence(together(moveBy(0.25, {0, 70}), fadeOut(0.25)), removeSelf()));

    if (chain > 1) {
        if (Node* before = flying.find("combo")) before->removeFromParent(); // it counts on
        // Divided by the stage's scale to keep its size on the screen: at 0.5 it is written at 96.
        Label& combo =
            BoardKit::addText(flying, format("COMBO x%d", chain), 48 / game_.getShrinkScale(), 420);
        combo.setName("combo");
        combo.setColor(Color::hex(0xFFE08A));
        combo.setPosition(onStage(stage().need("loom.platform")) + Vec2{0, 100});
        combo.run(sequence(moveBy(0.6, {0, 110}), fadeOut(0.2), removeSelf()));
    }
    spool->run(sequence(together(jumpTo(0.26, onStage(chest), 90, 1), scaleTo(0.26, 0.4f)),
                        call([this, &chest, drawn = drawn_] {
                            BoardKit::playSound("hit");
                            BoardKit::pulse(chest);
                            // showState has taken the progress from the state by then, so adding
                            // this spool would count it twice.
                            if (drawn != drawn_) return; // a late spool, which is counted already
                            ++chestProgress_;
                            showChest();
                        }),
                        removeSelf()));
}

void WoolSwipeMainGame::openChest(const Prize& prize)
{
    Node &chest = stage().need("loom.chest.icon"), &holder = stage().need("loom.scissors.btn");
    // More than the button shows can only come from the reply, as cutRow has already lowered
    // wilds_ by its own cut.
    bool hasScissors = chest.isShown() && game_.getWildBuff() > wilds_;
    if (hasScissors || prize.reply().has("catalog_piece")) BoardKit::playSound("win");
    if (hasScissors) {
        Node& scissors =
            stage().need("flying").add(std::make_shared<Sprite>(game_.getPicturePath("icon_wild.png")));
        OnScreen::on(Layer::Win, scissors);
        scissors.setPosition(onStage(chest));
        scissors.run(sequence(jumpTo(0.6, onStage(holder), 200, 1),
                              call([&holder] { BoardKit::pulse(holder); }), removeSelf()));
    }
    // Set before finishMove, because onIdle reads it to open the catalogue's dialog.
    hasFinishedCatalog_ = prize.reply().has("catalog_all_reward") && !game_.getRewardList().empty();
    finishMove(prize, chest);
}
