/*
 * Adds an optional LATER button below the main one, and lets the main button replace the dialog
 * with the card album.
 */
#include "src/Systems/Activity/Activities/CollectionSeason/ActivityCollectionSeasonDialog.h"

#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Labels/LabelMaker.h"

ActivityCollectionSeasonDialog::ActivityCollectionSeasonDialog(std::string activity_name,
                                                               std::string_view path, const Value& data)
    : ActivityBaseDialogCreator(std::move(activity_name), path, data)
{
    if (data["showLaterBtn"]) initBtnLater();
}

void ActivityCollectionSeasonDialog::initBtnLater()
{
    // Subclasses may call this too, and a second call keeps the first button.
    if (later_btn) return;
    constexpr Size kTouchArea{160, 44};
    auto& button = root().need("btn_main").add(std::make_shared<Button>());
    button.setName("later_btn");
    button.setSize(kTouchArea);
    button.setPosition(0, -70);
    button.onClick([this] { hide(); });
    auto& label = button.add(LabelMaker::create("commonfonts/Glober_Heavy.ttf", "LATER", 28));
    label.setUnderline(true);
    // Half of the 160 by 44 touch area, (80, 22), is its centre.
    label.setPosition(kTouchArea.width / 2, kTouchArea.height / 2);
    later_btn = button;
}

void ActivityCollectionSeasonDialog::onClickBtnMain()
{
    // The close callback is taken out before close(true) runs, so it goes to the album.
    CollectionControl::popupCollectionDialog(OpenStyle::AtOnce, {{"from", from}}, takeClosed());
    close(true);
}
