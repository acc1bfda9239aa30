#pragma once

#include "src/SlotGameTheme/Managers/SlotFreeBoardManager.h"
#include "src/Themes/Grimvale/Managers/MoonBoard.h"

namespace grimvale {

/// The board of the free games. Reels that the server names are wild: they roll strips of their own.
class FreeBoardManager : public MoonBoard<SlotFreeBoardManager> {
public:
    using MoonBoard::MoonBoard;

protected:
    std::string getSpinBackgroundMusic() override { return "free_bgm"; }
    void handleSpinResult(const Value& reply) override;
    void onReelFallBottomHandler(int col, bool is_fast) override;
    void onDestroy() override;

private:
    void rollWildReels(const Value& wild_reel_list);
    void showSpecialReel(const Value& reel);
    void endSpecialReel(double fade);

    int specialReel_ = 0; // the column of the effect; 0: none
    Handle<Skeleton> specialEffect_;
};

} // namespace grimvale
