/*
 * Builds the fish book in two forms from one layout: a front page with a card for each set, and a
 * page for one set with a cell for each kind. A tap on a card opens the page by its dialog key
 * with the set's number. createPage() marks the set as seen, and when the page closes, the card
 * works out its mark again. Sets and positions count from 1, the config arrays from 0.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingCatalogDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"

using namespace FishingFrenzyConfig;

namespace {

constexpr const char* kLayout = "activities/fishing_frenzy/ui/book";

void showPrize(Node& root, const Value& prize, const std::string& hint)
{
    root.need<Label>("hint").setText(hint);
    CommonRewardLayout::fill(root.need("prize"), Rewards::described(prize),
                             {.cell = {.size = 108, .num_scale = 1.3f}, .maxWidth = 270});
}

/// A kind that was not caught yet is a shadow.
Node& addFish(Node& holder, const FishingFrenzyController& game, int set, int position, float side)
{
    auto& fish = holder.add(std::make_shared<Sprite>(game.getCatalogPicture(set, position)));
    if (game.getCatalogSets()[set][position].number() <= 0) {
        fish.setColor(Color::hex(0x0A1030));
        fish.setOpacity(150);
    }
    return BoardKit::fitInto(fish, side);
}

} // namespace

FishingCatalogDialog::FishingCatalogDialog(FishingFrenzyController& played)
    : GameDialog(played, kLayout, {}), game_(played)
{
    setText("title", game.descriptor().catalogTitle);
    showPrize(root(), game.state()["catalog_grand"],
              "ALL SETS\nROUND " + game.state()["catalog_round"].toText("1"));
    for (int set = 1; set <= std::ssize(fish_cata_config); ++set) showSet(set);
}

void FishingCatalogDialog::showSet(int set)
{
    constexpr Size kCard{282, 340};
    const CatalogSet& config = fish_cata_config[set - 1];
    // Counts kinds, not fish: with catches of 0, 2 and 1 the card reads 2/3 and shows kind 2, the
    // first one caught.
    int caught = 0, firstCaught = 0;
    for (int position = 1; position <= kKindsInSet[set - 1]; ++position) {
        if (game_.getCatalogSets()[set][position].number() <= 0) continue;
        ++caught;
        if (firstCaught == 0) firstCaught = position;
    }
    Node& face = root().need("cards").add(std::make_shared<Node>());
    face.setName(format("set_%d", set));
    face.setPosition(config.item_pos + Vec2{0, 40});
    face.add(std::make_shared<NineSlice>("game_boards/nopack/card.png")).setSize(kCard);
    auto& button = face.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize(kCard);
    button.setPressedNode(face);
    // A set without any catch falls back to its first kind, which addFish() then draws as a
    // shadow.
    addFish(face, game_, set, std::max(1, firstCaught), 210).setPosition(config.icon_pos);
    BoardKit::addText(face, config.fish_cata_name, 34, 250).setPosition(0, 132);
    BoardKit::addText(face, format("%d/%d", caught, kKindsInSet[set - 1]), 36, 200).setPosition(0, -130);
    Node& mark = face.add(std::make_shared<Node>());
    mark.setName("mark");
    mark.setPosition(120, 148);
    // The mark is captured by reference, so this may run only while the card exists. The click
    // handler therefore checks its handle first.
    auto showMark = [this, &mark, set] {
        RedPointTools::updateCommonRedCount(mark, game_.isUnSeeCandy(set) ? RedPointTools::kExclamation : 0);
    };
    showMark();
    button.onClick([this, set, showMark, self = Handle<Node>(mark)] {
        auto closed = [self, showMark](const Value&) {
            if (self) showMark();
        };
        // The same refresh is given for an answer and for a dropped callback, so the mark is
        // renewed either way.
        game.openDialogByKey("CATALOG_PAGE_DIALOG", {{"set", set}}, {closed, [closed] { closed({}); }});
    });
}

std::shared_ptr<CreatorNode> FishingCatalogDialog::createPage(FishingFrenzyController& played,
                                                              const Value& data)
{
    // The number becomes an array index, so it is forced into range: 0 opens the first set, and 9
    // the last of the four.
    int set = static_cast<int>(std::clamp<int64_t>(data["set"].integer(), 1, std::ssize(fish_cata_config)));
    const CatalogSet& config = fish_cata_config[set - 1];
    // A first text means that the whole set has texts, and its kinds then get one wide card per
    // row.
    bool isWide = config.text_info[0];
    auto page = std::make_shared<GameDialog>(played, kLayout, Value());
    page->root().need<Label>("title").setText(config.fish_cata_name);
    showPrize(page->root(), played.state()["catalog_set"][set],
              played.isSetCandyComplete(set) ? "SET\nCOMPLETE!" : "CATCH\nTHEM ALL");
    // The kinds must fill whole rows, as a remainder would get no cells. Nine normal fish make
    // three rows of three, six giants two rows with a wider pitch, and three crabs three rows of
    // one.
    int columns = isWide ? 1 : 3, rows = kKindsInSet[set - 1] / columns;
    Size pitch = isWide ? Size{590, 246} : Size{194, rows == 3 ? 250.f : 300.f};
    auto& grid = BoardGrid::fill(page->root().need("cards"), rows, columns, pitch);
    grid.setPosition(0, 56);
    for (int position = 1; position <= kKindsInSet[set - 1]; ++position) {
        // Turns the running position into a row and a column from 1: in three columns, position 5
        // lands in row 2, column 2.
        Node& cell = grid.cell({(position - 1) / columns + 1, (position - 1) % columns + 1});
        CreatorUITools::getInstance().createUi("activities/fishing_frenzy/ui/" + std::string(config.ui_name),
                                               cell);
        addFish(cell.need("picture"), played, set, position, isWide ? 180 : 150);
        double count = played.getCatalogSets()[set][position].number();
        cell.need<Label>("count").setText(count > 0 ? format("x%.0f", count) : "");
        cell.need<Label>("name").setText(fishConfig[kindAt(set, position) - 1].name);
        if (isWide) cell.need<Label>("text").setText(config.text_info[position - 1]);
        if (played.isUnSeePiece(set, position)) played.createSpine("new_tag", cell.need("picture"), {50, 56});
    }
    // This has to follow the loop: marked any earlier, the new kinds would no longer get their
    // tags.
    played.markSeeCandy(set);
    return page;
}
