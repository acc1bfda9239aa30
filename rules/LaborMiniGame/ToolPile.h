#pragma once

#include "engine/core/Random.h"
#include "engine/core/Value.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

/// The tiles of the tool game, as client and server both play them. They lie in layers, and one on which no
/// other lies is free. Two free ones of a kind come off. When none match, the rest is shuffled, by a rule
/// that gives both sides the same pile.
///
/// The state has `level`, `deal`, which counts up with each deal and shuffle, and `map`, the kind of tool at
/// each place. A tile is known as [deal, place], so a pair from an earlier pile never plays on another.
class ToolPile {
public:
    /// Kinds 1 to 19 are the catalogue's tools, the last of them the final level's.
    static constexpr int kTools = 19, kFinalTool = 19, kKinds = 21, kLevels = 6, kRemoved = -1;
    /// The first of each level's own tools, and what lies behind the last.
    static constexpr int kFirstTools[kLevels + 1] = {1, 4, 7, 11, 15, kFinalTool, kTools + 1};
    static constexpr int kTokensPerPair = 2;

    /// Where a tile lies: its middle, in tiles from the middle of the pile.
    struct Place {
        float x, y;
        int layer;

        bool touches(const Place& other) const
        {
            return std::abs(x - other.x) < 0.99f && std::abs(y - other.y) < 0.99f;
        }
    };

    explicit ToolPile(const Value& state)
        : level(std::clamp(static_cast<int>(state["level"].integer(1)), 1, kLevels)), places(placesOf(level)),
          deal_(state["deal"].integer()), kinds_(places.size(), kRemoved)
    {
        for (size_t place = 0; place < places.size(); ++place)
            kinds_[place] = static_cast<int>(state["map"][static_cast<int>(place) + 1].integer(kRemoved));
    }

    /// From the lowest layer up, and there from the middle outwards.
    static std::vector<Place> placesOf(int level)
    {
        struct Block {
            int layer, columns, rows;
            float x = 0, y = 0;
        };
        static const std::vector<Block> kBlocks[kLevels] = {
            {{0, 4, 4}, {1, 3, 2}, {2, 2, 1}},
            {{0, 4, 5}, {1, 3, 4}, {2, 2, 3}, {3, 2, 2}},
            {{0, 3, 6, -1.75f},
             {1, 2, 5, -1.75f},
             {2, 1, 4, -1.75f},
             {3, 1, 1, -1.75f},
             {0, 3, 6, 1.75f},
             {1, 2, 5, 1.75f},
             {2, 1, 4, 1.75f},
             {3, 1, 1, 1.75f}},
            {{0, 3, 3, -1.75f, -1.75f},
             {1, 2, 3, -1.75f, -1.75f},
             {2, 2, 1, -1.75f, -1.75f},
             {0, 3, 3, 1.75f, -1.75f},
             {1, 2, 3, 1.75f, -1.75f},
             {2, 2, 1, 1.75f, -1.75f},
             {0, 3, 3, -1.75f, 1.75f},
             {1, 2, 3, -1.75f, 1.75f},
             {2, 2, 1, -1.75f, 1.75f},
             {0, 3, 3, 1.75f, 1.75f},
             {1, 2, 3, 1.75f, 1.75f},
             {2, 2, 1, 1.75f, 1.75f}},
            {{0, 7, 6}, {1, 6, 5}, {2, 5, 4}, {3, 2, 2}},
            {{0, 2, 1}, {1, 3, 2}},
        };
        auto fromMiddle = [](int tile, int tiles) { return static_cast<float>(2 * tile - tiles + 1) / 2; };
        std::vector<Place> places;
        for (const Block& block : kBlocks[level - 1])
            for (int tile = 0; tile < block.columns * block.rows; ++tile)
                places.push_back({block.x + fromMiddle(tile % block.columns, block.columns),
                                  block.y + fromMiddle(tile / block.columns, block.rows), block.layer});
        std::ranges::stable_sort(places, {}, [](const Place& place) {
            return std::pair(place.layer, place.x * place.x + place.y * place.y);
        });
        return places;
    }
    /// What all tiles of a level cost, at X1. The final level is a present.
    static int tokensOf(int level)
    {
        return level == kLevels ? 0 : static_cast<int>(placesOf(level).size()) / 2 * kTokensPerPair;
    }

    // --- The pile. Places count from 1 ---

    int count() const { return static_cast<int>(places.size()); }
    int64_t deal() const { return deal_; }
    int kindAt(int place) const { return place < 1 || place > count() ? kRemoved : kinds_[place - 1]; }
    bool isFree(int place) const
    {
        if (kindAt(place) == kRemoved) return false;
        const Place& own = places[place - 1];
        for (int other = 1; other <= count(); ++other)
            if (const Place& above = places[other - 1];
                kindAt(other) != kRemoved && above.layer > own.layer && above.touches(own))
                return false;
        return true;
    }
    int tilesLeft() const { return count() - static_cast<int>(std::ranges::count(kinds_, kRemoved)); }
    bool isComplete() const { return tilesLeft() == 0; }
    /// There are tiles, but no two free ones of a kind.
    bool isShuffle() const { return !isComplete() && !getCanEliminateBlocks(); }
    /// The first two free tiles of the lowest kind that has them.
    std::optional<std::pair<int, int>> getCanEliminateBlocks() const
    {
        std::vector<int> first(kKinds + 1);
        std::optional<std::pair<int, int>> found;
        for (int place = 1; place <= count(); ++place) {
            int kind = kindAt(place);
            if (kind < 1 || kind > kKinds || !isFree(place)) continue;
            if (!first[kind])
                first[kind] = place;
            else if (!found || kind < kindAt(found->first))
                found = {first[kind], place};
        }
        return found;
    }

    Value tile(int place) const { return Value::list({deal_, place}); }
    int placeOf(const Value& tile) const
    {
        return tile[1] == deal_ ? tile[2].place(places.size()).value_or(0) : 0;
    }

    /// Takes off a pair, and shuffles if none is left. False, and nothing changes, when it does not match.
    bool play(const Value& pair)
    {
        int first = placeOf(pair[1]), second = placeOf(pair[2]);
        if (first == second || !isFree(first) || !isFree(second) || kindAt(first) != kindAt(second))
            return false;
        played.push_back(kindAt(first));
        kinds_[first - 1] = kinds_[second - 1] = kRemoved;
        if (isShuffle()) shuffle();
        return true;
    }
    /// Lays the tiles that are left down again, from the lowest layer up.
    void shuffle()
    {
        std::vector<int> left;
        std::ranges::copy_if(kinds_, std::back_inserter(left), [](int kind) { return kind != kRemoved; });
        Random random(static_cast<uint64_t>(++deal_));
        for (int i = static_cast<int>(left.size()) - 1; i > 0; --i)
            std::swap(left[i], left[random.whole(0, i)]);
        std::ranges::fill(kinds_, kRemoved);
        std::ranges::copy(left, kinds_.begin());
        if (isShuffle()) makePair();
    }

    /// `level`, `deal` and `map`.
    Value state() const
    {
        Value map = Value::table();
        for (int kind : kinds_) map.add(kind);
        return {{"level", level}, {"deal", deal_}, {"map", map}};
    }

    const int level;
    const std::vector<Place> places;
    /// The kinds of the pairs that have come off since the state.
    std::vector<int> played = {};

private:
    /// Gives the second free place the kind of the first.
    void makePair()
    {
        std::vector<int> free;
        for (int place = 1; place <= count(); ++place)
            if (isFree(place)) free.push_back(place - 1);
        for (int place = 0; place < count() && free.size() > 1; ++place)
            if (place != free[0] && kinds_[place] == kinds_[free[0]])
                return std::swap(kinds_[place], kinds_[free[1]]);
    }

    int64_t deal_;
    std::vector<int> kinds_;
};
