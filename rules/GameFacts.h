#pragma once

#include <string>
#include <string_view>

/// What client and server must agree on about an event's game. It stands once, in Games.h:
///
///     inline constexpr GameFacts kWordsMiniGame{.id = 5004302, .guide = "wg", .spins = "words_game"};
///
/// On the server, TokenGame, FeatureTrip and FeatureRoad take it whole; on the client, MiniGameDescriptor.
struct GameFacts {
    int id = 0;
    int pass = 0;                // while this pass runs, levels pay its tokens
    std::string_view guide = {}; // its `gtype`
    /// Names the fields of a spin's reply, as below. Without it, the challenge ladder pays the tokens.
    std::string_view spins = {}, tokens = spins;
    std::string progressKey() const { return "delta_" + std::string(spins) + "_progress"; }
    std::string tokenKey() const { return "delta_" + std::string(tokens) + "_token"; }

    // --- The state's fields ---

    std::string_view currency = "token";                 // what moves are paid from
    std::string_view boosterField = "booster";           // the tokens that still come doubled
    std::string_view offersField = "token_booster_list"; // those that are sold for chips

    int maxLevel = 0; // 0: as many as `pass_level_reward` has
    /// That has the grand prize as an entry after the last level's.
    bool listsGrandPrize = false;
    /// Its replies name the levels' and sets' prizes that a move has won. In all other games the state alone
    /// tells that a level or a set was won, and in all games that the whole catalogue was.
    bool namesPrizes = false;
    /// The sets' pieces, the sets' prizes, and that of all sets.
    std::string_view catalogField = "catalog", catalogSetField = "catalog_set",
                     catalogGrandField = "catalog_grand";
    bool collectsSets = false; // by hand
    /// Has a 1 for each set whose prize is collected. Without this field, the prize then leaves the state.
    std::string_view setsCollectedField = {};

    /// A card that doubles what spins earn. `chance` has under this key how many the player keeps; the
    /// command begins the time of them all, and has no fields.
    static constexpr const char* kBoosterCard = "4";
    std::string_view boosterCommand = {};

    // --- The free games that its board wins ---

    int theme = 0; // of its own: no two events share one
    /// Takes the player there; without fields. Empty for an event with a command of its own.
    std::string_view collectCommand = {};
    std::string_view gamesField = "fg_num"; // the state's field for their number
};
