#pragma once

#include "engine/scene/Node.h"

class MiniGameController;

/// The list of a challenge's levels, whose prizes the player collects by hand. It covers the stage of a
/// GameBoard, and is hidden until it is opened. The block's `target_list` has what each level takes.
class ChallengePanel : public Node {
public:
    struct Challenge {
        std::string title, unit; // "BINGO CHALLENGE", "BINGOS"
        /// The last level whose target is reached.
        std::function<int()> reachedLevels;
        /// What counts towards a level's target; nothing when the server does not tell. It is then asked.
        std::function<Value(int level)> countFor;
        std::function<void(bool isAll)> collect;
        Vec2 firstRow;
        float rowPitch;
        bool paysAllAtOnce = false; // collect(false) would pay all levels too
    };

    ChallengePanel(const MiniGameController& game, Challenge challenge);

    void open();
    /// The stored state.
    void show();
    /// Levels from the current one on that wait to be collected.
    int dueLevels() const;

private:
    void showLevels() const;
    void showLevel(Node& row, int level, size_t columns) const;

    const MiniGameController& game_;
    const Challenge challenge_;
    float widening_ = 0; // a low screen leaves the stage wider than usual
};
