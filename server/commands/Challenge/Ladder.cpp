/*
 * Keeps a player's challenge ladder: its block, which the client gets, and the server's notes
 * beside it. The constructor brings both up to date, so the other methods can take the block as
 * current. addCrowns() books crowns, lets completeLevel() gather the prizes of the levels passed,
 * grants them in one go and has tell() write the block into the reply. block() and notes() hand
 * out the player's stored values, so a set() on them changes the player. Freezing stops the extra
 * prize's countdown, and thaw() moves its end by the time that was lost.
 */
#include "server/commands/Challenge/Ladder.h"

#include "engine/core/StoredTime.h"
#include "rules/Challenge/ChallengeRules.h"
#include "server/Achievements.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/commands/Challenge/LadderPlans.h"

#include <algorithm>

namespace {

/// Adds one reward descriptor to another: amounts are summed, and lists of packs are joined.
void addToPrize(const Value& sum, const Value& prize)
{
    // Cash of 0.2 and 0.5 becomes 0.7, while two lists of packs become one longer list. The first
    // list is copied, as later packs are added to it and would otherwise end up in the ladder's
    // own prize.
    for (const auto& [key, value] : prize.fields()) {
        if (value.isNumber())
            sum.set(key, sum[key].number() + value.number());
        else if (!sum[key])
            sum.set(key, value.deepCopy());
        else
            for (const Value& packs : value.list()) sum[key].add(packs);
    }
}

void appendTo(const Value& record, const char* list, const Value& entry)
{
    if (!record[list]) record.set(list, Value::table());
    record[list].add(entry);
}

/// An event's tokens are named by its id: "5005702_token".
bool isEventToken(std::string_view key)
{
    // "5005702_token" passes; "bonus_token" fails for its letters and "_token" for its empty id.
    std::string_view id = key.substr(0, key.find('_'));
    return key.ends_with("_token") && !id.empty() &&
           std::ranges::all_of(id, [](char c) { return c >= '0' && c <= '9'; });
}

/// A mini-game that spins earn nothing for has its tokens in every second prize, for as long as it runs.
void placeGameTokens(const Value& prizes, const Player& player, int64_t now)
{
    Value tokens = Value::table();
    for (const auto& [id, state] : player.data["activity_data"].fields())
        if (state["ladder"] && player.level >= state["ladder"]["from_level"].integer() &&
            now < state["end_ts"].integer())
            tokens.set(id.toText() + "_token", state["ladder"]["tokens"]);
    // Runs at each construction, so it has to give the same result when repeated. Each odd level
    // is rebuilt from the present tokens and the old prize without its event tokens; those of a
    // game that has ended drop out.
    for (int level = 1; prizes[level]; level += 2) {
        Value prize = tokens.deepCopy();
        // The amount grows in steps of five levels: once at level 1, twice at level 5, three times
        // at level 11.
        for (const auto& [key, amount] : tokens.fields()) prize.set(key, amount.number() * (1 + level / 5));
        for (const auto& [key, amount] : prizes[level].fields())
            if (!isEventToken(key.text())) prize.set(key, amount);
        prizes.set(level, prize);
    }
}

} // namespace

Ladder::Ladder(Player& player, int64_t now) : player_(player), now_(now)
{
    // One that began while the clock was ahead is over.
    Value end = block()["next_round_ts"];
    // With its end set to now, the ladder counts as over in bringUpToDate(), which can then
    // replace it.
    if (end && storedTime(end.integer(), now, LadderPlans::longestOf(block())) == 0)
        block().set("next_round_ts", now);
    notes()["is_off"] ? block().removeAll() : bringUpToDate();
    placeGameTokens(block()["prize_list"], player_, now_);
}

void Ladder::bringUpToDate()
{
    // Its bets follow the player's. Those of an earlier version may be larger.
    double usualBet = Levels::defaultBet(player_);
    // Without a note of the usual bet, it counts as unchanged. LadderPlans::setBets() stores at
    // most a fifth of that bet, so a larger value was not made for it.
    bool isForOtherBets =
        notes()["usual_bet"].number(usualBet) != usualBet || block()["system_mul_1m"].number() > usualBet / 5;
    if (isForOtherBets && !block().empty()) LadderPlans::setBets(player_, block());
    notes().set("usual_bet", usualBet);
    bool isBeginner = player_.level <= ChallengeRules::kLastGuideLevel;
    if (isStarGuide()) {
        // Past the guide's last level endStarGuide() does replace it, and calls this method again
        // for the bomb guide. That one has `is_first` 2, so the second call does not come back
        // here.
        if (!isBeginner) endStarGuide(); // a beginner's client asks for it, after its last dialog
        return;
    }
    bool isUnlocked = player_.level >= ChallengeRules::kUnlockLevel;
    // A ladder runs until its end, except that a guide gives way as soon as the player unlocks the
    // ordinary ones. An empty block has no end and goes on to the choice below.
    if (now_ < block()["next_round_ts"].integer() && !(isUnlocked && block()["is_first"])) return;
    if (isUnlocked)
        begin(LadderPlans::ordinary(player_, LadderPlans::roundAt(now_)));
    else if (player_.level < ChallengeRules::kLastGuideLevel && !notes()["had_guide"])
        begin(LadderPlans::starGuide(player_, now_));
    else
        block().removeAll();
}

void Ladder::begin(const Value& fresh)
{
    // Has to come first: isStarGuide() and level() read the stored block, not `fresh`.
    player_.data.set("challenge", fresh);
    if (isStarGuide()) {
        // Levels that the player has already count as stars, but pay nothing.
        notes().set("had_guide", true);
        // One star for each level after the first. If the first two targets were 2 and 3, a player
        // at level 5 would have 4 stars: 2 complete the first step, and the other 2 count towards
        // the second.
        int64_t stars = player_.level - 1;
        for (; stars >= LadderPlans::targetOf(fresh, level()); fresh.set("level", level() + 1))
            stars -= LadderPlans::targetOf(fresh, level());
        fresh.set("exp", stars);
    }
    fresh.set("target", LadderPlans::targetOf(fresh, level()));
}

void Ladder::endStarGuide()
{
    // Accepts a request that comes up to five seconds before the guide's end by the server's
    // clock.
    constexpr int64_t kClockTolerance = 5;
    bool isOver = isEndless() || player_.level >= ChallengeRules::kLastGuideLevel ||
                  now_ + kClockTolerance >= block()["next_round_ts"].integer();
    if (!isStarGuide() || !isOver) return;
    begin(LadderPlans::bombGuide(player_, now_));
    // Sets the usual bet for the new guide, or puts an ordinary ladder in its place if the player
    // has unlocked them.
    bringUpToDate();
}

void Ladder::tell(const Value& reply) const
{
    // The end serves as the ladder's identity; isNews() compares it with the present one.
    notes().set("told", block()["next_round_ts"]);
    // A copy, so that the `false` fields added for the client don't get into the stored block.
    Value told = block().empty() ? Value(false) : block().deepCopy();
    for (const char* field : {"extra_prize", "extra_prize_ts", "extra_prize_freeze", "endless_prize",
                              "is_first", "difficulty_level", "_double_xp_ts"})
        if (told && !told.has(field)) told.set(field, false); // a client keeps what it isn't told
    reply.set("challenge", told);
}

bool Ladder::isNews() const
{
    return notes()["told"] != block()["next_round_ts"];
}

// --- Crowns ---

bool Ladder::takesCrowns() const
{
    if (isStarGuide() && isEndless()) return false;
    // A beginner's header counts his guide down to its very end.
    bool isGuide = block()["is_first"] && player_.level <= ChallengeRules::kLastGuideLevel;
    // Without a ladder the end is 0, so this is false as well.
    return now_ < block()["next_round_ts"].integer() - (isGuide ? 0 : ChallengeRules::kSettleSeconds);
}

void Ladder::addCrowns(Call& call, int64_t crowns, const Value& reply)
{
    if (crowns <= 0 || block().empty()) return;
    Value record{{"delta_token", crowns}}, prizes = Value::table();
    block().set("exp", block()["exp"].integer() + crowns);
    // Crowns left over count for the next level. In a spin ladder at level 1 with 100 crowns, 800
    // more make 900: level 1 takes 300, level 2 takes 500, and 100 remain at level 3. A completed
    // star guide has no further level to pay, so the loop stops there.
    while (block()["exp"].integer() >= block()["target"].integer() && !(isStarGuide() && isEndless()))
        completeLevel(record, prizes);
    for (const char* field : {"level", "exp", "target"}) record.set(field, block()[field]);

    if (!prizes.empty())
        for (const auto& [field, value] : call.grant(prizes).fields())
            if (field != "coins" && field != "chips") record.set(field, value);
    // For tokens the record tells the amount added, which the grant names with "delta_".
    for (const auto& [key, amount] : prizes.fields())
        if (key.text().ends_with("_token")) record.set(key, record["delta_" + key.text()]);
    // Each event whose state the grant has changed is told in the reply itself instead of in the
    // record.
    for (const auto& [id, state] : record["activity_data_updated"].fields())
        EventRules::tell(call, std::stoi(id.text()), reply, "activity_data_updated");
    record.set("activity_data_updated", {});
    if (record["exp_booster"]) block().set("_double_xp_ts", record["booster_info"]["double_xp_ts"]);
    if (record["card_system"] && reply["card_system"]) reply.set("card_system", record["card_system"]);
    reply.set("challenge_res", record);
    tell(reply);
}

void Ladder::completeLevel(const Value& record, const Value& prizes)
{
    Value ladder = block();
    // Pays for the level being left, so it must come before `level` is raised. Past the end of the
    // list the endless prize is paid.
    addToPrize(prizes,
               isEndless() ? ladder["endless_prize"] : ladder["prize_list"][static_cast<int>(level())]);
    bool hasExtraPrize = ladder["extra_prize"] && !isEndless();
    int64_t end = ladder["extra_prize_ts"].integer(); // 0 until the player has seen the countdown
    // While frozen, the moment of freezing stands for now. A level completed in the very second of
    // the end is still in time.
    bool isInTime = end == 0 || (isFrozen() ? ladder["extra_prize_freeze"].integer() : now_) <= end;
    // Tells about the first level completed in this call. `target_complete` shows whether there
    // was one before, so it may be appended only after this.
    if (hasExtraPrize && !record["target_complete"]) record.set("is_cur_extra", isInTime ? 1 : 0);
    if (hasExtraPrize && isInTime) {
        addToPrize(prizes, ladder["extra_prize"]);
        appendTo(record, "extra_prize_list", ladder["extra_prize"]);
        appendTo(record, "extra_ts_list", end);
        Achievements::count(player_, "ladder_extras");
    }
    appendTo(record, "target_complete", ladder["target"]);
    Achievements::count(player_, "ladder_levels");

    // Uses up the old target, so it must come before the new one is set.
    ladder.set("exp", ladder["exp"].integer() - ladder["target"].integer());
    ladder.set("level", level() + 1);
    ladder.set("target", LadderPlans::targetOf(ladder, level()));
    // isEndless() now looks at the new level: after the last one in the list no further extra
    // prize or countdown begins.
    if (!hasExtraPrize || isEndless()) return;
    ladder.set("extra_prize", LadderPlans::extraPrizeOf(level()));
    notes().set("level_ts", now_);
    startCountdown();
}

// --- The extra prize's countdown ---

void Ladder::startCountdown()
{
    int seconds =
        ChallengeRules::extraPrizeSeconds(missionType(), block()["difficulty_level"].integer(1), level());
    // While frozen it counts from the moment of freezing. thaw() then adds the whole pause, which
    // leaves the player the full time.
    block().set("extra_prize_ts", (isFrozen() ? block()["extra_prize_freeze"].integer() : now_) + seconds);
}

void Ladder::beginExtraPrize()
{
    constexpr int64_t kLongestShow = 60; // seconds from a spin until the header has played its levels
    if (!block()["extra_prize"] || isEndless()) return;
    // Either the countdown has not begun, or a level was completed within the last minute and its
    // countdown restarts now that the client shows it. Later requests don't prolong it.
    if (block()["extra_prize_ts"] == 0 ||
        now_ <= storedTime(notes()["level_ts"].integer(), now_) + kLongestShow)
        startCountdown();
}

void Ladder::freeze()
{
    // A second freeze must not move the moment of the first, or the time between them would be
    // lost to the player.
    if (!block().empty() && !isFrozen()) block().set("extra_prize_freeze", now_);
}

void Ladder::thaw()
{
    if (!isFrozen()) return;
    int64_t end = block()["extra_prize_ts"].integer();
    // An end at 1,000, frozen at 900 and thawed at 1,300, moves to 1,400: the 100 seconds that
    // were left are left again. An end of 0 stays 0, as its countdown has not begun.
    if (end > 0) block().set("extra_prize_ts", end + now_ - block()["extra_prize_freeze"].integer());
    block().set("extra_prize_freeze", 0);
}
