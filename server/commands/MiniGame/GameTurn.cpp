/*
 * Carries a token game through runs, rounds, levels and single moves, and does the paying and
 * pricing that its moves share. Changes to the state count at once, while prizes gather in won_
 * and reach the player only when reply() grants them, so a move that wins something has to end
 * with reply(). A run begins with its catalogue and first round; a round resets the multiplier,
 * prices the levels and deals, and passLevel() leads on to the next level or round. Prices lie
 * ready in the state and are renewed when the multiplier or the event's dollar changes.
 */
#include "server/commands/MiniGame/GameTurn.h"

#include "rules/MiniGame/CatalogRound.h"
#include "server/Achievements.h"
#include "server/Levels.h"
#include "server/commands/CardStampChallenge/CardStampChallenge.h"
#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"
#include "server/commands/MiniGame/EventDollar.h"
#include "server/commands/Pass/PassMail.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr double kGoldenCardsFrom = 5; // multiplier

Value secretOf(const Player& player, int id)
{
    Value secrets = player.of("game_secrets");
    std::string key = std::to_string(id);
    // The first turn of a game creates its table. The result shares it with the player, so what a
    // deal writes there is kept.
    if (!secrets[key].isTable()) secrets.set(key, Value::table());
    return secrets[key];
}

/// With two digits, which a player takes in at a glance. The last one is a multiple of `step`.
double roundSum(double coins, int step = 1)
{
    // The unit is the place of the second digit: 37,800 has a unit of 1,000 and becomes 38,000,
    // while sums below 100 round to whole coins at step 1. The inner maximum keeps zero and
    // negative sums away from the logarithm.
    double unit = step * std::pow(10, std::max(1.0, std::floor(std::log10(std::max(coins, 1.0)))) - 1);
    return std::round(coins / unit) * unit;
}

/// Asks the calendar, since a run that is just beginning may not have its state yet.
bool isPassRunning(Call& call, int pass)
{
    return std::ranges::count(call.server.calendar.activitiesAt(call.now()), pass, &Calendar::Run::id) > 0;
}

} // namespace

GameTurn::GameTurn(Call& running, const TokenGame& played, Value block)
    : call(running), game(played), state(std::move(block)), secret(secretOf(call.player(), game.id))
{
}

std::vector<int> GameTurn::shuffled(int count) const
{
    std::vector<int> numbers(static_cast<size_t>(count));
    std::iota(numbers.begin(), numbers.end(), 1);
    // From the end down, each place swaps with one at or below it, itself included, which gives
    // every order the same chance.
    for (int i = count - 1; i > 0; --i) std::swap(numbers[i], numbers[call.random().whole(0, i)]);
    return numbers;
}

double GameTurn::coinsFor(double tokens) const
{
    // Tokens become dollars, then coins, rounded to whole ones. The multiplier is not in it;
    // callers that want it pass plays times multiplier.
    return std::round(tokens * game.tokenWorth() * Levels::oneDollarCoins(call.player()));
}

// --- A move ---

bool GameTurn::pay(double plays)
{
    // One play at multiplier 5 costs 5 tokens. They are summed up in spent_, which reply() hands
    // to the card-stamp challenge.
    double cost = plays * multiplier();
    if (!isOpen() || tokensHeld() < cost) return false;
    addTokens(-cost);
    spent_ += cost;
    state.set("confirm_flag", 0); // without a choice, the first move is what begins the round
    return true;
}

void GameTurn::tellCounts(std::initializer_list<const char*> fields) const
{
    for (const char* field : fields) state.set(field, state[field].number());
}

void GameTurn::saveMoves(const char* field, double moves) const
{
    // Three moves saved at multiplier 5 are kept as 15, which is one move at multiplier 10 and
    // none at 20.
    state.set(field, state[field].number() + moves * multiplier());
}

bool GameTurn::useMove(const char* field) const
{
    if (!isOpen() || state[field].number() < multiplier()) return false;
    saveMoves(field, -1);
    return true;
}

void GameTurn::win(const Value& prize)
{
    PassMail::merge(call, won_, prize);
}

void GameTurn::winNamed(const char* field, const Value& prize)
{
    win(prize);
    if (!game.namesPrizes) return;
    // The prize may be part of the state, so earlier ones are merged into a copy.
    Value named = prize.deepCopy();
    if (Value before = told_[field]) PassMail::merge(call, named, before); // several may be collected at once
    told_.set(field, named);
}

double GameTurn::winCoins(double plays)
{
    double coins = coinsFor(plays * multiplier());
    win({{"coins", coins}});
    return coins;
}

void GameTurn::countPiece(double atMultiplier) const
{
    // A running average: after 3 pieces at an average of 2, one at 10 gives (6 + 10) / 4 = 4.
    double count = state["pieces_found"].number(), worth = count * state["pieces_multi"].number();
    state.set("pieces_found", count + 1);
    state.set("pieces_multi", (worth + atMultiplier) / (count + 1));
}

double GameTurn::piecesMultiplier() const
{
    // Until a piece is found there is no average, and the chosen multiplier takes its place.
    return state["pieces_found"].number() > 0 ? state["pieces_multi"].number() : multiplier();
}

Value GameTurn::findCatalogPiece(double atMultiplier)
{
    // The piece has to be counted and priced in before it is added, since adding it may complete a
    // set and pay the prize right away.
    countPiece(atMultiplier);
    priceCatalog();
    // The set is drawn first and then a piece in it, so a piece of a small set comes up more
    // often. One found before can come again, and its entry stays 1.
    auto set = static_cast<int>(call.random().whole(1, game.rules.catalogSets));
    addCatalogPiece(set, call.random().whole(1, game.piecesInSet(set)), 1);
    return told_["catalog_piece"];
}

void GameTurn::findCatalogPiece(int set, int piece)
{
    countPiece(multiplier());
    priceCatalog();
    addCatalogPiece(set, piece, state[game.catalogField][set][piece].number() + 1);
}

void GameTurn::addCatalogPiece(const Value& set, const Value& piece, double count)
{
    Value catalog = state[game.catalogField];
    told_.set("catalog_piece", Value::list({set, piece}));
    // This must be read before the count is set. Without it, another copy of a piece would pay a
    // complete set again.
    bool isNew = catalog[set][piece] == 0;
    catalog[set].set(piece, count);
    // No 0 left in the list means that the set is complete. Where sets are collected by hand, the
    // prize waits for collectCatalogSet().
    if (isNew && catalog[set].placeOf(0) == 0 && !game.collectsSets) payCatalogSet(set);
}

bool GameTurn::isSetCollected(const Value& set) const
{
    // There are two marks for a collected set, as payCatalogSet() leaves them: an emptied prize,
    // or a 1 in the game's own list.
    return state[game.catalogSetField][set].empty() || state[game.setsCollectedField][set] == 1;
}

bool GameTurn::isCatalogSetDue(const Value& set) const
{
    Value pieces = state[game.catalogField][set];
    return game.collectsSets && pieces.isTable() && pieces.placeOf(0) == 0 && !isSetCollected(set);
}

bool GameTurn::collectCatalogSet(const Value& set)
{
    if (!isCatalogSetDue(set)) return false;
    payCatalogSet(set);
    return true;
}

bool GameTurn::isCatalogDue() const
{
    if (!game.rules.collectsCatalog || !state || state["catalog_collected"] == 1) return false;
    // One missing piece or one set prize still waiting holds the grand prize back.
    for (int set = 1; set <= game.rules.catalogSets; ++set)
        if (state[game.catalogField][set].placeOf(0) > 0 || isCatalogSetDue(set)) return false;
    return true;
}

bool GameTurn::collectCatalog()
{
    if (!isCatalogDue()) return false;
    winNamed("catalog_grand_reward", state[game.catalogGrandField]);
    state.set("catalog_collected", 1);
    return true;
}

bool GameTurn::renewCatalog() const
{
    if (!state || state["catalog_collected"] != 1) return false;
    beginCatalog();
    return true;
}

void GameTurn::payCatalogSet(const Value& set)
{
    Value prizes = state[game.catalogSetField], prize = prizes[set];
    winNamed("catalog_set_reward", prize);
    if (auto collected = game.setsCollectedField; !collected.empty()) {
        if (!state[collected].isTable()) state.set(collected, Value::table()); // a run of an earlier version
        state[collected].set(set, 1);
    } else if (game.collectsSets) {
        // Without a list of its own, the game marks the set by its empty prize, which
        // priceCatalog() then leaves alone.
        prizes.set(set, Value::table());
    }
    // Where the catalogue is collected by hand, collectCatalog() pays the grand prize and
    // renewCatalog() starts the next. Otherwise both happen below, once no piece is missing and,
    // with sets collected by hand, none is still unpaid.
    if (game.rules.collectsCatalog) return;
    for (const Value& pieces : state[game.catalogField].list())
        if (pieces.placeOf(0) > 0) return;
    if (game.collectsSets)
        for (int other = 1; other <= game.rules.catalogSets; ++other)
            if (!isSetCollected(other)) return;
    winNamed("catalog_grand_reward", state[game.catalogGrandField]);
    beginCatalog();
}

void GameTurn::passLevel()
{
    // Paid while cur_level and the price list still belong to the finished level; a new round
    // replaces both.
    winNamed("pass_level_reward", state["pass_level_reward"][level()]);
    Achievements::count(call.player(), "game_levels");
    if (level() < std::ssize(game.rules.moves)) {
        state.set("cur_level", level() + 1);
        return deal();
    }
    // A listed grand prize stands one place behind the last level. Otherwise it is the last
    // level's own prize and has been paid above.
    if (Value grand = state["pass_level_reward"][level() + 1]) winNamed("grand_reward", grand);
    ChooseMiniGame::finishRound(call, game.id);
    beginRound();
}

Value GameTurn::reply(const Value& fields)
{
    // The pass's tokens are won under the neutral name `pass` and renamed here, before the grant,
    // to carry the number of the game's pass.
    if (Value tokens = won_["pass"]) won_.set(std::to_string(game.pass) + "_token", tokens);
    won_.set("pass", {});
    Value reply = call.grant(won_);
    reply.set("delta_pass", reply["delta_holiday_pass_token"]);
    reply.set("activity_data", reply["activity_data_updated"]);
    for (const char* moved : {"delta_holiday_pass_token", "activity_data_updated"}) reply.set(moved, {});
    // The fields of the move come last, so they replace others of the same name.
    for (const Value& more : {told_, fields})
        for (const auto& [name, value] : more.fields()) reply.set(name, value);
    CardStampChallenge::countTokens(call, spent_, reply);
    EventRules::tell(call, game.id, reply);
    return reply;
}

Value GameTurn::refuse(std::string_view reason) const
{
    // Without a running game the answer is "no_activity", whatever reason the move gives.
    Value reply = call.refuse(state ? reason : "no_activity");
    EventRules::tell(call, game.id, reply);
    return reply;
}

// --- Runs and rounds ---

void GameTurn::beginRun()
{
    constexpr double kUsualMultiplier = 10;
    state.set("end_time", state["end_ts"]);
    state.set(game.currency, game.firstTokens());
    state.set("token_count", game.movesOfRound() * kUsualMultiplier);
    state.set(game.boosterField, 0);
    for (const char* count : {"spin_progress", "round"}) state.set(count, 0);
    state.set("grand_up", 1);
    state.set("multi_list", Value::table());
    for (int offered : game.multipliers()) state["multi_list"].add(offered);
    if (game.rules.catalogSets > 0) beginCatalog();
    // The event's dollar has to be in the state before beginRound(), as priceLevels() notes it in
    // `priced_at`.
    updateScale();
    if (game.rules.begin) game.rules.begin(*this);
    beginRound();
}

void GameTurn::beginRound()
{
    state.set("round", state["round"].number() + 1);
    state.set("cur_level", 1);
    // In a game with a multiplier this closes the round to moves until chooseMultiplier() or a
    // first payment clears the flag; pay() itself refuses while it is set.
    state.set("confirm_flag", 1);
    // Back to the first multiplier before pricing, so the last round's choice does not enter the
    // new prizes.
    state.set("chosen_multi", game.multipliers().front());
    suggestMultiplier();
    priceLevels();
    deal();
}

void GameTurn::deal()
{
    // With 3 levels per board, levels 1, 4 and 7 deal; the others keep the board and its secrets.
    if ((level() - 1) % game.rules.levelsPerBoard != 0) return;
    secret.removeAll();
    game.rules.deal(*this);
}

void GameTurn::beginCatalog() const
{
    std::string_view pieces = game.catalogField;
    for (std::string_view list : {pieces, game.catalogSetField}) state.set(list, Value::table());
    for (int set = 1; set <= game.rules.catalogSets; ++set) {
        state[pieces].add(Value::table());
        for (int piece = 0; piece < game.piecesInSet(set); ++piece) state[pieces][set].add(0);
    }
    state.set("catalog_round", state["catalog_round"].number() + 1);
    if (game.rules.collectsCatalog) state.set("catalog_collected", 0);
    if (auto collected = game.setsCollectedField; !collected.empty()) {
        state.set(collected, Value::table());
        for (int set = 0; set < game.rules.catalogSets; ++set) state[collected].add(0);
    }
    // Reset before pricing, so the prizes no longer carry the old catalogue's average.
    state.set("pieces_found", 0);
    priceCatalog();
}

/// A catalogue outlasts player levels too, so its prizes are in cash: they grow with the player.
void GameTurn::priceCatalog() const
{
    double growth = game.rules.catalogGrows ? CatalogRound::prizeFactor(state["catalog_round"].integer()) : 1;
    double tokenCash = piecesMultiplier() * growth * game.tokenWorth(), all = 0;
    Value prizes = state[game.catalogSetField];
    for (int set = 1; set <= game.rules.catalogSets; ++set) {
        double setCash = game.setWorth(set) * tokenCash;
        // Sets already collected still count towards the grand prize.
        all += setCash;
        if (!prizes[set].isTable() || !prizes[set].empty()) // else it has been collected by hand
            prizes.set(set, {{"cash", setCash}});
    }
    state.set(game.catalogGrandField, {{"cash", all}});
}

void GameTurn::addTokens(double tokens) const
{
    state.set(game.currency, tokensHeld() + tokens);
    // While the round waits for its multiplier, the suggestion follows the tokens; once play is
    // open it stays.
    if (!isOpen()) suggestMultiplier();
}

/// The highest at which the tokens last for half of the round, or for all of it where none are sold.
void GameTurn::suggestMultiplier() const
{
    double moves = game.movesOfRound() / (game.rules.sellsTokens ? 2 : 1);
    std::vector<int> multipliers = game.multipliers();
    // The lowest is suggested even if the tokens don't last. The loop keeps the last one that
    // fits, so the list has to rise: with 50 moves to cover and 260 tokens, 1, 2, 5 and 10 lead to
    // 5.
    state.set("suggest_multi", multipliers.front());
    for (int offered : multipliers)
        if (offered * moves <= tokensHeld()) state.set("suggest_multi", offered);
}

void GameTurn::chooseMultiplier(double chosen) const
{
    state.set("chosen_multi", chosen);
    state.set("confirm_flag", 0);
    // The new multiplier is already set, so whatever is priced from here on has it.
    updateScale();
    priceLevels();
    if (game.rules.catalogSets > 0) priceCatalog();
}

/// The coins of a round's levels, the grand prize last. Moves win the rest of the round's worth themselves.
std::vector<double> GameTurn::levelCoins() const
{
    constexpr double kPrizeShare = 0.85, kGrandShare = 0.6;
    constexpr double kRaise = 1.05; // promotions show the grand prize without it, so both have to be round
    constexpr double kGrowth = 6;   // the last level before the grand prize pays so many times the first
    // For a round worth 100,000 the grand prize is 58,000 without the raise and 60,900 with it.
    // The even second digit keeps the raised sum short.
    double round = coinsFor(game.movesOfRound()), grand = roundSum(round * kGrandShare / kRaise, 2) * kRaise;
    // An unlisted grand prize is the prize of the last level, so one level fewer shares the rest.
    size_t levels = game.rules.moves.size() - !game.listsGrandPrize;
    std::vector<double> coins;
    // Prizes grow by a constant factor: five levels get shares of about 1, 1.57, 2.45, 3.83 and 6.
    // The maximum avoids a division by zero with a single level.
    for (size_t level = 0; level < levels; ++level)
        coins.push_back(
            std::pow(kGrowth, static_cast<double>(level) / std::max(1.0, static_cast<double>(levels) - 1)));
    double shares = std::accumulate(coins.begin(), coins.end(), 0.0);
    for (double& share : coins) share = roundSum((round * kPrizeShare - grand) * share / shares);
    coins.push_back(grand);
    // The sums are rounded for multiplier 1 and multiplied only now, so a higher multiplier pays
    // the same figures times itself.
    for (double& sum : coins) sum = std::round(sum * multiplier());
    return coins;
}

/// Every second level adds chips, the grand prize as many as any, every third and the grand prize a card
/// pack, and each the pass's tokens.
void GameTurn::priceLevels() const
{
    constexpr double kChipsPerDollar = 60, kPassTokensPerDollar = 300;
    bool hasPass = isPassRunning(call, game.pass);
    std::vector<double> coins = levelCoins();
    bool isGolden = multiplier() >= kGoldenCardsFrom;
    Value prizes = Value::table(), grandPack = Value::list({0, isGolden ? 2 : 1});
    for (int level = 1; double moves : game.rules.moves) {
        double dollars = multiplier() * moves * game.tokenWorth();
        // With a listed grand prize, `coins` is one longer than the moves, so no level in the loop
        // is the grand one and it is added after it.
        bool isGrand = level == std::ssize(coins);
        double chipMoves = isGrand ? std::ranges::max(game.rules.moves) : moves;
        Value prize{{"coins", coins[level - 1]}};
        if (level % 2 == 0 || isGrand)
            prize.set("chips", std::ceil(multiplier() * chipMoves * game.tokenWorth() * kChipsPerDollar));
        if (isGrand)
            prize.set("card", grandPack);
        else if (isGolden && level % 3 == 0)
            prize.set("card", Value::list({0, 1}));
        if (hasPass) prize.set("pass", std::ceil(dollars * kPassTokensPerDollar));
        prizes.add(prize);
        ++level;
    }
    if (game.listsGrandPrize) prizes.add({{"coins", coins.back()}, {"card", grandPack}});
    state.set("pass_level_reward", prizes);
    state.set("priced_at", state["system_mul_1m"]);
    if (game.rules.price) game.rules.price(*this);
}

bool GameTurn::updateScale() const
{
    double dollar = eventDollarCoins(call.player());
    double pricedAt = state["priced_at"].number(); // 0 for a round that an earlier version has priced
    // A higher dollar raises the prizes even during play, but a lower one waits until no round is
    // open. Priced at 100, a rise to 120 counts at once, while a fall to 80 changes only the
    // scale.
    bool isDue = state["pass_level_reward"] && pricedAt != dollar && (pricedAt < dollar || !isOpen());
    if (!isDue && state["system_mul_1m"] == dollar) return false;
    for (const char* field : {"one_dollar_coins", "system_mul_1m"}) state.set(field, dollar);
    if (isDue) raisePrizes();
    return true;
}

/// What is won already stays as it is, also when it still waits to be collected.
void GameTurn::raisePrizes() const
{
    // priceLevels() puts a new table in the state, so this one keeps the old prizes, and those of
    // the levels reached are put back below.
    Value before = state["pass_level_reward"];
    int last = game.reachedLevels(state);
    if (last == std::ssize(game.rules.moves)) ++last; // a listed grand prize is won with the last level
    priceLevels();
    for (int level = 1; level <= last && before.has(level); ++level)
        state["pass_level_reward"].set(level, before[level]);
}
