/*
 * Offers one dialog under two activity names, for the start and for the end of a season. While the
 * program's static objects are set up, it declares a popup for each name and registers a page for
 * each pair of name and album skin. Popups and pages are built by the same create function, so
 * they look alike.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Ports/Collection.h"
#include "src/Systems/Activity/Activities/CollectionSeason/ActivityCollectionSeasonDialog.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Advertises the first or the last week of any season.
class CollectionSeasonPromo : public ActivityCollectionSeasonDialog {
public:
    CollectionSeasonPromo(const std::string& name, const Value& data)
        : ActivityCollectionSeasonDialog(name, "activity_common/ui/season_promo", data)
    {
        ActivityLook look = ActivityLook::of(name);
        // Any name other than "collection_season" gets the closing line.
        look.line = name == "collection_season" ? "Find new cards for the season's prizes!"
                                                : "Last days to win the season's prize!";
        dressActivityDialog(root(), look);
        root()
            .need<Label>("season_label")
            .setText("SEASON " + std::to_string(Ports::Collection::getSeason()));
        showTimeLeft(root().need<Label>("time_label"), activityName);
        UICommonButton::create(root().need("btn_main"), {"OPEN ALBUM", [this] { onClickBtnMain(); }, 0.9});
    }
};

/// The events center looks for a page in the package of the album's skin.
const bool collectionSeasonPromos = [] {
    constexpr int kAlbumSkins = 14;
    for (std::string name : {"collection_season", "collection_season_end"}) {
        // The name is copied into the function, which is kept and called long after the loop has
        // ended.
        auto create = [name](const Value& data) {
            return std::make_shared<CollectionSeasonPromo>(name, data);
        };
        PopupController::declare(
            name + "_popup",
            {.create = [create](const std::string&, const Value& data) { return create(data); },
             .packages = {{"system", "activity_common"}}});
        // Skin 3 gives "collection_season_3/ActivityCenterDialog", for example. Skins count from
        // 1, and one above kAlbumSkins gets no page here.
        for (int skin = 1; skin <= kAlbumSkins; ++skin)
            ClassRegistry::Entry page(name + "_" + std::to_string(skin) + "/ActivityCenterDialog",
                                      [create](const Value& data, const Once<>&) { return create(data); });
    }
    // The value itself means nothing: it gives the constant an initializer, and that runs the
    // registration.
    return true;
}();

} // namespace
