#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/MoonLandings.h"
#include "src/Themes/GrimvaleScenery/ReelNotify.h"

class BaseSlotSymbol;
class SlotBoardManager;

namespace grimvale {

/// Looks through each result for the moons on reels 2 to 4: how they sound when they land, whether the fourth
/// reel is worth some suspense, and which one goes into a counter.
class ScatterComponent : public ThemeComponent {
public:
    explicit ScatterComponent(BaseThemeModule& board);

    void destroy() override { reelNotify_.hide(); }
    /// A spin that is refused has no result, and then there are no moons.
    void onSpinStart() { moons_ = {}; }
    void handleSpinResult();
    /// The moon that goes into a counter; never set on the free board.
    std::optional<SymbolCell> getCollectPos() const;

    // --- The board's hooks ---
    bool hasReelAnticipation(int col) const;
    std::vector<BaseSlotSymbol*> getAnticipationSymbols(int col) const;
    void createReelAnticipationEffect(int col) { reelNotify_.show(col); }
    void removeReelAnticipationEffect(int /*col*/) { reelNotify_.hide(); }
    void startAnticipationAudio();
    void stopAnticipationAudio();
    void onReelFallBottom(int col, bool isFast);

private:
    void playLandingSound(int col, bool isFast) const;

    SlotBoardManager& board_;
    ReelNotify reelNotify_;
    MoonLandings moons_;
};

} // namespace grimvale
