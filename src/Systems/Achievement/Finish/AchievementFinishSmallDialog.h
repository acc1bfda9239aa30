#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Systems/Achievement/AchievementBanner.h"
#include "src/Systems/Achievement/Rules/AchievementKeys.h"

class ProgressBar;

/// The banner that announces achievements in a slot theme while the reels go on. It slides in below the
/// header, turns its pages by itself, and removes itself after a countdown on the last one. A tap opens the
/// main screen. Pages count from 1.
class AchievementFinishSmallDialog : public Node, public AchievementBanner {
public:
    enum class STATE { SHOWING = 1, HIDING, HIDDEN };
    /// Hears "dialog_shown", "close_clicked", "achievement_scrolled" {currentIndex}, "new_achievement_added"
    /// {totalCount} and "dialog_hidden".
    using Observer = std::function<void(const std::string& name, const Value& fields)>;

    explicit AchievementFinishSmallDialog(Observer observer = {});

    /// A banner without pages leaves at once.
    void show(const Value& data) override;
    void addNewAchievement(const Value& data) override;
    /// Replaces all pages.
    void setAchievementData(const Value& data);
    void hide();
    bool isShowing() const override { return state_ == STATE::SHOWING; }
    STATE getCurrentState() const { return state_; }

    bool isAutoShowingEnabled() const { return isAutoShowing_; }
    void pauseAutoShow();
    void resumeAutoShow();

    bool hasShowAnimation = true, hasHideAnimation = true;
    /// The seconds for which a page stays before the next one.
    double autoShowDuration = 5;
    /// Runs when the banner has left, or after a tap when the main screen has closed.
    Once<> JPCallback;

private:
    struct Page {
        OpenKey key;
        Node* container;
    };

    int pageCount() const { return static_cast<int>(pages_.size()); }
    const Page& page(int number) const { return pages_[static_cast<size_t>(number) - 1]; }
    void addPages(const Value& data);
    void updateIndicators();
    Vec2 onScreenPosition() const;
    void onScreenResize();
    void notify(const char* name, const Value& fields = Value::table());

    void startAutoShow();
    void scheduleNextAutoShow(double extra = 0);
    void startManualScrollCountdown();
    void cancelTimers();
    void scrollToAchievement(int target);
    void onTouchEnded(Vec2 moved);
    void finishHiding();

    Observer observer_;
    ProgressBar* ring_;
    std::vector<Page> pages_;
    int current_ = 1;
    STATE state_ = STATE::HIDDEN;
    bool isAutoShowing_ = false;
};
