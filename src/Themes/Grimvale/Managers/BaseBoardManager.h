#pragma once

#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"
#include "src/Themes/Grimvale/Managers/MoonBoard.h"

namespace grimvale {

/// The board of the paid spins. A moon on its fourth reel goes into a counter.
class BaseBoardManager : public MoonBoard<SlotBaseBoardManager> {
public:
    using MoonBoard::MoonBoard;

    std::optional<SymbolCell> checkNeedCollectScatter() const { return scatters().getCollectPos(); }
    /// The moons that brought the free games play once more.
    void resetScatterAnimation();

protected:
    std::string getFirstFreeSpinBehaviorTree() override;
};

} // namespace grimvale
