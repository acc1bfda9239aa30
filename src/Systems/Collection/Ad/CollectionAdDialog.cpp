/*
 * Fills the tiles of one album line and the coin prize while it is constructed, so what it shows
 * is fixed from then on, apart from icons that are still to be downloaded. The main button
 * replaces it with the album.
 */
#include "src/Systems/Collection/Ad/CollectionAdDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Labels/LabelTools.h"

CollectionAdDialog::CollectionAdDialog(int line) : CreatorNode("collection/ui/collection_ad")
{
    auto& ctl = CollectionControl::getInstance();
    for (int place = 0; place < CollectionConfig::SET_COUNT_EACH_LINE; ++place) {
        int set_idx = CollectionConfig::firstSetOfLine(line) + place;
        Node& tile = root().need("set_" + std::to_string(place + 1));
        auto& icon = tile.need<Sprite>("sprt_icon");
        if (!ctl.applySetIconTexture(icon, set_idx)) ctl.registerIconDownloadListener(icon, set_idx);
        auto& name = tile.need<Label>("label_name");
        name.setText(ctl.getSetName(set_idx));
        name.shrinkToWidth(180);
    }
    auto& coins = root().need<Label>("prize.label_coins");
    coins.setText(FONTS::formatCoinsByCount(ctl.getSetCoins(), 18));
    LabelTools::adaptForTwoElement(root().need("prize.sprt_coin"), coins, 480, 1, 14);

    onClick("root.btn_main", [this] { onClickMain(); });
    onClick("root.default_close", [this] {
        Jukebox::playMusic("common_btn_close_music");
        hide();
    });
}

void CollectionAdDialog::onClickMain()
{
    // The callback is taken before hide() and handed to the album, so whoever waits for this
    // dialog goes on waiting until the album is done with it.
    Once<Value> callback = takeClosed();
    hide();
    CollectionPopups::popupCollectionDialog(OpenStyle::AtOnce, {{"from", "activity_center"}}, callback);
}
