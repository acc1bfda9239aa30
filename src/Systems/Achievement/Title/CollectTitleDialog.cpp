/*
 * Takes a newly won title from its first appearance to the moment it is worn. The constructor
 * fills the card and hangs it in a slot of the "idle" skeleton, which onShow plays, with a guide
 * step on top if one is due. The same card node then changes parent as the dialog goes on: to the
 * guide's upper layer, and to the root for the equip animation. While the guide or that animation
 * runs, isBusy_ keeps the dialog from being closed or equipped a second time.
 */
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/CommonUI/CountDownLine.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

namespace {

/// Shows a title that an achievement has brought, on a card with the player's name, and offers to wear it.
class CollectTitleDialog : public CreatorNode {
public:
    explicit CollectTitleDialog(const Value& data)
        : CreatorNode("achievement_packs/achievement_base/ui/collect_title"),
          title_id_(data["title_id"].integer(1)), card_(root().need("desc_node"))
    {
        isPlayCommonMusicShow = false;
        onClick("root.btn_skip", [this] { hide(); });
        onClick("root.btn_eq", [this] { onBtnEqClicked(); });
        onClick("root.kong_btn", [this] { hide(); });

        constexpr size_t kNameBytes = 12;
        std::string name = User::getInstance().getUserName();
        // The limit counts bytes, not letters: a name of 12 bytes is shown whole, one of 13 is cut
        // and gets dots. Names in multi-byte scripts reach it after fewer letters.
        card_.need<Label>("name").setText(
            name.size() > kNameBytes ? std::string(cutUtf8(name, kNameBytes)) + "..." : name);
        auto title = ProfileControl::createTitleSprite(title_id_);
        if (!title) {
            logs::warn("CollectTitleDialog: title icon missing: " + std::to_string(title_id_));
            title = std::make_shared<Sprite>("commonImages/achievement_loading.png");
        }
        card_.need("title").add(title).setPosition(0, -30);
        // In the slot the card follows the skeleton's movement. If the skeleton has no such slot,
        // the card stays in desc_node and is still shown.
        if (Node* slot = root().need<Skeleton>("idle").slotNode("chacao1")) card_.changeParent(*slot, false);
    }

private:
    static constexpr int kGuideStep = 6;
    static constexpr double kWait = 10; // for a tap, before the dialog goes on by itself

    bool closesOnBack() const override { return !isBusy_; }

    // The back key and both buttons are blocked together, or a tap could hide the dialog or start
    // a second equip in the middle of an animation. The button "kong_btn" is left out because
    // equip() shows it at the very end.
    void setBusy(bool isBusy)
    {
        isBusy_ = isBusy;
        for (const char* name : {"btn_skip", "btn_eq"}) root().need<Button>(name).setTouchable(!isBusy);
    }

    void onShow() override
    {
        showMask(true, 0.33, 220);
        Jukebox::playMusic("Title_get", {.resPath = "achievement_packs/achievement_base/sounds/"});
        auto& idle = root().need<Skeleton>("idle");
        idle.play("ani_tanchu", false);
        idle.queue("ani_idle", true);

        AchievementController& ctl = AchievementController::getInstance();
        // The guide appears only for a player who stands at step 5, and step 6 is recorded before
        // it is shown.
        if (ctl.getAchievementGuide() != kGuideStep - 1) return;
        ctl.setGuideFlag(kGuideStep);
        // Busy starts here and not in showGuide, because a tap on "btn_eq" during the 0.33 seconds
        // of delay would move the card while the guide is about to take it.
        setBusy(true);
        root().run(sequence(delay(0.33), call([this] { showGuide(); })));
    }

    void showGuide()
    {
        Node& tip =
            root()
                .need("guide_node")
                .add(CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/guide_6"),
                     2);
        // The card goes to up_node, not guide_node, because `end` empties guide_node and would
        // take the card with it. It isn't moved back afterwards; onBtnEqClicked takes it from
        // whichever parent it has.
        card_.changeParent(root().need("up_node"), true, 3);
        auto end = [this] {
            setBusy(false);
            root().need("guide_node").removeAllChildren();
        };
        // The line shrinks for 10 seconds and then ends the guide; a tap on the mask ends it
        // sooner. Both share `end`, which removes the tip that holds them.
        tip.need("root.line").run(sequence(scaleTo(kWait, 0, 1), call(end)));
        tip.need<Button>("root.mask_btn").onClick(end);
    }

    void onBtnEqClicked()
    {
        constexpr double kFrame = 1.0 / 30;
        const std::string light = "achievement_packs/achievement_base/spines/collect_title/bg";
        setBusy(true);
        // The card has to leave its parent first: it may still hang in "idle", which fades out
        // below, and would fade with it.
        card_.changeParent(root(), true, 100);
        for (const char* name : {"bg_node", "btn_skip", "btn_eq", "idle"})
            ActionTools::graduallyHide(root().need(name));
        SpineTools::addSpineAnimation(card_.need("down"),
                                      {.file = light, .animateName = "idle", .isLoop = true});
        ActionTools::graduallyShow(card_.need("down"), 10 * kFrame, 10 * kFrame);
        SpineTools::addSpineAnimation(card_.need("up"), {.file = light, .animateName = "show"});
        // The steps take 15 + 4 + 10 frames at 30 per second, so equip() runs after about 0.97
        // seconds.
        card_.run(sequence(scaleTo(15 * kFrame, 1.2f), scaleTo(4 * kFrame, 1), delay(10 * kFrame),
                           call([this] { equip(); })));
    }

    void equip()
    {
        ProfileControl::getInstance().sendUserInfo({{"title_id", title_id_}});
        CountDownLine::Options line{
            .text = "Tap to continue", .size = {190, 2}, .runTime = kWait, .touchFunc = [this] { hide(); }};
        root().add(std::make_shared<CountDownLine>(line)).setPosition(0, -398);
        root().need("kong_btn").setVisible(true);
        // Clears the flag directly instead of calling setBusy(false), so the dialog can be closed
        // again while the two faded buttons stay untouchable.
        isBusy_ = false;
    }

    int64_t title_id_;
    // Refers to a node of the layout, which is moved between parents but not replaced, so the
    // reference holds for the life of the dialog.
    Node& card_;
    bool isBusy_ = false;
};

const AchievementPopup<CollectTitleDialog> collectTitlePopup("achievement_collect_title_dialog");

} // namespace
