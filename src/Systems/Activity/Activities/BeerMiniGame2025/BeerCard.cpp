/*
 * Draws the bingo card with its reels and animates what a spin does to them. show() rebuilds
 * everything from getActData(), where a waiting draw is already marked, and remembers the open
 * places in shownOpen_. The animations instead compare the raw state() with that remembered list,
 * so show() has to run before a spin is played. For a spin, startReels sets the reels rolling and
 * stopReels lands them column by column once the draw is in the state; playWild and playLines then
 * show a chosen wild and completed lines.
 */
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerCard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/BeerMiniGame2025/BingoCard.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActConfig.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActController.h"
#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

namespace {

constexpr float kBeerReelsY = -345;

void addBingoNumber(Node& parent, const std::string& number, float size, int column)
{
    Label& label = BoardKit::addText(parent, number, size, 96);
    label.setOutline({}, 0);
    label.setColor(BeerActConfig::ColorUnitConfig.color[column - 1]);
}

} // namespace

BeerCard::BeerCard(const BeerActController& game, const std::function<void(int)>& tapped) : game_(game)
{
    using namespace BeerActConfig;
    setName("card");
    for (int place = 1; place <= BingoCard::kPlaces; ++place) {
        Node& added = add(std::make_shared<Node>());
        added.setName(format("place_%d", place));
        added.setPosition(BoardUnitConfig.unitPosX[BingoCard::columnOf(place) - 1],
                          BoardUnitConfig.unitPosY[BingoCard::rowOf(place) - 1]);
        // "face" holds what showCell clears and redraws; the button is its sibling, so it survives
        // each redraw and keeps its handler.
        added.add(std::make_shared<Node>()).setName("face");
        auto& button = added.add(std::make_shared<Button>());
        button.setName("btn");
        button.setSize(BoardUnitConfig.unitSize);
        button.onClick(std::bind_front(tapped, place));
    }
    for (int column = 1; column <= BingoCard::kSide; ++column) {
        std::vector<int> strip{BingoCard::kColumnWild};
        // Steps of 7 mix the order so that neighbours on the reel aren't consecutive. With 15
        // numbers per column, column 2 would start 30, 23, 16, 24. No number repeats as long as 7
        // and the count share no divisor.
        for (int i = 0; i < BingoCard::kNumbersPerColumn; ++i)
            strip.push_back(column * BingoCard::kNumbersPerColumn - i * 7 % BingoCard::kNumbersPerColumn);
        auto& reel = add(std::make_shared<BaseReel>(
            SpinBoardConfig.cellSize, strip,
            [this, column](Node& holder, int key) { drawBall(holder, column, key); }));
        reel.setPosition(BoardUnitConfig.unitPosX[column - 1], kBeerReelsY);
        // The card's node tree owns the reels and this list only points to them, so a reel must
        // not be removed while the card is in use. Column n is at index n - 1.
        reels_.push_back(&reel);
    }
}

// --- The state ---

/// A reel without a draw shows a ball with a question mark.
void BeerCard::drawBall(Node& holder, int column, int key) const
{
    std::string picture = key == BingoCard::kColumnWild ? "wild.png"
                          : key == BingoCard::kCardWild ? "wild_gold.png"
                                                        : format("ball_%d.png", column);
    BoardKit::fitInto(holder.add(std::make_shared<Sprite>(game_.getPicturePath(picture))), 104);
    if (!BingoCard::isWild(key)) addBingoNumber(holder, key > 0 ? std::to_string(key) : "?", 42, column);
}

void BeerCard::show()
{
    BingoCard card{game_.getActData()};
    shownOpen_ = card.openPlaces();
    // Places count from 1, hence the extra entry; index 0 stays unused.
    std::array<bool, BingoCard::kPlaces + 1> isInLine{}, isLastOfLine{};
    for (int line = 1; line <= BingoCard::kLines; ++line)
        for (int open = card.openIn(line); int place : BingoCard::placesOf(line)) {
            // A place lies in more than one line, so the flags add up and one complete line is
            // enough for gold. In a line with four marked places and one open, only the open one
            // is flagged as the last.
            isInLine[place] |= open == 0;
            isLastOfLine[place] |= open == 1 && card.isOpen(place);
        }
    for (int place = 1; place <= BingoCard::kPlaces; ++place) {
        // The cell is drawn before its spines are added, because showCell empties the face they
        // are attached to.
        showCell(place, card.cell(place)[1], !card.isOpen(place), isInLine[place]);
        if (isLastOfLine[place]) game_.createSpine("boardNumberAnti", face(place));
        cell(place).need("btn").setVisible(card.wildFor(place) > 0);
        if (card.wildFor(place) == 0) continue;
        game_.createSpine("boardWildFrame", face(place));
        if (isLastOfLine[place]) game_.createSpine("boardWildArrow", face(place), {36, 34});
    }
    for (int column = 1; BaseReel * reel : reels_) {
        Value drawn = card.state["spin_res"][column++];
        // Where there is no draw the key is 0, which drawBall shows as a question mark.
        reel->showKey(static_cast<int>(drawn.integer()));
        if (BingoCard::isWild(drawn)) game_.createSpine("symbolWild", reel->shownCell());
    }
}

void BeerCard::showCell(int place, const Value& number, bool isMarked, bool isInLine)
{
    Node& holder = face(place);
    // This also removes spines left on the face, such as the frame of a wild, which playWild makes
    // use of.
    holder.removeAllChildren();
    const char* tile = isInLine ? "tile_gold.png" : isMarked ? "tile_marked.png" : "tile.png";
    holder.add(std::make_shared<Sprite>(game_.getPicturePath(tile))).setName("tile");
    if (isMarked)
        holder.add(std::make_shared<Sprite>(game_.getPicturePath("mug.png"))).setName("mug");
    else
        addBingoNumber(holder, number.toText(), 56, BingoCard::columnOf(place));
}

void BeerCard::playDeal()
{
    BoardKit::playSound("swap");
    for (int place = 1; place <= BingoCard::kPlaces; ++place) {
        face(place).setScale(0, 1);
        // The delay grows with row plus column, so the card opens as a diagonal wave: the top left
        // place starts after 0.08 seconds, the bottom right one after 0.4.
        face(place).run(sequence(delay(0.04 * (BingoCard::rowOf(place) + BingoCard::columnOf(place))),
                                 eased(ease::backOut, scaleTo(0.2, 1))));
    }
}

// --- A spin ---

void BeerCard::startReels(bool isAuto)
{
    for (BaseReel* reel : reels_) {
        // The whole motion is set anew for each spin, so the longer slowdown of an automatic spin
        // doesn't carry over to a manual one.
        reel->motion = BeerActConfig::SpinConfig.motion;
        if (isAuto) reel->motion.speedDownTime = BeerActConfig::SpinConfig.autoSpeedDownTime;
        reel->startSpin();
    }
}

/// The reel that can bring the full house is held back, and so are those after it.
void BeerCard::stopReels(bool isAuto, std::function<void()> done)
{
    using BeerActConfig::SpinConfig;
    constexpr double kOwnRoll = 0.3; // what a reel adds to its delay
    // A manual spin starts at 0.7 and adds 0.2 per column: 0.7, 0.9, 1.1, 1.3, 1.5. If the only
    // open place is in column 3, the delays become 0.7, 0.9, 3.1, 3.3, 3.5. An automatic spin
    // starts at 0.2.
    double wait = isAuto ? SpinConfig.spinMinCD : SpinConfig.rotateTime - kOwnRoll;
    for (int column = 1; column <= BingoCard::kSide; ++column) {
        if (shownOpen_.size() == 1 && BingoCard::columnOf(shownOpen_[0]) == column)
            wait += SpinConfig.extraReelTime;
        reels_[column - 1]->doStopSpin(static_cast<int>(game_.state()["spin_res"][column].integer()), wait,
                                       [this, column, done] {
                                           land(column);
                                           // The delays rise with the column, so the last reel is
                                           // the one to report the end, 0.3 seconds after it
                                           // lands.
                                           if (column == BingoCard::kSide)
                                               run(sequence(delay(0.3), call(done)));
                                       });
        wait += isAuto ? SpinConfig.autoStopDelay : SpinConfig.stopDelay;
    }
}

void BeerCard::land(int column)
{
    BingoCard card{game_.state()};
    Value drawn = card.state["spin_res"][column];
    // shownOpen_ dates from before the spin, so a place that this draw hits is still listed and
    // can be found by its number.
    auto hit = std::ranges::find_if(shownOpen_, [&](int place) {
        return BingoCard::columnOf(place) == column && card.cell(place)[1] == drawn;
    });
    if (hit == shownOpen_.end() && !BingoCard::isWild(drawn)) return BoardKit::playSound("pick");
    BoardKit::pulse(*reels_[column - 1]);
    hit == shownOpen_.end() ? BoardKit::playSound("win") : stamp(*hit);
}

void BeerCard::stamp(int place)
{
    // The number can be left null because a marked cell shows the mug instead. A completed line
    // isn't gold yet; playLines does that later.
    showCell(place, {}, true, false);
    // The mug starts at 2.2 times its size and would otherwise be covered by neighbouring cells.
    cell(place).bringToFront();
    Node& mug = face(place).need("mug");
    mug.setScale(2.2f);
    mug.run(eased(ease::backOut, scaleTo(0.25, 1)));
    BoardKit::playSound("hit");
}

void BeerCard::playWild(int reel, int place)
{
    // Comes before stamp(), because the chosen place can be in this list too and a redraw
    // afterwards would wipe its mug.
    for (int open : shownOpen_)
        showCell(open, BingoCard{game_.state()}.cell(open)[1], false, false); // unframed
    BoardKit::pulse(*reels_[reel - 1]);
    stamp(place);
}

double BeerCard::playLines(const Value& lines)
{
    constexpr double kStep = 0.07, kBanner = 1.3;
    if (lines.empty()) return 0;
    double wait = 0;
    // `wait` keeps growing from one line to the next, so lines light up one after another. Two
    // lines of five places end at 0.7 seconds, the banner follows, and the method returns 2.0. A
    // place that both lines share is played twice.
    for (const Value& line : lines.list())
        for (int place : BingoCard::placesOf(line.place(BingoCard::kLines).value_or(1)))
            cell(place).run(sequence(delay(wait += kStep), call([this, place] {
                                         showCell(place, {}, true, true);
                                         BoardKit::pulse(face(place));
                                         game_.createSpine("gainLine", cell(place));
                                     })));
    bool isFull = BingoCard{game_.state()}.openPlaces().empty();
    Node& banner = add(std::make_shared<Node>(), 10);
    banner.setName("banner");
    banner.setScale(0);
    game_.createSpine(isFull ? "fullHousePopup" : "bingoPopup", banner);
    // Growing, holding and fading take 0.25 + 0.9 + 0.15 = 1.3 seconds, which is kBanner. The
    // returned time relies on that sum, so a changed step has to be balanced in the 0.4.
    banner.run(sequence(delay(wait), call([isFull] { BoardKit::playSound(isFull ? "round" : "win"); }),
                        eased(ease::backOut, scaleTo(0.25, 1)), delay(kBanner - 0.4), fadeOut(0.15),
                        removeSelf()));
    return wait + kBanner;
}
