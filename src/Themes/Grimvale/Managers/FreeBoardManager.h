#pragma once

#include "src/SlotGameTheme/Managers/SlotFreeBoardManager.h"
#include "src/Themes/Grimvale/Managers/MoonBoard.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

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
    ReelNotify boosted_{ThemeHost::getInstance()};
};

} // namespace grimvale
