/*
 * Holds the reels, payouts and feature settings of the usual machine and finds the rules that
 * belong to a theme id. SlotRules::of tries the two rule classes with theme ids of their own
 * first, then a table that TestTheme constructors fill. The rules come back as const references to
 * objects built once, on the first call, so what differs from spin to spin arrives in the Turn.
 */
#include "server/slots/FeatureGames.h"
#include "server/slots/Grimvale.h"
#include "server/slots/Machine.h"
#include "server/slots/SlotRules.h"

#include <algorithm>
#include <map>

namespace {

/// Wild 1, symbols 2 to 7, bonus 8, scatter 9. The base game pays ways, free games pay lines.
const Machine kUsual = {
    .base = {.rows = 3,
             .strips = {{5, 7, 6, 4, 3, 9, 6, 3, 8, 2, 7, 7, 5, 6, 4, 2, 5, 7, 6, 7, 4, 3, 5, 6, 6, 7},
                        {8, 4, 7, 7, 2, 5, 6, 7, 6, 5, 6, 4, 7, 1, 4, 3, 5, 6, 7, 5, 6, 7, 9, 3, 7, 2, 6},
                        {4, 7, 6, 5, 9, 6, 3, 2, 7, 6, 1, 4, 6, 7, 3, 8, 7, 5, 5, 7, 6, 2, 4, 6, 3, 7, 5},
                        {4, 5, 7, 6, 5, 4, 7, 7, 2, 6, 3, 1, 6, 8, 9, 4, 7, 7, 3, 6, 2, 7, 4, 5, 6, 3, 5, 6},
                        {8, 6, 9, 6, 4, 7, 3, 6, 4, 2, 3, 7, 7, 4, 7, 6, 5, 2, 6, 5, 5, 3, 7, 1, 4, 6, 7, 5}},
             .pays = {{2, {0.5, 2, 8}},
                      {3, {0.4, 1.5, 5}},
                      {4, {0.3, 0.7, 2}},
                      {5, {0, 0.5, 1.5}},
                      {6, {0, 0.2, 0.6}},
                      {7, {0, 0.1, 0.4}}}},
    .free = {.rows = 4,
             .strips = {{5, 4, 7, 7, 4, 5, 2, 6, 7, 9, 6, 5, 4, 3, 6, 3, 2, 7, 3, 6},
                        {5, 4, 7, 6, 4, 2, 5, 9, 5, 2, 4, 7, 1, 3, 6, 1, 6, 7, 7, 3, 6},
                        {7, 6, 1, 7, 6, 2, 3, 5, 9, 4, 1, 5, 2, 5, 3, 6, 5, 7, 4, 6, 4},
                        {1, 2, 5, 4, 6, 5, 2, 7, 6, 4, 3, 6, 3, 4, 7, 9, 7, 5, 5, 1, 7},
                        {5, 1, 5, 7, 4, 2, 3, 4, 7, 4, 9, 3, 6, 6, 5, 2, 7, 6, 7, 6, 2}},
             .pays = {{2, {6, 25, 100}},
                      {3, {4, 12, 50}},
                      {4, {2, 8, 30}},
                      {5, {1.5, 5, 20}},
                      {6, {1, 2.5, 10}},
                      {7, {1, 2.5, 8}}},
             .lines = {{1, 1, 1, 1, 1},
                       {2, 2, 2, 2, 2},
                       {3, 3, 3, 3, 3},
                       {4, 4, 4, 4, 4},
                       {1, 2, 3, 2, 1},
                       {4, 3, 2, 3, 4},
                       {2, 3, 4, 3, 2},
                       {3, 2, 1, 2, 3},
                       {1, 1, 2, 1, 1},
                       {4, 4, 3, 4, 4}}},
    .wild = 1,
    .bonus = 8,
    .scatter = 9,
    .freeSpins = {8, 12, 20},
    .moreFreeSpins = 5,
    .jackpots = {{1, 100, 1}, {2, 20, 4}, {3, 8, 20}},
};

/// The same without what brings features.
Machine plain(Machine machine)
{
    // `machine` is a copy, so kUsual keeps its symbols. The first base strip loses one 9 and one 8
    // and shrinks from 26 symbols to 24. Pays and the free board stay as they are.
    for (auto& strip : machine.base.strips)
        std::erase_if(strip, [&](int key) { return key == machine.bonus || key == machine.scatter; });
    return machine;
}

class MachineRules : public SlotRules {
public:
    explicit MachineRules(Machine machine) : machine_(std::move(machine)) {}
    Value spin(const Turn& turn) const override
    {
        // The turn counts as a free game as soon as `freeGame` is not null. The memory and the
        // booster flag play no part in these themes.
        return machine_.spin(turn.random, turn.bet, turn.freeGame.exists());
    }

private:
    Machine machine_;
};

/// The kind of each test theme, by id.
std::map<int64_t, SlotRules::TestTheme::Kind>& testThemes()
{
    // Made on the first call, so a static TestTheme in another source file finds a ready map,
    // whichever file is initialized first.
    static std::map<int64_t, SlotRules::TestTheme::Kind> themes;
    return themes;
}

} // namespace

SlotRules::TestTheme::TestTheme(int64_t id, Kind kind)
{
    // A second entry with the same id replaces the kind of the first.
    testThemes()[id] = kind;
}

bool SlotRules::has(int64_t theme)
{
    // Must accept the same ids as of(), or callers that ask here first would run into its
    // exception.
    return theme == Grimvale::kTheme || FeatureGames::isTheme(theme) || testThemes().contains(theme);
}

const SlotRules& SlotRules::of(int64_t theme)
{
    static const MachineRules featureless(plain(kUsual)), usual(kUsual);
    static const Grimvale grimvale;
    static const FeatureGames featureGames;
    if (theme == Grimvale::kTheme) return grimvale;
    if (FeatureGames::isTheme(theme)) return featureGames;
    // For an id that is in none of the three places, at() throws std::out_of_range.
    return testThemes().at(theme) == TestTheme::Plain ? featureless : usual;
}
