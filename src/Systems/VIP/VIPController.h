#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

#include <string>

/// Reads the player's VIP record, `user.vip`, and pushes EVENTNAMES::VIP::ON_VBOOST_EXPIRE when a boost runs
/// out. This product has no VIP screen and no room with high bets.
class VIPController : public Controller, public Single<VIPController> {
public:
    VIPController();

    int getVipLevel() const;
    static std::string getTierName(int level, bool isUpperCase = false);
    bool isHighLimitEnabled() const { return false; }

    bool isVipBoostAvailable() const;
    /// Server time in seconds; 0 without a boost.
    double getVipBoostEndTs() const;
    /// The factor on the player's coins.
    double getVipBoostMul() const;

    /// Whether the theme belongs to the current Zezu Rerez period.
    bool getIsGMTheme(int themeId) const;
    /// Whether the player's boost opens the theme: it must be among the period's first `gm_count` themes.
    bool getIsThemeGMAvailable(int themeId) const;
    /// The VIP level that opens the period's theme in this place, from 1: each level opens one more.
    static int getGMUnlockLevel(size_t place);
    static constexpr int kAllGMThemesLevel = 6;

    /// Tells the player's tier and boost in a banner.
    void popupVipDialogDirectly(const Once<>& closed = {}) const;
    /// Announces a boost that has run out, once. Returns whether it did.
    bool checkVipBoostEnd(const Once<>& next);

    void reset() override { wasBoosted_ = isEndUntold_ = false; }

private:
    void watchBoost();

    bool wasBoosted_ = false, isEndUntold_ = false;
};
