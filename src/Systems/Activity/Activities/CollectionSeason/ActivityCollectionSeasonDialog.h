#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

/// Base of the dialogs that advertise a season of the card album. Their layout has a node `btn_main`, below
/// which "LATER" appears when their data has `showLaterBtn`.
class ActivityCollectionSeasonDialog : public ActivityBaseDialogCreator {
public:
    ActivityCollectionSeasonDialog(std::string activity_name, std::string_view path, const Value& data);

protected:
    void initBtnLater();
    /// Opens the album, which takes over this dialog's close callback.
    void onClickBtnMain();

    /// What the album is told of where the player came from.
    std::string from = "activity_center";

private:
    Handle<Button> later_btn;
};
