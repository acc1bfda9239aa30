#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeCollectionDialog.h"

#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/CommonRewards/Rewards.h"

WoolSwipeCollectionDialog::WoolSwipeCollectionDialog(MiniGameController& played, const Value& data)
    : GameCatalogDialog(played, data)
{
    root().need<BoardGrid>("sets.grid").listen({[this](BoardGrid::Place place) {
        game.openDialogByKey("CATALOG_PAGE_DIALOG", {{"set", place.row}});
    }});
}

std::shared_ptr<CreatorNode> WoolSwipeCollectionDialog::createPage(MiniGameController& played,
                                                                   const Value& data)
{
    const auto& names = played.descriptor().catalogSetNames;
    int set = static_cast<int>(std::clamp<int64_t>(data["set"].integer(), 1, std::ssize(names)));
    Rewards prize = Rewards::described(played.state()["catalog_set"][set]);
    std::string coins = FONTS::format(prize.amountOf(RewardKind::Coins), true);
    auto page = std::make_shared<GameNoticeDialog>(
        played, GameNoticeDialog::Notice{names[set - 1],
                                         played.getIconPath(),
                                         played.isSetCandyComplete(set)
                                             ? "You have found them all!"
                                             : "Find them all in chests to win " + coins + " coins.",
                                         {"OK", "later"}});
    Node& picture = page->root().need("picture");
    picture.setVisible(false);
    auto& grid = page->root().add(std::make_shared<BoardGrid>(2, 2, Size{220, 160}));
    grid.setPosition(picture.position());
    for (int piece = 1; piece <= grid.rows * grid.columns; ++piece) {
        Node& cell = grid.cell({(piece + 1) / 2, 2 - piece % 2});
        BoardKit::fitInto(cell.add(std::make_shared<Sprite>(played.getCatalogPicture(set, piece))), 150);
        if (played.getCatalogSets()[set][piece].number() > 0) continue;
        cell.setGrey(true);
        cell.setOpacity(90);
    }
    return page;
}
