/*
 * Shows the candy catalogue on two kinds of page that share one "cells" node: a cover with a jar
 * for each set, and a page with the candies of one set. showCover and showSet each empty that
 * node, move it, and fill in title, prize and cells anew from the configuration and the stored
 * catalogue. A tap on a jar leads to its set, and the back button returns to the cover, which is
 * thus redrawn with fresh counts and marks.
 */
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseCandyDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseConfig.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"

namespace {

void showFound(Node& candy, bool isFound)
{
    candy.setGrey(!isFound);
    candy.setOpacity(isFound ? 255 : 80);
}

} // namespace

HauntTheHouseCandyDialog::HauntTheHouseCandyDialog(HauntTheHouseController& played, const Value& data)
    : GameDialog(played, played.getUiPath("candy"), data), game_(played)
{
    onClick("root.btn_back", [this] { showCover(); });
    showCover();
}

void HauntTheHouseCandyDialog::showPrize(std::string_view caption, const Value& prize) const
{
    setText("caption", caption);
    CommonRewardLayout::fill(root().need("prize"), Rewards::described(prize),
                             {.cell = {.size = 104, .num_scale = 1.3f}, .spacing = 6, .maxWidth = 290});
}

// Cells pile up in the shared node, so a page has to empty it before its first call.
Node& HauntTheHouseCandyDialog::addCell(std::string_view layout, Vec2 at) const
{
    Node& cell = root().need("cells").add(CreatorUITools::getInstance().createUi(game_.getUiPath(layout)));
    cell.setPosition(at);
    return cell;
}

Node& HauntTheHouseCandyDialog::addCandy(Node& parent, int set, int candy, float side) const
{
    return BoardKit::fitInto(parent.add(std::make_shared<Sprite>(game_.getCatalogPicture(set, candy))), side);
}

/// A jar with all candies of the set; the missing ones are pale.
void HauntTheHouseCandyDialog::fillJar(Node& jar, int set) const
{
    jar.add(std::make_shared<Sprite>(game_.getPicturePath("jar_back.png")));
    Value candies = game_.getCatalogSets()[set];
    // More than four candies go three to a row and smaller, to fit the same jar: nine make three
    // rows of 64, four make two rows of 86.
    int count = static_cast<int>(candies.length()), inRow = count > 4 ? 3 : 2;
    float side = inRow == 3 ? 64 : 86;
    for (int i = 0; i < count; ++i) {
        int row = i / inRow, rowLength = std::min(inRow, count - row * inRow);
        Node& candy = addCandy(jar, set, i + 1, side);
        // Rows are stacked from the bottom up, and each is centred by its own length. With five
        // candies the upper row holds two, at 28.8 left and right of the middle.
        candy.setPosition(side * 0.9f *
                              (static_cast<float>(i % inRow) - static_cast<float>(rowLength - 1) / 2),
                          side * (0.5f + 0.76f * static_cast<float>(row)) - 104);
        showFound(candy, candies[i + 1].number() > 0);
    }
    // Added after the candies so that the front of the jar covers them.
    jar.add(std::make_shared<Sprite>(game_.getPicturePath("jar_front.png")));
}

void HauntTheHouseCandyDialog::showCover()
{
    root().need("btn_back").setVisible(false);
    root().need("cells").removeAllChildren();
    root().need("cells").setPosition(0, -90);
    setText("title", "CANDY BOX");
    showPrize("COLLECT\nALL SETS", game_.state()["catalog_grand"]);
    // Sets are matched with the stored catalogue by position alone, so candyConfig must keep the
    // same order.
    for (int set = 1; const auto& entry : HauntTheHouseConfig::candyConfig) {
        Node& cell = addCell("candy_set", entry.item_pos);
        cell.setName(format("set_%d", set));
        fillJar(cell.need("icon"), set);
        cell.need<Label>("name").setText(entry.name);
        int found = 0;
        for (const Value& state : game_.getCatalogSets()[set].list()) found += state.number() > 0;
        cell.need<Label>("count").setText(format("%d/%d", found, static_cast<int>(entry.candies.size())));
        cell.need("tick").setVisible(game_.isSetCandyComplete(set));
        RedPointTools::updateCommonRedCount(cell.need("mark"),
                                            game_.isUnSeeCandy(set) ? RedPointTools::kExclamation : 0);
        // The number is captured by value, since `set` moves on with the loop.
        cell.need<Button>("btn").onClick([this, set] { showSet(set); });
        ++set;
    }
}

void HauntTheHouseCandyDialog::showSet(int set)
{
    const auto& entry = HauntTheHouseConfig::candyConfig[set - 1];
    root().need("btn_back").setVisible(true);
    root().need("cells").removeAllChildren();
    root().need("cells").setPosition(0, -50);
    setText("title", entry.name);
    showPrize("COLLECT\nTHIS SET", game_.state()["catalog_set"][set]);
    for (int candy = 1; const auto& [name, pos] : entry.candies) {
        // The added 50 cancels the shift of the "cells" node: a candy configured at 163 is put at
        // 213 and appears at 163 on the page.
        Node& cell = addCell("candy_piece", pos + Vec2{0, 50});
        cell.setName(format("candy_%d", candy));
        cell.need<Label>("name").setText(name);
        constexpr float kSide = 130;
        showFound(addCandy(cell.need("icon"), set, candy, kSide),
                  game_.getCatalogSets()[set][candy].number() > 0);
        if (game_.isUnSeePiece(set, candy)) BoardKit::tagAsNew(game_, cell.need("icon"), kSide);
        ++candy;
    }
    // Comes last, because the loop above still has to find out which candies are new.
    game_.markSeeCandy(set);
}
