/*
 * Shows the collection in the activity sidebar and opens the album on a tap. The constructor draws
 * the icon once and subscribes to events; most of them lead to refresh(), which reads the state
 * again from CollectionControl and redraws icon, strip, progress and red point. Bubbles take
 * another path: a landed card sets a flag, and the next REFRESH_TIME event uses it up to decide
 * which tip may appear. The registry entry at the end makes the class available by its path.
 */
#include "engine/core/Text.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

/// The collection's icon in the sidebar. Its strip shows the level that unlocks the album, else how long the
/// next wild card lasts, else the progress of the season's task.
class CollectionSidebar : public BaseTipItem {
public:
    CollectionSidebar() : BaseTipItem("collection_base/ui/collection_sidebar")
    {
        using namespace EVENTNAMES::COLLECTION;
        root().need<Label>("time_node.time_lbl").shrinkToWidth(76);
        root().need<Label>("progress_node.label_progress").shrinkToWidth(112);
        registerRedPoint({.func = [this] { return ctl_.getRedCount(); }, .relate_node = &root()});
        updateFace();
        // A reward's cards are in the block before they are shown, so the icon waits for the screens' events.
        for (const char* event : {EVENTNAMES::USER::LEVEL, UNLOCK_SYSTEM, UPDATE_MAIN, UPDATE_FOOTER_RED,
                                  UPDATE_SET_DATA, UPDATE_FROM_GIFT, UPDATE_TASK, ON_GET_NEW_CARD,
                                  ON_CONSUME_WILD_CARD, ON_COLLECT_GIFT, CLOSE_MAIN_DIALOG})
            listen(event, [this] { refresh(); });
        listen(FLY_CARD_END, [this] {
            // The bubble is not offered here but at the next REFRESH_TIME, which reads and clears
            // this flag.
            hasLandedCard_ = true;
            refresh();
        });
        listen(EVENTNAMES::HEADER::REFRESH_TIME, [this] { offerBubble(); });
    }

    bool _isUnlock() const override { return ctl_.isUnlock(); }

    // The order of the checks decides. An available album opens at once, and an unlocked one that
    // is not yet available goes through the port. While the album is locked, a tap collects stored
    // packs if there are some and otherwise shows the bubble.
    void on_enter_btn_clicked() override
    {
        if (ctl_.isAvailable()) return ctl_.popupCollectionDialog(OpenStyle::AtOnce, {{"from", "sidebar"}});
        if (_isUnlock()) return Ports::Collection::openAlbum();
        ctl_.checkCanStored() ? ctl_.checkCollectStoredCard() : showLockBubble();
    }

private:
    // The event's data is dropped, because the handlers read what they need from the control.
    void listen(const char* event, const std::function<void()>& handler)
    {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, *this);
    }

    void refresh()
    {
        updateFace();
        updateBaseRedPoint();
    }

    // One of three faces shows: locked, wild card, or progress. The lock goes first, so a wild
    // card held below the unlock level does not show.
    void updateFace()
    {
        bool isLocked = !_isUnlock(), hasWild = !isLocked && ctl_.getWildCardCount() > 0;
        root().need("icon_node").setVisible(!hasWild);
        root().need("icon_node_w").setVisible(hasWild);
        root().need("lock_img").setVisible(isLocked);
        root().need("progress_node").setVisible(!isLocked && !hasWild);
        updateTimeStrip(isLocked, hasWild);
        updateProgress();
    }

    /// `time_node` itself follows the NEW mark, so an unused strip hides its parts.
    void updateTimeStrip(bool isLocked, bool hasWild)
    {
        Node& strip = root().need("time_node");
        strip.setVisible(!root().find("newly_opened"));
        strip.need("sprt_frame").setVisible(isLocked || hasWild);
        strip.need("node_clock").setVisible(hasWild);
        auto& level = strip.need<Label>("lock_lbl");
        level.setVisible(isLocked);
        level.setText(format("At Lv.%d", ctl_.getUnlockLevel()));

        auto& time = strip.need<Label>("time_lbl");
        time.setVisible(hasWild);
        // An earlier update may have left a countdown running on this label, so it is stopped once
        // no wild card remains.
        if (!hasWild) return CountDownLabel::stop(time);
        // The countdown follows the card at the head of the stock. One second after it ends, the
        // refresh drops that card and starts on the next one, or returns to the progress face. The
        // wait puts the refresh past the expiry, as a card with time left would be kept.
        CountDownLabel::start(
            time, [end = ctl_.getWildEndTs()] { return ServerClock::getTsLeftTimeNew(end); },
            [this] { run(sequence(delay(1), call([this] { refresh(); }))); });
    }

    void updateProgress()
    {
        Value task = ctl_.getSeasonTask();
        // Normal and golden cards share one bar: 30 of 40 and 5 of 10 read "35/50" and fill 70
        // percent.
        double found = task["normal_current"].number() + task["gold_current"].number();
        double target = task["normal_target"].number() + task["gold_target"].number();
        if (target <= 0) { // without a task, the album itself is the goal
            found = ctl_.getCardCount();
            // At least 1, so the percentage below never divides by zero.
            target = std::max(1, ctl_.getCardMaxCount());
        }
        bool isDone = ctl_.isSeasonCompleted();
        root().need<Gauge>("progress_node.sprt_progress").setPercentage(isDone ? 100 : 100 * found / target);
        root()
            .need<Label>("progress_node.label_progress")
            .setText(isDone ? "COMPLETED" : format("%.0f/%.0f", found, target));
    }

    /// One bubble at most. Those of the season follow a card; the unlock brings none.
    void offerBubble()
    {
        using enum CollectionTips::SidebarTipKey;
        // The flag is cleared even if no bubble results, so a landed card gives the season's tips
        // a single chance. If the unlock tip is due at the same time, it goes first and they wait
        // for another card.
        bool followsCard = std::exchange(hasLandedCard_, false);
        for (auto [key, row] : {std::pair{unlock, "collection_up_level2"},
                                {new_season, "collection_new_season_two_week_get"},
                                {season_end, "collection_season_end_same_day_first_get"}}) {
            if ((key != unlock && !followsCard) || !ctl_.needShowTip(key) || !ctl_.isAvailable()) continue;
            ctl_.updateTipCache(key);
            return ActivitySidebarController::getInstance().addTips(row);
        }
    }

    /// Beside the icon, towards the screen's middle, and outside the column, which would clip it.
    void showLockBubble()
    {
        constexpr float kBeside = 180;
        // Created at the first tap and reused afterwards.
        if (!lockBubble_) lockBubble_ = add(std::make_shared<Node>());
        // addBubbleTip() can have taken the bubble out of this node, so it returns here first; the
        // position below is relative to the icon.
        lockBubble_->changeParent(*this, false);
        // An icon in the right half of the screen gets its bubble on the left, at -180, and the
        // others on the right.
        lockBubble_->setPosition(toWorld({}).x > Screen::center().x ? -kBeside : kBeside, -60);
        lockBubble_->setVisible(true);
        ActivitySidebarController::getInstance().addBubbleTip(*lockBubble_);
        ctl_.showTip("collection_base/ui/sidebar_tip", *lockBubble_);
    }

    CollectionControl& ctl_ = CollectionControl::getInstance();
    bool hasLandedCard_ = false;
    Handle<Node> lockBubble_;
};

// Constructed at program start. The string is the key under which the class is found, so it must
// match what the sidebar asks for.
const auto collectionSidebarEntry =
    ClassRegistry::entryOf<CollectionSidebar>("Systems/Collection/CollectionSidebar");

} // namespace
