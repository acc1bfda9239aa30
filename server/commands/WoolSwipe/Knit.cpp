/*
 * Keeps columns of coloured stitches and a platform of spools that wind them up. The last stitch
 * of a column is its loose end, and only loose ends can be wound or cut. Placing a spool or
 * cutting a row ends in windAll, which winds until nothing moves and returns the steps in order. A
 * spool of colour 0 is a free slot. Slots and columns count from 1 in the steps, but from 0 in the
 * vectors.
 */
#include "server/commands/WoolSwipe/Knit.h"

#include <algorithm>

// Deals the stitches out in turn: with 3 columns, the first and the fourth share a column. There
// must be at least one column, as the index is taken modulo their number.
Knit::Knit(const std::vector<int>& stitches, int columns, int slots) : columns_(columns), platform_(slots)
{
    for (size_t i = 0; i < stitches.size(); ++i) columns_[i % columns_.size()].push_back(stitches[i]);
    for (int color : stitches)
        if (!std::ranges::count(colors_, color)) colors_.push_back(color);
    std::ranges::sort(colors_);
}

// The colours come from the stored list and not from the stitches, so a colour that is used up
// stays listed. The `left` counts are not read, as store() works them out anew.
Knit::Knit(const Value& state)
{
    auto whole = [](const Value& number) { return static_cast<int>(number.integer()); };
    for (const Value& column : state["map"].list()) {
        columns_.emplace_back();
        for (const Value& color : column.list()) columns_.back().push_back(whole(color));
    }
    for (const Value& spool : state["platform"].list())
        platform_.push_back({whole(spool["color"]), whole(spool["count"])});
    for (const Value& supply : state["total_color"].list()) colors_.push_back(whole(supply["color"]));
}

void Knit::store(const Value& state) const
{
    for (const char* list : {"map", "platform", "total_color"}) state.set(list, Value::table());
    for (const auto& column : columns_) {
        Value stitches = Value::table();
        for (int color : column) stitches.add(color);
        state["map"].add(stitches);
    }
    for (const auto& [color, count] : platform_) state["platform"].add({{"color", color}, {"count", count}});
    for (int color : colors_) state["total_color"].add({{"color", color}, {"left", spoolsLeft(color)}});
    state.set("spool_length", kSpoolLength);
}

bool Knit::isUnravelled() const
{
    return std::ranges::all_of(columns_, [](const auto& column) { return column.empty(); });
}

bool Knit::hasFreeSlot() const
{
    return std::ranges::count(platform_, 0, &Spool::color) > 0;
}

int Knit::stitchesOf(int color) const
{
    int count = 0;
    for (const auto& column : columns_) count += static_cast<int>(std::ranges::count(column, color));
    return count;
}

// Takes off the room left on the spools in place, then rounds up. If a spool held 3, then 7
// stitches and a spool with 1 would leave 7 - 2 = 5, which needs 2 more.
int Knit::spoolsLeft(int color) const
{
    int stitches = stitchesOf(color);
    for (const Spool& spool : platform_)
        if (spool.color == color) stitches -= kSpoolLength - spool.count;
    return (std::max(0, stitches) + kSpoolLength - 1) / kSpoolLength;
}

// Plays a copy through, each time placing the colour with the most loose ends, and the lowest
// colour on a tie. Failing shows only that this simple way gets stuck, not that no other succeeds.
bool Knit::unravelsPlainly() const
{
    Knit trial = *this;
    auto looseEnds = [&trial](int color) {
        return std::ranges::count_if(trial.columns_, [color](const auto& column) {
            return !column.empty() && column.back() == color;
        });
    };
    while (!trial.isUnravelled() && trial.hasFreeSlot()) trial.put(std::ranges::max(colors_, {}, looseEnds));
    return trial.isUnravelled();
}

// Needs a free slot, so callers must check hasFreeSlot() first: without one, the search ends past
// the last spool.
Value Knit::put(int color)
{
    *std::ranges::find(platform_, 0, &Spool::color) = {color, 0};
    return windAll();
}

// The cut stitches go onto no spool. A spool whose colour runs out by this is cleared in windAll.
Value Knit::cutRow()
{
    for (auto& column : columns_)
        if (!column.empty()) column.pop_back();
    return windAll();
}

bool Knit::removeSpool(int64_t slot)
{
    if (slot < 1 || slot > std::ssize(platform_) || platform_[slot - 1].color == 0) return false;
    platform_[slot - 1] = {};
    return true;
}

/// The leftmost stitch that has a spool goes onto the fullest one of its colour.
bool Knit::windOne(const Value& steps)
{
    for (int col = 1; col <= std::ssize(columns_); ++col) {
        auto& column = columns_[col - 1];
        if (column.empty()) continue;
        // Spools of other colours rank as -1, yet one of them still comes out when none matches,
        // hence the check that follows.
        auto spool = std::ranges::max_element(
            platform_, {}, [&](const Spool& one) { return one.color == column.back() ? one.count : -1; });
        if (spool->color != column.back()) continue;
        column.pop_back();
        steps.add({{"slot", spool - platform_.begin() + 1}, {"col", col}, {"count", ++spool->count}});
        return true;
    }
    return false;
}

// Before each stitch, spools that are full or have no stitches of their colour left are removed,
// so windOne never meets a full one. Each further round has taken a stitch away, so the loop ends.
Value Knit::windAll()
{
    Value steps = Value::table();
    do {
        for (int slot = 1; slot <= std::ssize(platform_); ++slot) {
            auto [color, count] = platform_[slot - 1];
            if (color == 0 || (count < kSpoolLength && stitchesOf(color) > 0)) continue;
            steps.add({{"slot", slot}, {"full", count == kSpoolLength}});
            removeSpool(slot);
        }
    } while (windOne(steps));
    return steps;
}
