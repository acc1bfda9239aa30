#pragma once

#include "engine/core/Singles.h"
#include "src/Event/EventNames.h"
#include "src/Network/Controller.h"
#include "src/Systems/CommonRewards/Claim.h"

namespace EVENTNAMES::THEME {
/// An expired ticket was turned into coins; the reply.
inline constexpr const char* THEME_JP_BOOST_COLLECT_EXPIRED = "THEME.THEME_JP_BOOST_COLLECT_EXPIRED";
} // namespace EVENTNAMES::THEME

/// The player's Jackpot Boost tickets, `user.jp_boost_stock`. One raises a theme's jackpot of 500 bets or
/// more; one that has expired is worth coins.
class JackpotBoostControl : public Controller, public Single<JackpotBoostControl> {
public:
    struct Ticket {
        Value id;
        double multiplier;
        std::optional<double> expiry; // server seconds; a ticket without one always serves

        double secondsLeft() const;
        bool isExpired() const { return expiry && secondsLeft() <= 0; }
        double coinsWhenExpired() const;
    };

    JackpotBoostControl();

    /// The earliest expiry first, then the larger multiplier.
    static std::vector<Ticket> tickets();
    /// "+50%"
    static std::string percentText(double multiplier);
    static double boosted(double jp_win, double multiplier);

    /// `boosted` gets what the jackpot of these coins now pays, or null when the server refused. It is
    /// dropped without a reply.
    void boostJackpot(const Value& jp_index, double jp_win, const Ticket& ticket, Once<Value> boosted);
    void collectExpired(const Ticket& ticket, Once<Prize> collected);
    bool isCollecting() const { return convert_.waiting(); }

private:
    void onBoosted(const Value& reply, bool isRefused);
    static void markSpent(const Value& id);

    Pending<Value> boost_;
    Value boostedIndex_, boostedTicket_;
    double boostedWin_ = 0; // by the ticket's multiplier
    Claim convert_;
};
