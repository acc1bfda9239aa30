/*
 * Runs timed rounds in which a player's winning spins earn bananas against a generated opponent. A
 * paid winning spin may bring an offer, which the next spin withdraws; the client triggers it and
 * then accepts or declines it with the start command. Spins add bananas until `pk_end`, after
 * which the collect command compares the scores and pays in crowns or cash. The round and the
 * offer are kept in the player's data, and the crown ladder is frozen while a round is there,
 * which logins and spins check again.
 */
#include "server/commands/BigGuyClash/Clash.h"

#include "engine/core/StoredTime.h"
#include "rules/BigGuyClash/ClashOpponent.h"
#include "rules/BigGuyClash/ClashRules.h"
#include "rules/Challenge/ChallengeRules.h"
#include "rules/Slots/WinTiers.h"
#include "server/Achievements.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/commands/Challenge/Ladder.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace {

constexpr const char* kClashRound = "clash";
/// {is_open, next}: whether the latest spin's offer stands, and the time before which no other is made.
constexpr const char* kClashOffer = "clash_offer";

constexpr double kOfferChance = 0.04;                        // for each winning spin; in a trial, all of them
constexpr int64_t kOfferPause = 3600, kTrialOfferPause = 60; // seconds after an offer or a round

constexpr const char* kOpponentNames[] = {"Marisol",  "Big Teddy", "LuckyLou", "Oskar",
                                          "Priya",    "Dottie",    "Kenji",    "Zoé",
                                          "Ace Abel", "Rosalind",  "Mateo",    "SpinQueen77"};

// Finds the clash among the calendar's current runs. The result is empty when it is not running,
// and then no offers are made.
std::optional<Calendar::Run> clashRun(Call& call)
{
    for (const Calendar::Run& run : call.server.calendar.runsAt(call.now()))
        if (run.id == Clash::kSwitch) return run;
    return {};
}

// Triggering, answering and collecting each start the pause anew, so it runs from the latest of
// them. Without a current run, the long pause applies.
void pauseOffers(Call& call)
{
    auto run = clashRun(call);
    call.player()
        .of(kClashOffer)
        .set("next", call.now() + (run && run->isTrial ? kTrialOfferPause : kOfferPause));
}

/// The usual bet counts once, the highest twice.
Value betLines(const Player& player)
{
    // Lists count from 1, so the length is also the index of the last bet.
    Value bets = Levels::bets(player);
    return Value::list({Levels::defaultBet(player), bets[static_cast<int>(bets.length())]});
}

/// He is about as rich as the player, and his curve ends with the round.
void addOpponent(const Value& round, const Player& player, Random& random, int64_t start)
{
    int64_t seed = random.whole(1, 1 << 30);
    round.set("robot_seed", seed);
    // A random share between 90 and 110 percent of the player's coins.
    round.set("robot_balance", std::floor(player.coins * random.between(0.9, 1.1)));
    round.set("robot_bet", Levels::defaultBet(player));
    round.set("robot_info", {{"nick_name", kOpponentNames[random.whole(0, std::ssize(kOpponentNames) - 1)]},
                             {"icon", random.whole(2, 24)},
                             {"frame", random.whole(1, 8)}});
    Value scores = Value::table(), times = Value::table();
    double before = 0;
    ClashOpponent opponent = ClashOpponent::generateRobotData(seed, 0, 0);
    for (const auto& [time, bananas, coins] : opponent.curve()) {
        // Points from the end of the round on are dropped, so the last score kept is the one that
        // collectClash compares with.
        if (time >= ClashRules::kRoundTime) break;
        scores.add(bananas);
        times.add(time);
        // The time moves on only when the score changes. Scores of 3, 5 and 5 at 10, 20 and 30
        // seconds leave it at 20 seconds after the start.
        if (std::exchange(before, bananas) != bananas)
            round.set("robot_final_ts", static_cast<double>(start) + time);
    }
    round.set("robot_score_list", scores);
    round.set("robot_time_list", times);
}

void addBananas(Call& call, const Value& round)
{
    double bet = call.stake.bet, bets = call.stake.win / bet;
    // A bet below both lines gives 0 and earns nothing, one from the usual bet on gives 1, and the
    // highest gives 2.
    int multiplier = (bet >= round["boost_bet"][1].number()) + (bet >= round["boost_bet"][2].number());
    if (multiplier == 0 || bets <= 0) return;
    // The tier picks the entry: 0 for a plain win, 1 from kBig on, 2 from kHuge on. A win of the
    // middle tier at the highest bet thus adds twice the second entry.
    int bananas = ClashRules::kWinBanana[(bets >= WinTiers::kBig) + (bets >= WinTiers::kHuge)];
    round.set("current", round["current"].number() + bananas * multiplier);
    round.set("update_ts", call.now());
}

void offerClash(Call& call, const Value& result)
{
    Player& player = call.player();
    auto run = clashRun(call);
    if (!run || call.stake.isFree || call.stake.win <= 0 || result["free_game"]) return;
    if (call.now() < storedTime(player.of(kClashOffer)["next"].integer(), call.now(), kOfferPause)) return;
    if (!Ladder(player, call.now()).takesCrowns()) return;
    // The chance is drawn last, when nothing else stands in the way of an offer. In a trial every
    // spin that gets this far brings one.
    if (!run->isTrial && !call.random().chance(kOfferChance)) return;
    player.of(kClashOffer).set("is_open", true);
    result.set("trigger_clash_crown", ClashRules::crownList({}).back());
    result.set("trigger_clash_bet", betLines(player)[1]);
}

/// The ladder stands still from an offer until the round is collected. This lets it go on after an offer that
/// was never answered, and stops a ladder that has begun during the round. Returns whether it goes on again.
bool holdLadderDuringRound(Call& call)
{
    Ladder ladder(call.player(), call.now());
    bool wasFrozen = ladder.isFrozen();
    Value round = call.player().of(kClashRound), end = round["pk_end"];
    // An end time that storedTime does not accept becomes the present, so the round can be
    // collected at once instead of holding the ladder frozen.
    if (end && storedTime(end.integer(), call.now(), ClashRules::kRoundTime) == 0)
        round.set("pk_end", call.now());
    round.empty() ? ladder.thaw() : ladder.freeze();
    return wasFrozen && !ladder.isFrozen();
}

void showClash(Call& call, const Value& reply)
{
    // This may correct `pk_end`, so it comes before the round is put into the reply.
    holdLadderDuringRound(call);
    reply.set("clash", call.player().of(kClashRound));
}

void playClash(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    if (!result.isTable() || call.player().level < ClashRules::kUnlockLevel) return;
    // The old offer is withdrawn first, since offerClash may make a new one for this very spin.
    call.player().of(kClashOffer).set("is_open", {});
    if (holdLadderDuringRound(call)) Ladder(call.player(), call.now()).tell(result);
    Value round = call.player().of(kClashRound);
    if (round.empty()) return offerClash(call, result);
    // After the end, spins earn nothing, but the round stays until it is collected, and no new
    // offer is made before that.
    if (call.now() >= round["pk_end"].integer()) return;
    addBananas(call, round);
    result.set("clash", round);
}

/// The client shows the latest spin's offer.
Value triggerClash(Call& call)
{
    Value offer = call.player().of(kClashOffer);
    if (!offer["is_open"]) {
        Value refusal = call.refuse("no_offer");
        refusal.set("err_code", 1);
        return refusal;
    }

    // The pause counts from here even if the player then declines. The offer itself stays open,
    // because startClash requires it.
    pauseOffers(call);
    Value reply{{"err_code", 0}, {"trigger_clash_crown", ClashRules::crownList({}).back()}};
    Ladder ladder(call.player(), call.now());
    ladder.freeze();
    ladder.tell(reply);
    return reply;
}

Value startClash(Call& call)
{
    Player& player = call.player();
    if (!player.of(kClashOffer)["is_open"]) return call.refuse("no_offer");
    // Either answer uses up the offer. A `choice` other than 1 declines: no round begins, and
    // showClash then thaws the ladder.
    player.of(kClashOffer).set("is_open", {});
    pauseOffers(call);
    Value reply = Value::table();
    if (call.fields["choice"] == 1) {
        Clash::begin(player, call.random(), call.now());
        reply.set("bet_per_line", Levels::bets(player)); // the round's bet lines are among them
        reply.set("high_bet_per_line", Levels::highBets(player));
    }
    showClash(call, reply);
    Ladder(player, call.now()).tell(reply);
    return reply;
}

Value collectClash(Call& call)
{
    Value round = call.player().of(kClashRound);
    if (round.empty() || call.now() < round["pk_end"].integer()) return call.refuse("no_ended_round");
    Value scores = round["robot_score_list"];
    auto [hasWon, crowns] = ClashRules::settle(round, scores[static_cast<int>(scores.length())].number());
    Achievements::count(call.player(), "clashes");
    if (hasWon) Achievements::count(call.player(), "clashes_won");
    // `round` still holds the old table, so its `cha_end` can be read below.
    call.player().data.set(kClashRound, Value::table());
    pauseOffers(call);
    Ladder ladder(call.player(), call.now());
    ladder.thaw();
    // If the ladder's round at the start of the clash is over by now, the crowns can no longer
    // count in it and are exchanged for cash.
    bool isConverted = call.now() > round["cha_end"].integer();
    Value reply = isConverted ? call.grant({{"cash", crowns * ClashRules::kExchangeRate}}) : Value::table();
    if (!isConverted) ladder.addCrowns(call, static_cast<int64_t>(crowns), reply);
    reply.set("crown_transfer", isConverted ? 1 : 0);
    ladder.tell(reply);
    return reply;
}

constexpr int kBeforeLadder = -1;
const Addition clashAdditions[] = {{"batch_spin", playClash}, {"login", showClash, kBeforeLadder}};
// Only the collect can grant something, namely the cash for late crowns, so it alone is marked
// with Grants.
const Command clashCommands[] = {{"trigger_clash", triggerClash},
                                 {"start_new_clash", startClash},
                                 {"collect_clash_reward", collectClash, Command::Grants}};
const EventRules clashEventRules(Clash::kSwitch, {}); // tells tools which commands are the clash's

} // namespace

void Clash::begin(Player& player, Random& random, int64_t now, int64_t seconds)
{
    Ladder ladder(player, now);
    ladder.freeze();
    // `cha_end` lies kSettleSeconds before the ladder's next round and is fixed now, as
    // collectClash needs the end of the round in which the clash began.
    Value round{{"pk_end", now + seconds},
                {"cha_end", ladder.block()["next_round_ts"].integer() - ChallengeRules::kSettleSeconds},
                {"cha_type", ladder.missionType()},
                {"current", 0},
                {"boost_bet", betLines(player)}};
    // The opponent's start is reckoned back from the end, so that his curve always ends with the
    // round. If a full round had 600 seconds and 60 were asked for, he would have started 540
    // seconds ago.
    addOpponent(round, player, random, now + seconds - ClashRules::kRoundTime);
    player.data.set(kClashRound, round);
}
