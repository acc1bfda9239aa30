#include "server/Command.h"

#include <cmath>

namespace {

constexpr const char* kBonusPool = "999";
constexpr double kTiers[] = {1, 2, 5, 10}; // for bets of so many of the smallest

/// All players of the world feed them, and somebody wins each once in a while. They rise faster than the
/// meters do by themselves, which would be set back otherwise.
struct Jackpot {
    const char* level;
    double coinsPerSecond, secondsToWin;
};
constexpr Jackpot JACKPOTS[] = {{"grand", 700, 20'000}, {"major", 900, 4'000}, {"minor", 600, 1'500}};

void tellJackpots(Call& call, const Value&)
{
    Value levels = Value::table();
    for (const Jackpot& jackpot : JACKPOTS) {
        double fed =
            std::fmod(static_cast<double>(call.now()), jackpot.secondsToWin) * jackpot.coinsPerSecond;
        Value tiers = Value::table();
        for (double tier : kTiers) tiers.add(Value::list({tier, fed * tier}));
        levels.set(jackpot.level, tiers);
    }
    call.push("jp_data", {{kBonusPool, levels}});
}

const Addition atLogin("login", tellJackpots), atKeepalive("keepalive", tellJackpots);

} // namespace
