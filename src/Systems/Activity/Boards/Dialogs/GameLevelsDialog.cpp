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
    auto [levels, columns] = rowsOf(game, kMostRows);
    auto rows = static_cast<int>(levels.size());
    auto& grid = BoardGrid::fill(root().need("levels"), rows, 1,
                                 {580, std::min(kHighestRow, kHeight / static_cast<float>(rows))});
    for (int row = 1; int level : levels) showLevel(grid.cell({row++, 1}), level, columns, grid.pitch.height);

    bool isStart = getFromTag() == game.descriptor().choiceTag;
    auto goOn = [this, isStart] {
        if (isStart) game.openMainDialog({{"style", 1}}, takeClosed());
        hide();
    };
    UICommonButton::create(root().need("play_node"), {isStart ? "START" : "PLAY", goOn});
}

GameLevelsDialog::Rows GameLevelsDialog::rowsOf(const MiniGameController& game, int most)
{
    int last = game.getMaxLevel() + game.descriptor().listsGrandPrize, count = std::min(most, last);
    int first = std::min(game.getCurLevel(), last - count + 1);
    Rows rows;
    for (int row = 1; row <= count; ++row) {
        rows.levels.push_back(row == count ? last : first + row - 1);
        Rewards prize = Rewards::described(game.getLevelPrize(rows.levels.back()));
        rows.columns = std::max(rows.columns, prize.size());
    }
    return rows;
}

void GameLevelsDialog::showLevel(Node& cell, int level, size_t columns, float height) const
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
                              .columns = columns,
                              .maxWidth = 400});
}
