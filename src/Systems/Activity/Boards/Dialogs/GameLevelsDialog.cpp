#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"

#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

GameLevelsDialog::GameLevelsDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/levels", data)
{
    constexpr int kMostRows = 6;
    int levels = game.getMaxLevel() + game.descriptor().listsGrandPrize, rows = std::min(kMostRows, levels);
    int first = std::min(game.getCurLevel(), levels - rows + 1);
    auto& grid = BoardGrid::fill(root().need("levels"), rows, 1, {580, 124});
    for (int row = 1; row <= rows; ++row)
        showLevel(grid.cell({row, 1}), row == rows ? levels : first + row - 1);

    bool isStart = getFromTag() == game.descriptor().choiceTag;
    auto goOn = [this, isStart] {
        if (isStart) game.openMainDialog({{"style", 1}}, takeClosed());
        hide();
    };
    UICommonButton::create(root().need("play_node"), {isStart ? "START" : "PLAY", goOn});
}

void GameLevelsDialog::showLevel(Node& cell, int level) const
{
    CreatorUITools::getInstance().createUi("game_boards/ui/level_row", cell);
    bool isGrand = level == game.getMaxLevel() + game.descriptor().listsGrandPrize;
    cell.need<Label>("name").setText(isGrand ? "GRAND\nPRIZE" : "LEVEL " + std::to_string(level));
    cell.need("current").setVisible(level == game.getCurLevel());
    cell.need("tick").setVisible(level < game.getCurLevel());
    CommonRewardLayout::fill(cell.need("prize"), Rewards::described(game.getLevelPrize(level)),
                             {.cell = {.size = 96, .num_scale = 1.25f}, .spacing = 6, .maxWidth = 400});
}
