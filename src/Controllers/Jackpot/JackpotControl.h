#pragma once

#include "engine/core/Singles.h"
#include "src/Common/MirtQueue.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Network/Controller.h"

#include <map>
#include <tuple>

/// The progressive jackpots of all players, as the server tells of them: pools by theme, and pool 999 for the
/// bonus jackpots "grand", "major" and "minor". Also who has won one.
class JackpotControl : public Controller, public Single<JackpotControl> {
public:
    JackpotControl();

    static constexpr double kStep = 1 / 16.0; // seconds

    /// Makes the label a meter of the jackpot. `betMul` is the bet in the pool's smallest ones; without it
    /// the highest tier counts. Null, and the label stays as it is, when the server has told nothing of it.
    JackpotMeter* configJackpotUI(int themeId, const std::string& level, std::optional<double> betMul,
                                  Label& ui, bool allowK = false);
    /// The tier that such a bet plays for.
    double getJackpotMultiplier(int themeId, const std::string& level,
                                std::optional<double> betMul = {}) const;
    /// For a meter; null when it is not known.
    std::shared_ptr<JackpotTier> takeTier(int themeId, const std::string& level, double betMul, double jpMul);

    /// The oldest win of the player's own that was not shown yet.
    void showSelfJackpotNotification();

    // --- Jackpots of the outside maker's themes, which the client reckons by itself ---
    struct Pool {
        double value = 0;     // coins now
        double nextPeak = 0;  // server time in seconds: then it falls back
        double peakValue = 0; // just before
    };
    Pool getThemeJackPot(int theme_id, double bet, double offsetTime = 0);
    /// The player has won such a jackpot: it falls back for him.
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
