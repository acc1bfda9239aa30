/*
 * Runs the board of reels, from the tap on the spin button to the last find. spin starts the reels
 * and sends the request, stopReels halts them on the reply's keys, and the last one to be stopped
 * starts playFind, which goes through the finds one by one and then finishes the move. Pots are
 * redrawn as coins land, from totals carried by the finds, and shownPots_ remembers what is on
 * screen. showState sets everything from the stored state.
 */
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverActConfig.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverActController.h"
#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/RedPointTools.h"

using namespace LuckyCloverActConfig;

LuckyCloverMainDialog::LuckyCloverMainDialog(LuckyCloverActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    addReels();
    stage().need<Button>("spin.btn").onClick([this] { afterMove([this] { spin(); }); });
    stage().need<Button>("album.btn").onClick([this] { openAfterMove("COLLECTION_DIALOG"); });
    FeatureBetRow::addSwitch(stage().need("boost"), game_);
}

void LuckyCloverMainDialog::addReels()
{
    auto& grid = BoardGrid::fill(stage().need("reels"), SpinBoardConfig.rows, SpinBoardConfig.columns,
                                 SpinBoardConfig.cellSize);
    // Cells run row by row: cell 7 lies in row 2, column 3. reels_ keeps this order from 0, while
    // the server's cells count from 1.
    for (int cell = 0; cell < CloverBoard::kCells; ++cell) {
        std::vector<int> strip = bonusReel();
        // The strip has 29 keys, so cell 9 starts 27 keys in, and cell 10 wraps round to 1.
        std::ranges::rotate(strip, strip.begin() + cell * 3 % std::ssize(strip)); // each begins elsewhere
        auto& holder = grid.cell({cell / SpinBoardConfig.columns + 1, cell % SpinBoardConfig.columns + 1});
        holder.add(std::make_shared<Sprite>(game_.getPicturePath("cell.png")));
        auto& reel = holder.add(std::make_shared<BaseReel>(
            SpinBoardConfig.cellSize, strip, [this](Node& place, int key) { drawCell(place, key); }));
        reel.motion = SpinConfig.motion;
        reels_.push_back(&reel);
    }
}

// An empty key has no look, and the cell then stays bare.
void LuckyCloverMainDialog::drawCell(Node& cell, int key) const
{
    if (const Look* look = lookOf(key))
        BoardKit::fitInto(
            cell.add(std::make_shared<Sprite>(game_.getPicturePath(std::string(look->picture)))), 92);
}

// --- The state ---

Node& LuckyCloverMainDialog::pot(int number) const
{
    return stage().need(format("pot_%d", number));
}

// Also remembers the totals, as a copy, since takeFind compares them with a find's to see which
// pots have grown.
void LuckyCloverMainDialog::showPots(const Value& coins)
{
    shownPots_ = coins.deepCopy();
    for (int number = 1; number <= CloverBoard::kPots; ++number) {
        double held = coins[number].number();
        pot(number).need<SpriteBar>("bar").setPercentage(100.0 * held / CloverBoard::kPotSize);
        pot(number).need<Label>("count").setText(format("%.0f/%d", held, CloverBoard::kPotSize));
        pot(number).need("light").setVisible(held >= CloverBoard::kPotJoins);
    }
}

void LuckyCloverMainDialog::showAlbum()
{
    auto [cards, newBoxes] = game_.getCollectionCnt();
    stage().need<Label>("album.count").setText(format("%d/%d", cards, CloverBoard::kAlbumCards));
    RedPointTools::updateCommonRedCount(stage().need("album.red"), newBoxes);
}

void LuckyCloverMainDialog::showState()
{
    // stopReels clears the flag when a reply comes, so only reels without one are set to the empty
    // key here.
    if (std::exchange(isRolling_, false)) // the spin was refused or lost
        for (BaseReel* reel : reels_) reel->showKey(0);
    showPots(game_.state()["pots"]);
    showAlbum();
    stage().need<Label>("spin.caption").setText(game_.checkResumeFeature() ? "PLAY" : "SPIN");
    Node& booster = stage().need("booster");
    booster.setVisible(game_.hasBooster());
    if (game_.hasBooster())
        CountDownLabel::start(
            booster.need<Label>("time"), [this] { return game_.getBoosterLeft(); },
            [&booster] { booster.setVisible(false); });
}

void LuckyCloverMainDialog::onIdle()
{
    if (game_.checkResumeFeature()) {
        // The waiting free games are offered once, and not again each time the board comes to
        // rest. The flag is reset when none wait any more, or when the player taps the button.
        if (std::exchange(hasOffered_, true)) return;
        return openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
    }
    hasOffered_ = false;
    // Each step that is shown ends the method, so that two guides never start together.
    if (guide(1, stage().need("spin"), "A clover spins all twenty reels!")) return;
    if (game_.state()["pots"].placeOf(0) == 0 &&
        guide(2, pot(1), "Fill a pot to win the level, and free games!"))
        return;
    if (game_.getCollectionCnt().cards > 0)
        guide(3, stage().need("album"), "A card for your album! Cards open its boxes.");
}

// --- A spin ---

void LuckyCloverMainDialog::spin()
{
    if (isBusy()) return;
    // While free games wait, the button reads "PLAY" and brings back their dialog instead of
    // sending a spin.
    if (game_.checkResumeFeature()) {
        hasOffered_ = false;
        return onIdle();
    }
    if (!beginMove()) return;
    BoardKit::pulse(stage().need("spin.btn"));
    isRolling_ = true;
    for (BaseReel* reel : reels_) reel->startSpin();
    game_.requestSpin(awaitMove([this](const Prize& prize) { stopReels(prize); }));
}

void LuckyCloverMainDialog::stopReels(const Prize& prize)
{
    isRolling_ = false;
    // Counts from 1, as the reply's result does. It moves on in the line of isLast, so whatever
    // needs the current cell must be worked out before that.
    for (int cell = 1; BaseReel * reel : reels_) {
        auto key = static_cast<int>(prize.reply()["result"][cell].integer());
        double column = (cell - 1) % SpinBoardConfig.columns;
        bool isLowest = cell > CloverBoard::kCells - SpinBoardConfig.columns; // of its column
        bool isLast = cell++ == CloverBoard::kCells;
        // Columns stop from left to right, 0.2 seconds apart: the first is told to stop after 0.5
        // seconds, the fifth after 1.3. The prize is captured by value because the callback runs
        // long after this method has returned.
        reel->doStopSpin(key, SpinConfig.rotateTime / 2 + column * SpinConfig.stopDelay,
                         [this, isLowest, isLast, prize] {
                             // One sound for a column instead of one for each of its reels; with
                             // twenty cells, these are 16 to 20.
                             if (isLowest) BoardKit::playSound("pick");
                             if (isLast) playFind(prize, 1);
                         });
    }
}

// Plays the find with this number and calls itself for the next; running past the end of the list
// finishes the move. A find without a valid cell is skipped, as there is no reel to show it on.
void LuckyCloverMainDialog::playFind(const Prize& prize, int number)
{
    constexpr double kBetween = 0.4;
    Value find = prize.reply()["finds"][number];
    if (!find) return finishMove(prize, stage().need("reels"));
    auto cell = find["cell"].place(reels_.size());
    if (!cell) return playFind(prize, number + 1);
    // For finds with a dialog this is handed to openOver, so their gains appear after the dialog
    // and not beneath it.
    auto next = [this, prize, number, find, cell](const Value& = {}) {
        takeFind(find, *cell);
        run(sequence(delay(kBetween), call([this, prize, number] { playFind(prize, number + 1); })));
    };
    BaseReel* reel = reels_[static_cast<size_t>(*cell - 1)];
    BoardKit::pulse(*reel);
    if (find.has("wheel_res"))
        return openOver("WHEEL_DIALOG", {{"prize", PrizeParcel::wrap(prize)}, {"slot", find["wheel_res"]}},
                        next);
    if (find.has("card_res")) return openOver("SHOW_CHANCE_CARD_DIALOG", {{"place", find["card_res"]}}, next);
    if (find.has("box")) return openOver("COLLECTION_REWARD_DIALOG", {{"box", find["box"]}}, next);
    next();
}

// A find may bring several things at once, so each is tested on its own.
void LuckyCloverMainDialog::takeFind(const Value& find, int cell)
{
    if (find.has("win")) {
        BoardKit::playSound("win");
        BoardKit::showGain(stage(), stage().fromWorld(reels_[static_cast<size_t>(cell - 1)]->worldCenter()),
                           find["win"].number());
    }
    if (Value filled = find["pots"])
        for (int number = 1; number <= CloverBoard::kPots; ++number)
            if (filled[number] != shownPots_[number])
                fly(cell, format("coin_%d.png", number), pot(number), [this, filled] { showPots(filled); });
    if (find.has("album_card"))
        fly(cell, format("card_%s.png", find["album_card"].toText().c_str()), stage().need("album"), [] {});
}

// Both ends are worked out in the stage's coordinates, so the "flying" node has to share them. The
// target is held by reference and must outlast the flight.
void LuckyCloverMainDialog::fly(int cell, const std::string& picture, Node& target,
                                std::function<void()> arrived)
{
    BoardKit::playSound("step");
    Node& flier = stage().need("flying").add(std::make_shared<Sprite>(game_.getPicturePath(picture)));
    BoardKit::fitInto(flier, 80).setPosition(
        stage().fromWorld(reels_[static_cast<size_t>(cell - 1)]->worldCenter()));
    flier.run(sequence(jumpTo(0.35, stage().fromWorld(target.worldCenter()), 90, 1), call([&target, arrived] {
                           BoardKit::pulse(target);
                           arrived();
                       }),
                       removeSelf()));
}
