#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementKeys.h"
#include "src/Systems/Achievement/AchievementBanner.h"

class ProgressBar;

/// The banner that announces achievements in a slot theme while the reels go on. It slides in below the
/// header, turns its pages by itself, and removes itself after a countdown on the last one. A tap opens the
/// main screen. Pages count from 1.
class AchievementFinishSmallDialog : public Node, public AchievementBanner {
public:
    AchievementFinishSmallDialog();

    /// A banner without pages leaves at once.
    void show(const Value& data) override;
    void addNewAchievement(const Value& data) override;
    bool isShowing() const override { return isShowing_; }

    /// The observer hears "dialog_shown", "close_clicked", "achievement_scrolled" {currentIndex,
    /// achievementNode}, "new_achievement_added" {newNodes, totalCount} and "dialog_hidden".
    using Observer = std::function<void(std::string_view event, const Value& details)>;
    void setObserver(Observer observer) { observer_ = std::move(observer); }
    /// Whether it slides in and out. On by default.
    void setShowAnimation(bool isOn) { slidesIn_ = isOn; }
    void setHideAnimation(bool isOn) { slidesOut_ = isOn; }
    /// How long a page stays, in seconds.
    void setAutoShowDuration(double seconds = kPageStays) { autoShowDuration_ = seconds; }
    double getAutoShowDuration() const { return autoShowDuration_; }
    /// True while it turns its pages by itself.
    bool isAutoShowingEnabled() const { return isAutoShowing_; }
    void pauseAutoShow();
    void resumeAutoShow();

protected:
    void update(double seconds) override;

private:
    struct Page {
        OpenKey key;
        Node* container;
    };

    static constexpr double kPageStays = 5;

    void tell(std::string_view event, const Value& details = Value::table()) const;
    int pageCount() const { return static_cast<int>(pages_.size()); }
    const Page& page(int number) const { return pages_[static_cast<size_t>(number) - 1]; }
    void addPages(const Value& data);
    void updateIndicators();
    Vec2 onScreenPosition() const;
    void onScreenResize();
    void slideIn();
    void hide();

    void startAutoShow();
    void scheduleNextAutoShow(double extra = 0);
    void startManualScrollCountdown();
    void cancelTimers();
    void scrollToAchievement(int target);
    void onTouchEnded(Vec2 moved);

    ProgressBar* ring_;
    std::vector<Page> pages_;
    int current_ = 1;
    bool isShowing_ = false, isAutoShowing_ = false;
    bool slidesIn_ = true, slidesOut_ = true;
    double autoShowDuration_ = kPageStays;
    Observer observer_;
};
