#pragma once

#include "server/EventRules.h"
#include "server/Rewards.h"

class GameTurn;

/// All that the server does for a mini-game except its moves: tokens from spins, the ladder and chips, the
/// multiplier, the guide, the prizes of its levels, and the end of a run. One line beside the moves:
///
///     const TokenGame eggHunt({.id = 5005302, .guide = "ep", .moves = {3, 5, 8}, .deal = dealEggs});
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
///     token_booster_list                    the offers for chips: {chips, token, booster}
class TokenGame {
public:
    struct Rules {
        int id;
        int level = 100;             // of the player, from which it is played; as in the registry
        const char* guide = nullptr; // its `gtype`
        /// The fields of a spin's reply. Without them, the challenge ladder pays the tokens.
        const char *progressKey = nullptr, *tokenKey = nullptr;
        bool hasSwitch = false; // spins at the raised rate earn twice the tokens
        bool sellsTokens = true;
        const char* offersField = "token_booster_list";
        /// The grand prize is an entry of its own at the end of `pass_level_reward`, not part of the last
        /// level's.
        bool listsGrandPrize = false;
        int pass = 0; // while this pass runs, levels pay its tokens
        /// For each level, the moves that it usually takes. The round's prizes follow from their sum.
        std::vector<double> moves;
        /// Lays out the board of the turn's level.
        void (*deal)(GameTurn& turn);
        int levelsPerBoard = 1;
        /// Adds the game's own fields to the state of a new run.
        void (*begin)(GameTurn& turn) = nullptr;
        /// Writes the game's own prizes into the state, whenever the multiplier changes.
        void (*price)(const GameTurn& turn) = nullptr;
        /// For a game whose prizes are collected by hand: those that are due. At the end of the run they go
        /// to the inbox.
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
        /// These fields may have names of the game's own.
        const char *catalogField = "catalog", *catalogSetField = "catalog_set",
                   *catalogGrandField = "catalog_grand";
        /// The prize of a completed set waits for collectCatalogSet().
        bool collectsSets = false;
        /// Gets a 1 for each set whose prize is collected. Without it, the prize then leaves the state.
        const char* setsCollectedField = nullptr;
        /// So does that of the whole catalogue, for collectCatalog(). It stays full until a new one is begun.
        bool collectsCatalog = false;
        /// Each piece adds so many tokens at X1 to its set's prize. The whole catalogue pays as much as its
        /// sets.
        double catalogPieceWorth = 1.25;
        /// Its prizes grow from round to round, by CatalogRound.
        bool catalogGrows = false;
        /// Those at which a round is worth little are not offered.
        std::vector<int> multipliers = {1, 2, 3, 5, 10, 20};
        /// Without it the player chooses nothing, and all rounds are played at the first multiplier.
        bool hasMultiplier = true;
        const char* currency = "token";       // the state's field for the tokens
        const char* boosterField = "booster"; // and for those that still come doubled
        double welcomeTokens = 25;            // at the start of each run, or more; see firstTokens()
    };

    explicit TokenGame(Rules rules, std::source_location where = std::source_location::current());
    /// Null for an id without such a line.
    static const TokenGame* find(int64_t id);
    static const std::map<int, const TokenGame*>& all();
    /// The prizes from the current level to the reached one, for `prizesDue`.
    static std::vector<Value> levelPrizes(const Value& state, int reached);

    /// The factor on the token curve. The higher it is, the less is a token worth.
    double ratio() const;
    /// In dollars, what the prizes give back for a token.
    double tokenWorth() const;
    double movesOfRound() const;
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
};
