/*
 * Turns a tap on the grid of sets into the page dialog for that set, with the tapped row as its
 * number.
 */
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeCollectionDialog.h"

#include "src/Systems/Activity/Boards/BoardGrid.h"

WoolSwipeCollectionDialog::WoolSwipeCollectionDialog(MiniGameController& played, const Value& data)
    : GameCatalogDialog(played, data)
{
    root().need<BoardGrid>("sets.grid").listen({[this](BoardGrid::Place place) {
        game.openDialogByKey("CATALOG_PAGE_DIALOG", {{"set", place.row}});
    }});
}
