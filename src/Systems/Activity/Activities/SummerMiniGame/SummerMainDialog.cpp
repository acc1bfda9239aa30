/*
 * Runs the beach board: it draws the ring and the party from the stored state, and plays each roll
 * as a chain of animations. roll() asks the controller for a result, playRoll() turns the die, and
 * playStep() calls itself for one step after another, with playFind() showing what each brings,
 * until finishMove() ends the move. A waiting feature or wheel spin takes precedence over rolling;
 * dueDialog() decides that for the caption, for the idle board and for roll() alike.
 */
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerActConfig.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerActController.h"
#include "src/Systems/Activity/Boards/BoardRoad.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/RedPointTools.h"

namespace {

constexpr Size kRingView{712, 1080};

/// From the lower left corner to the right, up, and back.
std::vector<Vec2> placesInRing()
{
    constexpr float kPitch = 118;
    constexpr std::pair<Vec2, int> kSides[] = {{{1, 0}, 5}, {{0, 1}, 8}, {{-1, 0}, 5}, {{0, -1}, 8}};
    // The start is (356 - 295, 540 - 472) = (61, 68), and the far corner is (651, 1012), which
    // leaves the same margins there. A place is stored before each step, so a corner belongs only
    // to the side that leaves it. The sides give 5 + 8 + 5 + 8 = 26 places, and kLap must not
    // exceed that.
    Vec2 at = Vec2{kRingView.width, kRingView.height} * 0.5f - Vec2{2.5f, 4} * kPitch;
    std::vector<Vec2> places;
    for (const auto& [way, cells] : kSides)
        for (int i = 0; i < cells; ++i, at = at + way * kPitch) places.push_back(at);
    return places;
}

} // namespace

SummerMainDialog::SummerMainDialog(SummerActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    // showState() and the moves use ring_ without a null check, so the ring has to be built here
    // first.
    addRing();
    stage().need<Button>("die.btn").onClick([this] { afterMove([this] { roll(); }); });
    for (int side = 1; side <= SummerRing::kSides; ++side)
        stage().need<Button>(format("choice.side_%d", side)).onClick([this, side] { roll(side); });
    stage().need<Button>("album.btn").onClick([this] { openAfterMove("COLLECTION_DIALOG"); });
    FeatureBetRow::addSwitch(stage().need("boost.switch_node"), game_);
}

void SummerMainDialog::addRing()
{
    ring_ = &stage().need("ring").add(std::make_shared<BoardRoad>(kRingView, kRingView, placesInRing()));
    auto addPicture = [this](Node& parent, std::string_view name, float side) -> Node& {
        return BoardKit::fitInto(
            parent.add(std::make_shared<Sprite>(game_.getPicturePath(std::string(name)))), side);
    };
    for (int cell = 0; cell < SummerRing::kLap; ++cell) {
        Node& place = ring_->place(cell);
        // The start has its own tile and the others alternate: cell 1 gets tile_2, cell 2 gets
        // tile_1.
        addPicture(place, cell == 0 ? "tile_start.png" : format("tile_%d.png", cell % 2 + 1), 114);
        if (cell == 0) addPicture(place, "palm.png", 110).setPosition(0, 10);
        if (const auto* find = SummerActConfig::findOf(SummerRing::kCells[cell]))
            addPicture(place, find->picture, 78).setPosition(0, 3);
    }
    addPicture(ring_->piece(), "hero.png", 104).setPosition(0, 22);
}

void SummerMainDialog::showParty() const
{
    Node& party = stage().need("party");
    party.need<Label>("games").setText(game_.getFeatureGames().toText());
    // The field names serve twice, as keys of the state and as names of the labels in the layout.
    for (const char* field : {"board", "wild"})
        party.need<Label>(field).setText(game_.state()[field].toText("0"));
}

void SummerMainDialog::showState()
{
    showParty();
    ring_->standAt(game_.state()["pos"].countUpTo(SummerRing::kLap - 1));
    SummerRing::Collection photos = game_.getCollectionCnt();
    stage()
        .need<Label>("album.count")
        .setText(format("%d/%d", photos.cards, static_cast<int>(std::size(SummerRing::kCatalog))));
    bool isBoxDue = std::ranges::any_of(SummerRing::kBoxes, [&](int box) { return photos.isDue(box); });
    RedPointTools::updateCommonRedCount(stage().need("album.mark"),
                                        isBoxDue ? RedPointTools::kExclamation : 0, 0.8f);
    stage().need("choice").setVisible(game_.hasChoiceCard());
    // The caption follows the same test as roll(), which opens the due dialog instead of rolling.
    stage().need<Label>("die.caption").setText(dueDialog() ? "PLAY" : "ROLL");
}

const char* SummerMainDialog::dueDialog() const
{
    // A feature to resume goes before the wheel. Null means that the die may be rolled.
    if (game_.checkResumeFeature()) return "RESUME_FEATURE_DIALOG";
    return game_.state()["wheel"].number() > 0 ? "WHEEL_DIALOG" : nullptr;
}

void SummerMainDialog::onIdle()
{
    const char* due = dueDialog();
    if (!due) {
        // With nothing due the flag is cleared, so that the next due dialog opens by itself again.
        hasOffered_ = false;
        return showGuide();
    }
    // Sets the flag and reads its old value in one go. A dialog that the player has closed without
    // a result thus does not reopen each time the board is idle.
    if (std::exchange(hasOffered_, true)) return;
    openOver(due, {}, [this](const Value& won) {
        if (won) hasOffered_ = false; // the wheel has been spun
        finishMove(PrizeParcel::unwrap(won), stage().need("die"));
    });
}

void SummerMainDialog::showGuide()
{
    if (guide(1, stage().need("die"), "Roll the die, and I will walk around the beach!")) return;
    // On the start cell the later hints wait, even if the first has been seen. The third also
    // waits for a photo, and the fourth can come only after that.
    if (game_.state()["pos"].integer() == 0) return;
    if (guide(2, stage().need("party"), "All that I find makes your free games better.")) return;
    if (game_.getCollectionCnt().cards == 0) return;
    if (guide(3, stage().need("album"), "A photo! They open the boxes of your album.")) return;
    guide(4, stage().need("boost"), "More dice? With this on, spins earn twice as many.");
}

// --- The die ---

void SummerMainDialog::roll(int step)
{
    if (isBusy()) return;
    // Clearing the flag lets onIdle() open a dialog that was already offered and closed. The
    // chosen step is dropped, and no roll is sent.
    if (dueDialog()) {
        hasOffered_ = false;
        return onIdle();
    }
    if (!beginMove()) return;
    BoardKit::pulse(stage().need("die.btn"));
    game_.requestRollOneDice(awaitMove([this](const Prize& prize) { playRoll(prize); }), step);
}

void SummerMainDialog::showSide(int64_t side) const
{
    stage().need<Sprite>("die.side").setPicture(game_.getPicturePath("die_" + std::to_string(side) + ".png"));
}

/// The die turns over until it shows its side.
void SummerMainDialog::playRoll(const Prize& prize)
{
    constexpr int kTurns = 9;
    int side = prize.reply()["result"].place(SummerRing::kSides).value_or(1);
    Node& die = stage().need("die.side");
    std::vector<Action> steps;
    for (int turn = kTurns; turn >= 0; --turn) {
        steps.push_back(rotateTo(turn == 0 ? 0.12 : 0.06, turn == 0 ? 0 : turn % 2 == 0 ? 14 : -14));
        // The term (turn > 0) moves the earlier turns off the final side. If kSides is 6, a roll
        // of 3 shows 4, 2, 6 three times over and then 3: neighbours differ, and the result does
        // not appear before the last turn.
        steps.push_back(call([this, shown = (side + turn * 2 + (turn > 0) - 1) % SummerRing::kSides + 1] {
            showSide(shown);
            BoardKit::playSound("pick");
        }));
    }
    steps.push_back(call([&die] { BoardKit::pulse(die); }));
    steps.push_back(delay(0.35));
    // Captures a copy of the prize, because the parameter is only a reference and this action runs
    // after playRoll() has returned.
    steps.push_back(call([this, prize] { playStep(prize, 1); }));
    die.run(sequenceOf(std::move(steps)));
}

void SummerMainDialog::playStep(const Prize& prize, int number)
{
    Value step = prize.reply()["steps"][number];
    // Steps count from 1, and the first missing one ends the move; a reply without steps ends it
    // at once.
    if (!step) return finishMove(prize, stage().need("die"));
    // The cell may lie beyond the lap by up to kSides, since a roll can pass the start. A step
    // without a usable cell is skipped, along with its finds.
    auto cell = step["pos"].whole(0, SummerRing::kLap + SummerRing::kSides);
    if (!cell) return playStep(prize, number + 1);
    auto goOn = [this, prize, step, number](const Value&) {
        playFind(step);
        run(sequence(delay(0.5), call([this, prize, number] { playStep(prize, number + 1); })));
    };
    auto arrived = [this, step, goOn] {
        // With a card, its dialog comes first and the find is played once that has closed;
        // otherwise the find follows directly.
        step.has("card_res") ? openOver("SHOW_CHANCE_CARD_DIALOG", {{"card", step["card_res"]}}, goOn)
                             : goOn({});
    };
    // Only the first step is walked, and its cell is not wrapped, so the difference is the
    // distance: from 24 to 28 makes 4 cells, even past the start. The later ones are leaps and
    // need the cell wrapped into the lap.
    if (number == 1)
        ring_->walk(*cell - ring_->position(), arrived);
    else
        ring_->leapTo(*cell % SummerRing::kLap, 90, arrived); // by a whirlpool
}

void SummerMainDialog::playFind(const Value& step)
{
    Node& piece = ring_->piece();
    for (const auto& [kind, amount] : step["found"].fields()) {
        const auto* find = SummerActConfig::findOf(kind.text());
        if (!find) continue;
        BoardKit::playSound("win");
        if (kind == "win") {
            BoardKit::showGain(stage(), stage().fromWorld(piece.toWorld({0, 100})), amount.number());
            continue;
        }
        bool isPhoto = kind == "catalog";
        // Finds that add to no sum of the party, such as the wheel, have an empty field and so no
        // target to fly to. Photos have an empty field too, but fly to the album button.
        if (!isPhoto && find->field.empty()) continue;
        // The field doubles as the name of the label: delta_board sends surfboard.png to the
        // party's "board".
        Node& sum = isPhoto ? stage().need("album.btn") : stage().need("party").need(find->field);
        std::string picture = isPhoto ? "photo_" + amount.text() + ".png" : std::string(find->picture);
        BoardKit::fly(stage().need("flying"), game_.getPicturePath(picture), piece, sum,
                      [&sum] { BoardKit::pulse(sum); });
    }
}
