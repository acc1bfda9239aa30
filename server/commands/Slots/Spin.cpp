#include "server/commands/Slots/Spin.h"

#include "rules/Slots/BetRules.h"
#include "server/Income.h"
#include "server/Levels.h"
#include "server/commands/ChargeBonus/Boosters.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/ZezuRerez/ZezuRerez.h"
#include "server/slots/SlotRules.h"

#include <cmath>

namespace {

/// What the player has in a theme.
Value ofTheme(const Player& player, const char* what, int64_t theme)
{
    Value all = player.of(what);
    std::string key = std::to_string(theme);
    if (!all[key].isTable()) all.set(key, Value::table());
    return all[key];
}

/// The player's visit to slot themes. An unfinished feature waits in its theme until its coins are collected:
/// then they are paid, and not before.
struct Visit {
    explicit Visit(const Player& player)
        : theme(player.of("slots")["theme"].integer()), features(ofTheme(player, "slot_features", theme)),
          memory(ofTheme(player, "slot_memory", theme))
    {
    }
    bool hasFreeSpin() const { return features["free_game"]["free_spins"].number() > 0; }

    int64_t theme; // 0 outside
    Value features;
    Value memory; // the theme's own
};

/// Told to everybody, or in themes of their own kind only to the player.
double jackpots(const Value& bonusGame)
{
    double all = 0;
    const char* list = bonusGame["broadcast_jp"] ? "broadcast_jp" : "jp_win";
    for (const Value& jackpot : bonusGame[list].list()) all += jackpot["jp_win"].number();
    return all;
}

Value refuseSpin(Call& call, const char* reason)
{
    return {{"list", Value::list({{{reason, 1}, {"coins", call.refuse(reason)["coins"]}}})}};
}

Value betsOf(const Player& player)
{
    return player.of("slots")["high"] ? Levels::highBets(player) : Levels::bets(player);
}

// --- The proposed bet ---

/// Where the player's own choice is kept: the `bet` that he has set, and the `usual` one of that moment. The
/// lounge has one of its own.
const char* ownChoice(const Player& player)
{
    return player.of("slots")["high"] ? "lounge_choice" : "choice";
}

/// Earlier versions kept a choice as a share of the usual bet.
void convertShares(const Player& player)
{
    Value slots = player.of("slots");
    double usual = Levels::defaultBet(player);
    for (auto [share, choice] : {std::pair("share", "choice"), std::pair("lounge_share", "lounge_choice")}) {
        if (double kept = slots[share].number(1); kept != 1)
            slots.set(choice, {{"bet", std::round(kept * usual)}, {"usual", usual}});
        slots.set(share, {});
    }
}

/// The bet that the player has set, or the usual one, which grows with his level. Who has set more than the
/// usual bet gets no less than that later. The purse can pay a hundred of them.
double proposedBet(const Player& player)
{
    double usual = Levels::defaultBet(player);
    Value choice = player.of("slots")[ownChoice(player)];
    double wanted = choice["bet"].number(usual);
    if (wanted > choice["usual"].number(wanted)) wanted = std::max(wanted, usual);
    Value bets = betsOf(player);
    bool isFirstHidden = BetRules::isSmallBetHidden(player.level, player.of("slots")["theme"].integer(),
                                                    player.coins, bets[1].number(), bets[2].number());
    double proposed = bets[isFirstHidden ? 2 : 1].number();
    for (const Value& bet : bets.list())
        if (bet.number() <= std::min(wanted, player.coins / BetRules::kLeastSpins))
            proposed = std::max(proposed, bet.number());
    return proposed;
}

/// A bet is the player's own choice when it differs from the one before it, the first from what the theme has
/// shown him, unless his coins had run out: then the client goes down to a smaller one.
void noteBet(const Player& player, double bet)
{
    Value slots = player.of("slots");
    double usual = Levels::defaultBet(player);
    if (slots["bet"].number(bet) != bet && !slots["ran_dry"])
        slots.set(ownChoice(player), bet == usual ? Value() : Value{{"bet", bet}, {"usual", usual}});
    slots.set("bet", bet);
}

/// The bet is one of the player's list, and the rate is the plain one or that of an event's boost.
bool isAllowed(const Player& player, double bet, double rate)
{
    constexpr double kBoostedRate = 1.1;
    return betsOf(player).placeOf(bet) > 0 && (rate == 1 || rate == kBoostedRate);
}

/// Pays a win, or takes a stake.
void turnOver(Player& player, double coins)
{
    player.coins += coins;
    Income::note(player, "Slots", coins);
}

/// A win that belongs to free games or a bonus game waits there; any other is paid.
void book(Player& player, const Visit& visit, const Value& result, double bet)
{
    const Value& features = visit.features;
    double win = result["base_win"].number();
    Value more = result["free_game"], freeGame = features["free_game"];
    if (more && !freeGame) {
        freeGame = more.deepCopy();
        freeGame.set("bet", bet);
        freeGame.set("item_list", result["item_list"]);
        for (const char* sum : {"free_spins", "free_spin_total", "total_win"}) freeGame.set(sum, 0);
        features.set("free_game", freeGame);
    }
    for (const char* count : {"free_spins", "free_spin_total"})
        if (more) freeGame.set(count, freeGame[count].number() + more["free_spins"].number());
    if (freeGame) freeGame.set("total_win", freeGame["total_win"].number() + win);
    if (Value game = result["bonus_game"]) {
        Value waiting = game.deepCopy();
        waiting.set("bet", bet);
        waiting.set("item_list", result["item_list"]);
        waiting.set("base_win", freeGame ? 0 : win);
        features.set("bonus_game", waiting);
    } else if (!freeGame) {
        turnOver(player, win);
    }
}

Value spin(Call& call)
{
    Player& player = call.player();
    Visit visit(player);
    if (!SlotRules::has(visit.theme)) return refuseSpin(call, "cs_error");
    bool isFree = visit.hasFreeSpin();
    if (!isFree && SlotRules::of(visit.theme).needsFeature()) return refuseSpin(call, "cs_error");
    double bet = (isFree ? visit.features["free_game"] : call.fields)["bet"].number();
    double rate = call.fields["extra_rate"].number(1);
    if (!isFree && (!isAllowed(player, bet, rate) || !visit.features.empty()))
        return refuseSpin(call, "cs_error");
    double stake = isFree ? 0 : std::round(bet * rate);
    if (stake > player.coins) return refuseSpin(call, "out_of_coins");
    if (!isFree) noteBet(player, bet);

    Value freeGame = isFree ? visit.features["free_game"] : Value();
    Value result =
        SlotRules::of(visit.theme)
            .spin({call.random(), bet, visit.memory, freeGame, ZezuRerez::isOn(call, visit.theme)});
    result.set("total_win", result["base_win"]);
    Value reply = call.reply({{"list", Value::list({result})}});
    call.isRefused = result["cs_error"] || result["out_of_coins"];
    if (call.isRefused) return reply;

    if (isFree) freeGame.set("free_spins", freeGame["free_spins"].number() - 1);
    turnOver(player, -stake);
    call.stake = {visit.theme, bet, stake, result["base_win"].number(), isFree};
    book(player, visit, result, bet);
    Levels::addStake(player, stake, Boosters::experienceRate(call), result);
    if (!isFree) player.of("slots").set("ran_dry", !Slots::canPayBet(player));
    result.set("coins", player.coins);
    return reply;
}

/// `type` 0: the free games are over, 1: the bonus game is.
Value collect(Call& call)
{
    Player& player = call.player();
    Visit visit(player);
    bool isBonus = call.fields["type"].number() == 1;
    const char* name = isBonus ? "bonus_game" : "free_game";
    Value game = visit.features[name];
    if (!isBonus && visit.hasFreeSpin()) return call.refuse("free_spins_left");
    double win = isBonus ? game["base_win"].number() + jackpots(game) : game["total_win"].number();
    turnOver(player, win);
    if (!isBonus || !visit.features["free_game"]) call.stake = {visit.theme, game["bet"].number(), 0, win};
    Value reply{{"type", isBonus ? 1 : 0}, {"coins", player.coins}};
    if (game && !isBonus) FeatureTrip::finish(call, visit.theme, game, reply);
    if (game) visit.features.set(name, {});
    return reply;
}

/// After a waiting feature, the client goes on with that feature's bet.
void noteShownBet(const Player& player, const Visit& visit, const Value& proposed)
{
    Value shown = proposed;
    for (const char* feature : {"free_game", "bonus_game"})
        if (Value bet = visit.features[feature]["bet"]) shown = bet;
    player.of("slots").set("bet", shown);
}

Value enterTheme(Call& call)
{
    Player& player = call.player();
    int64_t theme = call.fields["theme_id"].integer();
    if (!SlotRules::has(theme)) return call.refuse("no_theme");
    if (SlotRules::of(theme).needsFeature() && ofTheme(player, "slot_features", theme).empty())
        return call.refuse("no_feature");
    player.of("slots").set("theme", theme);
    player.of("slots").set("high", call.fields["high"].number() == 1);
    convertShares(player);
    Visit visit(player);
    Value reply = visit.features.deepCopy();
    reply.set("theme_id", visit.theme);
    reply.set("from", call.fields["enter_from"]);
    reply.set("coins", player.coins);
    reply.set("high", call.fields["high"].number() == 1 ? 1 : 0);
    reply.set("default_bet", proposedBet(player));
    reply.set("bet_per_line", Levels::bets(player));
    reply.set("high_bet_per_line", Levels::highBets(player));
    SlotRules::of(visit.theme).welcome(visit.memory, reply);
    noteShownBet(player, visit, reply["default_bet"]);
    return reply;
}

Value leaveTheme(Call& call)
{
    call.player().of("slots").set("theme", 0);
    return {};
}

const Command slotCommands[] = {
    {"batch_spin", spin, Command::Paid},
    {"collect_coins", collect, Command::Paid},
    {"enter_theme", enterTheme},
    {"out_of_theme", leaveTheme},
};

} // namespace

double Slots::minBet(const Player& player)
{
    return betsOf(player)[1].number();
}

bool Slots::canPayBet(const Player& player)
{
    return player.coins >= player.of("slots")["bet"].number(minBet(player));
}

bool Slots::canSpin(const Player& player)
{
    Visit visit(player);
    return SlotRules::has(visit.theme) && !SlotRules::of(visit.theme).needsFeature() &&
           visit.features.empty();
}

Value Slots::giftSpin(Call& call)
{
    Player& player = call.player();
    Visit visit(player);
    double bet = minBet(player);
    Value result, memory;
    do {
        memory = visit.memory.deepCopy();
        result = SlotRules::of(visit.theme).spin({call.random(), bet, memory});
    } while (result["free_game"] || result["bonus_game"]);
    player.of("slot_memory").set(std::to_string(visit.theme), memory);

    result.set("total_win", result["base_win"]);
    call.stake = {visit.theme, bet, 0, result["base_win"].number()};
    book(player, visit, result, bet);
    Levels::addStake(player, 0, 1, result);
    result.set("coins", player.coins);
    Addition::makeAll("batch_spin", call, {{"list", Value::list({result})}});
    return result;
}
