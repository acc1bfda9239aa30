#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Free coins for coming back: every few hours the player may collect some. The server keeps the time.
class TimeBonusControl : public Controller, public Single<TimeBonusControl> {
public:
    TimeBonusControl();

    /// Seconds from one bonus to the next.
    double interval() const;
    /// Seconds until the next bonus; 0 when one is ready.
    double secondsLeft() const;
    /// How much of the wait is over, 0..1.
    double share() const;
    /// Collects the bonus and opens the dialog that pays it.
    void collect();
    /// Only asks for the prize, as a Claim does. After an advert the server multiplies it, and the request is
    /// repeated until a reply comes; the Balance then brings the coins.
    void claim(bool is_ads, Once<Prize> answered);

private:
    void openDialog(const Prize& prize) const;
    static void keepTime(const Value& reply);

    Claim collect_{*this, "collect_cash_bonus", keepTime};
};
