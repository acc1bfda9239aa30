#pragma once

#include "engine/core/Value.h"

#include <map>
#include <vector>

/// A place on a board. Columns and rows count from 1, row 1 on top.
struct BoardCell {
    int col = 0, row = 0;
    auto operator<=>(const BoardCell&) const = default;
};

struct SymbolCell : BoardCell {
    int key = 0;
};

/// What the latest spin brought, from its reply until the next spin starts.
class SlotSpinResult {
public:
    /// The result as the server sent it. An empty table without one.
    Value getRetData() const { return orEmpty(rets_); }
    /// By column the symbol keys from the top row down.
    Value getItemList() const { return orEmpty(rets_["item_list"]); }
    /// 1: the reels take longer, with music.
    int getSpecialType() const { return static_cast<int>(rets_["theme_info"]["special_type"].integer()); }

    /// All winning places. One that several ways cross is there once.
    const std::vector<BoardCell>& getWinPosList() const { return winPosList_; }
    /// Tables with `win_pos`, a list of [column, row].
    Value getWinWays() const { return orEmpty(rets_["win_ways"]); }
    /// Only when nothing was won by ways. Tables with `line`, `count`, `symbol`, `reverse`, `col_ck` and
    /// `play_idx`.
    Value getWinLines() const { return rets_["win_ways"] ? Value::table() : orEmpty(rets_["win_lines"]); }

    /// The jackpots that the latest bonus game paid. Tables with `jp_win`, `jp_win_type`, `jp_win_id`,
    /// `jp_index` (the place in the list), and with a boost `boost` and `boost_win`.
    Value getBroadcastJp() const { return orEmpty(currentBroadcastJp_); }
    void clearBroadcastJp() { currentBroadcastJp_ = {}; }

protected:
    void takeResult(const Value& result);
    void clearResult() { takeResult({}); }
    /// Stores the jackpots of the container's `bonus_game`; without one, the earlier ones stay.
    void saveBroadcastJp(const Value& container);

private:
    static Value orEmpty(const Value& table) { return table.isTable() ? table : Value::table(); }

    Value rets_, currentBroadcastJp_;
    std::vector<BoardCell> winPosList_;
};
