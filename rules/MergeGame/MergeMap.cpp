/*
 * Reads and writes the boards of a merge game, answers questions about their cells, and decides
 * whether one board can have grown out of another. Reading turns an invalid cell into a locked
 * one, and isSound relies on this by comparing the lists with what such a reading gives back.
 * leadsTo hands both boards to MergeSearch, which tallies the differences by type and level and
 * then searches for merges that explain them.
 */
#include "rules/MergeGame/MergeMap.h"

#include <algorithm>

namespace {

bool isMergeValue(int value)
{
    if (value == MergeMap::kLocked || value == MergeMap::kEmpty || MergeMap::isWild(value)) return true;
    // Wilds have type 8 or 9 here, so 108 fails; 64 fails too, since type 6 ends at level 3.
    int type = MergeMap::typeOf(value), level = MergeMap::levelOf(value);
    return value > 10 && value < 300 && type >= 1 && type <= MergeMap::kPot && level >= 1 &&
           level <= MergeMap::topLevel(type);
}

/// Merges that yield such an item may leave a copy of it in a bubble.
bool getsBubbles(int type, int level)
{
    return type <= MergeMap::kChains && level >= MergeMap::kFirstBubbleLevel &&
           level < MergeMap::topLevel(type);
}

bool canMergeWildAndFood(int value1, int value2)
{
    if (MergeMap::isWild(value1) == MergeMap::isWild(value2)) return false;
    int wild = MergeMap::isWild(value1) ? value1 : value2, food = MergeMap::isWild(value1) ? value2 : value1;
    // The last digit is the level of dimmed food too. The test above it names only the plain 63
    // and 73, so a Junior WILD can still free 163.
    int level = food % 10;
    if (food < 10 || food == 63 || food == 73 || level == 7) return false;
    return wild == MergeMap::kJuniorWild ? level <= 3 : level >= 4;
}

/// Looks for merges that turn the items of one board into those of another. Only their numbers matter, since
/// plain items go anywhere.
class MergeSearch {
public:
    MergeSearch(const MergeMap& before, const MergeMap& after)
    {
        for (size_t i = 0; i < before.cells.size(); ++i) count(before.cells[i], after.cells[i]);
    }

    bool succeeds() const
    {
        return isPossible_ && bubbles_ <= MergeMap::kMostBubbles && goOn(1, 1, 0, 0, juniors_, advanced_);
    }

private:
    struct Level {
        int surplus = 0;   // plain items before, less those afterwards
        int remaining = 0; // plain items afterwards, in cells that have changed
        int freed = 0, newBubbles = 0;
    };

    void count(int before, int after)
    {
        bool wasFixed = before == MergeMap::kLocked || MergeMap::isDimmed(before);
        bool isFixed = after == MergeMap::kLocked || MergeMap::isDimmed(after);
        // Locked and dimmed cells drop out when unchanged. A plain item that stayed is still
        // tallied: it cancels out in surplus but counts in remaining, where it can be the twin
        // that a top merge needs.
        if (wasFixed && before == after) return;
        isPossible_ &= !isFixed && before != MergeMap::kLocked;
        bubbles_ += MergeMap::isInBubble(after);
        add(before, 1);
        add(after, -1);
        if (MergeMap::isDimmed(before)) ++levelOf(before).freed;
    }
    void add(int value, int change)
    {
        juniors_ += change * (value == MergeMap::kJuniorWild);
        advanced_ += change * (value == MergeMap::kAdvancedWild);
        if (!MergeMap::isItem(value) || MergeMap::isWild(value)) return;
        if (MergeMap::isInBubble(value)) {
            levelOf(value).newBubbles -= change;
        } else {
            levelOf(value).surplus += change;
            levelOf(value).remaining += change < 0;
        }
    }
    Level& levelOf(int value)
    {
        return levels_[static_cast<size_t>(MergeMap::typeOf(value))]
                      [static_cast<size_t>(MergeMap::levelOf(value))];
    }

    /// `made`: the items that merges on the level below have yielded. Every dimmed one that is gone was part
    /// of a merge of its own, and a bubble holds a copy of what a merge has yielded.
    bool goOn(int type, int level, int made, int merges, int juniors, int advanced) const
    {
        if (type > MergeMap::kPot) return juniors == 0 && advanced == 0;
        const Level& here = levels_[static_cast<size_t>(type)][static_cast<size_t>(level)];
        // What is used has to vanish into merges on this level. Less than zero means that items
        // appeared from nowhere, and a merge below leaves one bubble at most.
        int used = here.surplus + made, wilds = level <= 3 ? juniors : advanced;
        if (used < 0 || wilds < 0 || here.newBubbles > (getsBubbles(type, level) ? merges : 0)) return false;
        if (level == MergeMap::topLevel(type)) {
            // Only dimmed things merge here: with a plain twin, which stays, or with a wild.
            int withWild = here.freed - used;
            // A twin merge turns two items into one, while a wild on a dimmed one keeps their
            // number, so freed less used is the count of wilds. With 163 and 63 before and one 63
            // after, both are 1 and no wild was needed.
            bool mayBeWild = MergeMap::canMerge(MergeMap::kJuniorWild, MergeMap::kDimmed + 10 * type + level);
            return withWild >= 0 && withWild <= (mayBeWild ? juniors : 0) &&
                   (used == 0 || here.remaining > 0) && goOn(type + 1, 1, 0, 0, juniors - withWild, advanced);
        }
        // Items that meet no wild go in pairs, hence steps of two from the parity of used. Three
        // items and one Junior WILD give withWild 1 and yield (3 - 1) / 2 + 1 = 2 for the next
        // level.
        for (int withWild = used % 2; withWild <= std::min(used, wilds); withWild += 2) {
            int yielded = (used - withWild) / 2 + withWild;
            if (yielded >= here.freed &&
                goOn(type, level + 1, yielded, yielded, juniors - (level <= 3 ? withWild : 0),
                     advanced - (level <= 3 ? 0 : withWild)))
                return true;
        }
        return false;
    }

    std::array<std::array<Level, 10>, 8> levels_{};
    int juniors_ = 0, advanced_ = 0, bubbles_ = 0;
    bool isPossible_ = true;
};

} // namespace

std::optional<MergeMap::Place> MergeMap::Place::of(const Value& pos)
{
    double row = pos[1].number(), column = pos[2].number();
    // Compared as doubles, 2.5 or a huge number matches no place, and no cast can overflow.
    for (size_t i = 0; i < kRows * kColumns; ++i)
        if (Place place = placeOf(i); place.row == row && place.column == column) return place;
    return {};
}

MergeMap::MergeMap(const Value& rows)
{
    for (size_t i = 0; i < cells.size(); ++i) {
        Place place = placeOf(i);
        // The clamp comes before the cast, as a double beyond the range of int has no defined
        // conversion; 999 is no item and ends up locked.
        int value = static_cast<int>(std::clamp(rows[place.row][place.column].number(), 0.0, 999.0));
        cells[i] = isMergeValue(value) ? value : kLocked;
    }
}

Value MergeMap::toValue() const
{
    Value rows = Value::table();
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i % kColumns == 0) rows.add(Value::table());
        rows[placeOf(i).row].add(cells[i]);
    }
    return rows;
}

bool MergeMap::isSound(const Value& rows)
{
    return rows.isTable() && rows.sameAs(MergeMap(rows).toValue());
}

int MergeMap::count(int value) const
{
    return static_cast<int>(std::ranges::count(cells, value));
}

std::optional<MergeMap::Place> MergeMap::firstEmpty() const
{
    auto found = std::ranges::find(cells, kEmpty);
    return found == cells.end() ? std::nullopt
                                : std::optional(placeOf(static_cast<size_t>(found - cells.begin())));
}

bool MergeMap::isBlockOpen(const Block& block) const
{
    for (int row = block.start_pos.row; row <= block.end_pos.row; ++row)
        for (int column = block.start_pos.column; column <= block.end_pos.column; ++column)
            if (at({row, column}) != kLocked) return true;
    return false;
}

std::optional<MergeMap::Place> MergeMap::nearestEmpty(Place to) const
{
    std::optional<Place> nearest;
    int least = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        Place place = placeOf(i);
        int rows = place.row - to.row, columns = place.column - to.column;
        int distance = rows * rows + columns * columns;
        // Squared distances keep the order without roots, and >= lets the first of equally near
        // cells stand.
        if (cells[i] != kEmpty || (nearest && distance >= least)) continue;
        nearest = place;
        least = distance;
    }
    return nearest;
}

bool MergeMap::leadsTo(const MergeMap& later) const
{
    return MergeSearch(*this, later).succeeds();
}

bool MergeMap::canMerge(int value1, int value2)
{
    if (isInBubble(value1) || isInBubble(value2)) return false;
    if (value1 == value2 && value1 > 10 && value1 < kDimmed) {
        int level = levelOf(value1);
        return level < topLevel(typeOf(value1));
    }
    // The top level is not checked here, so 47 frees 147 although two plain 47 do not merge.
    if (value1 > 10 && value2 - kDimmed == value1) return true;
    if (value2 > 10 && value1 - kDimmed == value2) return true;
    return canMergeWildAndFood(value1, value2);
}

int MergeMap::merged(int value1, int value2)
{
    // Expects a pair that canMerge accepts. The remainder drops the dimming, and the minimum below
    // holds the top level: 47 and 147 give 47, not 48.
    int food = (isWild(value1) ? value2 : value1) % 100;
    return std::min(food + 1, typeOf(food) * 10 + topLevel(typeOf(food)));
}
