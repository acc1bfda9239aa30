#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Free coins for coming back: every few hours the player may collect some. The server keeps the time.
class TimeBonusControl : public Controller, public Single<TimeBonusControl> {
public:
    /// Seconds from one bonus to the next.
    double interval() const;
    /// Seconds until the next bonus; 0 when one is ready.
    double secondsLeft() const;
    /// How much of the wait is over, 0..1.
    double share() const;
    /// Collects the bonus and opens the dialog that pays it.
    void collect();
    /// Only asks for the prize, as a Claim does. With `is_ads` 1 the server multiplies it.
    void claim(const Value& request, Once<Prize> answered) { collect_.send(request, std::move(answered)); }
    void repeatClaim(const Value& request) { collect_.repeat(request); }
    bool isClaiming() const { return collect_.waiting(); }

private:
    void openDialog(const Prize& prize) const;

    Claim collect_{*this, "collect_cash_bonus"};
};
