/*
 * Shows a single column of cells behind a window of one cell and lets ReelCore compute their
 * movement. The strip supplies the keys that pass by, and the caller's DrawCell turns a key into a
 * picture. A spin goes from startSpin() to doStopSpin(), and the stored callback runs once the
 * reel rests. showKey() breaks off this path at any point.
 */
#include "src/Systems/Activity/Boards/BaseReel.h"

#include "engine/draw/ClipNode.h"

#include <cmath>
#include <utility>

BaseReel::BaseReel(Size cellSize, const std::vector<int>& strip, DrawCell drawCell)
    : ReelCore(1, 1, cellSize.height), drawCell_(std::move(drawCell))
{
    auto& window = add(std::make_shared<ClipNode>());
    window.setSize(cellSize);
    window.clipToBox();
    // The strip must be set before the loop, which draws its first keys through getNextSprite().
    resetFakeReel(strip);
    for (int cell = 0; cell < ring().number(); ++cell) {
        cells_.push_back(&window.add(std::make_shared<Node>()));
        cells_.back()->setPosition(cellSize.width / 2, 0);
        showSymbol(cell, getNextSprite());
    }
    // at() throws on an empty strip.
    showKey(strip.at(0));
}

void BaseReel::showKey(int key)
{
    // Emptied first, so that a callback already queued by onRest() finds nothing to call.
    onStop_ = {};
    setUpdating(false);
    resetCol();
    // The ring cell in the window is looked up after the reset, since the reset may change which
    // one that is.
    showSymbol(ring().cellOfRow(1, false), key);
}

void BaseReel::startSpin()
{
    setUpdating(true);
    // The speed is made negative whatever its sign in `motion`, so the reel rolls downwards.
    spin({.maxSpeed = -std::abs(motion.maxSpeed), .speedUpTime = motion.speedUpTime});
}

void BaseReel::doStopSpin(int key, double delay, std::function<void()> onStop)
{
    constexpr int kLandsInGivenTime = 5;
    onStop_ = std::move(onStop);
    // So many cells pass while it slows down evenly.
    double cells = std::abs(motion.maxSpeed) * motion.speedDownTime / 2 / ring().cellHeight();
    // With a speed of 1100, a slowdown of 1 second and cells 110 high, 1100 * 1 / 2 / 110 gives 5
    // cells. The minimum of 1 covers a very short slowdown.
    setExtraSymbolCount(std::max(1, static_cast<int>(cells)));
    ReelCore::stop({.stopDelay = delay,
                    .stopType = kLandsInGivenTime,
                    .downBounce = motion.downBounce,
                    .downBounceTime = motion.downBounceTime,
                    .speedDownTime = motion.speedDownTime},
                   {{key}, {}, {}});
}

Node& BaseReel::shownCell() const
{
    return *cells_[static_cast<size_t>(ring().cellOfRow(1, false))];
}

void BaseReel::showSymbol(int cell, int key)
{
    Node& holder = *cells_[static_cast<size_t>(cell)];
    // DrawCell expects an empty cell, and ring cells are used again for new keys.
    holder.removeAllChildren();
    drawCell_(holder, key);
}

void BaseReel::cellsMoved(double)
{
    for (int index = 0; Node * cell : cells_)
        cell->setPosition(cell->x(), static_cast<float>(ring().height(index++)));
}

/// The callback may start or reset the reel, so it runs after the reel's own frame.
void BaseReel::onRest()
{
    // onStop_ is emptied before the call, so the callback can start a new spin and store its own
    // onStop without losing it.
    run(call([this] {
        if (auto stopped = std::exchange(onStop_, {})) stopped();
    }));
}
