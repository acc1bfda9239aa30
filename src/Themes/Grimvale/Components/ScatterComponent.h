#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

class BaseSlotSymbol;
class SlotBoardManager;

namespace grimvale {

/// Looks through each result for the moons on reels 2 to 4: how they sound when they land, whether the fourth
/// reel is worth some suspense, and which one goes into a counter.
class ScatterComponent : public ThemeComponent {
public:
    explicit ScatterComponent(BaseThemeModule& board);

    void init() override;
    void destroy() override { removeReelAnticipationEffect(0); }
    void handleSpinResult();
    /// The moon that goes into a counter; never set on the free board.
    const std::optional<SymbolCell>& getCollectPos() const { return collectPos_; }

    // --- The board's hooks ---
    bool hasReelAnticipation(int col) const;
    std::vector<BaseSlotSymbol*> getAnticipationSymbols(int col) const;
    void createReelAnticipationEffect(int col);
    void removeReelAnticipationEffect(int col);
    void startAnticipationAudio();
    void stopAnticipationAudio();
    void onReelFallBottom(int col, bool isFast);

private:
    bool isBaseBoard() const;
    void count(const SymbolCell& symbol);
    void playLandingSound(int col, bool isFast) const;

    /// What is heard when a column lands.
    struct Landing {
        int count = 0; // moons so far; 0: no sound
        bool isWheel = false;
    };
    SlotBoardManager& board_;
    Handle<Node> reelNotify_, effect_;
    int count_ = 0;
    std::map<int, Landing> landings_; // by column
    bool anticipates_ = false;
    std::optional<SymbolCell> collectPos_;
};

} // namespace grimvale
