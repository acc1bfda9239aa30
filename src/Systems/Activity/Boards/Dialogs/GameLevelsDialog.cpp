#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"

#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

GameLevelsDialog::GameLevelsDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/levels", data)
{
    constexpr int kMostRows = 8;
    constexpr float kHeight = 744, kHighestRow = 124;
    int levels = game.getMaxLevel() + game.descriptor().listsGrandPrize, rows = std::min(kMostRows, levels);
    int first = std::min(game.getCurLevel(), levels - rows + 1);
    auto& grid = BoardGrid::fill(root().need("levels"), rows, 1,
                                 {580, std::min(kHighestRow, kHeight / static_cast<float>(rows))});
    auto levelIn = [=](int row) { return row == rows ? levels : first + row - 1; };
    for (int row = 1; row <= rows; ++row)
        columns_ = std::max(columns_, Rewards::described(game.getLevelPrize(levelIn(row))).size());
    for (int row = 1; row <= rows; ++row) showLevel(grid.cell({row, 1}), levelIn(row), grid.pitch.height);

    bool isStart = getFromTag() == game.descriptor().choiceTag;
    auto goOn = [this, isStart] {
        if (isStart) game.openMainDialog({{"style", 1}}, takeClosed());
        hide();
    };
    UICommonButton::create(root().need("play_node"), {isStart ? "START" : "PLAY", goOn});
}

void GameLevelsDialog::showLevel(Node& cell, int level, float height) const
{
    constexpr float kGap = 8;
    CreatorUITools::getInstance().createUi("game_boards/ui/level_row", cell);
    bool isGrand = level == game.getMaxLevel() + game.descriptor().listsGrandPrize;
    cell.need<Label>("name").setText(isGrand ? "GRAND\nPRIZE" : "LEVEL " + std::to_string(level));
    cell.need<Label>("name").setLineHeight(0.29f * height);
    cell.need("bg").setSize({cell.need("bg").width(), height - kGap});
    cell.need("current").setSize({cell.need("current").width(), height + 2});
    if (const auto& colours = game.descriptor().levelColours; !colours.empty()) {
        const auto& [letters, outline] = colours[(level - 1) % colours.size()];
        cell.need<Label>("name").setColor(letters);
        cell.need<Label>("name").setOutline(outline, 3);
    }
    cell.need("current").setVisible(level == game.getCurLevel());
    cell.need("tick").setVisible(level < game.getCurLevel());
    CommonRewardLayout::fill(cell.need("prize"), Rewards::described(game.getLevelPrize(level)),
                             {.cell = {.size = height - 16, .num_scale = std::min(1.3f, 120 / (height - 16))},
                              .spacing = 6,
                              .columns = columns_,
                              .maxWidth = 400});
}
