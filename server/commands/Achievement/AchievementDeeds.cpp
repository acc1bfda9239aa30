// Counts the deeds of spins and days, and passes news on. Whatever was reached elsewhere is announced with
// the next spin or collect, where it interrupts nothing and which the client repeats until it is answered;
// only its red dot comes with the next keepalive.

#include "rules/Slots/WinTiers.h"
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/Product.h"
#include "server/commands/Achievement/AchievementLedger.h"

#include <cmath>

namespace {

/// Adds to a count of the server's notes, or starts it again at 0, and keeps its highest value as a deed.
void keepStreak(Player& player, const char* deed, bool goesOn)
{
    Value notes = AchievementLedger(player).notes();
    notes.set(deed, goesOn ? notes[deed].number() + 1 : 0);
    Achievements::reach(player, deed, notes[deed].number());
}

void countDay(Call& call)
{
    Player& player = call.player();
    Value notes = AchievementLedger(player).notes();
    int64_t today = Days::of(call.now()), before = notes["day"].integer(today - 1);
    Achievements::reach(player, "level", static_cast<double>(player.level));
    if (today == before) return;
    notes.set("day", today);
    notes.set("spins_in_a_day", 0);
    Achievements::count(player, "days");
    Achievements::reach(player, "days_away", static_cast<double>(today - before - 1));
}

/// For a win that is paid: a spin's, or a feature's when it is collected.
void countWin(Player& player, const Call::Stake& stake)
{
    if (stake.win <= 0 || stake.bet <= 0) return;
    Achievements::count(player, "coins_won", stake.win, stake.theme);
    Achievements::reach(player, "best_win", stake.win);
    Achievements::reach(player, "best_multiple", std::floor(stake.win / stake.bet));
    if (stake.win >= WinTiers::kBig * stake.bet) Achievements::count(player, "big_wins", 1, stake.theme);
}

void countPaidSpin(Call& call, bool startsFeature)
{
    Player& player = call.player();
    const Call::Stake& stake = call.stake;
    Achievements::count(player, "spins", 1, stake.theme);
    Achievements::count(player, "coins_bet", stake.paid, stake.theme);
    Value bets = Levels::bets(player);
    if (stake.bet >= bets[static_cast<int>(bets.length())].number())
        Achievements::count(player, "top_bets", 1, stake.theme);
    if (player.data["vip"]["vboost_end"].integer() > call.now()) Achievements::count(player, "boosted_spins");
    bool hasWon = stake.win > 0 || startsFeature;
    if (hasWon && player.coins - (startsFeature ? 0 : stake.win) < stake.bet)
        Achievements::count(player, "last_coin_wins");
    keepStreak(player, "spins_in_a_day", true);
    keepStreak(player, "winning_streak", hasWon);
    keepStreak(player, "losing_streak", !hasWon);

    AchievementLedger ledger(player);
    if (!ledger.getThemeState(static_cast<int>(stake.theme)) || ledger.notes()["is_off"]) return;
    Value theme = ledger.themeRecord(stake.theme);
    theme.set("spin", theme["spin"].number() + 1);
}

void countSpin(Call& call, const Value& reply)
{
    Player& player = call.player();
    const Call::Stake& stake = call.stake;
    Value result = reply["list"][1];
    if (!result.isTable()) return;
    countDay(call);
    bool startsFeature = result["free_game"] || result["bonus_game"];
    if (stake.paid > 0) countPaidSpin(call, startsFeature);
    if (!stake.isFree && !startsFeature) countWin(player, stake);
    if (result["free_game"])
        Achievements::count(player, stake.isFree ? "retriggers" : "free_games", 1, stake.theme);
    Value bonusGame = result["bonus_game"];
    if (bonusGame) Achievements::count(player, "bonus_games", 1, stake.theme);
    if (!bonusGame["jp_win"].empty() || !bonusGame["broadcast_jp"].empty())
        Achievements::count(player, "jackpots", 1, stake.theme);
    // The reply of a spin that was given away is another command's.
    if (call.command == "batch_spin") AchievementLedger(player).tellNews(result);
}

void countCollectedFeature(Call& call, const Value& reply)
{
    countWin(call.player(), call.stake);
    AchievementLedger(call.player()).tellNews(reply);
}

void tellAchievementsAtLogin(Call& call, const Value& reply)
{
    countDay(call);
    AchievementLedger(call.player()).tell(reply);
}

void tellAchievementChange(Call& call, const Value& reply)
{
    if (call.guest.isKicked) return;
    if (reply["day_flag"]) countDay(call);
    AchievementLedger ledger(call.player());
    if (ledger.isUntold()) ledger.tell(reply);
}

constexpr int kAfterAllDeeds = 9;
const Addition achievementAdditions[] = {{"batch_spin", countSpin, kAfterAllDeeds},
                                         {"collect_coins", countCollectedFeature, kAfterAllDeeds},
                                         {"login", tellAchievementsAtLogin, kAfterAllDeeds},
                                         {"keepalive", tellAchievementChange, kAfterAllDeeds}};
const Product::Listener purchaseDeed([](Call& call, Order&, const Value&) {
    Achievements::count(call.player(), "purchases");
});

} // namespace
