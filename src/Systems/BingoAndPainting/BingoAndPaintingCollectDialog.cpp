/*
 * Shows the prize that an ended run left in the inbox and collects it with one button. The press
 * goes to BingoAndPaintingControl; a paid prize flies off before the dialog hides, while a refusal
 * hides it at once. Without a press, the dialog also hides when an inbox update finds the prize
 * gone.
 */
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingControl.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Collects what an ended run has left in the inbox. The board opens it first.
class BingoAndPaintingCollectDialog : public CreatorNode {
public:
    BingoAndPaintingCollectDialog() : CreatorNode(BingoAndPaintingControl::getUiPath("collect"))
    {
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(BingoAndPaintingConfig::kName),
                                   {632, 652}, {0, 0}, 380);
        CommonRewardLayout::fill(
            root().need("items"),
            Rewards::described(BingoAndPaintingControl::getInstance().getInboxExpireData()),
            {.cell = {.size = 132}, .spacing = 6, .maxWidth = 540, .maxScale = 1.6f});
        UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }});
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::UPDATE_DATA,
            [this](const Value&) {
                // Collecting can itself empty the inbox. Without the flag, that update would hide
                // the dialog before the prize has flown.
                if (!isCollecting_ && BingoAndPaintingControl::getInstance().getInboxExpireData().empty())
                    hide();
            },
            *this);
    }

private:
    void collect()
    {
        isCollecting_ = true;
        // Prevents a second request. Nothing enables the buttons again, because the answers lead
        // to hide().
        enableButtons(false);
        // The dialog may be gone by the time the answer comes, so a handle is kept and tested
        // first.
        auto answered = [self = Handle(*this)](const Prize& prize) {
            if (!self) return;
            if (prize.isRefused()) return self->hide();
            prize.flyFrom(self->root().need("items"), [self] { self->hide(); });
        };
        BingoAndPaintingControl::getInstance().collectInboxReward({answered, [answered] { answered({}); }});
    }

    bool isCollecting_ = false;
};

const Popup<BingoAndPaintingCollectDialog> paintingInboxPopup(BingoAndPaintingConfig::kInboxRewards,
                                                              {BingoAndPaintingConfig::kName, "game_boards",
                                                               "activity_common"});

} // namespace
