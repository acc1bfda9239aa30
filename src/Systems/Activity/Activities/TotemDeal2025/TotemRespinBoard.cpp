/*
 * Shows a grid of one-cell reels and plays it step by step. showStep() sets a finished step at
 * once. playStep() spins the free cells; a timer or a tap then leads to stopReels(), each reel
 * reports to onReelStop(), and the last one starts act(), which plays the totem and finally calls
 * done. step_, spinning_ and done_ carry the state between these callbacks, so a new step may
 * begin only after done.
 */
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemRespinBoard.h"

#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActConfig.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemPictures.h"
#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

#include <algorithm>
#include <utility>

using namespace TotemDealActConfig;
using namespace TotemDealBoard;

namespace {

// The pitch is the distance between the middles of neighbouring cells; the gap between reels
// serves for both directions.
constexpr float kPitchX = SpinBoardConfig.cellWidth + SpinBoardConfig.betweenReelWidth;
constexpr float kPitchY = SpinBoardConfig.cellHeight + SpinBoardConfig.betweenReelWidth;
constexpr float kFrameWidth = 5 * kPitchX + 50, kFrameRim = 22;
// Marks the wait before the reels stop, so that a tap can find and cancel it.
constexpr int kWaitTag = 7401;

// The origin is the bottom middle of the board. Rows count from the top but y grows upwards, so
// the row is flipped: the bottom row, kRows - 1, lies half a pitch above 0. With five columns,
// column 0 lies two pitches to the left.
Vec2 middleOf(TotemFeature::Place place)
{
    return {kPitchX * static_cast<float>(place.column - kColumns / 2),
            kPitchY * (static_cast<float>(kRows - 1 - place.row) + 0.5f)};
}

float heightWith(int rows)
{
    // Entry 0 is the height with kFirstRows open, and each further row takes the next entry. The
    // clamp keeps the index within 0 to 4.
    return BoardConfig.boardSizeList[static_cast<size_t>(std::clamp(rows - kFirstRows, 0, 4))];
}

} // namespace

// The feature is kept as a copy, but the controller by reference, so that one must outlive the
// board. The frame gets its size and the shrine its place only in showRows(), so call showStep()
// before the first playStep().
TotemRespinBoard::TotemRespinBoard(const TotemDealActController& deal, const TotemFeature& feature)
    : deal_(deal), feature_(feature), frame_(add(std::make_shared<NineSlice>(deal.getPicturePath("board")))),
      cells_(add(std::make_shared<Node>())), lights_(add(std::make_shared<Node>(), 5))
{
    setName("board");
    frame_.setAnchor(0.5f, 0);
    frame_.setPosition(0, -kFrameRim);
    addReels();
    addShrine();
    auto& hurry = add(std::make_shared<Button>());
    hurry.setName("hurry_btn");
    hurry.setSize({kFrameWidth, heightWith(kFirstRows)});
    hurry.setAnchor(0.5f, 0);
    hurry.onClick([this] {
        // The wait runs only until the reels are told to stop. A second or late tap finds none and
        // is ignored, and cancelling it first keeps the timer from stopping the reels again.
        if (!isActing(kWaitTag)) return;
        stop(kWaitTag);
        stopReels(SpinConfig.quickStopDelay);
    });
}

void TotemRespinBoard::addReels()
{
    for (int column = 0; column < kColumns; ++column)
        for (int row = 0; row < kRows; ++row) {
            Node& place = cells_.add(std::make_shared<Node>());
            place.setName(format("cell_%d_%d", column + 1, row + 1));
            place.setPosition(middleOf({column, row}));
            place.add(std::make_shared<Sprite>(deal_.getPicturePath("cell")));
            std::vector<int> strip(kBonusReel.begin(), kBonusReel.end());
            // reel() computes its index as column * kRows + row, so the reels must be added column
            // by column, from the top row down.
            reels_.push_back(&place.add(
                std::make_shared<BaseReel>(Size{SpinBoardConfig.cellWidth, SpinBoardConfig.cellHeight}, strip,
                                           [this](Node& cell, int key) { drawCell(cell, key); })));
        }
}

void TotemRespinBoard::addShrine()
{
    for (int column = 0; column < kColumns; ++column) {
        Node& place = add(std::make_shared<Node>(), 2);
        place.setName(format("shrine_%d", column + 1));
        // 0 must not reach addTotem(), which would draw a panther for it.
        int type = feature_.totemOf(column);
        if (type != 0)
            BoardKit::fitInto(TotemPictures::addTotem(place, type), 138);
        else
            place.add(std::make_shared<Sprite>(deal_.getPicturePath("pedestal")));
        shrine_[static_cast<size_t>(column)] = &place;
    }
}

void TotemRespinBoard::drawCell(Node& cell, int key) const
{
    // A key is 0 for an empty cell, a totem's type below kLeastCoin, and otherwise a coin's
    // points. A key of 250 gets the large coin, labelled with the coins that 2.5 times c_bet is
    // worth.
    if (key == 0) return;
    if (key < kLeastCoin) return void(BoardKit::fitInto(TotemPictures::addTotem(cell, key), 106));
    cell.add(std::make_shared<Sprite>(deal_.getPicturePath(key < 100 ? "coin_small" : "coin_large")));
    BoardKit::addText(cell, FONTS::format(feature_.coinsOfPoints(key), false, false, 3), 38,
                      key < 100 ? 104 : 122)
        .setColor(Color::hex(key < 100 ? 0xFFFFFF : 0xFFE98A));
}

/// The board grows upwards, and lifts the shrine.
void TotemRespinBoard::showRows(int rows, double seconds)
{
    float height = heightWith(rows);
    frame_.setSize({kFrameWidth, height + 2 * kFrameRim});
    need("hurry_btn").setSize({kFrameWidth, height});
    for (int column = 0; column < kColumns; ++column) {
        // With kFirstRows open the two heights cancel out, which leaves the configured distance
        // between shrine and board, less 46. Each opened row then lifts the shrine by the height
        // gained.
        Vec2 top{middleOf({column, 0}).x, height + BoardConfig.shrineInitPositionY -
                                              BoardConfig.boardInitPositionY - heightWith(kFirstRows) - 46};
        shrineOf(column).run(eased(ease::backOut, moveTo(seconds, top)));
        for (int row = 0; row < kRows; ++row) {
            Node& cell = *reel({column, row}).parent();
            bool isOpen = row >= kRows - rows;
            // Only cells that were hidden until now pop up, so this must look at the visibility
            // before it is set below. Column 4 starts 0.24 seconds after column 0.
            if (isOpen && !cell.isVisible() && seconds > 0) {
                cell.setScale(0);
                cell.run(sequence(delay(0.06 * column), eased(ease::backOut, scaleTo(seconds, 1))));
            }
            cell.setVisible(isOpen);
        }
    }
    // At full height the whole board is also moved and scaled, and its cells and shrine follow as
    // its children.
    bool isHighest = rows == kRows;
    float offset = isHighest ? BoardConfig.maxLevelPositionYOffset : 0;
    run(together(moveTo(seconds, {0, BoardConfig.boardInitPositionY + offset}),
                 scaleTo(seconds, isHighest ? BoardConfig.maxLevelScale : 1)));
}

// Closed rows get their keys too, but showRows() has hidden them.
void TotemRespinBoard::showStep(int step)
{
    step_ = step;
    showRows(feature_.rowsAfter(step), 0);
    for (int column = 0; column < kColumns; ++column)
        for (int row = 0; row < kRows; ++row)
            reel({column, row}).showKey(feature_.settledCell(step, {column, row}));
}

// --- A step ---

void TotemRespinBoard::playStep(int step, std::function<void()> done)
{
    step_ = step;
    done_ = std::move(done);
    spinning_.clear();
    // Cells that hold something after the step before stay locked, and rows that this step's
    // elephant will open do not spin yet. In step 0 all cells of the first rows are free. At least
    // one must be, since act() and done follow from a reel's stop.
    for (int column = 0; column < kColumns; ++column)
        for (int row = kRows - feature_.rowsAfter(step - 1); row < kRows; ++row)
            if (feature_.settledCell(step - 1, {column, row}) == 0) spinning_.push_back({column, row});
    for (Place place : spinning_) reel(place).startSpin();
    TotemPictures::playSound("reels");
    run(sequence(delay(SpinConfig.rotateTime), call([this] { stopReels(SpinConfig.stopDelay); })), kWaitTag);
}

/// Column by column. The one where a totem lands spins on for a while.
void TotemRespinBoard::stopReels(double stopDelay)
{
    auto landing = feature_.landingIn(step_);
    if (landing) announceTotem(landing->place.column);
    for (Place place : spinning_) {
        // Column 2 stops after 2 delays. The totem's column waits for kColumns delays plus the
        // extra time, so it is last wherever it stands. The reels stop on cell(), the board before
        // the totem acts.
        bool isLast = landing && place.column == landing->place.column;
        double wait = isLast ? kColumns * stopDelay + SpinConfig.extraReelTime : place.column * stopDelay;
        reel(place).doStopSpin(feature_.cell(step_, place), wait, [this, place] { onReelStop(place); });
    }
}

void TotemRespinBoard::announceTotem(int column)
{
    int type = feature_.totemOf(column);
    Node& light = lights_.add(std::make_shared<Sprite>(deal_.getPicturePath("predict")));
    light.setName("predict");
    light.setColor(TotemPictures::lightOf(type));
    static_cast<Sprite&>(light).setBlend(Canvas::Blend::Add);
    light.setAnchor(0.5f, 0);
    light.setPosition(middleOf({column, 0}).x, 0);
    // Stretches the picture to the rows that are open before this step's totem acts.
    light.setScale(1, heightWith(feature_.rowsAfter(step_ - 1)) / light.height());
    light.setOpacity(0);
    light.run(forever(sequence(fadeTo(0.25, 230), fadeTo(0.25, 90))));
    // One swing takes 0.48 seconds, so the four last nearly 2.
    shrineOf(column).run(repeat(4, sequence(rotateTo(0.12, -5), rotateTo(0.24, 5), rotateTo(0.12, 0))));
    TotemPictures::playSound("predict");
}

void TotemRespinBoard::onReelStop(Place place)
{
    if (feature_.cell(step_, place) != 0) {
        BoardKit::pulse(reel(place));
        TotemPictures::playSound("land");
    }
    // This erases from the list that stopReels() walks through, so a reel must report after
    // doStopSpin() has returned, not from within it. The list runs empty once per step, so act()
    // runs once.
    std::erase_if(spinning_,
                  [place](Place other) { return other.column == place.column && other.row == place.row; });
    if (spinning_.empty()) act();
}

void TotemRespinBoard::act()
{
    // Takes away the column's light before the trails are added to the same node.
    lights_.removeAllChildren();
    double wait = 0.35;
    if (auto landing = feature_.landingIn(step_)) {
        playTotem(*landing);
        // Leaves time for playTotem(): the rows have grown after 1.1 seconds, and the totem's own
        // cell settles after 1.8.
        wait = landing->type == Elephant ? 2 : 2.3;
    }
    // done_ is emptied before the call because the callback may start the next step, which assigns
    // done_ while the old function still runs.
    run(sequence(delay(wait), call([this] { std::exchange(done_, {})(); })));
}

void TotemRespinBoard::playTotem(const TotemFeature::Landing& landing)
{
    // The landing belongs to act() and is gone when the delayed calls run, so they capture this
    // copy of its place.
    Place place = landing.place;
    Node& head = shrineOf(place.column);
    TotemPictures::playSound("roar");
    head.run(sequence(eased(ease::backOut, scaleTo(0.25, 1.35f)), delay(0.5), scaleTo(0.25, 1)));
    TotemPictures::addBurst(head, landing.type);
    TotemPictures::addBurst(*reel(place).parent(), landing.type);
    BoardKit::pulse(reel(place));

    if (landing.type == Elephant)
        run(sequence(delay(0.6), call([this] {
                         TotemPictures::playSound("grow");
                         showRows(feature_.rowsAfter(step_), 0.5);
                     })));
    // This is only the text that floats up; the new value of a cell comes from settledCell().
    std::string gain = landing.type == Caiman
                           ? "X2"
                           : "+" + FONTS::format(feature_.coinsOfPoints(landing.extra), false, false, 3);
    double wait = 0.5;
    // The first light leaves after 0.65 seconds and arrives at 1.15, and each further one follows
    // 0.15 later, so the fifth arrives at 1.75.
    for (Place target : landing.targets) flyLight(landing.type, place, target, gain, wait += 0.15);
    run(sequence(delay(1.8), call([this, place] { settle(place); })));
}

void TotemRespinBoard::flyLight(int totem, Place from, Place to, const std::string& gain, double wait)
{
    auto& trail = lights_.add(std::make_shared<Particles>(TotemPictures::particles("trail")));
    trail.setColor(TotemPictures::lightOf(totem));
    trail.removeWhenFinished = true;
    trail.setPosition(middleOf(from));
    // Both control points lie 160 above the ends, so the light flies in an arc even within one
    // row.
    Vec2 a = middleOf(from), b = middleOf(to), up{0, 160};
    trail.run(sequence(delay(wait), eased(ease::sineInOut, bezierTo(0.5, a + up, b + up, b)),
                       call([this, &trail, to, gain] {
                           trail.stopEmitting();
                           settle(to);
                           Label& text = BoardKit::addText(lights_, gain, 46, 150);
                           text.setColor(Color::hex(0xFFF2A0));
                           text.setPosition(middleOf(to));
                           text.run(sequence(moveBy(0.6, {0, 50}), fadeOut(0.2), removeSelf()));
                       })));
}

void TotemRespinBoard::settle(Place place)
{
    // Replaces the key on which the reel stopped with the one after the totem's act, and redraws
    // the cell's coins with it.
    reel(place).showKey(feature_.settledCell(step_, place));
    BoardKit::pulse(reel(place));
    TotemPictures::playSound("coin");
}
