/*
 * Runs what the mini-games have in common: the start and end of a run, the ways to get tokens, the
 * choice of a multiplier and the timed booster. Constructing a TokenGame hands hooks to the event
 * rules, registers its token reward, and its booster command if it has one, and enters it in a map
 * by id. The spin handler walks that map, and the commands look up their game in it. They work on
 * the run's state through a GameTurn made for the call, so nothing about a player is kept here.
 */
#include "server/commands/MiniGame/TokenGame.h"

#include "rules/Challenge/ChallengeRules.h"
#include "rules/MiniGame/TokenCurve.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/ChipsUse.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/Pass/PassMail.h"

#include <numeric>

namespace {

// For a game without an entry in TokenCurve::ratios(). Offers and token worth are stated at this
// ratio and scaled from it.
constexpr double kUsualRatio = 8;

// A static inside a function exists as soon as it is first asked for, so games that are globals in
// other source files can register during start-up, in whatever order they are constructed.
std::map<int, const TokenGame*>& tokenGames()
{
    static std::map<int, const TokenGame*> games;
    return games;
}

// --- A run ---

/// As a reward.
std::string tokensOf(const TokenGame& game)
{
    return std::to_string(game.id) + "_token";
}

// At a ratio of 16 the packs hold 200, 680 and 2000 tokens for the same chips, since each token is
// then worth half.
Value tokenOffers(const TokenGame& game)
{
    constexpr struct {
        double chips, tokens, booster;
    } kOffers[] = {{100, 100, 0}, {300, 340, 5}, {800, 1000, 20}};
    Value offers = Value::table();
    for (const auto& [chips, tokens, booster] : kOffers)
        offers.add({{"chips", chips},
                    {"benefits",
                     {{tokensOf(game), std::round(tokens * game.ratio() / kUsualRatio)},
                      {"token_booster", booster}}}});
    return offers;
}

void beginTokenGame(const TokenGame& game, Call& call, const Value& state)
{
    // A game with `spins` gets no ladder entry, as its tokens come from the bar.
    if (game.spins.empty()) state.set("ladder", {{"tokens", 20}, {"from_level", game.rules.level}});
    state.set("ab_type", 1); // the test group whose curve fillTokenBar() pays
    GameTurn(call, game, state).beginRun();
}

/// Tokens that a player has not spent wait in the inbox, as coins of half their worth. One who has neither
/// played nor earned any gets nothing.
void endTokenGame(const TokenGame& game, Call& call, const Value& state, const Value& mail)
{
    // Comes before the early return, so that the secrets of a run that was not played go, too.
    call.player().of("game_secrets").set(std::to_string(game.id), {});
    double tokens = state[game.currency].number();
    bool hasPlayed = state["confirm_flag"] != 1 || state["round"] != 1;
    // The gift is not deducted from a larger sum: with 25 first tokens, 25 unspent ones pay
    // nothing, but 26 are paid in full.
    if (!hasPlayed && tokens <= game.firstTokens()) return;
    if (game.rules.savedMoves) tokens += game.rules.savedMoves(state);
    // At the usual ratio a token is worth 0.004 dollars, so 500 tokens come to 1 dollar in coins.
    double dollars = tokens * game.tokenWorth() / 2;
    double coins = std::round(dollars * Levels::oneDollarCoins(call.player()));
    // Writes a prize that holds coins alone, with those already in the mail added in. It therefore
    // has to come before PassMail::add() puts other things there.
    if (coins > 0) mail.set("prize", {{"coins", mail["prize"]["coins"].number() + coins}});
    for (int set = 1; set <= game.rules.catalogSets; ++set)
        if (GameTurn(call, game, state).isCatalogSetDue(set))
            PassMail::add(call, mail, "prize", state[game.catalogSetField][set]);
    if (GameTurn(call, game, state).isCatalogDue())
        PassMail::add(call, mail, "prize", state[game.catalogGrandField]);
    if (game.rules.end) game.rules.end(call, state, mail);
    for (const Value& due : game.prizesDue(state)) {
        // A copy, because removing the pass from the prize itself would change the table in the
        // state.
        Value prize = due.deepCopy();
        prize.set("pass", {}); // the pass ends with the game
        PassMail::add(call, mail, "prize", prize);
    }
}

// The hooks keep references to the game, so it has to stay where it was constructed for as long as
// its event rules are in use. The trial tokens are worked out at once, which needs `rules` to be
// ready by then.
EventRules::Hooks hooksOfGame(const TokenGame& game)
{
    double trialTokens = 8 * game.rules.welcomeTokens;
    return {.begin = std::bind_front(beginTokenGame, std::cref(game)),
            .price =
                [&game](Call& call, const Value& state) {
                    // A run of an earlier version has offers without benefits.
                    if (game.rules.sellsTokens && !state[game.offersField][1].has("benefits"))
                        state.set(game.offersField, tokenOffers(game));
                    GameTurn(call, game, state).updateScale();
                },
            .end = std::bind_front(endTokenGame, std::cref(game)),
            .supply =
                [&game, trialTokens](Call& call, const Value& state) {
                    GameTurn(call, game, state).addTokens(trialTokens);
                },
            .guide = game.guide};
}

// --- Tokens ---

void grantGameTokens(const TokenGame& game, Call& call, const Value& tokens, const Value& reply)
{
    GameTurn turn(call, game);
    // Without a running event the tokens are dropped, and the reply says nothing of them.
    if (!turn.state) return;
    // Without a bar to fill, it is these tokens that a booster doubles.
    bool isBoosted = game.spins.empty() && turn.state[game.boosterField].number() > 0;
    if (isBoosted) turn.state.set(game.boosterField, turn.state[game.boosterField].number() - 1);
    // One booster covers a whole grant, whatever its size: 20 tokens become 40, and the count
    // falls by one. The reply tells the doubled number.
    double paid = tokens.number() * (isBoosted ? 2 : 1);
    turn.addTokens(paid);
    reply.set("delta_" + tokensOf(game), paid);
    EventRules::tell(call, game.id, reply, "activity_data_updated");
}

/// A full bar pays the curve's tokens for the bets that have filled it, each by its share.
void fillTokenBar(const GameTurn& turn, const Value& result)
{
    const Value& state = turn.state;
    double dollars = turn.call.stake.bet / state["one_dollar_coins"].number();
    double tokens = TokenCurve::current(dollars, turn.game.ratio());
    // Leaves before the bar moves, so a bet that earns nothing does not use up a part of it.
    if (tokens <= 0) return;
    if (turn.game.rules.hasSwitch && turn.call.fields["extra_rate"].number() > 1) tokens *= 2;
    // Counts in whole percent. With 80 before and a gain of 40, the bar is over by 20: 20% of this
    // bet's tokens complete the old bar, and the other 20% start the next one.
    double before = std::round(state["spin_progress"].number() * 100);
    // At 25 to 50 percent a spin, a bar takes two to four spins. Landing on exactly 100 counts as
    // full and leaves 0 for the next.
    double gain = static_cast<double>(turn.call.random().whole(25, 50)), over = before + gain - 100;
    double saved = state["saved_token"].number() + tokens * std::min(gain, 100 - before) / 100;
    if (!turn.game.spins.empty()) result.set(turn.game.progressKey(), gain / 100);
    state.set("spin_progress", (over < 0 ? before + gain : over) / 100);
    state.set("saved_token", over < 0 ? saved : tokens * over / 100);
    if (over < 0) return;

    // The timed booster is looked at first, so that no counted one is used up while it runs.
    bool isBoosted = state["booster_end"].number() > static_cast<double>(turn.call.now());
    if (!isBoosted && state[turn.game.boosterField].number() > 0) {
        state.set(turn.game.boosterField, state[turn.game.boosterField].number() - 1);
        isBoosted = true;
    }
    // Rounded once for the full bar. The shares are saved with their fractions, or small bets
    // would lose tokens at each spin.
    double paid = std::round(saved) * (isBoosted ? 2 : 1);
    turn.addTokens(paid);
    if (!turn.game.spins.empty()) result.set(turn.game.tokenKey(), paid);
}

/// Players who are too new for the ladder fill a bar for its games, too.
bool earnsBySpins(const TokenGame& game, const Player& player)
{
    // A game without `spins` has a bar from its own level up to the one at which the ladder
    // unlocks; after that, spins no longer fill it.
    bool hasBar = !game.spins.empty() || player.level < ChallengeRules::kUnlockLevel;
    return hasBar && player.level >= game.rules.level;
}

void earnGameTokens(Call& call, const Value& reply)
{
    // Spins that cost nothing earn nothing, and do not update the scale either.
    if (call.stake.paid <= 0) return;
    for (const auto& [id, game] : tokenGames()) {
        if (!call.activity(id)) continue;
        GameTurn turn(call, *game);
        bool earns = earnsBySpins(*game, call.player());
        if (earns) fillTokenBar(turn, reply["list"][1]);
        // updateScale() has to stand first: after a true `earns` the || would skip it, and the
        // prices would not follow the bet.
        if (turn.updateScale() || earns)
            EventRules::tell(call, id, reply["list"][1], "activity_data_updated");
    }
}

/// {id, index}
Value sellGameTokens(Call& call)
{
    const TokenGame* game = TokenGame::find(call.fields["id"].integer());
    if (!game) return call.refuse("no_activity");
    GameTurn turn(call, *game);
    // Taken from the state, so the player pays and gets what he was shown, even if kOffers has
    // changed during his run.
    Value offer = turn.state[game->offersField][call.fields["index"]];
    if (!offer) return turn.refuse("no_offer");
    // The last check, as nothing may be refused once the chips are paid.
    if (!ChipsUse::pay(call, offer["chips"].number())) return turn.refuse("no_chips");
    Value benefits = offer["benefits"], tokens = benefits[tokensOf(*game)];
    // Goes past grantGameTokens(), so a booster does not double bought tokens.
    turn.addTokens(tokens.number());
    turn.state.set(game->boosterField,
                   turn.state[game->boosterField].number() + benefits["token_booster"].number());
    Value reply{{"delta_token", tokens}};
    EventRules::tell(call, game->id, reply);
    return reply;
}

/// {id, chosen_multi}. It holds until the round is over.
Value chooseGameMultiplier(Call& call)
{
    const TokenGame* game = TokenGame::find(call.fields["id"].integer());
    if (!game) return call.refuse("no_activity");
    GameTurn turn(call, *game);
    if (call.player().level < game->rules.level) return turn.refuse("locked");
    if (turn.isOpen()) return turn.refuse("already_chosen");
    // placeOf() counts from 1, and 0 means that the number is not in the list. The list in the
    // state decides, not the game's rules.
    if (turn.state["multi_list"].placeOf(call.fields["chosen_multi"]) == 0) return turn.refuse("not_offered");
    turn.chooseMultiplier(call.fields["chosen_multi"].number());
    Value reply = Value::table();
    EventRules::tell(call, game->id, reply);
    return reply;
}

/// A second card makes it longer.
Value startGameBooster(Call& call)
{
    auto isAsked = [&](const auto& entry) { return entry.second->boosterCommand == call.command; };
    // Needs no check for a miss, as the command exists only for a game whose constructor also puts
    // it in the map.
    const TokenGame& game = *std::ranges::find_if(tokenGames(), isAsked)->second;
    GameTurn turn(call, game);
    Value kept = turn.state["chance"];
    double cards = kept[GameFacts::kBoosterCard].number(), now = static_cast<double>(call.now());
    if (cards < 1) return turn.refuse("no_card");
    kept.set(GameFacts::kBoosterCard, 0);
    // Uses all cards at once and adds to the time that is left. Two cards of 600 seconds with 100
    // still to go end 1300 seconds from now; a booster that has run out counts from now.
    turn.state.set("booster_end",
                   std::max(now, turn.state["booster_end"].number()) + cards * game.rules.boosterSeconds);
    Value reply = Value::table();
    EventRules::tell(call, game.id, reply);
    return reply;
}

const Addition gameTokensAtSpin("batch_spin", earnGameTokens);
const ChipsUse gameTokensForChips("b_system", sellGameTokens);
const Command gameMultiplierCommand("b_system_choose_multi", chooseGameMultiplier);

} // namespace

// Members are set up in the order of their declaration, so `rules` is filled before hooksOfGame()
// reads it. The last step enters the game in the map; a second game with the same id would take
// its place.
TokenGame::TokenGame(const GameFacts& game, Rules own, CodePlace where)
    : GameFacts(game), rules(std::move(own)), event_(id, hooksOfGame(*this), where),
      tokens_((std::to_string(id) + "_token").c_str(), std::bind_front(grantGameTokens, std::cref(*this)))
{
    if (!boosterCommand.empty())
        startBooster_.emplace(boosterCommand.data(), startGameBooster, Command::Plain, where);
    tokenGames()[id] = this;
}

const TokenGame* TokenGame::find(int64_t id)
{
    // The map's [] would add a null game for an unknown id, which earnGameTokens() would then
    // follow.
    auto found = tokenGames().find(static_cast<int>(id));
    return found == tokenGames().end() ? nullptr : found->second;
}

std::vector<Value> TokenGame::levelPrizes(const Value& state, int reached)
{
    std::vector<Value> prizes;
    // With `cur_level` 3 and 4 reached, these are the prizes of levels 3 and 4. The list is empty
    // if nothing beyond the collected levels is reached.
    for (int level = static_cast<int>(state["cur_level"].integer(1)); level <= reached; ++level)
        prizes.push_back(state["pass_level_reward"][level]);
    return prizes;
}

// Without a rule of its own, a game has reached just what is collected, so prizesDue() finds no
// level prize waiting.
int TokenGame::reachedLevels(const Value& state) const
{
    int collected = static_cast<int>(state["cur_level"].integer(1)) - 1;
    return rules.reachedLevels ? std::max(collected, rules.reachedLevels(state)) : collected;
}

std::vector<Value> TokenGame::prizesDue(const Value& state) const
{
    return rules.prizesDue ? rules.prizesDue(state) : levelPrizes(state, reachedLevels(state));
}

const std::map<int, const TokenGame*>& TokenGame::all()
{
    return tokenGames();
}

double TokenGame::ratio() const
{
    auto found = TokenCurve::ratios().find(id);
    return found == TokenCurve::ratios().end() ? kUsualRatio : found->second;
}

double TokenGame::tokenWorth() const
{
    // Ratio and worth cancel out: 0.004 at 8 and 0.002 at 16, so a curve that pays twice the
    // tokens gives the same value.
    return 0.004 * kUsualRatio / ratio();
}

double TokenGame::movesOfRound() const
{
    // The 0.0 makes the sum a double. With a plain 0, moves such as 2.5 would lose their
    // fractions.
    return std::accumulate(rules.moves.begin(), rules.moves.end(), 0.0);
}

std::vector<int> TokenGame::multipliers() const
{
    constexpr double kLeastRound = 0.6; // dollars, or nine usual bets
    std::vector<int> offered = rules.multipliers;
    // Expects the list in rising order. A round of 35 moves at the usual ratio is worth 0.14
    // dollars at X1, 0.42 at X3 and 0.70 at X5, so 5 becomes the lowest. The last multiplier
    // stays, however little it is worth.
    while (offered.size() > 1 && offered.front() * movesOfRound() * tokenWorth() < kLeastRound)
        offered.erase(offered.begin());
    return offered;
}

double TokenGame::firstTokens() const
{
    constexpr double kMoves = 8;
    // With 5 as the lowest multiplier, eight moves cost 40, which is more than the usual welcome
    // of 25. front() needs a game with at least one multiplier.
    return std::max(rules.welcomeTokens, kMoves * multipliers().front());
}
