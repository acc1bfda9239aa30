/*
 * Shows the catalogue one page at a time, with the state of the next tier prize beside it. turnTo
 * rebuilds the grid through showReward, refreshes the tier through showTier, and only then marks
 * the page as seen, because the first two still need to know what is new. collect asks for the
 * prize, shows it in another dialog, and returns to showTier when that is over. Pages, pieces and
 * rewards count from 1, while the catalogue's own containers count from 0.
 */
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureCollectionDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureConfig.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

GenieTreasureCollectionDialog::GenieTreasureCollectionDialog(GenieTreasureController& tower,
                                                             const Value& data)
    : GameDialog(tower, "game_boards/ui/catalog", data), tower_(tower)
{
    setText("title", "LAMP CATALOG");
    onClick("root.btn_previous", [this] { turnTo(page_ - 1); });
    onClick("root.btn_next", [this] { turnTo(page_ + 1); });
    // Runs downwards so that the lowest section with something unseen wins; without one, page_
    // stays 1.
    for (int section = static_cast<int>(GenieTower::catalog().size()); section > 0; --section)
        if (tower_.isUnSeeCandy(section)) page_ = section;
}

void GenieTreasureCollectionDialog::turnTo(int page)
{
    constexpr int kColumns = 3;
    // Keeps the page within the catalogue, whatever the buttons ask for.
    page_ = std::clamp(page, 1, static_cast<int>(GenieTower::catalog().size()));
    root().need("btn_previous").setVisible(page_ > 1);
    root().need("btn_next").setVisible(page_ < std::ssize(GenieTower::catalog()));
    int pieces = static_cast<int>(tower_.getCatalogSets()[page_].length());
    // Rounds up, so 7 pieces take 3 rows.
    int rows = (pieces + kColumns - 1) / kColumns;
    auto& grid = BoardGrid::fill(root().need("sets"), rows, kColumns, {194, 222});
    // Piece 5 lands in row 2, column 2; the tap handler reverses this to index 4.
    for (int piece = 1; piece <= pieces; ++piece)
        showReward(grid.cell({(piece - 1) / kColumns + 1, (piece - 1) % kColumns + 1}), piece);
    grid.listen({.tapped = [this, &grid](BoardGrid::Place place) {
        BoardKit::pulse(grid.cell(place));
        const auto& rewards = GenieTower::catalog()[static_cast<size_t>(page_ - 1)];
        auto index = static_cast<size_t>((place.row - 1) * kColumns + place.column - 1);
        // The last row may have cells without a reward. While a prize is due the hint stays empty,
        // so a tap leaves it alone.
        if (index >= rewards.size() || tower_.getCatalogRewardCount() > 0) return;
        std::string text(GenieTreasureConfig::LAMP_REWARD_UI[rewards[index] - 1].text);
        // The texts are broken into lines for a narrower place, but here they go into the hint as
        // one line.
        std::ranges::replace(text, '\n', ' ');
        setText("hint", tower_.isCatalogCollected(rewards[index]) ? text : "You have not found this yet.");
    }});
    showTier();
    // Has to come last: marking earlier would drop the "new" tags and the count of new rewards on
    // this very visit.
    tower_.markSeeCandy(page_);
}

void GenieTreasureCollectionDialog::showTier()
{
    Value limits = tower_.state()["collect_limit"];
    auto collected = static_cast<int>(tower_.state()["collect_level"].integer());
    // Tiers count from 1 and collect_level is the last one collected, so a missing limit for the
    // next tier means that none is left.
    bool isOver = !limits.has(collected + 1), isDue = tower_.getCatalogRewardCount() > 0;
    int found = tower_.getCatalogCollectedCount();
    setText("name", isOver  ? "ALL PRIZES\nCOLLECTED"
                    : isDue ? format("FOUND %d:\nA PRIZE!", found)
                            : format("FOUND\n%d / %s", found, limits[collected + 1].toText().c_str()));
    Value prizes = tower_.state()["collect_prize"];
    Rewards prize = Rewards::described(prizes[collected + 1]);
    // With collect_level 2 and three tiers due, the prizes of tiers 3, 4 and 5 are added up.
    for (int tier = 2; tier <= tower_.getCatalogRewardCount(); ++tier) // all are collected together
        for (const Reward& more : Rewards::described(prizes[collected + tier])) prize.add(more);
    CommonRewardLayout::fill(root().need("grand"), prize,
                             {.cell = {.size = 104, .num_scale = 1.3f}, .spacing = 6, .maxWidth = 270});
    int unseen = found - tower_.getPreCatalogRevealCount();
    setText("hint", isDue ? "" : unseen > 0 ? format("NEW: %d", unseen) : "Open lamps to find new rewards.");
    // showTier runs again after collecting, so the old button goes first, or they would pile up.
    root().need("collect_node").removeAllChildren();
    if (isDue) UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }, 2});
}

void GenieTreasureCollectionDialog::showReward(Node& cell, int piece)
{
    int reward = GenieTower::catalog()[static_cast<size_t>(page_ - 1)][static_cast<size_t>(piece - 1)];
    bool isFound = tower_.isCatalogCollected(reward);
    cell.add(std::make_shared<Sprite>(tower_.getPicturePath(format("found_%d.png", page_))))
        .setOpacity(isFound ? 255 : 120);
    Node& picture = cell.add(std::make_shared<Sprite>(tower_.getRewardPicture(reward)));
    BoardKit::fitInto(picture, 112).setPosition(0, 34);
    picture.setGrey(!isFound);
    if (!isFound) picture.setOpacity(70);
    std::string name(isFound ? GenieTreasureConfig::LAMP_REWARD_UI[reward - 1].name : "?");
    BoardKit::addText(cell, name, 24, 160).setPosition(0, -64);
    // What follows is for rewards found but not yet seen.
    if (!tower_.isUnSeePiece(page_, piece)) return;
    ActionTools::scaleShow(picture, 0.2);
    Node& tag = cell.add(std::make_shared<Sprite>("game_boards/nopack/new.png"));
    tag.setName("new");
    tag.setPosition(56, 84);
    ActionTools::respirationNode(tag);
}

void GenieTreasureCollectionDialog::collect()
{
    enableButtons(false);
    // The answer may come after the dialog has closed, so it is reached through a handle that is
    // checked first.
    auto settle = [self = Handle<GenieTreasureCollectionDialog>(*this)] {
        if (!self) return;
        self->enableButtons(true);
        self->showTier();
    };
    // Each outcome leads to settle: a refusal, a failed request, or the end of the prize dialog.
    // Otherwise the buttons would stay disabled. The callback holds the tower and not the dialog,
    // so the prize is shown even if the dialog has gone.
    tower_.requestCollectCatalog({[&tower = tower_, settle](const Prize& prize) {
                                      if (prize.isRefused()) return settle();
                                      tower.openDialogByKey(
                                          "COLLECT_LEVEL_DIALOG",
                                          {{"prize", PrizeParcel::wrap(prize)}, {"title", "CATALOG PRIZE!"}},
                                          {[settle](const Value&) { settle(); }, settle});
                                  },
                                  settle});
}
