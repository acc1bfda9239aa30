#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

class SlotBoardManager;

namespace grimvale {

/// Darkens the reels of a board while they turn.
class BoardMaskComponent : public ThemeComponent {
public:
    explicit BoardMaskComponent(BaseThemeModule& board);

    void init() override;
    void destroy() override;
    void show(bool animated);
    void hideByCol(int col, bool animated);
    void hide(bool animated);

private:
    SlotBoardManager& board_;
    std::vector<Handle<Node>> masks_; // by column
};

} // namespace grimvale
