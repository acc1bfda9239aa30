#pragma once

#include "engine/scene/Node.h"
#include "src/SlotGameTheme/Common/ReelCore.h"
#include "src/Systems/Activity/Boards/RollMotion.h"

/// A reel with a window of one cell, centred on its origin. It rolls downwards until it is told a key:
///
///     auto& reel = holder.add(std::make_shared<BaseReel>(Size{116, 110}, std::vector{1, 2, 3}, drawNumber));
///     reel.startSpin();
///     reel.doStopSpin(3, 0.2, [this] { onReelStop(); });   // at once, or when the server has answered
class BaseReel : public Node, private ReelCore {
public:
    /// Fills an empty cell, whose origin is its middle.
    using DrawCell = std::function<void(Node& cell, int key)>;

    /// `strip` has the keys that pass while it rolls, at least one. It rests on the first.
    BaseReel(Size cellSize, const std::vector<int>& strip, DrawCell drawCell);

    /// Rests on the key at once. A pending `onStop` is not called.
    void showKey(int key);
    void startSpin();
    /// Rolls on for `delay` seconds and a moment, and lands on the key.
    void doStopSpin(int key, double delay, std::function<void()> onStop);
    /// The cell in the window, at rest.
    Node& shownCell() const;

    RollMotion motion;

private:
    void update(double seconds) override { updateCallFunc(seconds); }
    void showSymbol(int cell, int key) override;
    void cellEntered(int) override {}
    void cellsMoved(double distance) override;
    void cellsJumped(double distance) override { cellsMoved(distance); }
    void onRest() override;

    DrawCell drawCell_;
    std::vector<Node*> cells_; // by ring index
    std::function<void()> onStop_;
};
