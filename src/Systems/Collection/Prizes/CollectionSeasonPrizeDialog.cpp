/*
 * Shows the coins of a finished round, a frame if the round has one, and a line that depends on
 * whether the season's task is complete. The constructor fills everything in and adds the collect
 * button; showing darkens the stage and pops up the trophy and the coins one after the other.
 * Collecting is left to the base class.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Prizes/CollectionPrizeDialog.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Pays a round of the season's task. Its data is the block's `card_task_win`: {win, frame}.
class CollectionSeasonPrizeDialog : public CollectionPrizeDialog {
public:
    explicit CollectionSeasonPrizeDialog(const Value& params)
        : CollectionPrizeDialog("collection_pack/ui/collection_season_prize", params)
    {
        showCoins(root().need("item_coins"), coinsOr(params["win"].number()));
        auto& frame = root().need<Sprite>("sprt_frame");
        // A round without a frame hides the sprite, though its picture is still set below.
        frame.setVisible(!!params["frame"]);
        frame.setPicture(Reward{RewardKind::Frame, 1, std::to_string(params["frame"].integer())}.picture());
        root()
            .need<Label>("label_tip")
            .setText(CollectionSeason::isSeasonCompleted() ? "You have finished the season's task!"
                                                           : "Task done! The next prize is waiting.");
        addCollectButton();
    }

protected:
    void onShow() override
    {
        darken(0.2);
        CollectionSpines::playPackSound("Set_Prizes");
        ActionTools::popupSuccessively({&root().need("spine_trophy"), &root().need("item_coins")}, 0.1, 0.2);
    }
    // Sent on closing, not from onCollected, so the update does not depend on the coins having
    // landed.
    void onClose() override { EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_TASK); }
};

const Popup<CollectionSeasonPrizeDialog> seasonPrizePopup("collection_season_prize_popup",
                                                          {"collection_pack"});

} // namespace
