#pragma once

#include "rules/MergeGame/MergeMap.h"
#include "server/commands/MiniGame/GameTurn.h"

/// The moves of both merge games. An edition has a TokenGame line, and a line for each command:
///
///     const TokenGame magicGame(Games::kMagicMerge, {.moves = MergeTurn::kMoves,
///                                                    .deal = MergeTurn::deal,
///                                                    .price = MergeTurn::price});
///     const Command addCommand("magic_merge_add_dessert", [](Call& call) {
///         return MergeTurn(call, magicGame).addDessert();
///     }, Command::Grants);
///
/// Each request has the player's board, `map` and `bubble`. It is taken over if merges can have led to it;
/// otherwise the move is refused, and the player gets the server's board. The client's MergeController
/// describes the state.
class MergeTurn : public GameTurn {
public:
    static inline const std::vector<double> kMoves = {7, 9, 12, 16, 23, 40};
    static void deal(GameTurn& turn);
    static void price(const GameTurn& turn);
    /// What the things on the board are worth, in tokens.
    static double savedMoves(const Value& state);

    using GameTurn::GameTurn;

    /// {index}: the place in MergeMap::kBags.
    Value addDessert();
    Value saveMap();
    /// {pos, way}. The way is 1 to sell a thing (`sell_reward`), 2 to take the last sale back
    /// (`withdraw`), and missing for coins or a pot (`sell_reward`, `catalog_card_list`).
    Value sellDessert();
    /// {index, pos_list}: the order, and where its things stand.
    Value collectMission();
    /// {way, pos}: "bubble" frees a thing, "split" breaks it down. Paid in chips.
    Value spendChips();

private:
    using Place = MergeMap::Place;

    bool takeBoard();
    void storeMap(const MergeMap& map) const { state.set("map", map.toValue()); }
    void convertBoard();
    Value sell(Place place);
    Value undoSale(Place place);
    Value collect(Place place);
    int drawFood(const Value& levelChances) const;
};
