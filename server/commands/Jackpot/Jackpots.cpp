#include "server/Command.h"

#include <cmath>

namespace {

constexpr const char* kBonusPool = "999";
constexpr double kGrandAtFirst = 25e6;     // coins, in its lowest tier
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

/// Somebody has won the grand jackpot since the player was here last. Who plays a theme is left in peace.
void tellWinner(Call& call, const Value& reply)
{
    reply.set("refresh_jackpot", 1);
    constexpr const char* kNames[] = {"Ada", "Bruno", "Chloe", "Dmitri", "Esme", "Farid", "Greta", "Hugo"};
    constexpr int kTheme = 12002;
    const Jackpot& grand = JACKPOTS[0];
    auto round = static_cast<int64_t>(static_cast<double>(call.now()) / grand.secondsToWin);
    Value known = call.player().data["jackpots_won"];
    call.player().data.set("jackpots_won", round);
    if (!known.exists() || known.integer() == round) return;
    double credits = kGrandAtFirst + grand.coinsPerSecond * grand.secondsToWin;
    reply.set("broadcast_jackpot",
              Value::list({Value{
                  {"tid", kTheme}, {"credits", credits}, {"nick_name", kNames[round % std::size(kNames)]}}}));
}

const Addition jackpotsAtLogin("login", tellJackpots), jackpotsAtKeepalive("keepalive", tellJackpots),
    winners("keepalive", tellWinner);

} // namespace
