/*
 * Keeps a spin's reply and gathers its winning places into one list of cells, and copies the
 * jackpots of a bonus game.
 */
#include "src/SlotGameTheme/core/SlotSpinResult.h"

#include <algorithm>

namespace {

void addCells(std::vector<BoardCell>& cells, const Value& places)
{
    for (const Value& place : places.list())
        cells.push_back({static_cast<int>(place[1].integer()), static_cast<int>(place[2].integer())});
}

} // namespace

void SlotSpinResult::takeResult(const Value& result)
{
    rets_ = result;
    winPosList_.clear();
    if (!result["win_ways"]) return addCells(winPosList_, result["win_pos_list"]);
    for (const Value& way : result["win_ways"].list()) addCells(winPosList_, way["win_pos"]);
    // std::unique drops only neighbours, so equal cells must stand together first: [1,2], [2,1],
    // [1,2] leave two cells.
    std::sort(winPosList_.begin(), winPosList_.end());
    winPosList_.erase(std::unique(winPosList_.begin(), winPosList_.end()), winPosList_.end());
}

void SlotSpinResult::saveBroadcastJp(const Value& container)
{
    Value list = container["bonus_game"]["broadcast_jp"];
    if (!list.isTable()) return;
    currentBroadcastJp_ = Value::table();
    int index = 0;
    for (const Value& jackpot : list.list()) {
        // Counted before the check, so an entry that is skipped still uses up its place.
        ++index;
        if (!jackpot.isTable()) continue;
        Value copy = jackpot.deepCopy();
        copy.set("jp_index", index);
        currentBroadcastJp_.add(copy);
    }
}
