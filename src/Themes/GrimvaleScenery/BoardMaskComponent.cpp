#include "src/Themes/GrimvaleScenery/BoardMaskComponent.h"

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace grimvale {

BoardMaskComponent::BoardMaskComponent(BaseThemeModule& board)
    : ThemeComponent(board), BoardMasks(ThemeHost::getInstance()),
      board_(dynamic_cast<SlotBoardManager&>(board))
{
}

void BoardMaskComponent::init()
{
    constexpr int kAboveSymbols = 8000;
    for (const Value& column : nodeConfig(board_.boardNode(), "slotBoardConfig")["reelColumns"].list()) {
        Node* reel = board_.boardNode().find(column["reelNode"].text());
        if (!reel) {
            skip();
            continue;
        }
        Size size{static_cast<float>(column["cellWidth"].number()),
                  static_cast<float>(column["cellHeight"].number() * column["rowCount"].number())};
        add(*reel->parent(), reel->position(), size, kAboveSymbols);
    }
}

} // namespace grimvale
