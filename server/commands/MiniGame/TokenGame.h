#pragma once

#include "rules/GameFacts.h"
#include "server/EventRules.h"
#include "server/Rewards.h"

#include <optional>

class GameTurn;

/// All that the server does for a mini-game except its moves: tokens from spins, the ladder and chips, the
/// multiplier, the guide, the prizes of its levels, and the end of a run. One line beside the moves:
///
///     const TokenGame eggHunt(Games::kEggsPickGame, {.moves = {10, 12, 13}, .deal = layEggs});
///
/// A round is all levels at one multiplier, which is the cost of a move and the factor on all prizes. The
/// state:
///
///     token, token_count                    the tokens, and the full mark of their bar
///     spin_progress, booster                the way to the next tokens, and how many of those are doubled
///     booster_end                           until then, all that spins earn are doubled
///     one_dollar_coins, system_mul_1m       the bet that the event counts as a dollar
///     confirm_flag, multi_list, suggest_multi, chosen_multi
///     round, cur_level, pass_level_reward   both from 1, and a descriptor for each level
///     grand_up                              1: these have the multiplier in them, and the last a raise of 5
///     ladder                                what the challenge ladder pays: {tokens, from_level}
///     token_booster_list                    the offers for chips: {chips, benefits}
class TokenGame : public GameFacts {
public:
    struct Rules {
        int level = 100;        // of the player, from which it is played; as in the registry
        bool hasSwitch = false; // spins at the raised rate earn twice the tokens
        bool sellsTokens = true;
        /// For each level, the moves that it usually takes. The round's prizes follow from their sum.
        std::vector<double> moves;
        /// Lays out the board of the turn's level.
        void (*deal)(GameTurn& turn);
        int levelsPerBoard = 1;
        /// Adds the game's own fields to the state of a new run.
        void (*begin)(GameTurn& turn) = nullptr;
        /// Writes the game's own prizes into the state, whenever the multiplier or the player's bets change.
        void (*price)(const GameTurn& turn) = nullptr;
        /// For a game whose levels are collected by hand: how many have been reached. At the end of the run
        /// the prizes that wait go to the inbox.
        int (*reachedLevels)(const Value& state) = nullptr;
        /// The same for a game in which other prizes wait, too: all that are due.
        std::vector<Value> (*prizesDue)(const Value& state) = nullptr;
        /// What the free moves that the player has saved are worth, in tokens. At the end of the run they
        /// count as unspent tokens.
        double (*savedMoves)(const Value& state) = nullptr;
        /// Adds to the run's mail what else the player has not collected.
        void (*end)(Call& call, const Value& state, const Value& mail) = nullptr;
        /// With sets, the state has `catalog`, `catalog_round`, `catalog_set` and `catalog_grand`.
        int catalogSets = 0, catalogPieces = 0;
        std::vector<int> catalogSizes = {}; // the pieces of each set, where they differ
        /// What each set's prize is worth in tokens at X1, where that does not follow from its pieces.
        std::vector<double> catalogWorths = {};
        /// The prize of the whole catalogue waits for collectCatalog(). It stays full until a new one is
        /// begun.
        bool collectsCatalog = false;
        /// Each piece adds so many tokens at X1 to its set's prize. The whole catalogue pays as much as its
        /// sets.
        double catalogPieceWorth = 1.25;
        /// Its prizes grow from round to round, by CatalogRound.
        bool catalogGrows = false;
        /// Those at which a round is worth little are not offered. With a single one there is no choice.
        std::vector<int> multipliers = {1, 2, 3, 5, 10, 20};
        double welcomeTokens = 25; // at the start of each run, or more; see firstTokens()
        int boosterSeconds = 0;    // of one booster card
    };

    TokenGame(const GameFacts& game, Rules rules, CodePlace where = CodePlace::current());
    /// Null for an id without such a line.
    static const TokenGame* find(int64_t id);
    static const std::map<int, const TokenGame*>& all();
    /// The prizes from the current level to the reached one.
    static std::vector<Value> levelPrizes(const Value& state, int reached);
    /// The levels whose prizes are won, collected or not.
    int reachedLevels(const Value& state) const;
    std::vector<Value> prizesDue(const Value& state) const;

    /// The factor on the token curve. The higher it is, the less is a token worth.
    double ratio() const;
    /// In dollars, what the prizes give back for a token.
    double tokenWorth() const;
    double movesOfRound() const;
    bool hasMultiplier() const { return rules.multipliers.size() > 1; }
    /// Those that a player may choose. The shorter the game's rounds, the higher is the lowest.
    std::vector<int> multipliers() const;
    /// What a run begins with: at least a few moves at the lowest multiplier.
    double firstTokens() const;
    int piecesInSet(int set) const
    {
        return rules.catalogSizes.empty() ? rules.catalogPieces : rules.catalogSizes.at(set - 1);
    }

    double setWorth(int set) const
    {
        if (!rules.catalogWorths.empty()) return rules.catalogWorths.at(set - 1);
        return rules.catalogPieceWorth * piecesInSet(set);
    }

    const Rules rules;

private:
    EventRules event_;
    Grant tokens_; // "<id>_token"
    std::optional<Command> startBooster_;
};
