#pragma once

#include "src/Systems/Activity/ActivityController.h"

#include <optional>

/// The controller of a pass of either kind, as far as it shows tokens that were earned elsewhere.
class PassTokens : public ActivityController {
public:
    using ActivityController::ActivityController;

    /// What the last spin has earned; it waits for flyToken().
    double getCollectPointNum() const { return collect_point; }
    void setCollectPointNum(double tokens) override { collect_point = tokens; }
    /// Flies `token_num` tokens, or else those of the last spin, into the sidebar's icon: from `parent_node`,
    /// or in their turn from beside the icon when `from` is "theme_spin". Without an icon they are kept.
    void flyToken(const Value& data);
    /// The holiday shop that runs now, whose tokens a `store` reward pays.
    static std::optional<int> getHolidayStoreActId();

    /// Suffixes of the account's marks for the icon's bubbles, each of which is shown once in a run.
    static constexpr const char *kFirstTokens = "_FirstGetToken", *kHalfWay = "_MidPoint",
                                *kLastLevel = "_EndPoint";

protected:
    /// For a new run, which shows them again.
    void forgetBubbles() const;

    double collect_point = 0;
};
