#pragma once

#include "src/Themes/GrimvaleScenery/CounterPanels.h"

namespace grimvale {

/// What the four counters above the reels count: how many free games each kind will bring. Every bet has its
/// own numbers.
class FreeCounts {
public:
    /// `unknown` are shown for a bet that the server has told nothing of; without them the numbers stay.
    FreeCounts(const SceneryHost& host, Handle<CounterPanels> panels, Value unknown = {});

    /// The server's `all_disk_data`; bets that it does not name keep theirs. The numbers on display stay
    /// until the next show().
    void take(const Value& all_disk_data);
    void show(const std::string& bet);
    /// A moon flies from there into its counter; calls back when the game may go on.
    void collect(Vec2 world_pos, int key, std::function<void()> ended);
    /// Free games of this type are over: their counter begins anew.
    void reset(const std::string& bet, int fg_type);

private:
    void raise(int index);

    const SceneryHost& host_;
    Handle<CounterPanels> panels_;
    Value unknown_;
    Value diskData_ = Value::table(); // by bet
    /// The counts on display. Shares the current bet's record until a newer one arrives, so that a
    /// collected moon is counted in both.
    Value current_;
};

} // namespace grimvale
