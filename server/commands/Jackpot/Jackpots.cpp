#include "server/Command.h"
#include "server/Levels.h"
#include "server/slots/Grimvale.h"

namespace {

/// What Grimvale's grand jackpot pays at each of the player's bets. A tier is a multiple of the smallest bet.
void tellJackpots(Call& call, const Value&)
{
    Value bets = Levels::bets(call.player()), tiers = Value::table();
    for (const Value& bet : bets.list())
        tiers.add(Value::list({bet.number() / bets[1].number(), bet.number() * Grimvale::kGrandBets}));
    Value pools = Value::table();
    pools.set(std::to_string(Grimvale::kTheme), Value{{"grand", tiers}});
    call.push("jp_data", pools);
}

/// Somebody has won the grand jackpot since the player was here last. Who plays a theme is left in peace.
void tellWinner(Call& call, const Value& reply)
{
    constexpr const char* kNames[] = {"Ada", "Bruno", "Chloe", "Dmitri", "Esme", "Farid", "Greta", "Hugo"};
    constexpr int64_t kSecondsToWin = 20'000;
    reply.set("refresh_jackpot", 1);
    int64_t round = call.now() / kSecondsToWin;
    Value known = call.player().data["jackpots_won"];
    call.player().data.set("jackpots_won", round);
    if (!known.exists() || known.integer() == round) return;
    reply.set("broadcast_jackpot",
              Value::list({Value{{"tid", Grimvale::kTheme},
                                 {"credits", Grimvale::kGrandBets * Levels::defaultBet(call.player())},
                                 {"nick_name", kNames[round % std::size(kNames)]}}}));
}

const Addition jackpotsAtLogin("login", tellJackpots), jackpotsAtKeepalive("keepalive", tellJackpots),
    winners("keepalive", tellWinner);

} // namespace
