/*
 * Shows the rewards that burst bubbles have brought and collects them all with one request. The
 * constructor reads the controller's prize list twice: once for the frame ids, once for the merged
 * display list. A tap on the button sends the request, and the answer decides the rest. A refusal
 * closes the dialog at once; otherwise the rewards fly off, the pending frame dialogs follow, and
 * the dialog closes last.
 */
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// What the spins' bubbles have brought, to be collected at once. New frames are shown afterwards.
class Act_5007804_BubbleCollectDialog : public ActivityBaseDialogCreator {
public:
    explicit Act_5007804_BubbleCollectDialog(const Value& data)
        : ActivityBaseDialogCreator("act_5007804",
                                    "activities/act_5007804/ui/Act_5007804_BubbleCollectDialog", data),
          button_(UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }, 2}))
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName), {636, 656}, {0, 60},
                                   330);
        // Read while the dialog is built, so the frame dialogs after the flight work from the list
        // as it stood before the request.
        frames_ = CakeBubbles::extractFrameIdsFromBubblePrize(cake.getBubblePrizeList());
        CommonRewardLayout::fill(root().need("rewards"), cake.getBubbleCollectDisplayPrizeList(),
                                 {.cell = {.size = 136, .common_item_btn = true},
                                  .spacing = 4,
                                  .maxWidth = 540,
                                  .maxScale = 1.8f});
    }

private:
    void collect()
    {
        // Disabled before the request leaves, so a second tap cannot send another. It is not
        // enabled again, as each outcome leads to close().
        button_.setEnabled(false);
        // The handle is tested again in each step, because the dialog may be gone by the time the
        // answer, the flight or the last frame dialog is done.
        auto answered = [self = Handle<Act_5007804_BubbleCollectDialog>(*this)](const Prize& prize) {
            if (!self) return;
            if (prize.isRefused()) return self->close(); // the page below shows what the server says
            self->button_.setVisible(false);
            prize.flyFrom(self->root().need("rewards"), [self] {
                if (self)
                    CakeBubbles::showPendingFrameDialogs(self->frames_, [self] {
                        if (self) self->close();
                    });
            });
        };
        Act_5007804_ActivityController::getInstance().requestCollectBubblePrize(
            {}, {answered, [answered] { answered({}); }});
    }

    Button& button_;
    std::vector<int64_t> frames_;
};

const Popup<Act_5007804_BubbleCollectDialog>
    cakeGifts(Act_5007804_ActivityConfig::popupNameEnum::BUBBLE_COLLECT_DIALOG,
              {"act_5007804", "game_boards", "activity_common"});

} // namespace
