#pragma once

#include "engine/core/Value.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>
#include <vector>

/// The board of the block puzzle, as client and server both play it. Rows count from the top and columns from
/// the left, both from 1.
class BlockBoard {
public:
    static constexpr int kSide = 8, kOffered = 3;
    /// What a cell holds. The last three are won when its line is cleared.
    enum Cell { Free, Filled, Jewel, Fan, Magnet };
    /// Where the magnet pulls all blocks.
    static constexpr std::array<std::string_view, 4> kWays{"up", "down", "left", "right"};
    struct Place {
        int row, column;
        bool operator==(const Place&) const = default;
    };

    /// The shapes, row by row. The types of a shape's quarter turns follow each other.
    struct Shape {
        int type;
        std::string_view rows;
        int weight; // how often it is dealt
    };
    static constexpr Shape kShapes[] = {
        {11, "##", 2},       {12, "#/#", 2},                                               // lines of two,
        {21, "###", 5},      {22, "#/#/#", 5},    {23, "###/###/###", 3},                  // of three
        {31, "##/#", 2},     {32, "##/.#", 2},    {33, ".#/##", 2},       {34, "#/##", 2}, // corners
        {41, "##/##", 8},    {42, "####", 4},     {43, "#/#/#/#", 4},                      // squares, of four
        {51, "#/#/##", 2},   {52, "###/#", 2},    {53, "##/.#/.#", 2},    {54, "..#/###", 2},
        {61, ".#/.#/##", 2}, {62, "#/###", 2},    {63, "##/#/#", 2},      {64, "###/..#", 2},
        {71, "###/.#", 2},   {72, ".#/##/.#", 2}, {73, ".#/###", 2},      {74, "#/##/#", 2},
        {81, ".##/##", 1},   {82, "#/##/.#", 1},  {83, "##/.##", 1},      {84, ".#/##/#", 1},
    };

    explicit BlockBoard(const Value& hole)
    {
        for (int row = 1; row <= kSide; ++row)
            for (int column = 1; column <= kSide; ++column)
                at({row, column}) =
                    static_cast<Cell>(std::clamp<int64_t>(hole[row][column].integer(), Free, Magnet));
    }
    /// For the state's `hole`.
    Value toValue() const
    {
        Value hole = Value::table();
        for (const auto& line : cells_) {
            Value row = Value::table();
            for (Cell cell : line) row.add(cell);
            hole.add(row);
        }
        return hole;
    }

    bool operator==(const BlockBoard&) const = default;
    Cell& at(Place place) { return cells_.at(place.row - 1).at(place.column - 1); }
    Cell at(Place place) const { return cells_.at(place.row - 1).at(place.column - 1); }

    // --- Blocks: {type, item, at}. The item, a Cell, lies in the block's cell of this number ---

    /// From the corner at the top left; empty for no such type.
    static std::vector<Place> cellsOf(int64_t type)
    {
        const auto* shape = std::ranges::find(kShapes, type, &Shape::type);
        return shape == std::end(kShapes) ? std::vector<Place>() : placesOf(shape->rows);
    }
    /// The type after a quarter turn to the right. Two of them look the same.
    static int turned(int64_t type)
    {
        for (const Shape& shape : kShapes)
            if (std::ranges::is_permutation(placesOf(shape.rows), turnedCells(type))) return shape.type;
        return static_cast<int>(type);
    }
    /// Turns the block with its item, unless it looks the same afterwards.
    static void turn(const Value& block)
    {
        int64_t type = block["type"].integer(), at = block["at"].integer();
        auto from = turnedCells(type), to = cellsOf(turned(type));
        if (turned(type) == type) return;
        block.set("type", turned(type));
        if (at >= 1 && at <= std::ssize(from))
            block.set("at", std::ranges::find(to, from.at(at - 1)) - to.begin() + 1);
    }

    bool fits(const Value& block, Place corner) const
    {
        auto cells = cellsOf(block["type"].integer());
        return !cells.empty() && std::ranges::all_of(cells, [&](Place cell) {
            int row = corner.row + cell.row, column = corner.column + cell.column;
            return row >= 1 && row <= kSide && column >= 1 && column <= kSide && at({row, column}) == Free;
        });
    }
    bool hasRoomFor(const Value& block) const
    {
        for (int place = 0; place < kSide * kSide; ++place)
            if (fits(block, {place / kSide + 1, place % kSide + 1})) return true;
        return false;
    }
    /// None of the blocks fits anywhere.
    bool isStuck(const Value& block_list) const
    {
        for (const Value& block : block_list.list())
            if (hasRoomFor(block)) return false;
        return true;
    }
    /// For a block that fits.
    void put(const Value& block, Place corner)
    {
        int64_t item = std::clamp<int64_t>(block["item"].integer(), Filled, Magnet), number = 0;
        for (Place cell : cellsOf(block["type"].integer()))
            at({corner.row + cell.row, corner.column + cell.column}) =
                ++number == block["at"].integer() ? static_cast<Cell>(item) : Filled;
    }

    // --- Lines ---

    struct Cleared {
        int lines = 0;
        /// Each cell of them once, with what it held.
        std::vector<std::pair<Place, Cell>> cells = {};
    };
    /// Empties all full rows and columns.
    Cleared clearLines()
    {
        std::array<bool, kSide> rows{}, columns{};
        Cleared cleared;
        for (int line = 1; line <= kSide; ++line) {
            bool isRow = true, isColumn = true;
            for (int i = 1; i <= kSide; ++i) {
                isRow &= at({line, i}) != Free;
                isColumn &= at({i, line}) != Free;
            }
            rows.at(line - 1) = isRow;
            columns.at(line - 1) = isColumn;
            cleared.lines += isRow + isColumn;
        }
        for (int row = 1; row <= kSide; ++row)
            for (int column = 1; column <= kSide; ++column)
                if (rows.at(row - 1) || columns.at(column - 1))
                    cleared.cells.emplace_back(Place{row, column}, std::exchange(at({row, column}), Free));
        return cleared;
    }
    /// Several lines at once are worth more.
    static int pointsFor(int lines) { return 10 * lines * lines; }

    /// Moves all blocks to this side, without gaps.
    void pull(std::string_view way)
    {
        for (int line = 1; line <= kSide; ++line)
            for (int number = 1, next = 1; number <= kSide; ++number)
                if (Cell cell = std::exchange(at(placeInLine(line, number, way)), Free); cell != Free)
                    at(placeInLine(line, next++, way)) = cell;
    }
    /// The lines along this way, each counted from the side to which it leads.
    static Place placeInLine(int line, int number, std::string_view way)
    {
        int i = way == "up" || way == "left" ? number : kSide + 1 - number;
        return way == "up" || way == "down" ? Place{i, line} : Place{line, i};
    }

private:
    /// In the order of cellsOf().
    static std::vector<Place> turnedCells(int64_t type)
    {
        auto cells = cellsOf(type);
        int height = 0;
        for (Place cell : cells) height = std::max(height, cell.row + 1);
        for (Place& cell : cells) cell = {cell.column, height - 1 - cell.row};
        return cells;
    }
    static std::vector<Place> placesOf(std::string_view rows)
    {
        std::vector<Place> places;
        Place next{0, 0};
        for (char letter : rows) {
            if (letter == '#') places.push_back(next);
            next = letter == '/' ? Place{next.row + 1, 0} : Place{next.row, next.column + 1};
        }
        return places;
    }
    std::array<std::array<Cell, kSide>, kSide> cells_{};
};
