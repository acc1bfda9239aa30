#pragma once

#include "src/SlotGameTheme/core/SlotSpinResult.h"

#include <functional>

class SlotBoardManager;

/// Shows what a spin has won: all winning symbols, then each way or line for itself, over and over until the
/// next spin. And the scatters that bring free games.
class BoardWinDisplay {
public:
    explicit BoardWinDisplay(SlotBoardManager& board) : board_(board) {}

    void start();
    /// `delay` and `audio_name` as in SlotCommonEvents::BEHAVIOR_STEP::SCATTER_POS_LIST. Calls back at the
    /// end; at once when there are none.
    void showScatters(const Value& params, const std::function<void()>& ended);
    /// Stops all win animations and shows the symbols.
    void stop();

private:
    struct Picture {
        std::vector<BoardCell> cells;
        int payLine = 0; // 0: none
    };
    std::vector<Picture> pictures() const;
    std::vector<BoardCell> cellsOfLine(const Value& line) const;
    void show(const Picture& picture);

    SlotBoardManager& board_;
};
