/*
 * Runs a popup that reveals pages of newly reached achievements in turn and then hands control to
 * the player. The constructor builds a page for each announced key and hides the controls;
 * playShow() starts a chain of delayed steps on the root, in which playPageShowAnimation() goes on
 * to the next page. The chain ends in endAutoShow(), after the last page, through skip(), or at
 * once without pages, and that turns on swiping and closing.
 */
#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Finish/AnnouncedAchievements.h"
#include "src/Systems/Achievement/Finish/FinishPage.h"
#include "src/Systems/Achievement/Finish/FinishPager.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Announces what the player has just reached. It reveals one page after the other; then the player may leaf
/// through them, and COLLECT leads to the main screen. The steps of that show are actions of the root.
class AchievementFinishDialog : public CreatorNode {
public:
    explicit AchievementFinishDialog(const Value& data)
        : CreatorNode("achievement_packs/achievement_achieved_pop/ui/finish_dialog"),
          pager_(root()
                     .need("page_node.root.PageView")
                     .attach(std::make_shared<FinishPager>(root().need<Button>("page_node.root.pagebtn")))),
          isCollectToHeader_(data["collectToHeader"].boolean())
    {
        isPlayCommonMusicShow = false;
        // Each comes back at its own step: count and skip after a reveal if there is more than one
        // page, the text, the close button and collect_node in endAutoShow(), the tip on a tap.
        for (const char* name :
             {"collect_node", "tip_node", "text_node", "count_node", "skip_node", "Button_Close"})
            root().need(name).setVisible(false);
        UICommonButton::create(root().need("collect_node"),
                               {"COLLECT", [this] { onCollectBtnClicked(); }, 2});
        onClick("root.Button_Close", [this] { hide(); }).setFeedback(Button::Feedback::ZoomAndGrey);
        onClick("root.skip_node", [this] { skip(); });
        onClick("root.text_node.tip_btn", [this] { toggleTip(); });
        onClick("root.text_node.choose_btn", [this] { toggleSmall(); });
        root().need("text_node.choose").setVisible(isSmallChosen());

        // pages_ holds plain pointers in page order. The pager's node owns the pages, so they must
        // stay in it as long as the dialog uses them.
        for (const OpenKey& key : announcedAchievements(data))
            pages_.push_back(&pager_.node().add(std::make_shared<FinishPage>(key)));
        pager_.setCurrentPage(static_cast<int>(data["startIndex"].integer()));
        pager_.onSwitched = [this] { showCount(pager_.getCurrentPage()); };
        pager_.onReleased = [this] { closeTip(); };
    }

    void show(double wait) override
    {
        AchievementController::getInstance().switchToManualMode();
        CreatorNode::show(wait);
        Jukebox::playMusic("NewAchievement_get",
                           {.resPath = "achievement_packs/achievement_achieved_pop/sounds/"});
    }

private:
    enum class Tip { Closed, Opening, Open };

    int totalPages() const { return static_cast<int>(pages_.size()); }
    FinishPage& page(int index) const { return *pages_[static_cast<size_t>(index)]; }
    bool closesOnBack() const override { return pager_.isSwipeOn; }

    void after(double seconds, std::function<void()> step)
    {
        root().run(sequence(delay(seconds), call(std::move(step))));
    }

    // --- The show ---

    void playShow() override
    {
        // About 1.47 seconds. The first page starts then, and the marker is due half a second
        // later.
        constexpr double kIntro = 44.0 / 30;
        showMask(true, 0.2, 220);
        auto& background = root().need<Skeleton>("bg_node.idle");
        background.play("show", false);
        background.queue("idle", true);
        if (pages_.empty()) return endAutoShow();
        after(kIntro, [this] {
            pager_.switchToPage(0, true);
            playPageShowAnimation(0);
        });
        run(sequence(delay(kIntro + 0.5), call([this] { showFirstTimeMarker(); })));
    }

    // After a reveal the pager turns at 2 seconds and the next reveal starts at 2.3, which gives
    // the turn a head start of 0.3. With 2 pages, index 0 leads to index 1, where 1 + 1 == 2 ends
    // the show one second later.
    void playPageShowAnimation(int index)
    {
        page(index).reveal([this, index] {
            for (const char* name : {"count_node", "skip_node"})
                root().need(name).setVisible(totalPages() > 1);
            if (index + 1 == totalPages()) return after(1, [this] { endAutoShow(); });
            after(2, [this] { pager_.nextPage(); });
            after(2.3, [this, index] { playPageShowAnimation(index + 1); });
        });
    }

    // Needs both the stored mark and the guide value to be 0. The mark is set before the animation
    // starts, so later shows find it and return.
    void showFirstTimeMarker()
    {
        constexpr const char* kMark = "first_finishachievement";
        Value guide = AchievementController::getInstance().getAchievementData()["guide"];
        if (Store::shared().integer(kMark) != 0 || guide != 0) return;
        Store::shared().set(kMark, 1);
        ActionTools::scaleShow(root().need("new_node"));
    }

    void showCount(int index)
    {
        root().need<Label>("count_node.count").setText(format("%d/%d", index + 1, totalPages()));
    }

    void skip()
    {
        // Pending steps are dropped first; one that stayed could still turn the page or start a
        // reveal after the show has ended.
        root().stopAll();
        pager_.switchToPage(totalPages() - 1, true);
        for (FinishPage* each : pages_) each->revealAtOnce();
        endAutoShow();
    }

    void endAutoShow()
    {
        pager_.isSwipeOn = true;
        root().need("skip_node").setVisible(false);
        root().need("text_node").setVisible(true);
        root().need("Button_Close").setVisible(true);
        // Without pages the button stays hidden, since a tap on it would ask page() for an entry
        // that does not exist.
        if (!pages_.empty()) ActionTools::scaleShow(root().need("collect_node"));
    }

    // --- The choice of the banner ---

    static bool isSmallChosen() { return Store::shared().integer(AchievementAnnouncer::kSmallSetting) == 1; }

    void toggleSmall()
    {
        Store::shared().set(AchievementAnnouncer::kSmallSetting, isSmallChosen() ? 0 : 1);
        root().need("text_node.choose").setVisible(isSmallChosen());
    }

    // While the tip is still opening, a second tap goes to closeTip(), which acts on Open alone.
    // The tap therefore has no effect until the opening animation has called back.
    void toggleTip()
    {
        if (tip_state_ != Tip::Closed) return closeTip();
        tip_state_ = Tip::Opening;
        ActionTools::scaleShow(root().need("tip_node"), 0, 0.3, [this] { tip_state_ = Tip::Open; });
    }

    void closeTip()
    {
        if (tip_state_ != Tip::Open) return;
        tip_state_ = Tip::Closed;
        ActionTools::scaleHide(root().need("tip_node"));
    }

    // --- Leaving ---

    /// Whoever waits for this popup now waits for the main screen.
    void onCollectBtnClicked()
    {
        // takeClosed() gives the callback away, so a second tap during the exit must not get that
        // far.
        if (isHiding()) return;
        // The callback is taken before hide(), so that it goes to the main screen instead of
        // staying with this popup.
        AchievementController::getInstance().onEnterMain(page(pager_.getCurrentPage()).key(),
                                                         [closed = takeClosed()] { closed(Value()); });
        hide();
    }

    double playHide() override
    {
        auto header = HeaderFooterControl::getInstance().getCurHeader();
        Node* settings = isCollectToHeader_ && header ? header->find("setting_node") : nullptr;
        if (!settings) return CreatorNode::playHide();
        // The header's node may be gone by the time the animation arrives, so a Handle is tested
        // then.
        Handle<Node> target(*settings);
        auto arrive = [target] {
            if (target)
                SpineTools::addSpineAnimation(
                    *target, {.file = "activity_center/spines/jieshou/jieshou", .zOrder = 99});
        };
        return PopupAnimation::popExitEase(node(), {.delay = 0, .callback = arrive, .targetNode = target});
    }

    FinishPager& pager_;
    std::vector<FinishPage*> pages_;
    bool isCollectToHeader_;
    Tip tip_state_ = Tip::Closed;
};

const AchievementPopup<AchievementFinishDialog> achievementFinishPopup("achievement_finish_dialog");

} // namespace
