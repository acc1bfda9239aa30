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

protected:
    void update(double seconds) override;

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
};
