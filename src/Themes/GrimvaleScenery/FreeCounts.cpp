/*
 * Keeps the numbers of free games by bet and passes those of one bet to the panels. show() makes a
 * bet's record the current one, which a landing moon then raises in place; reset() refills one
 * number in the record of its bet and shows that bet.
 */
#include "src/Themes/GrimvaleScenery/FreeCounts.h"

#include "src/Model/DataCenter.h"

namespace grimvale {

FreeCounts::FreeCounts(const SceneryHost& host, Handle<CounterPanels> panels, Value unknown)
    : host_(host), panels_(std::move(panels)), unknown_(std::move(unknown))
{
}

void FreeCounts::take(const Value& all_disk_data)
{
    DataCenter::copyTable(diskData_, all_disk_data);
}

void FreeCounts::show(const std::string& bet)
{
    Value counts = diskData_[bet]["fg_spins"];
    current_ = counts;
    const Value& shown = counts ? counts : unknown_;
    for (int index = 1; index <= CounterPanels::kCounters; ++index)
        if (shown[index].isNumber()) panels_->setFreeBonusCount(index, shown[index].number());
}

void FreeCounts::collect(Vec2 world_pos, int key, std::function<void()> ended)
{
    auto index = host_.config("free_config")["jp_key_to_index"][key].place(CounterPanels::kCounters);
    // A key without a counter has nothing to fly to, so the game goes on at once.
    if (!index) return ended();
    panels_->showCollectSpecialScatter(
        world_pos, key, *index, [this, index] { raise(*index); }, std::move(ended));
}

void FreeCounts::raise(int index)
{
    // A bet that is shown with unknown_ has no record here, and its numbers do not rise.
    if (!current_[index]) return;
    current_.set(index, current_[index].number() + 1);
    panels_->setFreeBonusCount(index, current_[index].number());
}

void FreeCounts::reset(const std::string& bet, int fg_type)
{
    // Types 2 to 5 belong to counters 4 down to 1.
    int index = 6 - fg_type; // the first type has no counter
    Value full = host_.config("fg_spin_count_reset")[index], counts = diskData_[bet]["fg_spins"];
    if (!full || !counts[index]) return;
    counts.set(index, full);
    show(bet);
}

} // namespace grimvale
