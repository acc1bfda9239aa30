/*
 * Lists every level with its prize in a scrolling column that opens at the player's current level.
 * The constructor gets the number of rows and the common prize columns from listOf(), sizes the
 * rows to fit, and has showLevel() fill each. listOf() and nameOf() are static, so that others can
 * count and name levels the same way without a dialog.
 */
#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"

#include "engine/widgets/ScrollView.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

GameLevelsDialog::GameLevelsDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/levels", data)
{
    constexpr float kWidth = 600, kHeight = 744, kLowestRow = 82, kHighestRow = 124;
    auto [last, columns] = listOf(game);
    // Few levels get tall rows and many get low ones that scroll: 4 levels make rows of 124 in a
    // view of 496, while 10 would need 74.4, so they get 82 and a content of 820 in a view of 744.
    float rows = static_cast<float>(last), height = std::clamp(kHeight / rows, kLowestRow, kHighestRow);
    auto& view = root().need("levels").add(std::make_shared<ScrollView>());
    view.setSize({kWidth, std::min(kHeight, rows * height)});
    view.setContentSize({kWidth, rows * height});
    auto& grid = BoardGrid::fill(view.content(), last, 1, {580, height});
    grid.setPosition(kWidth / 2, rows * height / 2);
    for (int level = 1; level <= last; ++level) showLevel(grid.cell({level, 1}), level, columns, height);
    // Puts the current level at the top: level 4 with rows of 82 jumps to 246.
    view.jumpTo(static_cast<float>(game.getCurLevel() - 1) * height);

    bool isStart = getFromTag() == game.descriptor().choiceTag;
    auto goOn = [this, isStart] {
        if (isStart) game.openMainDialog({{"style", 1}}, takeClosed());
        hide();
    };
    UICommonButton::create(root().need("play_node"), {isStart ? "START" : "PLAY", goOn});
}

GameLevelsDialog::List GameLevelsDialog::listOf(const MiniGameController& game)
{
    // The flag counts as 0 or 1: ten levels make 11 rows if the grand prize has a row of its own,
    // else 10.
    List list{game.getMaxLevel() + game.descriptor().listsGrandPrize, 0};
    for (int level = 1; level <= list.last; ++level)
        list.columns = std::max(list.columns, Rewards::described(game.getLevelPrize(level)).size());
    return list;
}

// With ten levels and a separate grand prize, row 11 is "GRAND PRIZE" and row 10 plain "LEVEL 10";
// without a separate one, level 10 carries both lines.
std::string GameLevelsDialog::nameOf(const MiniGameController& game, int level)
{
    if (level > game.getMaxLevel()) return "GRAND\nPRIZE";
    bool isGrand = level == game.getMaxLevel() && !game.descriptor().listsGrandPrize;
    return "LEVEL " + std::to_string(level) + (isGrand ? "\nGRAND PRIZE" : "");
}

void GameLevelsDialog::showLevel(Node& cell, int level, size_t columns, float height) const
{
    constexpr float kGap = 8;
    CreatorUITools::getInstance().createUi("game_boards/ui/level_row", cell);
    cell.need<Label>("name").setText(nameOf(game, level));
    cell.need<Label>("name").setLineHeight(std::max(27.f, 0.29f * height));
    cell.need("bg").setSize({cell.need("bg").width(), height - kGap});
    cell.need("current").setSize({cell.need("current").width(), height + 2});
    if (const auto& colours = game.descriptor().levelColours; !colours.empty()) {
        // The colours repeat: with three of them, level 4 takes the first again. The test for an
        // empty list also guards this modulo.
        const auto& [letters, outline] = colours[(level - 1) % colours.size()];
        cell.need<Label>("name").setColor(letters);
        cell.need<Label>("name").setOutline(outline, 3);
    }
    cell.need("current").setVisible(level == game.getCurLevel());
    Node& tick = cell.need("tick"); // in the row's corner, since the list cuts off what lies outside
    tick.setVisible(level < game.getCurLevel());
    tick.setScale(std::min(1.f, height / 100));
    // Uses the scale set just above, so the tick's scaled height is what touches the row's top
    // edge.
    tick.setPosition(tick.x(), (height - tick.height() * tick.scale().y) / 2);
    CommonRewardLayout::fill(cell.need("prize"), Rewards::described(game.getLevelPrize(level)),
                             {.cell = {.size = height - 16, .num_scale = std::min(1.3f, 120 / (height - 16))},
                              .spacing = 6,
                              .columns = columns,
                              .maxWidth = 380});
}
