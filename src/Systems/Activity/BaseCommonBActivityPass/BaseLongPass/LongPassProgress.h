#pragma once

#include "engine/scene/Node.h"

/// The milestones of a long pass: a bar that points fill from below, its dots, and a reward beside each.
class LongPassProgress {
public:
    /// `section` is the layout's `Node_PassProgress`. `collect` gets the index of a tapped reward, from 1.
    LongPassProgress(Node& section, const Value& data, const std::function<void(int index)>& collect);

    /// The bar is not linear: its percentage for a percentage of the most points.
    static double parsePercentgae(double pointPercent);
    /// The number of milestones that a bar of this percentage has reached.
    static int parseBackDotIndex(double barPercent);

    /// Lets the bar grow to the points, in so many seconds.
    void refreshProgress(const Value& data, double seconds = 0);
    double maxPoints() const { return MAX_PASS_CNT; }
    Node& rewardNode(int index) const;
    /// Where a point badge lands, and the sparks that greet it.
    Vec2 landingPlace() const;
    void playLanding() const;

private:
    void setProgressDotView(int reached) const;
    void setProgressRewardView(int reached, const Value& collect_flag) const;

    Node &bar_, &rewards_;
    double& MAX_PASS_CNT;
};
