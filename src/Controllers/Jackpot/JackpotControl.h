#pragma once

#include "engine/core/Singles.h"
#include "src/Common/MirtQueue.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Network/Controller.h"

#include <map>
#include <tuple>

/// The progressive jackpots shared by all players, as the server reports them: pools by theme, and pool 999
/// for the bonus jackpots "grand", "major" and "minor". Also announces winners.
class JackpotControl : public Controller, public Single<JackpotControl> {
public:
    JackpotControl();

    static constexpr double kStep = 1 / 16.0; // seconds

    /// Makes the label a meter of the jackpot. `betMul` is the bet as a multiple of the pool's smallest bet;
    /// without it the highest tier is used. Returns null and leaves the label alone for an unknown jackpot.
    JackpotMeter* configJackpotUI(int themeId, const std::string& level, std::optional<double> betMul,
                                  Label& ui, bool allowK = false);
    /// The meter of a challenge event, which follows neither bet nor room. False for an unknown jackpot.
    bool configBlazingChallengeJackpotUI(int themeId, const std::string& level, std::optional<double> betMul,
                                         Label& ui, bool allowK = false)
    {
        return configJackpotUI(themeId, level, betMul, ui, allowK) != nullptr;
    }
    /// The tier that such a bet plays for.
    double getJackpotMultiplier(int themeId, const std::string& level,
                                std::optional<double> betMul = {}) const;
    /// The tier that a meter shows; null when it is unknown.
    std::shared_ptr<JackpotTier> takeTier(int themeId, const std::string& level, double betMul, double jpMul);

    /// Shows the player's oldest jackpot win that has not been shown yet.
    void showSelfJackpotNotification();

    // --- Jackpots of third-party themes, which the client computes itself ---
    struct Pool {
        double value = 0;     // coins now
        double nextPeak = 0;  // server time in seconds at which the value resets
        double peakValue = 0; // coins just before the reset
    };
    Pool getThemeJackPot(int theme_id, double bet, double offsetTime = 0);
    /// Resets the jackpot for this player after a win.
    void setJackpotWin(int theme_id, double time);

private:
    using TierKey = std::tuple<int, std::string, double>; // pool, level, bets

    void onJackpotData(const Value& data);
    void onWinner(const Value& data);
    void onKeepAlive(const Value& data);
    void onBroadcast(const Value& win);
    Pool reckon(int theme_id, double bet, double now) const;

    std::map<int, Value> latest_; // by pool, the levels with their tiers
    std::map<TierKey, std::shared_ptr<JackpotTier>> tiers_;
    MirtQueue<Value> ownWins_;
    std::map<std::pair<int, double>, Pool> pools_; // by theme and bet
};
