/*
 * Fills the album once, when it is opened: cards not yet found are greyed and faded, and a box is
 * ticked when enough cards have been found.
 */
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverCollectionDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "rules/LuckyCloverMiniGame/CloverBoard.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverActController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

LuckyCloverCollectionDialog::LuckyCloverCollectionDialog(LuckyCloverActController& played, const Value& data)
    : GameDialog(played, played.getUiPath("collection"), data)
{
    constexpr int kColumns = 4;
    constexpr Size kPitch{140, 156};
    // The division drops any remainder, so the number of cards must be a multiple of the four
    // columns, or the last ones would have no row.
    auto& grid = BoardGrid::fill(root().need("cards"), CloverBoard::kAlbumCards / kColumns, kColumns, kPitch);
    for (int card = 1; card <= CloverBoard::kAlbumCards; ++card) {
        // Cards run row by row: card 6 lands in row 2, column 2.
        Node& cell = grid.cell({(card - 1) / kColumns + 1, (card - 1) % kColumns + 1});
        auto& picture = cell.add(std::make_shared<Sprite>(game.getPicturePath(format("card_%d.png", card))));
        if (played.isCardFound(card)) continue;
        picture.setGrey(true);
        picture.setOpacity(90);
    }
    int cards = played.getCollectionCnt().cards;
    for (int box = 1; box <= std::ssize(CloverBoard::kBoxes); ++box) {
        int needed = CloverBoard::kBoxes[box - 1].cards;
        setText(format("box_%d.count", box), format("%d CARDS", needed));
        root().need(format("box_%d.tick", box)).setVisible(cards >= needed);
    }
}
