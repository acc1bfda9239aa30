#pragma once

#include "engine/skeleton/Skeleton.h"
#include "rules/Achievement/AchievementKeys.h"

/// The card of one reached level or task in the announcement's popup. It is invisible until it is revealed.
class FinishPage : public Node {
public:
    static constexpr double kRevealTime = 1;

    /// The key must have a definition.
    explicit FinishPage(const OpenKey& key);

    const OpenKey& key() const { return key_; }
    /// `done` is called after kRevealTime, unless revealAtOnce() comes first.
    void reveal(std::function<void()> done);
    void revealAtOnce();
    bool isPageShown() const { return isRevealed_; }

private:
    bool isFinalTask() const { return key_.id.isTheme() && key_.level == kThemeTasks; }
    void markRevealed();

    OpenKey key_;
    Node* achieve_;
    Skeleton* light_;
    bool isRevealed_ = false;
};
