/*
 * Applies the player's moves to a flat array of cells whose values follow MergeMap. A drop is
 * tried as a merge first and then as a move or swap, while new bubbles and split halves go to the
 * nearest empty cell. What the player changes ends in onChange once the cells fit together again,
 * but setMapFoodList() loads a board in silence. Ids let a thing be followed as it moves, so new
 * things draw theirs from lastId_.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeBoard.h"

#include "engine/core/Random.h"

#include <algorithm>

void MergeBoard::setMapFoodList(const Value& map, const Value& bubble_list)
{
    MergeMap told(map);
    for (size_t i = 0; i < cells_.size(); ++i) {
        int value = told.cells[i];
        // An equal value leaves the cell alone, with its id, mark and bubble time; a changed one
        // gets a new id, or 0 if no thing lies there.
        if (cells_[i].value != value) cells_[i] = {MergeMap::isItem(value) ? ++lastId_ : 0, value};
    }
    for (const Value& bubble : bubble_list.list())
        if (auto place = Place::of(bubble); place && MergeMap::isInBubble(cell(*place).value))
            cell(*place).end_ts = bubble[3].integer();
}

bool MergeBoard::isSet() const
{
    // A cleared board is locked throughout, so one cell of another value is enough to show that a
    // map was loaded.
    return std::ranges::any_of(cells_, [](const MergeFood& food) { return food.value != MergeMap::kLocked; });
}

MergeMap MergeBoard::getNewMap() const
{
    MergeMap map;
    std::ranges::transform(cells_, map.cells.begin(), &MergeFood::value);
    return map;
}

const MergeFood* MergeBoard::foodAt(Place place) const
{
    return MergeMap::isItem(cell(place).value) ? &cell(place) : nullptr;
}

std::vector<MergeBoard::Place> MergeBoard::places() const
{
    std::vector<Place> all;
    for (size_t i = 0; i < cells_.size(); ++i)
        if (MergeMap::isItem(cells_[i].value)) all.push_back(MergeMap::placeOf(i));
    return all;
}

void MergeBoard::setCell(Place place, const MergeFood& food)
{
    cell(place) = food;
    if (onChange) onChange();
}

// --- Dragging ---

bool MergeBoard::canMove(Place place) const
{
    return foodAt(place) && !MergeMap::isDimmed(cell(place).value);
}

// Only `from` has to be movable: a dimmed thing cannot be dragged but may be merged onto. The
// order of the two therefore matters.
bool MergeBoard::canMerge(Place from, Place to) const
{
    return from != to && canMove(from) && foodAt(to) && MergeMap::canMerge(cell(from).value, cell(to).value);
}

bool MergeBoard::canMergeAny() const
{
    std::vector<Place> all = places();
    return std::ranges::any_of(all, [&](Place from) {
        return std::ranges::any_of(all, [&](Place to) { return canMerge(from, to); });
    });
}

MergeBoard::Drop MergeBoard::drop(Place from, Place to)
{
    if (from == to || !canMove(from) || cell(to).value == MergeMap::kLocked) return Drop::Back;
    // Merging comes before the test for dimmed targets, which would otherwise turn such a merge
    // away.
    if (canMerge(from, to)) {
        int value = MergeMap::merged(cell(from).value, cell(to).value);
        // Written without setCell(), so that onChange does not see a board with one thing gone and
        // the merged one not yet there.
        cell(from) = {.value = MergeMap::kEmpty};
        setCell(to, {cell(to).id, value});
        return Drop::Merged;
    }
    if (MergeMap::isDimmed(cell(to).value)) return Drop::Back;
    bool isFree = !foodAt(to);
    // Whole things change places, so id, mark and bubble time go along; an empty cell is swapped
    // like any other.
    std::swap(cell(from), cell(to));
    if (onChange) onChange();
    return isFree ? Drop::Moved : Drop::Swapped;
}

void MergeBoard::breakDownFood(Place place)
{
    auto free = findBreakDownFoodPos(place);
    if (!free || !MergeMap::canSplit(cell(place).value)) return;
    // Each half is one value lower: 13 becomes 12 and 12. The first keeps its id.
    int half = --cell(place).value;
    setCell(*free, {.id = ++lastId_, .value = half});
}

// --- Bubbles ---

/// No two bubbles begin in the same second.
int64_t MergeBoard::createBubbleTs(int64_t now) const
{
    while (std::ranges::count(cells_, now + MergeMap::kBubbleSeconds, &MergeFood::end_ts) > 0) ++now;
    // With bubbles begun at 1000 and 1001, a call at 1000 gives 1002.
    return now;
}

std::optional<MergeBoard::Place> MergeBoard::randomBubbleFood(Place merged, const BubbleChances& chances,
                                                              int64_t now, Random& random)
{
    const int value = cell(merged).value, level = MergeMap::levelOf(value) - MergeMap::kFirstBubbleLevel;
    bool isChain = value < MergeMap::kDimmed && MergeMap::typeOf(value) <= MergeMap::kChains;
    if (!isChain || level < 0 || level >= std::ssize(chances)) return {};
    if (getBubbleFoodNum() >= MergeMap::kMostBubbles) return {};
    // A chance of 30 lets rolls up to 30 pass; 0 lets none.
    if (random.whole(1, 100) > chances[static_cast<size_t>(level)]) return {};
    auto place = getNewMap().nearestEmpty(merged);
    if (place)
        setCell(*place, {.id = ++lastId_,
                         .value = value + MergeMap::kBubble,
                         .end_ts = createBubbleTs(now) + MergeMap::kBubbleSeconds});
    return place;
}

int MergeBoard::getBubbleFoodNum() const
{
    return static_cast<int>(std::ranges::count_if(
        cells_, [](const MergeFood& food) { return MergeMap::isInBubble(food.value); }));
}

Value MergeBoard::getBubbleList() const
{
    Value list = Value::table();
    for (Place place : places())
        if (const MergeFood& food = cell(place); MergeMap::isInBubble(food.value))
            list.add(Value::list({place.row, place.column, food.end_ts}));
    return list;
}

Value MergeBoard::getSaveSendBubbleData(int64_t now) const
{
    Value list = Value::table();
    // An end equal to `now` already counts as over.
    for (const Value& bubble : getBubbleList().list())
        if (int64_t end = bubble[3].integer(); end > now)
            list.add(Value::list({bubble[1], bubble[2], end - MergeMap::kBubbleSeconds}));
    return list;
}

void MergeBoard::breakBubbleReleaseFood(Place place)
{
    if (MergeMap::isInBubble(cell(place).value))
        setCell(place, {cell(place).id, cell(place).value - MergeMap::kBubble});
}

// --- Hint ---

std::optional<MergeBoard::Pair> MergeBoard::getBoardCanMergeFoodRecently() const
{
    std::optional<Pair> nearest;
    int least = 0;
    std::vector<Place> all = places();
    if (bindsOrders) std::erase_if(all, [this](Place place) { return cell(place).selected; });
    for (size_t i = 0; i < all.size(); ++i)
        for (size_t j = i + 1; j < all.size(); ++j) {
            int rows = all[i].row - all[j].row, columns = all[i].column - all[j].column;
            int distance = rows * rows + columns * columns;
            // Distances are squared: one row and two columns apart count as 5, three columns apart
            // as 9. Of equal distances the pair found first stays.
            if (nearest && distance >= least) continue;
            if (!MergeMap::canMerge(cell(all[i]).value, cell(all[j]).value)) continue;
            nearest = canMove(all[i]) ? Pair{all[i], all[j]} : Pair{all[j], all[i]};
            least = distance;
        }
    return nearest;
}
