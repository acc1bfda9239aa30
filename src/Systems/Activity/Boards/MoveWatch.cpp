/*
 * Looks at the board every 2.5 seconds while a move is under way, and runs the rescue when two
 * looks in a row find the Balance free.
 */
#include "src/Systems/Activity/Boards/MoveWatch.h"

#include "src/Systems/CommonRewards/Balance.h"

namespace {

void look(Node& board, const std::function<bool()>& isUnderWay, const std::function<void()>& rescue,
          bool wasHeld)
{
    constexpr double kLastSteps = 2.5; // seconds that a play may go on without the prize
    board.run(sequence(delay(kLastSteps), call([&board, isUnderWay, rescue, wasHeld] {
                           if (!isUnderWay()) return;
                           bool isHeld = Balance::getInstance().isHeld();
                           isHeld || wasHeld ? look(board, isUnderWay, rescue, isHeld) : rescue();
                       })));
}

} // namespace

void MoveWatch::start(Node& board, std::function<bool()> isUnderWay, std::function<void()> rescue)
{
    // Passing true keeps the first look from rescuing, so the earliest rescue comes after 5
    // seconds.
    look(board, isUnderWay, rescue, true);
}
