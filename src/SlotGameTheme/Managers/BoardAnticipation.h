#pragma once

#include "src/SlotGameTheme/Common/BaseSlotSymbol.h"

#include <map>

class SlotBoardManager;

/// Builds suspense on a column that may still complete a feature: from the landing of the column before it
/// until its own. The board's hooks say which columns and symbols take part, and what is seen and heard.
class BoardAnticipation {
public:
    explicit BoardAnticipation(SlotBoardManager& board) : board_(board) {}

    void startReelAnticipation(int col);
    void stopReelAnticipation(int col);
    void clearAnticipation();

private:
    SlotBoardManager& board_;
    std::map<int, std::vector<Handle<BaseSlotSymbol>>> active_; // symbols by column
};
