/*
 * Shows the minutes left and the crowns at stake, and offers two ways out that both end in hide().
 * Staying just closes the dialog, while leaving first extends the callback that runs on closing,
 * so the move to the lobby happens after the dialog is gone. The end of the round closes it too,
 * without going to the lobby.
 */
#include "engine/core/Text.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashEvents.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

/// Asks a player who leaves a theme in the round's last minutes whether he would rather stay.
class BigGuyClashTipDialog : public CreatorNode {
public:
    explicit BigGuyClashTipDialog(const Value& data) : CreatorNode("big_guy_clash/ui/tip_dialog")
    {
        ClashLook::showType(root().need("jar_node"), "type_");
        ClashLook::showType(root(), "token_");
        auto& minutes = root().need<Label>("time_lbl");
        minutes.setText(numberText(std::ceil(clash_.getClashRemainingTime() / 60)));
        LabelTools::adaptForTwoElement(root().need("ends"), minutes, 560, 1, 14);
        // The last entry belongs to the highest jar, since jars count up through the list. back()
        // needs a list with at least one entry.
        root().need<Label>("lbl").setText(
            FONTS::formatByCount4(clash_.getCrownList().back(), 5, false, true));
        // The lobby function is stored inside the closure, because the click comes long after the
        // constructor's reference to `data` has ended.
        UICommonButton::create(
            root().need("btn_lobby"),
            {"GO TO LOBBY", [this, toLobby = data["to_lobby_func"]] { onLobby(toLobby); }, 3, "blue"});
        UICommonButton::create(root().need("btn_keep"), {"KEEP FIGHTING", [this] { hide(); }, 3});
        showCheck();
        onClick("root.not_show_node.btn", [this] {
            clash_.setNotShowTipDialogToOpposite();
            showCheck();
        });
        // The result opens now, and its crowns need the theme uncovered.
        EventCenter::registerObjectEvent(
            EVENTNAMES::BIG_GUY_CLASH::ROUND_END, [this](const Value&) { hide(); }, *this);
    }

private:
    // Reads the flag back from the control, so the dialog holds no copy that could drift from it.
    // It runs once at building and again after each click.
    void showCheck() { root().need("not_show_node.check").setVisible(clash_.getNotShowTipDialog()); }

    void onLobby(const Value& toLobby)
    {
        // The callback already set for closing is wrapped, not dropped: it still receives its
        // result first, and only then does the lobby function run. The wrapper has to be in place
        // before hide() starts the closing.
        onClosed([closed = takeClosed(), toLobby](const Value& result) {
            closed(result);
            toLobby();
        });
        hide();
    }

    BigGuyClashControl& clash_ = BigGuyClashControl::getInstance();
};

const Popup<BigGuyClashTipDialog> clashTipPopup(BigGuyClashControl::TIP_DIALOG,
                                                {BigGuyClashControl::kPackage});

} // namespace
