/*
 * Shows the photo album and claims the prizes of its boxes. showAlbum() draws everything from the
 * stored state and decides whether the collect button or the hint is seen. collect() sends one
 * claim without naming a box, then draws the album again and opens the prize dialog if the claim
 * was not refused.
 */
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerCollectionDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerActController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

SummerCollectionDialog::SummerCollectionDialog(SummerActController& played, const Value& data)
    : GameDialog(played, played.getUiPath("album"), data), beach_(played)
{
    UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }});
    showAlbum();
}

void SummerCollectionDialog::showAlbum()
{
    constexpr int kColumns = 4;
    SummerRing::Collection photos = beach_.getCollectionCnt();
    auto& cards = BoardGrid::fill(root().need("cards"), 2, kColumns, {146, 190});
    for (int place = 0; const char* card : SummerRing::kCatalog) {
        // The grid counts rows and columns from 1: place 5 goes to row 2, column 2. Two rows of
        // four hold eight photos, so a longer kCatalog needs more rows.
        Node& cell = cards.cell({place / kColumns + 1, place % kColumns + 1});
        Node& photo = BoardKit::fitInto(
            cell.add(std::make_shared<Sprite>(game.getPicturePath(format("photo_%s.png", card)))), 176);
        photo.setRotation(place % 2 == 0 ? -3 : 3);
        bool isFound = SummerRing::Collection::isFound(game.state()["catalog"][card]);
        photo.setGrey(!isFound);
        photo.setOpacity(isFound ? 255 : 120);
        ++place;
    }
    auto& boxes = BoardGrid::fill(root().need("boxes"), 1, std::ssize(SummerRing::kBoxes), {194, 230});
    bool isAnyDue = false;
    // Two different keys are in use here: catalog_reward is read by the box's number, from 1, but
    // isDue() takes the number of photos that the box asks for.
    for (int box = 1; int threshold : SummerRing::kBoxes) {
        Node& cell = boxes.cell({1, box});
        CreatorUITools::getInstance().createUi(game.getUiPath("album_box"), cell);
        cell.need<Label>("photos").setText(format("%d PHOTOS", threshold));
        CommonRewardLayout::fill(cell.need("prize"), Rewards::described(game.state()["catalog_reward"][box]),
                                 {.cell = {.size = 80, .num_scale = 1.3f}, .spacing = 0});
        cell.need("light").setVisible(photos.isDue(threshold));
        cell.need("tick").setVisible(photos.shown >= threshold);
        isAnyDue |= photos.isDue(threshold);
        ++box;
    }
    root().need("collect_node").setVisible(isAnyDue);
    root().need("hint").setVisible(!isAnyDue);
    // collect() has switched the button off, so it must be switched on again here when a box is
    // still due.
    root().need<Button>("collect_node.btn").setEnabled(isAnyDue);
}

/// However the request ends, the stored album is shown.
void SummerCollectionDialog::collect()
{
    // Off until showAlbum() runs again, so a second tap cannot send another claim meanwhile.
    root().need<Button>("collect_node.btn").setEnabled(false);
    // The answer may come after the dialog has closed. Both callbacks test this handle before they
    // touch any member.
    Handle<Node> self(*this);
    auto failed = [self, this] {
        if (self) showAlbum();
    };
    auto answered = [self, this](const Prize& prize) {
        if (!self) return;
        showAlbum();
        // A refused claim still refreshes the album above, but there is no prize to show.
        if (prize.isRefused()) return;
        game.openDialogByKey("COLLECT_LEVEL_DIALOG",
                             {{"prize", PrizeParcel::wrap(prize)}, {"title", "BOX OPENED!"}});
    };
    beach_.requestCollectCatalog({answered, failed});
}
