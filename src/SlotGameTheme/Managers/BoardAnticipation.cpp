/*
 * Keeps in active_ the columns now in suspense with handles to the symbols changed for them, so
 * that stopping a column undoes just what starting it did.
 */
#include "src/SlotGameTheme/Managers/BoardAnticipation.h"

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

void BoardAnticipation::startReelAnticipation(int col)
{
    if (SlotDataManager::getInstance().isAutoSpin() || active_.count(col)) return;
    if (!board_.getSpinLayer()->spins(col) || !board_.hasReelAnticipation(col)) return;
    // The entry is made even if no symbol changes, since the effect and the audio need their stop
    // too.
    auto& symbols = active_[col];
    for (BaseSlotSymbol* symbol : board_.getAnticipationSymbols(col))
        if (symbol && symbol->changeToAnticipationState()) symbols.push_back(*symbol);
    board_.createReelAnticipationEffect(col);
    board_.startAnticipationAudio();
}

void BoardAnticipation::stopReelAnticipation(int col)
{
    // Taken out before the hooks run, so a second stop of the same column finds nothing.
    auto ending = active_.extract(col);
    if (ending.empty()) return;
    for (const auto& symbol : ending.mapped())
        if (symbol) symbol->leaveAnticipationState();
    board_.removeReelAnticipationEffect(col);
    board_.stopAnticipationAudio();
}

void BoardAnticipation::clearAnticipation()
{
    while (!active_.empty()) stopReelAnticipation(active_.begin()->first);
}
