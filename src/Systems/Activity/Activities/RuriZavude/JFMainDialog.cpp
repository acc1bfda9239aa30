/*
 * Runs the board on which a piece hops along a winding path, moved by a wheel or a rocket, with
 * slides, wings and hats on the way. A move first passes its checks, then sends a request, and the
 * reply drives the animation: the wheel turns, the piece walks or leaps, and arrive decides
 * between a slide and a find before finishMove ends it. By then the state already holds the final
 * outcome, so the animations compare the piece's place on the road with it. The road is laid again
 * only when the slides change.
 */
#include "src/Systems/Activity/Activities/RuriZavude/JFMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/RuriZavude/JumpBoard.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Activities/RuriZavude/JFHatPanel.h"
#include "src/Systems/Activity/Activities/RuriZavude/RuriZavudeConfig.h"
#include "src/Systems/Activity/Activities/RuriZavude/RuriZavudeController.h"
#include "src/Systems/Activity/Boards/BoardRoad.h"
#include "src/Systems/Activity/Boards/PrizeWheel.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"

#include <cmath>
#include <numbers>

namespace {

using namespace JumpBoard;
using namespace RuriZavudeConfig;

// From the centre of one cell to the centre of the next, gap included.
constexpr Size kPitch{gird_width + spaceX, gird_height + spaceY};
constexpr float kMapWidth = 704, kStartHeight = 130, kRoomAbove = 70;
constexpr float kRim = 6; // of the board's frame

// Cells run from the left in the first row and back from the right in the next, so cell kColumns +
// 1 lies straight above cell kColumns. Cell 0, the start, has a strip of its own below the rows
// and needs its own branch, as the row formula counts from 1.
Vec2 positionOfCell(int cell)
{
    // Centres the columns: the outer two lie equally far from the edges of the map.
    constexpr float kLeft = (kMapWidth - kPitch.width * (kColumns - 1)) / 2;
    if (cell == 0) return {kLeft, kStartHeight / 2};
    int row = (cell - 1) / kColumns, column = (cell - 1) % kColumns;
    if (row % 2 == 1) column = kColumns - 1 - column;
    return {kLeft + kPitch.width * static_cast<float>(column),
            kStartHeight + kPitch.height * (static_cast<float>(row) + 0.5f)};
}

std::vector<PrizeWheel::Sector> wheelSectors(const RuriZavudeController& game)
{
    std::vector<PrizeWheel::Sector> sectors;
    for (int steps = 1; steps <= kWheelSegments; ++steps)
        sectors.push_back({game.getPicturePath(format("steps_%d.png", steps)), ""});
    return sectors;
}

} // namespace

// The wheel and the hats are added to the stage, which keeps them; the members only refer to them.
// The stage belongs to the base class, so it is ready before these members are set up.
JFMainDialog::JFMainDialog(RuriZavudeController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      wheel_(
          stage().need("wheel.holder").add(std::make_shared<PrizeWheel>(wheelSectors(game), WheelConfig()))),
      hats_(stage()
                .need("board.over")
                .add(std::make_shared<JFHatPanel>(game, [this](bool isClose) { pickHat(isClose); }))),
      rocket_(stage().need("rocket")), wing_(stage().need("wing"))
{
    wheel_.isBrief = true;
    wheel_.setScale(0.45f);
    stage().need<Button>("wheel.btn").onClick([this] { afterMove([this] { spin(); }); });
    rocket_.need<Button>("btn").onClick([this] { lightRocket(); });
    wing_.need<Button>("btn").onClick([this] { offerWings(); });
    // Named with its class, as a virtual call from a constructor would not reach a subclass
    // anyway. It gives the frame its height, which layRoad reads later.
    JFMainDialog::onScreenResize();
}

/// A low screen leaves the stage wider than high: the wheel then stands beside the path.
void JFMainDialog::onScreenResize()
{
    constexpr float kColumnWidth = 330;
    GameBoard::onScreenResize();
    bool isWide = isStageWide();
    // On a wide stage the board moves left by 165, so its right edge is at 704 / 2 - 165 = 187.
    // The column of 330 around x = 372 then begins at 207, which leaves a gap of 20.
    float x = isWide ? (kMapWidth + 40) / 2 : 0;
    Size view{kMapWidth, isWide ? kStage.height - 30 : 780};
    Node& board = stage().need("board");
    board.setPosition(isWide ? -kColumnWidth / 2 : 0, isWide ? 0 : 152);
    // The frame is larger than the view by the rim on each side, 716 for a width of 704; layRoad
    // takes the rim off again.
    board.need("frame").setSize({view.width + 2 * kRim, view.height + 2 * kRim});
    // There is no road yet when the constructor calls this.
    if (road_) road_->setSize(view);
    stage().need("wheel").setPosition(isWide ? Vec2{x, 310} : Vec2{0, -402});
    rocket_.setPosition(isWide ? Vec2{x, -60} : Vec2{-262, -420});
    wing_.setPosition(isWide ? Vec2{x, -320} : Vec2{262, -420});
}

// --- The state ---

void JFMainDialog::showState()
{
    Value slides = game_.getMap()["slide"];
    // The road comes first, since the finds and the piece below stand on it. A change of slides is
    // the sign of a new path; otherwise the road stays and only what lies on it is refreshed.
    if (!road_ || !slides.sameAs(shownSlides_)) layRoad();
    showFinds();
    int cell = game_.state()["pos"].countUpTo(road_->lastPlace());
    // A piece that has just walked to its cell is left alone.
    if (road_->position() != cell) road_->standAt(cell);
    showTool(rocket_, "rocket");
    showTool(wing_, "wing");
    // The wing count stays in view, but the button appears only while there is an offer.
    wing_.need("btn").setVisible(!game_.state()["wing_offer"].empty());
    hats_.showState();
}

void JFMainDialog::layRoad()
{
    // Levels beyond the table use its last entry, and those below 1 use the first.
    int level = std::clamp(game_.getCurLevel(), 1, static_cast<int>(std::size(kCellsOfLevel)));
    int cells = kCellsOfLevel[level - 1];
    std::vector<Vec2> places;
    // One place more than there are cells, so that the index is the cell's number and 0 is the
    // start.
    for (int cell = 0; cell <= cells; ++cell) places.push_back(positionOfCell(cell));
    Node& holder = stage().need("board.road");
    // This destroys the old road, so references to its piece or places end here; road_ is set anew
    // a few lines on.
    holder.removeAllChildren();
    // The map reaches half a cell above the last centre, plus some room so that the goal is not
    // pressed against the edge.
    Size map{kMapWidth, places.back().y + kPitch.height / 2 + kRoomAbove};
    Size view{kMapWidth, stage().need("board.frame").height() - 2 * kRim};
    road_ = &holder.add(std::make_shared<BoardRoad>(view, map, places));

    auto addPicture = [this](Node& parent, const std::string& name) -> Node& {
        return parent.add(std::make_shared<Sprite>(game_.getPicturePath(name + ".png")));
    };
    for (int cell = 0; cell <= cells; ++cell) {
        Node& place = road_->place(cell);
        bool isEnd = cell == 0 || cell == cells;
        addPicture(place, isEnd ? "tile_end" : format("tile_%d", cell % 2 + 1));
        BoardKit::addText(place, cell == 0 ? "START" : std::to_string(cell), 24, 72)
            .setOpacity(isEnd ? 255 : 150);
        if (cell == 0) continue;
        Node& link = addPicture(road_->content(), "link");
        // Below the tiles, so that each link shows only in the gap between two neighbours.
        link.setZ(-1);
        link.setPosition((places[cell] + places[cell - 1]) * 0.5f);
    }
    // A deep copy, so that later changes to the stored map do not alter it too and showState can
    // notice the difference.
    shownSlides_ = game_.getMap()["slide"].deepCopy();
    for (const Value& slide : shownSlides_.list()) {
        // Entries that do not name two different cells of this path are skipped; a slide of no
        // length would have no direction.
        auto from = slide[1].place(cells), to = slide[2].place(cells);
        if (!from || !to || from == to) continue;
        Vec2 top = positionOfCell(*from), foot = positionOfCell(*to), way = top - foot;
        Node& picture = addPicture(road_->content(), "slide");
        picture.setPosition((top + foot) * 0.5f);
        // With x before y the angle is measured from the vertical: straight up gives 0 degrees,
        // and up to the right at equal distances gives 45.
        picture.setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
        // Only the height is stretched. The extra 40 lets the slide reach 20 past the centre of
        // each end cell.
        picture.setScale(1, (way.length() + 40) / picture.height());
    }
    // A node of its own, so that showFinds can empty it without touching tiles, links or slides.
    road_->content().add(std::make_shared<Node>()).setName("finds");
    BoardKit::fitInto(addPicture(road_->piece(), "hero"), 108).setPosition(0, 26);
}

void JFMainDialog::showFinds() const
{
    Node& finds = road_->content().need("finds");
    finds.removeAllChildren();
    // The names are what playFind searches for: "find_" and the cell for the place, and inside it
    // the picture's name for the kind of find.
    auto add = [&](int cell, const std::string& picture, const char* spine) {
        Node& find = finds.add(std::make_shared<Node>());
        find.setName("find_" + std::to_string(cell));
        find.setPosition(positionOfCell(cell));
        game_.createSpine(spine, find);
        BoardKit::fitInto(find.add(std::make_shared<Sprite>(game_.getPicturePath(picture + ".png"))), 88)
            .setName(picture);
    };
    // The start has no find, and the last cell is left out because it gets the goal below.
    for (int cell = 1; cell < road_->lastPlace(); ++cell) {
        if (game_.checkHasHouse(cell)) add(cell, "house", "fangwu");
        if (game_.checkHasCoins(cell)) add(cell, "coins", "");
        if (game_.checkHasFireworks(cell)) add(cell, "rocket", "yanhuatong");
    }
    add(road_->lastPlace(), "goal", "geziguang");
}

void JFMainDialog::showTool(Node& tool, const char* tokens) const
{
    int64_t uses = game_.getUpwardSlideSpin(game_.getTokenByName(tokens));
    bool isTold = game_.state().has(tokens);
    Known::show(tool.need<Label>("count"), isTold, std::to_string(uses), &tool.need("plate"));
    // Dimmed only when the count is known to be zero; an untold count keeps the icon bright.
    tool.need("icon").setOpacity(isTold && uses == 0 ? 170 : 255);
}

void JFMainDialog::onIdle()
{
    // One hint at a time: the first that guide shows ends the method, and the later ones wait for
    // another idle moment. The hint about wings waits until the piece has left the start, and the
    // one about rockets until there is one to light.
    if (guide(1, wheel_, "Welcome to the festival! Spin the wheel, and I hop as far as it says.")) return;
    if (road_->position() == 0) return;
    if (guide(2, wing_, "Slides lead down. With wings I fly up from their feet instead!")) return;
    if (game_.getTokenByName("rocket") > 0)
        guide(3, rocket_, "We have found a rocket. Light it to fly ahead for free!");
}

// --- Moves ---

bool JFMainDialog::mayMove()
{
    // Open hats block the wheel and the rocket, and pulse to show the player what is waiting. The
    // busy check comes first, so nothing pulses in the middle of a move.
    if (isBusy()) return false;
    if (hats_.isVisible()) BoardKit::pulse(hats_);
    return !hats_.isVisible();
}

void JFMainDialog::spin()
{
    // The order matters: beginMove is reached only when the move is allowed, so a refusal leaves
    // no move begun.
    if (!mayMove() || !beginMove()) return;
    game_.createSpine("anniu", stage().need("wheel"));
    game_.requestJumpSpin(awaitMove([this](const Prize& prize) {
        wheel_.spinTo(prize.reply()["wheel_res"].integer(), [this, prize] {
            game_.createSpine("zhuanpan", stage().need("wheel"));
            auto cell = prize.reply()["cell"].place(road_->lastPlace());
            // Without a usable cell in the reply the move still has to end, or the board would
            // stay busy.
            if (!cell) return finishMove(prize, road_->piece());
            // The walk takes a distance, not a goal: from cell 4 to cell 9 it is 5 steps.
            road_->walk(*cell - road_->position(), [this, prize] { arrive(prize); });
        });
    }));
}

void JFMainDialog::lightRocket()
{
    constexpr float kFlightHeight = 170;
    if (!mayMove()) return;
    // Checked before the move begins, so the banner needs no clean-up.
    if (game_.lacks("rocket", game_.getTokenPerConsume()))
        return Banner::show("Land on a rocket to take it along.");
    if (!beginMove(0)) return;
    game_.createSpine("xiaohuojian", rocket_);
    game_.requestFireworks(awaitMove([this](const Prize& prize) {
        auto cell = prize.reply()["cell"].place(road_->lastPlace());
        if (!cell) return finishMove(prize, road_->piece());
        // The rocket goes straight to its cell in one arc, and from there on the landing is
        // handled as after a walk.
        road_->leapTo(*cell, kFlightHeight, [this, prize] { arrive(prize); });
    }));
}

void JFMainDialog::offerWings()
{
    // Only a running move stops this, not open hats, so mayMove is not used here.
    if (isBusy() || game_.state()["wing_offer"].empty()) return;
    openOver("BUY_WING_DIALOG", {}, [this](const Value& choice) {
        // Each way out that follows the dialog has to settle the board: a refusal, too few chips,
        // and the answer to the request, good or bad.
        if (choice != "buy") return settle();
        if (game_.state()["wing_offer"]["chips"].number() > User::getInstance().getChips()) {
            settle();
            return Ports::Store::openChipStore();
        }
        // Serves both outcomes of the request. The handle is tested because the board may be
        // closed before the answer arrives.
        auto answered = [self = Handle<Node>(*this), this] {
            if (self) settle();
        };
        game_.requestWings({[answered, this](const Value&) { answered(); }, answered});
    });
}

// Does not ask mayMove, which refuses moves while the hats are open and so would block the hats
// themselves.
void JFMainDialog::pickHat(bool isClose)
{
    if (!beginMove(0)) return;
    // Read before the request, since the reply replaces the state. If the coins go from 300 to
    // 500, the hat shows a gain of 200.
    double before = game_.state()["hat_disconnection"]["coins"].number();
    game_.requestHatPick(
        isClose, awaitMove([this, isClose, before](const Prize& prize) {
            Value open = game_.state()["hat_disconnection"]; // empty once the coins are paid or gone
            double coins =
                open.empty() ? prize.rewards().amountOf(RewardKind::Coins) : open["coins"].number();
            // A lift has won if hats are still open or if the reply pays a prize; with neither,
            // the coins are gone and smoke appears.
            if (!isClose) hats_.playLift(!open.empty() || !prize.empty(), coins - before);
            // A lifted hat gets a second to be seen before the move ends; taking the coins has
            // nothing to wait for.
            run(sequence(delay(isClose ? 0 : 1), call([this, prize] { finishMove(prize, hats_); })));
        }));
}

// --- What a move brings ---

void JFMainDialog::arrive(const Prize& prize)
{
    int cell = road_->position();
    bool isGoal = cell == road_->lastPlace(); // the state has the next path
    // The piece is on the cell it was moved to, while "pos" is where the move ends. If they
    // differ, a slide or wings carry it on. If they agree on the top of a slide, wings have kept
    // it there, and that is played too. At the goal "pos" belongs to the next path, so it is not
    // compared.
    if (!isGoal && (game_.state()["pos"] != cell || game_.checkHasSlideStart(cell))) return playSlide(prize);
    double wait = playFind(prize);
    if (isGoal) {
        // Replaces the wait for the find: the last of the six bursts starts after 1.0 seconds and
        // so has 0.6 left to show.
        wait = 1.6;
        playFireworks();
    }
    run(sequence(delay(wait), call([this, prize] { finishMove(prize, road_->piece()); })));
}

double JFMainDialog::playFind(const Prize& prize)
{
    // A cell without a find costs no time, so the move can finish at once.
    Node* find = road_->content().find("finds.find_" + std::to_string(road_->position()));
    if (!find) return 0;
    // The find shrinks for a quarter of a second before it is removed, so its contents can still
    // be searched below.
    find->run(sequence(together(eased(ease::backIn, scaleTo(0.25, 0)), fadeOut(0.25)), removeSelf()));
    // The gain is shown on the stage, so the point above the piece is converted from the piece's
    // coordinates to those of the stage.
    Vec2 at = stage().fromWorld(road_->piece().toWorld({0, 60}));
    if (find->find("coins")) {
        game_.createSpine("zjm_jbk", road_->piece());
        BoardKit::playSound("win");
        BoardKit::showGain(stage(), at, prize.rewards().amountOf(RewardKind::Coins));
    }
    if (find->find("rocket")) fly("rocket.png", road_->piece(), rocket_);
    return BoardKit::kFlightTime + 0.1;
}

/// Only wings carry the piece up, or keep it at the top.
void JFMainDialog::playSlide(const Prize& prize)
{
    int to = game_.state()["pos"].countUpTo(road_->lastPlace());
    // From cell 20, a "pos" of 12 is a slide down without an arc. A "pos" of 20 or more means
    // wings, which rise in an arc of 90 even if the piece lands where it stood.
    bool isUp = to >= road_->position();
    if (isUp) fly("wing.png", wing_, road_->piece());
    road_->leapTo(to, isUp ? 90 : 0, [this, prize] { finishMove(prize, road_->piece()); });
}

void JFMainDialog::playFireworks()
{
    BoardKit::playSound("level");
    constexpr Vec2 kBursts[] = {{-200, 330}, {180, 420}, {-60, 180}, {230, 120}, {-250, 60}, {40, 360}};
    for (double wait = 0; Vec2 at : kBursts) {
        // Each burst waits 0.2 seconds longer than the one before, so they go off in turn from 0
        // to 1.0 seconds.
        run(sequence(delay(wait), call([this, at] { game_.createSpine("jindutiao", stage(), at); })));
        wait += 0.2;
    }
}

void JFMainDialog::fly(const char* picture, Node& from, Node& to)
{
    // The target is held by a handle, because it may be gone when the picture lands: the piece,
    // for one, is replaced when the road is laid again.
    BoardKit::fly(stage(), game_.getPicturePath(picture), from, to, [this, target = Handle<Node>(to)] {
        if (target) game_.createSpine("shuzi_jieshou", *target);
    });
}
