/*
 * Draws both sides' final scores while the dialog is built, asks for the reward once it is shown,
 * and empties the round's data when it closes. That order matters, because the texts and heads are
 * read from data that no longer exists after the close. The popup constant at the end ties the
 * dialog to its name and its resource package.
 */
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/Systems/BigGuyClash/ClashResultDialog.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Settles a round in which the player has too few bananas for a share.
class BigGuyClashTimeOverDialog : public ClashResultDialog {
public:
    BigGuyClashTimeOverDialog() : ClashResultDialog("big_guy_clash/ui/time_over_dialog")
    {
        constexpr float kHeadSize = 118;
        ClashLook::showType(root().need("jar_node"), "type_");
        showSides(root(), "head", kHeadSize, kHeadSize);
        // An index of 0 means that no jar was reached, the same reading the header's jar views
        // give it.
        ActionTools::showOnlyChild(root().need("info_node"),
                                   clash_.getMaxCrownIndex() == 0 ? "info_1" : "info_2");
        UICommonButton::create(root().need("back_btn"), {"BACK", [this] { hide(); }, 2});
    }

protected:
    void onShow() override
    {
        ClashResultDialog::onShow();
        clash_.requestCollectReward();
    }

    /// The dialog does not wait for the reply.
    void onClose() override
    {
        // Emptied before the base class pushes its header refresh, so whoever handles that event
        // no longer finds the round.
        clash_.getData().removeAll();
        ClashResultDialog::onClose();
    }
};

const Popup<BigGuyClashTimeOverDialog> clashTimeOverPopup(BigGuyClashControl::TIME_OVER_DIALOG,
                                                          {BigGuyClashControl::kPackage});

} // namespace
