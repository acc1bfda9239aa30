#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/BoardMasks.h"

class SlotBoardManager;

namespace grimvale {

/// Darkens the reels of its board while they turn.
class BoardMaskComponent : public ThemeComponent, public BoardMasks {
public:
    explicit BoardMaskComponent(BaseThemeModule& board);

    void init() override;
    void destroy() override { hide(false); }

private:
    SlotBoardManager& board_;
};

} // namespace grimvale
