#pragma once

#include "engine/core/Singles.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingControl.h"

/// Keeps the board up to date with what the player does, and lets its popups and bubbles appear by
/// themselves. What a spin has earned is told when its reels rest.
class PaintingProgress : public Controller, public Single<PaintingProgress> {
public:
    /// Screens show the board anew.
    static constexpr const char* CHANGED = "BINGO_AND_PAINTING.CHANGED";

    PaintingProgress();

private:
    void noteRun();
    void tellChange() const;
    void onCheckSpin();
    void onBackInLobby();

    SpinActivity spins_{BingoAndPaintingConfig::kName, [this] { onCheckSpin(); }};
    BingoAndPaintingControl::Progress told_{0, 0};
};
