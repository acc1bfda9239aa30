#pragma once

#include "src/SlotGameTheme/Common/BaseSlotReel.h"
#include "src/SlotGameTheme/Common/ReelSpinConfig.h"

/// Spins a board of a theme's main layout by itself, to preview reels and symbols: special symbols land with
/// their animations, and the best way shows its win.
class SpinShow : public Component, public ReelOwner {
public:
    /// What a theme's tables say of its looks, by the folder of its pictures. Also loads its sheets.
    static ThemeArt::Tables loadTables(const std::string& theme);
    /// Throws when the layout has no such board.
    static void start(Node& layout, const std::string& theme, const std::string& board);

private:
    SpinShow(const std::string& theme, const std::string& board);
    void build();
    void spin();
    void stopReels();
    void showWin();
    void onReelFallBottom(int col, bool is_fast) override;
    void onReelStop(int col) override;

    Value result() const;
    std::vector<BaseSlotSymbol*> cellsWith(int col, int key) const;

    std::shared_ptr<const ThemeArt> art_;
    Value reels_; // the board's entry of the reel configuration
    ReelSpinConfig config_;
    Handle<Node> effects_;
};
