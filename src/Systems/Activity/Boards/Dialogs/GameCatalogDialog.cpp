/*
 * Pages through the sets of a game's catalogue, five to a page. The constructor picks the first
 * page to show, and every later change of page goes through turnTo(), which redraws the prizes,
 * the arrows and the rows. It settles columns_ for the whole page before showSet() lays out a row,
 * and marks a set as seen only after its row is drawn. Sets and pieces count from 1.
 */
#include "src/Systems/Activity/Boards/Dialogs/GameCatalogDialog.h"

#include "engine/core/Text.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"

namespace {
constexpr int kSetsPerPage = 5;
} // namespace

GameCatalogDialog::GameCatalogDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/catalog", data)
{
    setText("title", game.descriptor().catalogTitle);
    onClick("root.btn_previous", [this] { turnTo(page_ - 1); });
    onClick("root.btn_next", [this] { turnTo(page_ + 1); });
    // Running down from the last set leaves the page of the lowest set with something unseen: set
    // 7 gives (7 - 1) / 5 + 1 = page 2. With nothing unseen it stays page 1.
    for (int set = static_cast<int>(game.getCatalogSets().length()); set > 0; --set)
        if (game.isUnSeeCandy(set)) page_ = (set - 1) / kSetsPerPage + 1;
    BoardKit::createRatioNode(root(), game.getCardMul());
    showCatalog();
}

void GameCatalogDialog::turnTo(int page)
{
    constexpr float kListHeight = 680, kRowHeight = 136, kHighestRow = 196;
    int sets = static_cast<int>(game.getCatalogSets().length());
    // Rounds up: 12 sets make (12 + 4) / 5 = 3 pages. No sets still make one page, so that the
    // clamp below has a valid range.
    int pages = std::max(1, (sets + kSetsPerPage - 1) / kSetsPerPage);
    page_ = std::clamp(page, 1, pages);
    root().need("btn_previous").setVisible(page_ > 1);
    root().need("btn_next").setVisible(page_ < pages);
    Value round = game.state()["catalog_round"];
    setText("hint", (round ? "ROUND " + round.toText() + "\n" : "") + "Find the pieces as you play.");
    CommonRewardLayout::fill(root().need("grand"),
                             Rewards::described(game.state().at(game.descriptor().catalogGrandField)),
                             {.cell = {.size = 104, .num_scale = 1.3f}, .spacing = 6, .maxWidth = 270});

    // On page 3 of 12 sets, 10 come before and 2 rows remain.
    int before = (page_ - 1) * kSetsPerPage, rows = std::min(kSetsPerPage, sets - before);
    // Several pages share one row height, as five rows of 136 fill the 680. A single page spreads
    // its rows over the list instead: 4 sets get 170 each, and fewer than 3 are spaced as if there
    // were 3.
    float pitch = pages > 1 ? kRowHeight : kListHeight / static_cast<float>(std::max(3, rows));
    auto& grid = BoardGrid::fill(root().need("sets"), rows, 1, {590, pitch});
    columns_ = 0;
    // The longest prize of the page sets the columns for all its rows, so that prizes and pieces
    // line up from row to row.
    for (int row = 1; row <= rows; ++row) columns_ = std::max(columns_, prizeOf(before + row).size());
    for (int row = 1; row <= rows; ++row) {
        showSet(grid.cell({row, 1}), before + row, std::min(kHighestRow, pitch - 8));
        // Must follow showSet(), which still asks which pieces are unseen in order to tag them as
        // new.
        game.markSeeCandy(before + row);
    }
}

Rewards GameCatalogDialog::prizeOf(int set) const
{
    return Rewards::described(game.state()[game.descriptor().catalogSetField][set]);
}

void GameCatalogDialog::showSet(Node& row, int set, float height) const
{
    constexpr float kWidth = 566, kPrizeCell = 88, kGap = 30, kNameHeight = 44;
    CreatorUITools::getInstance().createUi("game_boards/ui/catalog_row", row);
    row.need("bg").setSize({590, height});
    row.need("name").setPosition(-60, (height - kNameHeight) / 2);
    row.need("tick").setPosition(268, height / 2 - 22);
    const auto& names = game.descriptor().catalogSetNames;
    row.need<Label>("name").setText(set <= std::ssize(names) ? names[set - 1] : format("SET %d", set));
    row.need("tick").setVisible(game.isSetCandyComplete(set));
    // At most two cells wide; a prize with more columns has to fit into the same 176.
    float prizeWidth = std::min(2.f, static_cast<float>(columns_)) * kPrizeCell;
    row.need("prize").setPosition((kWidth - prizeWidth) / 2, row.need("prize").y());
    CommonRewardLayout::fill(row.need("prize"), prizeOf(set),
                             {.cell = {.size = kPrizeCell, .num_scale = 1.3f},
                              .spacing = 0,
                              .columns = columns_,
                              .maxWidth = prizeWidth});

    Value pieces = game.getCatalogSets()[set];
    int count = static_cast<int>(pieces.length());
    // The pieces share what the prize and the gap leave: with a prize of 176, five pieces get (566
    // - 176 - 30) / 5 = 72 each. The grid's centre then moves left by (176 + 30) / 2 = 103.
    float pitch = (kWidth - prizeWidth - kGap) / static_cast<float>(std::max(1, count));
    auto& grid = BoardGrid::fill(row.need("pieces"), 1, count, {pitch, 90});
    grid.setPosition(-(prizeWidth + kGap) / 2, 0);
    // The tightest limit wins: a pitch of 72 and a row height of 128 give min(118, 68, 78) = 68.
    float side = std::min({118.f, pitch - 4, height - kNameHeight - 6});
    for (int piece = 1; piece <= count; ++piece) {
        Node& cell = grid.cell({1, piece});
        Node& picture =
            BoardKit::fitInto(cell.add(std::make_shared<Sprite>(game.getCatalogPicture(set, piece))), side);
        if (pieces[piece].number() <= 0) {
            picture.setGrey(true);
            picture.setOpacity(115);
        }
        if (pieces[piece].number() > 1)
            BoardKit::addText(cell, "x" + pieces[piece].toText(), 22, 60).setPosition(28, -30);
        if (game.isUnSeePiece(set, piece)) BoardKit::tagAsNew(game, cell, side);
    }
}
