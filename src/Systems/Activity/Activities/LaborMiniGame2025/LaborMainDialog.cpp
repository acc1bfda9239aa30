/*
 * Shows the wall, the tools and the challenge, and turns taps into requests. Three counts of a
 * brick's knocks exist side by side: left_ falls at the tap, the view's falls when a hit is
 * played, and the stored state has the server's. Knocks may overlap: the first begins a move,
 * later ones extend it, and it is settled once all are answered and a short rest has passed. A
 * tool is a move of its own, which waits for its reply. Both kinds of reply are played hit by hit
 * through playHit, from which ores and tools fly to their counters.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActConfig.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActController.h"
#include "src/Systems/Activity/Boards/CatalogButton.h"
#include "src/Systems/Activity/Boards/ChallengePanel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/RedPointTools.h"

namespace {

// Marks the delayed end of a run of knocks, so that the next knock can stop it.
constexpr int kMineRestTag = 1;

/// The server counts rows and columns from 0.
std::optional<BoardGrid::Place> brickAt(const Value& pos)
{
    // Lists are read from index 1, so pos[1] is the row. The server's [0, 6] becomes the place {1,
    // 7}; a missing or outlying number gives no place, and callers must check for that.
    auto row = pos[1].whole(0, MineWall::kRows - 1), column = pos[2].whole(0, MineWall::kColumns - 1);
    return row && column ? std::optional(BoardGrid::Place{*row + 1, *column + 1}) : std::nullopt;
}

} // namespace

LaborMainDialog::LaborMainDialog(LaborActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      challenge_(stage().add(std::make_shared<ChallengePanel>(
          game, ChallengePanel::Challenge{
                    .title = "MINING CHALLENGE",
                    .unit = "ORES",
                    .reachedLevels = [&game] { return MineWall{game.state()}.reachedLevels(); },
                    .countFor =
                        [&game](int level) {
                            // Without a told count the panel gets an empty value, as 0 would claim
                            // that no ore has been found.
                            bool isTold = game.state().has("ore_count");
                            return isTold ? Value(MineWall{game.state()}.oresFor(level)) : Value();
                        },
                    .collect = [this](bool isAll) { collect(isAll); },
                    .firstRow = LaborActConfig::ChallengePosInfo.unitInitPos +
                                Vec2{0, LaborActConfig::ChallengePosInfo.bottomHeight},
                    .rowPitch = LaborActConfig::ChallengePosInfo.unitDelatY}))),
      drill_(stage().need("drill")), goal_(stage().need("challenge")), bombMan_(stage().need("bomb_man"))
{
    for (int type : {MineWall::kBombMan, MineWall::kDrill})
        toolNode(type).need<Button>("btn").onClick([this, type] { tapTool(type); });
    goal_.need<Button>("btn").onClick([this] { openChallenge(); });
    ActionTools::floatingBreathNode(stage().need("wall.aim"));
    // While the base class is being built a virtual call cannot reach this override, so the first
    // layout is made here, when the three nodes it moves are set.
    LaborMainDialog::onScreenResize();
}

/// On a low screen the tools stand beside the wall.
void LaborMainDialog::onScreenResize()
{
    constexpr float kColumn = 200;
    GameBoard::onScreenResize();
    Node& wall = stage().need("wall");
    float side = growBeside(wall, wall.need("frame").size(), {0, 136}, kColumn);
    // The places -1, 0 and 1 stand for drill, goal and bomb man. Beside the wall they give the
    // heights 330, 0 and -330, from top to bottom; below it they give x = -236, 0 and 236.
    for (float place = -1; Node * tile : {&drill_, &goal_, &bombMan_}) {
        tile->setPosition(side > 0 ? Vec2{side, -330 * place} : Vec2{236 * place, -428});
        ++place;
    }
}

// --- The state ---

void LaborMainDialog::showState()
{
    MineWall wall{game_.state()};
    Node& holder = stage().need("wall.holder");
    // The old wall goes with its children, so view_ must be set to the new one before anything
    // uses it again.
    holder.removeAllChildren();
    view_ = &holder.add(std::make_shared<LaborWallView>(game_, [this](Place place) { tapBrick(place); }));
    // From here on left_ runs ahead of the server: knock() lowers it before the answer is there.
    for (int row = 0; row < MineWall::kRows; ++row)
        for (int column = 0; column < MineWall::kColumns; ++column)
            left_[row][column] = wall.knocksLeft(row, column);
    isMining_ = false;
    aimDrill(false);
    goal_.need<Sprite>("icon").setPicture(
        game_.getPicturePath(format("ore_%d.png", MineWall::wallOf(wall.level()) + 1)));
    showOres(wall.state["ore_count"].integer());
    for (int type : {MineWall::kBombMan, MineWall::kDrill}) showTool(type, wall.toolsLeft(type));
    challenge_.show();
}

void LaborMainDialog::showOres(int64_t count)
{
    // The count on show, which can lag behind the state while ores are still flying.
    ores_ = count;
    int due = challenge_.dueLevels();
    int64_t target = game_.state()["target_list"][game_.getCurLevel()].integer();
    // The count stops at the target: 43 ores of 40 read "40 / 40". Once a level is due the call to
    // collect replaces both numbers.
    Known::show(goal_.need<Label>("count"), game_.state().has("ore_count"),
                due > 0 ? "COLLECT!"
                        : Value(std::min(count, target)).toText() + " / " + Value(target).toText());
    goal_.need("light").setVisible(due > 0);
    RedPointTools::updateCommonRedCount(goal_.need("mark"), due);
}

void LaborMainDialog::showTool(int type, int uses)
{
    // Kept as the number on show; flights that land later count up from it.
    tools_[type] = uses;
    Node& tool = toolNode(type);
    bool isTold = game_.state().has("tool_list");
    Known::show(tool.need<Label>("count"), isTold, "x" + std::to_string(uses));
    tool.need("light").setVisible(uses > 0);
    // Only a known 0 dims the tool. While the list has not been told it keeps its full opacity.
    tool.need("icon").setOpacity(isTold && uses == 0 ? 130 : 255);
}

void LaborMainDialog::onIdle()
{
    // A guide step returns before hasNewOre_ is cleared, so the challenge can still open at a
    // later idle moment.
    if (challenge_.isVisible() || showGuide()) return;
    // A wall holds kLevels levels, so a multiple of that means that the current one has been
    // climbed. No reached level passes this test too, which leaves the decision to the due levels.
    bool isWallDone = MineWall{game_.state()}.reachedLevels() % MineWall::kLevels == 0;
    // The flag is cleared even if the other tests fail, so one find opens the challenge by itself
    // once at most.
    if (std::exchange(hasNewOre_, false) && isWallDone && challenge_.dueLevels() > 0) challenge_.open();
}

bool LaborMainDialog::showGuide()
{
    MineWall wall{game_.state()};
    bool hasRelic = false, hasPowder = false;
    for (auto set = static_cast<int>(game_.descriptor().catalogSetNames.size()); set > 0; --set)
        hasRelic |= game_.isUnSeeCandy(set);
    // Powder counts only while its keg still stands: cell[1] is the kind, and a brick with no
    // knocks left is gone.
    for (int column = 0; column < MineWall::kColumns; ++column)
        for (int row = 0; row < MineWall::kRows; ++row)
            hasPowder |= wall.knocksLeft(row, column) > 0 && wall.cell(row, column)[1] == MineWall::kPowder;
    Node& bricks = stage().need("wall.holder");
    const struct {
        int step;
        bool isDue;
        Node& node;
        const char* text;
    } steps[] = {
        {1, true, bricks, "Welcome to the mine! Tap some earth to dig it out. Bricks take more knocks."},
        {2, ores_ > 0, goal_, "Ore! It lies in veins, so dig beside it. Enough of it wins a prize."},
        {3, hasRelic, root().need("top.catalog"), "You have found a relic! Each full set pays a prize."},
        {5, wall.toolsLeft(MineWall::kBombMan) > 0, bombMan_,
         "My friend here throws five bombs, for free. Just tap him!"},
        {6, wall.toolsLeft(MineWall::kDrill) > 0, drill_,
         "A drill! Tap it, then tap the row that it shall clear."},
        {8, ores_ > 2 && hasPowder, bricks, "A keg of powder blows up all that is around it."},
        {9, challenge_.dueLevels() > 0, goal_, "You have won a prize. Collect it here!"},
        {10, game_.getCurLevel() > MineWall::kLevels, bricks,
         "A deeper wall, with better ore. It is harder, too!"},
    };
    // The order is the priority. A step that is due but that guide() does not show lets the next
    // one try, and one call shows one step at most.
    for (const auto& [step, isDue, node, text] : steps)
        if (isDue && guide(step, node, text)) return true;
    return false;
}

// --- Knocks ---

void LaborMainDialog::tapBrick(Place place)
{
    if (challenge_.isVisible()) return challenge_.setVisible(false); // beside it, on a low screen
    // Places count from 1, while useTool takes the row from 0.
    isAiming_ ? useTool(MineWall::kDrill, place.row - 1) : knock(place);
}

void LaborMainDialog::knock(Place place)
{
    int& left = left_[place.row - 1][place.column - 1];
    // The brick is tested first, so that a tap on an empty place begins no move. During a run the
    // open move is extended instead of a second one being begun.
    if (left <= 0 || !(isMining_ ? extendMove() : beginMove())) return;
    isMining_ = true;
    // The rest after an earlier answer may be running; if it ended now, the move would be settled
    // under this knock.
    stage().stop(kMineRestTag);
    // Lowered before the reply, so a brick that takes 2 knocks accepts two quick taps and ignores
    // a third. The lowered number is also what the request needs to tell them apart.
    --left;
    view_->swing(place);
    ++unanswered_;
    // Serves for an answer and, with an empty prize, for a dropped one, so that unanswered_ comes
    // back to 0 in both cases.
    auto ended = [self = Handle<Node>(*this), this](const Prize& prize) {
        if (self && !isHiding()) endKnock(prize);
    };
    game_.requestKnockBrick(place.row - 1, place.column - 1, left, {ended, [ended] { ended({}); }});
}

void LaborMainDialog::endKnock(const Prize& prize)
{
    constexpr double kRest = 0.8;
    --unanswered_;
    const Value& reply = prize.reply();
    // Played for a refusal too: hitsIn then compares the wall on show with the stored state.
    for (const Value& hit : hitsIn(reply).list()) playHit(hit);
    if (!prize.isRefused()) {
        // Fetched after the hits, because playHit moves the same source node.
        Node& source = sourceAt(reply["pos"]);
        if (reply.has("catalog_piece"))
            root().need<CatalogButton>("top.catalog").flyIn(reply["catalog_piece"], source);
        prize.flyFrom(source, {}, {.chain = {.from = activityName}});
    }
    // Only the last open answer starts the rest. A knock within these 0.8 seconds stops it and
    // carries the run on.
    if (unanswered_ == 0) stage().run(sequence(delay(kRest), call([this] { isFree(); })), kMineRestTag);
}

bool LaborMainDialog::isFree()
{
    // More than a question: a run of knocks with no answer outstanding is settled at once, without
    // waiting for its rest. That may free the board, so isBusy() is read afterwards. With a knock
    // still open nothing is settled.
    if (isMining_ && unanswered_ == 0) {
        stage().stop(kMineRestTag);
        settle();
    }
    return !isBusy();
}

// --- Tools ---

void LaborMainDialog::tapTool(int type)
{
    if (!isFree()) return;
    // While the drill is aimed, a tap on either tool only puts it away.
    if (isAiming_) return aimDrill(false);
    MineWall wall{game_.state()};
    // Without a told list the number is unknown, so the player is not turned away here.
    if (wall.state.has("tool_list") && wall.toolsLeft(type) < 1)
        return Banner::show("Drills and bomb men hide in the wall.");
    if (wall.isCleared()) return Banner::show("Nothing is left of this wall.");
    type == MineWall::kDrill ? aimDrill(true) : useTool(type, 0);
}

void LaborMainDialog::aimDrill(bool isAiming)
{
    isAiming_ = isAiming;
    stage().need("wall.aim").setVisible(isAiming);
}

void LaborMainDialog::useTool(int type, int row)
{
    constexpr double kWindUp = 0.45, kStep = 0.09;
    bool isDrill = type == MineWall::kDrill;
    // For a row with no bricks nothing is sent, and the drill stays aimed so that another row can
    // be tapped.
    if (isDrill && std::ranges::count_if(left_[row], [](int left) { return left > 0; }) == 0) return;
    if (!beginMove(0)) return;
    aimDrill(false);
    // Taken off before the reply, and held at 0 where the number was not known.
    showTool(type, std::max(0, tools_[type] - 1));
    game_.requestUsingTool(
        type, row, awaitMove([this, isDrill, row](const Prize& prize) {
            BoardGrid& grid = view_->grid();
            Node& tool = grid.add(std::make_shared<Node>(), LaborActConfig::E_ELEMENT_ZORDER::TOOL);
            game_.createSpine(isDrill ? "drillTool" : "bombMan", tool);
            game_.playSound(isDrill ? "drill" : "fuse");
            // One column to the left of the first. The drill leaves at the mirrored point, which
            // relies on the grid's middle being x = 0.
            float side = grid.positionOf({1, 1}).x - grid.pitch.width;
            // Seven columns at 0.09 seconds make 0.63, so the drill moves at the pace at which the
            // hits are played.
            double all = kStep * MineWall::kColumns;
            if (isDrill) {
                float y = grid.positionOf({row + 1, 1}).y;
                tool.setPosition(side, y);
                tool.run(sequence(delay(kWindUp), moveTo(all, {-side, y}), fadeOut(0.15), removeSelf()));
            } else {
                tool.setScale(0);
                tool.run(
                    sequence(eased(ease::backOut, scaleTo(0.3, 1)), delay(0.7), fadeOut(0.2), removeSelf()));
            }
            // The first hit plays at 0.45 seconds, the second at 0.54, and so on. After five hits
            // wait is 0.90, and the move finishes at 1.40.
            double wait = kWindUp;
            Value piecePos;
            for (const Value& hit : hitsIn(prize.reply()).list()) {
                auto place = brickAt(hit["pos"]);
                // A hit without a usable place is passed over and takes no time.
                if (!place) continue;
                if (hit["find"] == "relic") piecePos = hit["pos"];
                if (!isDrill) throwBomb(*place, wait);
                run(sequence(delay(wait), call([this, hit] { playHit(hit); })));
                wait += kStep;
            }
            // The prize leaves from the relic's brick. If no relic was found piecePos is empty,
            // and sourceAt falls back to the grid's origin.
            run(sequence(delay(wait + 0.5),
                         call([this, prize, piecePos] { finishMove(prize, sourceAt(piecePos)); })));
        }));
}

void LaborMainDialog::throwBomb(Place place, double seconds) const
{
    BoardGrid& grid = view_->grid();
    Node& bomb = grid.add(std::make_shared<Sprite>(game_.getPicturePath("bomb.png")),
                          LaborActConfig::E_ELEMENT_ZORDER::TOOL);
    bomb.setScale(0);
    // The flight takes 0.35 seconds and so must start that much earlier to land as the hit plays:
    // for 0.45 it starts at 0.10. `seconds` must not be below 0.35.
    bomb.run(
        sequence(delay(seconds - 0.35),
                 together(scaleTo(0.1, 1), rotateBy(0.35, 300), jumpTo(0.35, grid.positionOf(place), 90, 1)),
                 removeSelf()));
}

// --- Finds ---

Node& LaborMainDialog::sourceAt(const Value& pos) const
{
    // There is one source node, moved by every call, so a caller must use it before anyone asks
    // for another place.
    Node& source = stage().need("source");
    BoardGrid& grid = view_->grid();
    auto place = brickAt(pos);
    source.setPosition(stage().fromWorld(grid.toWorld(place ? grid.positionOf(*place) : Vec2{})));
    return source;
}

/// In their order, with what was found. When the server tells none, the wall has them.
Value LaborMainDialog::hitsIn(const Value& reply) const
{
    if (reply.has("hit_list")) return reply["hit_list"];
    Value hits = Value::table();
    MineWall wall{game_.state()};
    // A brick counts as hit if the state has fewer knocks left than the view, such as 1 against 2.
    // These hits carry a position only, so playHit finds no tool or coins in them, but it still
    // reads the ore from the state.
    for (int row = 0; row < MineWall::kRows; ++row)
        for (int column = 0; column < MineWall::kColumns; ++column)
            if (wall.knocksLeft(row, column) < view_->knocksLeft({row + 1, column + 1}))
                hits.add({{"pos", Value::list({row, column})}});
    return hits;
}

void LaborMainDialog::playHit(const Value& hit)
{
    auto brick = brickAt(hit["pos"]);
    if (!brick) return;
    Place place = *brick;
    std::string find = hit["find"].text();
    Value cell = MineWall{game_.state()}.cell(place.row - 1, place.column - 1);
    // cell[2] is the knocks left and cell[3] says whether ore was found, which counts only once
    // the brick is gone.
    int left = cell[2].countUpTo(MineWall::kStone);
    bool isOre = left == 0 && cell[3] == 1;
    // The smaller number wins. After two quick taps on a brick of 3, left_ is 1 while the first
    // reply says 2, and the second tap must not be given back. A blast works the other way: the
    // reply's 0 replaces a higher count.
    left_[place.row - 1][place.column - 1] = std::min(left_[place.row - 1][place.column - 1], left);
    view_->hit(place, left, isOre);
    if (isOre) {
        hasNewOre_ = true;
        int wall = MineWall::wallOf(game_.getCurLevel()) + 1;
        // The count rises when the ore lands, and the state caps it. With 4 on show and 6 stored,
        // two landings give 5 and 6; if the state was shown in between, it stays at 6.
        fly(format("ore_%d", wall), place, goal_,
            [this] { showOres(std::min(ores_ + 1, game_.state()["ore_count"].integer())); });
    }
    // A found tool is counted in the same way, on landing and never above what the state has.
    for (int type : {MineWall::kBombMan, MineWall::kDrill})
        if (const char* name = type == MineWall::kDrill ? "drill" : "bomb_man"; find == name)
            fly(name, place, toolNode(type), [this, type] {
                showTool(type, std::min(tools_[type] + 1, MineWall{game_.state()}.toolsLeft(type)));
            });
    BoardKit::showGain(stage(), sourceAt(hit["pos"]).position(), hit["coins"].number());
}

void LaborMainDialog::fly(const std::string& picture, Place from, Node& to, std::function<void()> landed)
{
    constexpr double kFlight = 0.5;
    BoardKit::playSound("pick");
    Node& flier = stage().add(std::make_shared<Sprite>(game_.getPicturePath(picture + ".png")), 2);
    OnScreen::on(Layer::Win, flier);
    // Grid, stage and target each have their own coordinates, so both ends pass through the
    // world's. The goal is read at the start, and a target that moves later is not followed.
    flier.setPosition(stage().fromWorld(view_->grid().toWorld(view_->grid().positionOf(from))));
    flier.setScale(0);
    // 0.2 seconds of growing and 0.5 of flight. `to` is held by reference until then, so it must
    // be a node that outlives the flight, as the goal and the tools do.
    flier.run(sequence(eased(ease::backOut, scaleTo(0.2, 0.9f)),
                       together(jumpTo(kFlight, stage().fromWorld(to.need("icon").worldCenter()), 120, 1),
                                scaleTo(kFlight, 0.5f)),
                       call([&to, landed] {
                           landed();
                           BoardKit::pulse(to.need("icon"));
                       }),
                       removeSelf()));
}

// --- The challenge ---

void LaborMainDialog::openChallenge()
{
    // Open knocks block the challenge; answered ones are settled first, so it opens on a finished
    // move.
    if (isFree()) challenge_.open();
}

/// The last level ends the round, and the player first uses his tools.
void LaborMainDialog::collect(bool isAll)
{
    if (!isFree()) return;
    MineWall wall{game_.state()};
    // For all prizes the highest reached level counts, as it may be the final one even when the
    // current level is not.
    int last = isAll ? wall.reachedLevels() : game_.getCurLevel();
    if (last == game_.getMaxLevel() && wall.canUseTools()) {
        challenge_.setVisible(false);
        return Banner::show("Use your tools first: the next mine has new ones.");
    }
    if (!beginMove(0)) return;
    game_.requestCollectChallenge(isAll ? GameLevels::kCollectAll : GameLevels::kCollectOne, last,
                                  awaitMove([this](const Prize& prize) {
                                      // With more levels due the panel stays open for the next
                                      // prize.
                                      if (challenge_.dueLevels() == 0) challenge_.setVisible(false);
                                      finishMove(prize, challenge_);
                                  }));
}
