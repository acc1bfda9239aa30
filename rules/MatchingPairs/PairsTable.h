#pragma once

#include "engine/core/Value.h"

/// The cards of the matching game, as client and server both play them. A map has rows of cells [face,
/// state], and a position is [row, column], both from 1.
///
/// A try is an entry of two positions, and costs one play when its first card is turned. An entry of one
/// position leaves that card open; it is then paid for, and comes again with its partner.
class PairsTable {
public:
    enum State { Hidden, Open, Found };
    /// The face whose pair wins a magnifier.
    static constexpr int kMagnifier = 1;
    /// In the album of the earlier edition.
    static constexpr int kKeepsakes = 11;

    explicit PairsTable(const Value& cards) : map(cards.deepCopy()) {}

    int faceAt(const Value& pos) const { return static_cast<int>(cell(pos)[1].integer()); }
    /// A position without a card counts as found.
    State stateAt(const Value& pos) const
    {
        Value state = cell(pos)[2];
        return state == Hidden ? Hidden : state == Open ? Open : Found;
    }
    /// The positions of all cards in this state, row by row.
    Value cardsThatAre(State state) const
    {
        Value cards = Value::table();
        for (int row = 1; map[row]; ++row)
            for (int column = 1; map[row][column]; ++column)
                if (Value pos = Value::list({row, column}); stateAt(pos) == state) cards.add(pos);
        return cards;
    }
    /// Null while no card waits for its partner.
    Value openCard() const { return cardsThatAre(Open)[1]; }
    bool isCleared() const { return !map.empty() && cardsThatAre(Hidden).empty(); }

    /// False, and nothing changes, unless the entry names one or two different cards on the table.
    bool play(const Value& entry)
    {
        Value first = entry[1], second = entry[2];
        if (entry.length() > 2 || stateAt(first) == Found) return false;
        if (second.exists() && (stateAt(second) == Found || cell(second) == cell(first))) return false;
        plays += stateAt(first) == Hidden;
        if (Value open = openCard()) cell(open).set(2, Hidden);
        if (!second.exists()) {
            cell(first).set(2, Open);
        } else if (faceAt(first) == faceAt(second)) {
            for (const Value& pos : entry.list()) cell(pos).set(2, Found);
            pairs.add(entry);
        }
        return true;
    }

    Value map;
    /// What the entries so far have cost, and those of them that matched.
    int plays = 0;
    Value pairs = Value::table();

private:
    Value cell(const Value& pos) const { return map[pos[1]][pos[2]]; }
};
