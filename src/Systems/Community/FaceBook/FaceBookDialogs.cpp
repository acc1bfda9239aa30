/*
 * Builds the dialogs around connecting: the invitation, the collection of the reward and the
 * notice of a failed sign-in. createFaceBookDialog() picks one of the first two by the popup's
 * `type`, while the third has a popup of its own and serves other platforms too. Taps go on to
 * FaceBookControl or LoginControl, and the dialog hides without awaiting the sign-in. Only the
 * collection waits for an answer, with its buttons off.
 */
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Download/ResourcePath.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr ResourcePath kFaceBook{"activities/facebook_new"};

/// Asks the player to connect.
class InvitationDialog : public CreatorNode {
public:
    explicit InvitationDialog(const std::string& layout) : CreatorNode(kFaceBook.getCreatorUIPath(layout))
    {
        // The class serves two layouts, which need not have the same nodes, hence the lookups that
        // accept a missing one.
        for (const char* button : {"root.btn_play", "root.connect_btn"})
            onClickIfThere(button, [this] {
                FaceBookControl::getInstance().connect();
                hide();
            });
        onClickIfThere("root.btn_close", [this] { hide(); });
        if (Node* heading = root().find("select.sprt_2")) showAmountInPlaceOf(*heading);
    }

protected:
    void playShow() override
    {
        // Layouts with an Animation component play their own clips, and others fall back to the
        // base class. playHide() makes the same choice.
        if (auto* animation = root().component<Animation>()) return animation->play("ani_in");
        CreatorNode::playShow();
    }
    double playHide() override
    {
        auto* animation = root().component<Animation>();
        if (!animation) return CreatorNode::playHide();
        animation->play("ani_out");
        return 0.5;
    }

private:
    static void showAmountInPlaceOf(Node& heading)
    {
        constexpr float kWidest = 340;
        double coins = FaceBookControl::getInstance().promisedReward();
        // Without a promised amount the layout's own heading stays.
        if (coins <= 0) return;
        // Added to the heading's parent, so that the heading's position holds for the row as well.
        Node& row = heading.parent()->add(
            CreatorUITools::getInstance().createUi(kFaceBook.getCreatorUIPath("reward_node")));
        row.setPosition(heading.position());
        auto& amount = row.need<Label>("coins_layout.font");
        amount.setText(FONTS::format(coins, true));
        LabelTools::adaptForTwoElement(row.need("coins_layout.coins"), amount, kWidest);
        row.setScale(1.15f);
        heading.setVisible(false);
    }
};

/// The first connection is there, and pays. Its button is the only way out.
class ConnectSuccessDialog : public CreatorNode {
public:
    ConnectSuccessDialog() : CreatorNode(kFaceBook.getCreatorUIPath("connect_success"))
    {
        auto& amount = root().need<Label>("coins_node.coins_label");
        amount.setText(FONTS::format(FaceBookControl::getInstance().reward(), true));
        LabelTools::adaptForTwoElement(root().need("coins_node.coins_img"), amount, 540);
        root().need("bg.effect_caidai").setVisible(true);
        UICommonButton::create(root().need("btn_play"), {"COLLECT", [this] { collect(); }});
    }

protected:
    // The component is used without a test, so this layout must have one.
    void playShow() override { root().component<Animation>()->play("connect_success_ani_in"); }
    double playHide() override
    {
        root().component<Animation>()->play("connect_success_ani_out");
        // A floating-point division, about 0.47; with two integers it would give 0.
        return 14 / 30.0;
    }
    bool closesOnBack() const override { return false; }

private:
    void collect()
    {
        // Keeps a second tap from sending another request while this one is open.
        enableButtons(false);
        // The dialog may be gone when the answer comes, so both callbacks test their handle first.
        // After a payment it stays until the coins have flown, since they start from one of its
        // nodes.
        auto collected = [dialog = Handle<ConnectSuccessDialog>(*this)](const Prize& prize) {
            if (dialog) prize.flyFrom(dialog->root().need("spine_coins"), [dialog] { dialog->hide(); });
        };
        auto unanswered = [dialog = Handle<ConnectSuccessDialog>(*this)] {
            if (dialog) dialog->hide(); // coins that were not paid wait in the inbox
        };
        FaceBookControl::getInstance().collectReward({collected, unanswered});
    }
};

/// A sign-in failed, on whichever platform: `platform`.
class ConnectErrorDialog : public CreatorNode {
public:
    explicit ConnectErrorDialog(const Value& data) : CreatorNode(kFaceBook.getCreatorUIPath("connect_error"))
    {
        // Data without a platform means Facebook, the name that the layout already carries.
        std::string platform = data["platform"].text(ACCOUNT_PLATFORM::FACEBOOK);
        if (platform != ACCOUNT_PLATFORM::FACEBOOK) nameOther(LoginPlatforms::titleOf(platform));
        onClick("root.btn_close", [this] { hide(); });
        UICommonButton::create(root().need("btn_play"),
                               {"TRY AGAIN", [this, platform] {
                                    LoginControl::getInstance().loginPlatform(platform);
                                    hide();
                                }});
    }

private:
    /// The sentence is the second of two labels with one name.
    void nameOther(const std::string& platform)
    {
        // A lookup by name could not tell the two labels apart, so this goes through the root's
        // direct children. A label without the word keeps its text.
        for (const auto& child : root().children())
            if (auto* label = dynamic_cast<Label*>(child.get()))
                label->setText(replaceAll(label->text(), "Facebook", platform));
    }
};

std::shared_ptr<CreatorNode> createFaceBookDialog(const Value& data)
{
    // A value other than Connected and PlainInvitation opens the layout "facebook_connect".
    int64_t type = data["type"].integer();
    if (type == FaceBookControl::Connected) return std::make_shared<ConnectSuccessDialog>();
    return std::make_shared<InvitationDialog>(type == FaceBookControl::PlainInvitation ? "first_page"
                                                                                       : "facebook_connect");
}

// The class depends on the data, so this popup names the common base and gets a factory. The next
// one has a single class and needs none.
const Popup<CreatorNode> faceBookPopup("facebook_new_popup", {"facebook_new", "commonEffect"},
                                       createFaceBookDialog);
const Popup<ConnectErrorDialog> connectErrorPopup("facebook_new_bind_error_popup",
                                                  {"facebook_new", "commonEffect"});

} // namespace
