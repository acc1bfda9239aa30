/*
 * Counts a player's spins and collects towards badge tasks, and runs a pick game whose winnings
 * are stored until they are collected. The handlers build a BadgeBook for their call and keep
 * nothing themselves, so the player's data is the only state they share. Additions hang the badge
 * fields on the replies of login, theme entry, spins and collects; commands serve the status, the
 * picks and the collection. A pick merges its prize into `game_prize`, and only the collect grants
 * it.
 */
#include "rules/Slots/WinTiers.h"
#include "server/Command.h"
#include "server/Levels.h"
#include "server/commands/Badge/BadgeBook.h"
#include "server/commands/Pass/PassMail.h"

#include <cmath>

namespace {

using Deed = BadgeBook::Deed;

// --- Tasks ---

void tellTasks(const BadgeBook& book, const Value& reply)
{
    reply.set("task_status", book.taskStatus());
    reply.set("game_status", book.game().deepCopy());
}

/// The client announces badges only with what follows a spin or a collect. So the spin's reply says that the
/// task has reached its target, and a message after it that it is completed.
void countBadgeSpin(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    const Call::Stake& stake = call.stake;
    if (!result.isTable()) return;
    BadgeBook book(call.player());
    // Coins of a free spin, or of a spin that opens a feature, are not counted here.
    // countBadgeFeature counts the stake's win when the feature is collected.
    bool startsFeature = result["free_game"] || result["bonus_game"];
    bool isPaid = !stake.isFree && !startsFeature;
    // This has to be read before count(), since the old `ts_list` is needed both to notice a
    // completion and to hold it back.
    Value before = book.taskStatus();
    bool hasMoved = book.count(stake.theme, stake.bet,
                               {{Deed::Spins, stake.isFree ? 0 : 1},
                                {Deed::FreeSpins, stake.isFree ? 1 : 0},
                                {Deed::BigWins, stake.win >= WinTiers::kBig * stake.bet ? 1 : 0},
                                {Deed::Wheels, result["bonus_game"] ? 1 : 0},
                                {Deed::CoinsWon, isPaid ? stake.win : 0}},
                               call.now());
    if (!hasMoved) return;
    std::string theme = std::to_string(stake.theme);
    // tellTasks asks the book again for the pushed message, which thus carries the new `ts_list`,
    // while `status` gets the old one back for the spin's reply.
    Value status = book.taskStatus(), times = before[theme]["ts_list"];
    if (!status[theme]["ts_list"].sameAs(times)) {
        Value completed = Value::table();
        tellTasks(book, completed);
        call.push("theme_map", completed);
        status[theme].set("ts_list", times);
    }
    result.set("task_status", status);
}

void countBadgeFeature(Call& call, const Value& reply)
{
    BadgeBook book(call.player());
    bool isFreeGame = reply["type"] == 0;
    if (book.count(call.stake.theme, call.stake.bet,
                   {{Deed::FreeGames, isFreeGame ? 1 : 0}, {Deed::CoinsWon, call.stake.win}}, call.now()))
        tellTasks(book, reply);
}

void tellThemeTasks(Call& call, const Value& reply)
{
    BadgeBook book(call.player());
    if (book.isOpen() && BadgeBook::hasTasks(reply["theme_id"].integer()))
        reply.set("task_status", book.taskStatus());
}

Value getBadgeBaseStatus(Call& call)
{
    BadgeBook book(call.player());
    if (!book.isOpen()) return call.refuse("no_badges");
    Value block{{"all_brief_status", book.briefStatus()}};
    tellTasks(book, block);
    return {{"badge_system", block}};
}

// --- The pick game ---

struct BoxPrize {
    double chance;
    double bets, chips = 0;
    int pack = 0; // of cards, by tier
};
// Each row fills just one of bets, chips and pack. The chances add up to 1; if they fell short,
// the last row would take the rest.
constexpr BoxPrize kBoxPrizes[] = {{0.3, 5},     {0.2, 10},    {0.1, 20},      {0.05, 50},
                                   {0.2, 0, 10}, {0.1, 0, 25}, {0.05, 0, 0, 1}};

Value drawBox(Call& call)
{
    // Each row passed takes its chance off the number. 0.55 becomes 0.25, then 0.05, which is
    // below 0.1, so the third row gives 20 bets. The last row ends the search even if rounding
    // leaves something over.
    double at = call.random().real();
    const BoxPrize* box = kBoxPrizes;
    while (at >= box->chance && box + 1 != std::end(kBoxPrizes)) at -= box++->chance;
    if (box->pack) return {{"card_pack", Value::list({Value::list({box->pack, 1})})}};
    if (box->chips > 0) return {{"chips", box->chips}};
    return {{"coins", box->bets * Levels::defaultBet(call.player())}};
}

Value multiplied(const Value& prize, double factor)
{
    Value more = prize.deepCopy();
    for (const char* kind : {"coins", "chips"})
        if (more[kind]) more.set(kind, more[kind].number() * factor);
    // drawBox always gives a single pack, so setting the count to the factor is the same as
    // multiplying it.
    for (const Value& pack : more["card_pack"].list()) pack.set(2, factor);
    return more;
}

/// After so many picks, the next one gets a multiplier, which the client shows beforehand.
void advance(Call& call, const Value& game)
{
    // With a target of 5, the fifth plain pick brings the progress to 5 and draws a multiplier
    // from 2 to 5. The sixth pick uses it and puts the progress back to 0.
    double progress = game["progress"].number(), target = game["pick_target"].number();
    bool wasBooster = progress >= target;
    game.set("picks", game["picks"].number() - 1);
    game.set("progress", wasBooster ? 0 : progress + 1);
    bool isBooster = game["progress"] == game["pick_target"];
    game.set("multi", isBooster ? call.random().whole(2, static_cast<int64_t>(target)) : 0);
}

Value pickBadgeBonusGame(Call& call)
{
    Value game = BadgeBook(call.player()).game();
    if (game["picks"].number() < 1) return call.refuse("no_picks");
    Value boxes = Value::table(), boosted = Value::table();
    // The factor is read before advance() replaces `multi` with that of the next pick.
    double factor = game["multi"].number();
    for (int box = 1; box <= 3; ++box) {
        boxes.add(drawBox(call));
        if (factor > 0) boosted.add(multiplied(boxes[box], factor));
    }
    // The first box is the one won; the other two are only shown.
    PassMail::merge(call, game["game_prize"], (factor > 0 ? boosted : boxes)[1]);
    advance(call, game);
    Value reply{{"pick_info", boxes}, {"game_status", game.deepCopy()}};
    if (factor > 0) reply.set("multi_prize", boosted);
    return reply;
}

Value collectBadgeBonusGame(Call& call)
{
    // `prize` keeps hold of the old table, because the next line puts a new one in its place
    // instead of clearing it.
    Value game = BadgeBook(call.player()).game(), prize = game["game_prize"];
    game.set("game_prize", Value::table());
    Value reply = prize.empty() ? call.refuse("no_prize") : call.grant(prize);
    if (!prize.empty()) reply.set("badge_bonus_prize", prize);
    for (const char* amount : {"win", "delta_chips"}) reply.set(amount, {}); // the client reads the prize
    reply.set("game_status", game.deepCopy());
    return reply;
}

const Addition badgeAdditions[] = {
    {"login", [](Call& call,
                 const Value& reply) { reply.set("badge_switch", BadgeBook(call.player()).isOn() ? 1 : 0); }},
    {"enter_theme", tellThemeTasks},
    {"batch_spin", countBadgeSpin},
    {"collect_coins", countBadgeFeature},
};
const Command badgeCommands[] = {
    {"get_badge_base_status", getBadgeBaseStatus},
    {"pick_badge_bonus_game", pickBadgeBonusGame},
    {"collect_badge_bonus_game", collectBadgeBonusGame, Command::Grants},
};

} // namespace
