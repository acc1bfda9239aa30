#pragma once

#include "src/UI/CreatorUI/MRControllerBase.h"

#include <optional>

/// Shows "current/target" on its node's `progress_lbl` and fills its `progress_bar`.
class TipProgressComponent : public MRControllerBase {
public:
    /// 0 for a target of 0 or less; not capped.
    static double percentOf(double current, double target) { return target > 0 ? current * 100 / target : 0; }

    /// Only stores the values; reload() shows them.
    void setProgress(double current, std::optional<double> target = {});
    void reload() override;
    /// Counts up. A smaller value is ignored.
    void updateProgressWith(double current);

private:
    void showCount(double count, bool isFull) const;

    double current_progress = 0, target_progress = 1, last_progress = 0;
};
