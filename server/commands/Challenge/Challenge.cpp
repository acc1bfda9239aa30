#include "rules/Challenge/ChallengeRules.h"
#include "rules/Slots/WinTiers.h"
#include "server/commands/Challenge/Ladder.h"
#include "server/commands/Challenge/LadderPlans.h"

namespace {

constexpr double kCrownChance = 1 / 6.0; // of a spin, in a ladder for spins

/// What the spin or the collected feature of this call earns.
int64_t crownsEarned(Call& call, const Ladder& ladder, const Value& result)
{
    using namespace ChallengeRules;
    int type = ladder.missionType();
    if (type == kLevelUpMission) return result["levelup"][1]["levels_gained"].integer();

    const Call::Stake& stake = call.stake;
    if (stake.isFree || stake.bet < ladder.block()["mission"]["target_bet"].number()) return 0;
    // A win that starts a feature is celebrated with the feature's own, when that is collected.
    bool isBigWin = stake.win >= WinTiers::kBig * stake.bet && !result["free_game"] && !result["bonus_game"];
    if (type == kBigWinMission ? !isBigWin : stake.paid <= 0) return 0;
    if (Value sure = ladder.notes()["sure_crowns"]) return sure.integer();
    if (type == kSpinMission && !call.random().chance(kCrownChance)) return 0;
    return tokensFor(type, stake.bet / ladder.block()["system_mul_1m"].number(1));
}

void earnCrowns(Call& call, const Value& reply)
{
    Value result = reply["list"] ? reply["list"][1] : reply;
    Ladder ladder(call.player(), call.now());
    // The client's header still shows the ladder before, so a new one counts from the next spin on.
    if (ladder.isNews()) return ladder.tell(result);
    if (result["levelup"]) ladder.tell(result); // larger bets may count from now on
    if (!ladder.takesCrowns() || ladder.isFrozen()) return;
    ladder.addCrowns(call, crownsEarned(call, ladder, result), result);
    if (result["challenge_res"]) result.set("coins", call.player().coins);
}

void tellLadder(Call& call, const Value& reply)
{
    if (call.guest.isKicked) return;
    Ladder ladder(call.player(), call.now());
    if (ladder.notes()["is_off"]) return;
    if (call.command != "keepalive" || ladder.isNews()) ladder.tell(reply);
    if (Value day = reply["daily_config"]) {
        LadderPlans::Round round = LadderPlans::roundAt(call.now());
        day.set("challenge", {{"start", round.start}, {"end", round.end}});
    }
}

Value resetChallenge(Call& call)
{
    Ladder ladder(call.player(), call.now());
    ladder.endStarGuide();
    Value reply = Value::table();
    ladder.tell(reply);
    return reply;
}

/// The request's `ts` is not believed.
Value beginExtraPrize(Call& call)
{
    Ladder ladder(call.player(), call.now());
    ladder.beginExtraPrize();
    Value reply = Value::table();
    ladder.tell(reply);
    return reply;
}

// After the packs of a level-up, so that a prize's album is the latest.
constexpr int kAfterOtherPrizes = 1;
const Addition ladderAdditions[] = {{"login", tellLadder},
                                    {"keepalive", tellLadder},
                                    {"batch_spin", earnCrowns, kAfterOtherPrizes},
                                    {"collect_coins", earnCrowns, kAfterOtherPrizes}};
const Command ladderCommands[] = {{"reset_challenge", resetChallenge},
                                  {"set_challenge_extra_ts", beginExtraPrize}};

} // namespace
