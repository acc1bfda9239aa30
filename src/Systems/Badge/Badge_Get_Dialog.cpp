/*
 * Plays the show for newly earned badges as a chain of animations. showNext fills one node with a
 * task and passes itself to `enter` as the next step, so each entrance starts the following one.
 * When the list is used up the collect button appears, and tapping it swaps that node for the one
 * with the picks, which comes in by the same motion. From there the player starts the pick game or
 * closes the dialog.
 */
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

// Animation lengths are counted in sixtieths of a second, so 15 of them are a quarter of a second.
constexpr double kSixtieth = 1 / 60.0;

/// Shows the badges that the player has just earned, one after the other, and then the picks that he has now.
/// Opened with `tid`, the theme, and `taskIdList`, at least one task.
class Badge_Get_Dialog : public CreatorNode {
public:
    // The task list is copied in depth, so that changes to the caller's data cannot alter a show
    // that is running.
    explicit Badge_Get_Dialog(const Value& data)
        : CreatorNode("badge/ui/badge_get_v"), theme_(static_cast<int>(data["tid"].integer())),
          tasks_(data["taskIdList"].deepCopy())
    {
        BadgeArt::playSpine(root().need("spine_bg"), "get_bg", "animation2");
        BadgeArt::playSpine(root().need("spine_ribbon"), "ribbon", "animation", false);
        BadgeArt::playSpine(get_.need("spine_title"), "get_title");
        BadgeArt::playSpine(prize_.need("spine_title"), "prize_title");
        for (Node* part : {&get_, &prize_}) {
            BadgeArt::playSpine(part->need("left_node.spine_bg"), "pick_win");
            part->setVisible(false);
        }
        prize_.need<Label>("panel.right_node.label_count").setText(std::to_string(badges_.getPickLeft()));
        // Hidden until showNext has run out of tasks, so the badges cannot be skipped with it.
        collect_.setVisible(false);
        collect_.onClick([this] { showPicks(); });
        BackKey::taps(collect_);
        onClick("root.prize_node.btn_play", [this] {
            badges_.showBadgePickDialog();
            hide();
        });
        onClick("root.prize_node.btn_close", [this] { hide(); });
    }

protected:
    // Until the picks are shown, the back key does not close the dialog; it is tied to the collect
    // button instead.
    bool closesOnBack() const override { return prize_.isVisible(); }
    void onShow() override
    {
        run(sequence(delay(0.36), call([this] {
                         BadgeArt::playSound("badge_get");
                         showNext();
                     })));
    }

private:
    void showNext()
    {
        // Tasks count from 1, so the counter is raised before use. With two tasks the third call
        // finds 3 > 2 and brings in the button instead of a badge.
        if (++shown_ > static_cast<int>(tasks_.length())) return ActionTools::graduallyShow(collect_, 0, 0.2);
        auto task = static_cast<int>(tasks_[shown_].integer());
        Node& text = get_.need("panel.right_node");
        text.need<Label>("label_name").setText(BadgeThemes::getTaskName(task));
        auto& pick = text.need<Label>("label_pick");
        // One pick reads "x1 PICK" and two read "x2 PICKS". Without a count from the server the
        // label is left alone.
        if (Value picks = badges_.getTaskPickCount(theme_, task))
            pick.setText(format("x%.0f PICK%s", picks.number(), picks.number() > 1 ? "S" : ""));
        // Has to follow setText, because the label's width depends on its text.
        LabelTools::adaptForTwoElement(text.need("pick"), pick, 560);
        Node& badge = get_.need("left_node.frame_node");
        BadgeArt::showTier(badge, BadgeConfig::getTaskType(task));
        BadgeArt::showTaskIcon(badge.need("icon"), theme_, task, false);
        enter(get_, [this] { showNext(); });
    }

    /// The picture lands in the middle and rises, and the text unfolds below it.
    static void enter(Node& part, std::function<void()> entered)
    {
        part.setVisible(true);
        Node &picture = part.need("left_node"), &text = part.need("panel.right_node");
        auto rise = [&picture](double ticks, float y) { return moveTo(ticks * kSixtieth, {picture.x(), y}); };
        // The same nodes serve every badge, so what the last entrance left behind is stopped and
        // reset first.
        picture.stopAll();
        picture.setScale(0);
        picture.setPosition(picture.x(), 0);
        picture.run(sequence(scaleTo(10 * kSixtieth, 1.4f), scaleTo(10 * kSixtieth, 1), delay(15 * kSixtieth),
                             rise(10, 200), rise(10, 155), rise(10, 162)));
        text.stopAll();
        text.setScale(0.5f, 0);
        // The wait of 35 ticks equals the picture's 10 + 10 + 15 before it rises, so the text
        // unfolds as the rise begins. In all 90 ticks pass before `entered` runs, 1.5 seconds for
        // each badge.
        text.run(sequence(delay(35 * kSixtieth), scaleTo(15 * kSixtieth, 1, 1.1f),
                          scaleTo(10 * kSixtieth, 1, 0.95f), scaleTo(10 * kSixtieth, 1, 1),
                          delay(20 * kSixtieth), call(std::move(entered))));
    }

    void showPicks()
    {
        // A second tap would start the exit, and with it the entrance of the picks, twice.
        collect_.setTouchable(false);
        BadgeArt::playSound("badge_get_btn");
        // The `::` selects the action that hides a node. A plain hide() here would be the dialog's
        // own and close it.
        get_.run(sequence(scaleTo(15 * kSixtieth, 1.3f), scaleTo(10 * kSixtieth, 0), ::hide(),
                          call([this] { enter(prize_, {}); })));
    }

    BadgeController& badges_ = BadgeController::getInstance();
    Node& get_ = root().need("get_node");
    Node& prize_ = root().need("prize_node");
    // Taken from `get_`, which must therefore be declared earlier.
    Button& collect_ = get_.need<Button>("btn_collect");
    const int theme_;
    const Value tasks_;
    int shown_ = 0;
};

const Popup<Badge_Get_Dialog> badgeGetPopup("badge_get", {"badge"});

} // namespace
