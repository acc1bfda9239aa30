/*
 * Builds the small dialogs of the merge game, most of them as a GameNoticeDialog filled with a
 * title, a picture, a text and one or two buttons. Where one picture is not enough, as for the
 * cards of a pot or the levels of a thing, PictureRow hides the notice's own and lays a grid in
 * its place. The catalogue has a dialog class of its own, whose grid leads on to the page of a
 * set. Each function hands back a finished dialog; what a chosen button leads to is not decided
 * here.
 */
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeDialogs.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/Dialogs/GameCatalogDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/UI/ActionTools.h"

namespace {

/// A row or two of pictures in place of the notice's own.
struct PictureRow {
    // The number of rows is rounded up, so 5 pictures in 4 columns take 2 rows. The pitch shares a
    // width of 540 among the columns but stops at 170: 4 columns get 135 each, 3 get 170 instead
    // of 180. `columns` must not be 0, as both sums divide by it.
    PictureRow(GameNoticeDialog& notice, int count, int columns)
        : pitch(std::min(170.f, 540 / static_cast<float>(columns))),
          grid(notice.root().add(
              std::make_shared<BoardGrid>((count + columns - 1) / columns, columns, Size{pitch, pitch})))
    {
        // The picture is only hidden, as its position still tells where the grid belongs.
        Node& picture = notice.root().need("picture");
        picture.setVisible(false);
        grid.setPosition(picture.position());
    }
    // Fills the cells row by row and returns the cell, so that the caller can add effects to it.
    // No more than the `count` given to the constructor may be added, or the grid has no cell for
    // it.
    Node& add(const std::string& picture)
    {
        // Cells count from 1 but `added` from 0: with 4 columns the sixth picture (`added` 5) goes
        // to row 2, column 2.
        Node& cell = grid.cell({added / grid.columns + 1, added % grid.columns + 1});
        BoardKit::fitInto(cell.add(std::make_shared<Sprite>(picture)), pitch - 8);
        ++added;
        return cell;
    }

    // Must stay declared before `grid`, whose initializer already uses it.
    float pitch;
    BoardGrid& grid;
    int added = 0;
};

class MagicCatalogDialog : public GameCatalogDialog {
public:
    MagicCatalogDialog(MiniGameController& played, const Value& data) : GameCatalogDialog(played, data)
    {
        // Only the row matters: the third row opens set 3, wherever in the row the tap was.
        root().need<BoardGrid>("sets.grid").listen({[this](BoardGrid::Place place) {
            game.openDialogByKey("CATALOG_PAGE_DIALOG", {{"set", place.row}});
        }});
    }
};

} // namespace

MagicMergeDialogs::Made MagicMergeDialogs::coinConversion(MagicMergeController& game, const Value&)
{
    bool hasLeftovers = game.state()["conversion"].number() > 0;
    // The state's round is taken as the one about to be played, so the finished one is one less: a
    // state of 3 announces round 2. With 1 or less there is no finished round to name, and the
    // title goes without a number.
    int64_t round = game.state()["round"].integer() - 1;
    std::string number = round > 0 ? std::to_string(round) + game.getOrdinal(round) + " " : "";
    return std::make_shared<GameNoticeDialog>(
        game, GameNoticeDialog::Notice{
                  number + "ROUND DONE!",
                  game.getPicturePath("hero.png"),
                  hasLeftovers ? "What was left on the board has become coins. A new round has new prizes!"
                               : "You have finished all levels. A new round has new prizes!",
                  {"PLAY AGAIN", "again"}});
}

MagicMergeDialogs::Made MagicMergeDialogs::catalog(MagicMergeController& game, const Value& data)
{
    return std::make_shared<MagicCatalogDialog>(game, data);
}

MagicMergeDialogs::Made MagicMergeDialogs::openCards(MagicMergeController& game, const Value& data)
{
    Value cards = data["catalog_card_list"];
    // At least 1 even for an empty list, because the count also becomes the number of columns that
    // PictureRow divides by. Cards after the eighth are not shown.
    int count = std::clamp(static_cast<int>(cards.length()), 1, 8);
    auto opened = std::make_shared<GameNoticeDialog>(
        game,
        GameNoticeDialog::Notice{
            "NEW CARDS!", game.getIconPath(), "They are in your book of spells now.", {"COLLECT", "later"}});
    PictureRow row(*opened, count, std::min(count, 4));
    // The list counts from 1. The second test ends the loop at once for an empty list, where
    // `count` is 1 all the same.
    for (int number = 1; number <= count && cards[number]; ++number) {
        Value card = cards[number];
        Node& cell = row.add(
            game.getCatalogPicture(static_cast<int>(card[1].integer()), static_cast<int>(card[2].integer())));
        game.createSpine("ac_fly_coins", cell);
        ActionTools::scaleShow(cell, 0.3 + 0.15 * number);
    }
    return opened;
}

MagicMergeDialogs::Made MagicMergeDialogs::details(MergeController& game, const Value& data)
{
    // Only the last two digits count, tens for the type and units for the level: 123 is read as
    // 23, level 3 of type 2.
    int value = static_cast<int>(data["value"].integer(11)) % 100, type = MergeMap::typeOf(value);
    // Types above the pot have no chain of levels to show, so they get a single picture, that of
    // the value itself.
    bool isWild = type > MergeMap::kPot;
    int top = isWild ? 1 : MergeMap::topLevel(type);
    const char* text = isWild ? "Drag it onto a thing that it can raise, and that gains a level."
                              : "Two of the same become the next one.";
    auto chain = std::make_shared<GameNoticeDialog>(
        game, GameNoticeDialog::Notice{game.getFoodName(value), game.getIconPath(), text, {"OK", "later"}});
    PictureRow row(*chain, top, std::min(top, 4));
    for (int level = 1; level <= top; ++level) {
        Node& cell = row.add(game.getFoodPicture(isWild ? value : type * 10 + level));
        // Marks the level that the player asked about among its neighbours.
        if (level == MergeMap::levelOf(value)) ActionTools::respirationNode(cell);
    }
    return chain;
}

MagicMergeDialogs::Made MagicMergeDialogs::autoTip(MagicMergeController& game, const Value&)
{
    return std::make_shared<GameNoticeDialog>(
        game, GameNoticeDialog::Notice{"NEED A HAND?",
                                       game.getPicturePath("hero.png"),
                                       "I merge the two things that help your orders most.",
                                       {"MERGE", "merge"},
                                       {"DON'T ASK", "always"}});
}

MagicMergeDialogs::Made MagicMergeDialogs::attention(MergeController& game, const Value& data)
{
    // Anything but 1 is worded as a merge. Both forms answer with the same "anyway", so the caller
    // has to remember which act it held back.
    bool isSale = data["ui_type"] == 1;
    return std::make_shared<GameNoticeDialog>(
        game, GameNoticeDialog::Notice{"ATTENTION!",
                                       game.getPicturePath("rule_order.png"),
                                       format(isSale ? "One of your %ss asks for this. Sell it anyway?"
                                                     : "One of your %ss asks for these. Merge them anyway?",
                                              game.edition.order),
                                       {"KEEP", "later"},
                                       {isSale ? "SELL" : "MERGE", "anyway"}});
}
