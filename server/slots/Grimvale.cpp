/*
 * Plays a spin of theme 12002 and turns it into the reply that the client shows. play() works on
 * plain numbers: it rolls the reels, lays moons and wild reels over them, and only then counts the
 * ways. spin() surrounds it with the player's data: it reads the four counters of the bet, passes
 * on the block of running free games if there is one, and stores the counters when they have
 * changed. What a round awards goes out as a `free_game` block, whose fields FreeGames::of() reads
 * back in the spins that follow.
 */
#include "server/slots/Grimvale.h"

#include "engine/core/Text.h"
#include "server/Levels.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// Wild, wolf, red hood, owl, lantern, feather, A, K, Q, J and 10 are 1 to 11.
enum Key { Wild = 1, FirstCounterMoon = 12, LastCounterMoon = 15, Wheel, BlueMoon, WildMoon };

constexpr int kRows = 4, kBelow = 6; // the client's reels run through the keys below before they stop

/// Eight turns of each strip, then one backwards whose wild is a stack that can fill the reel.
Columns withStacks(const Columns& strips)
{
    // The second base strip has 46 keys, one of them wild, so its reel gets 8 * 46 + 45 + 4 = 417
    // stops, and just one of these fills the reel with wilds.
    constexpr int kTurns = 8;
    Columns all;
    for (const auto& strip : strips) {
        auto& reel = all.emplace_back();
        for (int i = 0; i < kTurns; ++i) reel.insert(reel.end(), strip.begin(), strip.end());
        for (size_t i = strip.size(); i-- > 0;)
            reel.insert(reel.end(), strip[i] == Wild ? kRows : 1, strip[i]);
    }
    return all;
}

/// Whoever changes strips or chances also changes what the client's reels roll (ReelConfig.json), so that
/// nothing rushes past that can't land; bench_slots tells what players get.
const Columns kBaseStrips =
    withStacks({{10, 10, 8, 7, 7, 7, 4,  4, 6,  2,  5, 3, 3, 4, 9, 7,  11, 10, 11, 6,  6,  8, 4,
                 2,  2,  3, 9, 6, 8, 10, 7, 10, 11, 5, 9, 9, 8, 8, 10, 5,  5,  11, 11, 11, 9},
                {10, 8,  8, 9, 10, 9, 4, 7, 3, 11, 11, 6, 6,  4, 4,  10, 10, 11, 7, 6,  2, 2, 9,
                 1,  11, 8, 8, 5,  5, 5, 3, 3, 7,  7,  5, 11, 8, 10, 9,  9,  9,  3, 11, 6, 7, 2},
                {11, 5,  5,  8,  9, 9, 9, 6, 11, 8,  7, 10, 10, 10, 9, 8, 4, 7, 2, 2, 5, 5, 4,
                 4,  10, 10, 10, 3, 6, 6, 6, 11, 11, 7, 1,  4,  8,  8, 8, 3, 3, 9, 7, 7, 2, 11},
                {8,  9, 4, 4, 7, 7,  2, 2, 10, 11, 6, 6, 9, 9, 9, 7, 11, 3,  3,  10, 8,  2, 1,
                 11, 4, 6, 7, 7, 11, 5, 5, 8,  8,  8, 9, 6, 4, 3, 5, 10, 10, 10, 11, 11, 7, 3},
                {4, 2, 2, 11, 7,  7, 4, 4, 5, 9, 9, 10, 10, 10, 6, 11, 4, 11, 5, 5, 5, 2, 8,
                 2, 9, 3, 10, 10, 6, 6, 9, 8, 9, 7, 10, 11, 11, 1, 8,  9, 3,  3, 7, 7, 8, 8}});
/// Stacks are on the wild reels here.
const Columns kFreeStrips = {{9, 9,  9, 5, 11, 11, 10, 7,  4,  6, 3, 8, 2, 8, 11, 7, 6, 6,  6,  3, 3, 11, 10,
                              5, 10, 7, 7, 4,  4,  9,  10, 10, 5, 5, 8, 8, 2, 2,  9, 7, 11, 11, 8, 4, 10},
                             {11, 7, 3,  9, 9, 2, 2,  6, 11, 1, 5, 3, 3, 9,  10, 11, 11, 8, 6,  6, 7, 7, 9,
                              9,  8, 11, 5, 5, 5, 10, 2, 9,  4, 7, 7, 8, 10, 10, 3,  4,  4, 11, 8, 8, 6, 10},
                             {9,  9,  9, 8,  8, 3, 11, 11, 11, 10, 10, 4,  4, 8, 8, 9, 7, 9, 4, 3,  3, 6, 5,
                              10, 11, 7, 11, 4, 1, 10, 5,  6,  8,  8,  10, 7, 2, 2, 6, 6, 5, 5, 10, 7, 7, 2},
                             {1, 8, 8, 7,  7, 9, 9,  4, 11, 3, 6, 7, 6,  9, 10, 10, 8, 8,  11, 11, 4, 4,  4,
                              3, 2, 2, 10, 7, 8, 11, 5, 3,  3, 9, 7, 10, 5, 5,  6,  6, 10, 7,  9,  2, 11, 11},
                             {9, 9, 7, 5, 8, 5,  10, 7, 1, 4,  9,  6, 6, 10, 10, 2, 3, 3, 11, 11, 7,  7,  4,
                              9, 8, 8, 8, 7, 10, 2,  2, 3, 11, 11, 9, 4, 4,  6,  2, 8, 5, 5,  10, 10, 11, 9}};
/// What a wild reel rolls.
const std::vector<int> kWildStrip = {Wild, Wild, Wild, Wild, 7, 10, 8, 11, 9};

// Wins in bets for 3, 4 and 5 reels. Wild needs no entry: the strips of reel 1 have none, and wild
// reels begin at reel 3.
const Pays kPays = {{2, {0.6, 2, 6}},        {3, {0.5, 1.5, 5}},      {4, {0.4, 1, 3}},
                    {5, {0.3, 0.8, 2.5}},    {6, {0.25, 0.6, 2}},     {7, {0.11, 0.32, 1.1}},
                    {8, {0.11, 0.32, 1.1}},  {9, {0.09, 0.22, 0.85}}, {10, {0.09, 0.22, 0.85}},
                    {11, {0.09, 0.22, 0.85}}};

/// How often a moon lands on reel 2 and on reel 3, and which on reel 4.
constexpr double kBaseMoon = 0.3, kFreeMoon = 0.22;
struct Chance {
    int key;
    double chance;
};
// Together 0.09. With both other moons, at 0.3 each, 0.0081 of the base spins bring a feature,
// about one in 123.
constexpr Chance kFourthReel[] = {{12, 0.010},    {13, 0.02},        {14, 0.016},      {15, 0.006},
                                  {Wheel, 0.006}, {BlueMoon, 0.024}, {WildMoon, 0.008}};
constexpr int kBlueMoonGames = 8, kMoreGames = 5;
constexpr double kGrandChance = 0.1;
constexpr double kBoostedReelChance = 0.1; // raises what is paid back from 96 % to about 105 %
/// The type of the free games in each sector of the wheel but the first, the grand jackpot.
constexpr int kSectors[] = {5, 4, 1, 2, 3, 5, 4, 2, 3};

/// Counters 1 to 4 belong to the free games of types 5 to 2.
size_t counterOf(int type)
{
    // Type 1 has no counter and would give index 4, past the end; callers sort out the blue moon
    // first.
    return static_cast<size_t>(5 - type);
}

// Moons 12 to 15 give types 5 to 2, and the wild moon gives 5 like moon 12. The wheel has no type
// of its own and must not be passed: it would come out as 1.
int typeOf(int moon)
{
    if (moon == BlueMoon) return 1;
    return moon == WildMoon ? 5 : 5 - (moon - FirstCounterMoon);
}

bool isWild(int key)
{
    // The wild moon on reel 4 also stands in for symbols, so it both fills a counter and helps
    // ways.
    return key == Wild || key == WildMoon;
}

size_t place(Random& random, size_t length)
{
    return static_cast<size_t>(random.whole(0, static_cast<int64_t>(length) - 1));
}

// Adds columns to the round, which must therefore be a fresh one. `at` is the top visible row; the
// key above it and those below come from the same strip, so that the reel stops without a jump.
void roll(Random& random, const Columns& strips, Grimvale::Round& round)
{
    for (const auto& strip : strips) {
        size_t at = place(random, strip.size());
        round.board.push_back(cutStrip(strip, at, kRows));
        round.above.push_back(cutStrip(strip, at + strip.size() - 1, 1));
        round.below.push_back(cutStrip(strip, at + kRows, kBelow));
    }
}

/// A moon takes the place of another symbol.
void drop(Random& random, Grimvale::Round& round, size_t column, int moon)
{
    // The symbol that was there is gone before the ways are counted, so a moon can cost a win.
    round.board[column][place(random, kRows)] = moon;
}

int drawFourthReel(Random& random)
{
    // Each chance is a slice of the range from 0 to 1. A draw of 0.035 passes moon 12 (0.025 left)
    // and moon 13 (0.005 left) and falls into the 0.016 of moon 14. Beyond 0.09 no moon lands.
    double at = random.real();
    for (const Chance& moon : kFourthReel) {
        if (at < moon.chance) return moon.key;
        at -= moon.chance;
    }
    return 0;
}

Grimvale::FreeGames award(Random& random, Grimvale::Counters& counters, int type)
{
    if (type == 1) return {1, kBlueMoonGames, random.chance(0.25) ? 2 : 1};
    size_t counter = counterOf(type);
    // Hands out what the counter has gathered and sets it back in one step: a first counter at 57
    // gives 57 games and starts again from 20.
    return {type, std::exchange(counters[counter], Grimvale::kFullMoons[counter])};
}

// The moon on reel 4 raises its counter even when the other two are missing. That happens before
// the award, so the moon that completes the feature counts for it too: a bet still at its first 50
// gives 51 games.
void drawFeature(Random& random, Grimvale::Round& round, Grimvale::Counters& counters)
{
    bool second = random.chance(kBaseMoon), third = random.chance(kBaseMoon);
    int fourth = drawFourthReel(random);
    if (second) drop(random, round, 1, BlueMoon);
    if (third) drop(random, round, 2, BlueMoon);
    if (!fourth) return;
    drop(random, round, 3, fourth);
    if (fourth != Wheel && fourth != BlueMoon) ++counters[counterOf(typeOf(fourth))];
    if (!second || !third) return;
    if (fourth != Wheel) {
        round.freeGames = award(random, counters, typeOf(fourth));
        return;
    }
    // The grand jackpot has 0.1, and the other nine sectors share 0.9, so all ten are equally
    // likely.
    round.sector = random.chance(kGrandChance) ? 1 : static_cast<int>(random.whole(2, 10));
    // Sector 2 is the first entry of kSectors. Sector 4, for example, gives type 1, the blue
    // moon's games. A counter won here is emptied without having been raised by this spin.
    if (*round.sector > 1) round.freeGames = award(random, counters, kSectors[*round.sector - 2]);
}

// The fewer games a type starts with, the more wild reels it has: type 5 none, type 4 one in half
// of its spins, type 3 one, type 2 two. Type 1 was given its number when it was won.
int countWildReels(Random& random, const Grimvale::FreeGames& games)
{
    switch (games.type) {
    case 1:
        return games.wildReels;
    case 2:
        return 2;
    case 3:
        return 1;
    case 4:
        return random.chance(0.5) ? 1 : 0;
    default:
        return 0;
    }
}

/// Wild reels show one wild symbol or more.
void makeWild(Random& random, Grimvale::Round& round, int column)
{
    // Starts 6 to 12, taken modulo 9, are 6, 7, 8, 0, 1, 2 and 3, which show 1, 2, 3, 4, 3, 2 and
    // 1 wilds. The starts left out, 4 and 5, would show none.
    size_t at = (kWildStrip.size() - 3 + place(random, 7)) % kWildStrip.size();
    round.board[static_cast<size_t>(column) - 1] = cutStrip(kWildStrip, at, kRows);
    round.wildReels.push_back(column);
}

/// The first two reels are never wild.
void drawWildReels(Random& random, Grimvale::Round& round, int count)
{
    for (int column = 3; column <= 5 && count > 0; ++column) {
        // Wanted reels over reels left: this picks exactly `count` of the three, each equally
        // often. With 2 wanted, reel 3 has 2/3; if it is passed over, reels 4 and 5 both have a
        // chance of 1.
        if (!random.chance(static_cast<double>(count) / (6 - column))) continue;
        --count;
        makeWild(random, round, column);
    }
}

/// The booster takes the last reel that is not wild yet.
void drawBoostedReel(Random& random, Grimvale::Round& round)
{
    if (!random.chance(kBoostedReelChance)) return;
    for (int column : {5, 4, 3}) {
        // A type brings two wild reels at most, so one of the three is still left to take.
        if (std::ranges::count(round.wildReels, column)) continue;
        round.boostedReel = column;
        return makeWild(random, round, column);
    }
}

void drawMoreGames(Random& random, Grimvale::Round& round, int type)
{
    // Board columns count from 0 and wildReels from 1, hence the + 1. A wild reel takes no moon,
    // so more games need reels 3 and 4 both not wild. Type 2, with two wild reels among 3, 4 and
    // 5, can't get them.
    std::vector<size_t> columns;
    for (size_t column : {1, 2, 3})
        if (!std::ranges::count(round.wildReels, static_cast<int>(column) + 1) && random.chance(kFreeMoon))
            columns.push_back(column);
    for (size_t column : columns) drop(random, round, column, BlueMoon);
    if (columns.size() == 3) round.freeGames = Grimvale::FreeGames{type, kMoreGames};
}

} // namespace

Grimvale::FreeGames Grimvale::FreeGames::of(const Value& block)
{
    // The count stays 0, since play() doesn't ask how many games are left.
    return {static_cast<int>(block["fg_type"].integer(1)), 0, static_cast<int>(block["wild_reels"].integer()),
            block["gm_flag"] == 1};
}

// The order matters. The booster and the moons look at the wild reels drawn before them, and the
// ways are counted last, on the board as the player sees it. Counters change in base spins only;
// free spins leave them alone.
Grimvale::Round Grimvale::play(Random& random, Counters& counters, const std::optional<FreeGames>& running)
{
    Round round;
    roll(random, running ? kFreeStrips : kBaseStrips, round);
    if (running) {
        drawWildReels(random, round, countWildReels(random, *running));
        if (running->isBoosted) drawBoostedReel(random, round);
        drawMoreGames(random, round, running->type);
    } else {
        drawFeature(random, round, counters);
    }
    round.ways = Ways::of(round.board, kPays, isWild);
    round.bets = round.ways.bets();
    // Ten bets or more, free games or the wheel are worth an announcement, and half of such rounds
    // get one.
    bool isGood = round.bets >= 10 || round.freeGames || round.sector;
    round.isSpecial = isGood && random.chance(0.5);
    return round;
}

namespace {

std::string keyOf(double bet)
{
    return format("%.0f", bet);
}

Grimvale::Counters read(const Value& record)
{
    Grimvale::Counters counters;
    // The stored table counts from 1, the array from 0.
    for (size_t i = 0; i < counters.size(); ++i)
        counters[i] = static_cast<int>(record["fg_spins"][static_cast<int>(i) + 1].integer());
    return counters;
}

/// The client knows the counters of a bet only when it has a record. Older accounts have one for every bet,
/// with the counters at their lowest while it was not played.
void addRecord(const Value& memory, double bet)
{
    Value record = memory[keyOf(bet)];
    // A record with any other counters holds a player's progress and is kept.
    if (record.exists() && read(record) != Grimvale::kFullMoons) return;
    Value counts = Value::table();
    for (int count : Grimvale::kFirstMoons) counts.add(count);
    memory.set(keyOf(bet), {{"fg_spins", counts}});
}

// Writes into the player's memory itself, because `record` refers to the table there and is no
// copy.
void write(const Value& record, const Grimvale::Counters& counters)
{
    for (size_t i = 0; i < counters.size(); ++i) record["fg_spins"].set(static_cast<int>(i) + 1, counters[i]);
}

Value toBonusGame(Random& random, int sector, double bet)
{
    // The client counts sectors from 0. Beyond the first one the wheel only points at free games,
    // which the reply carries in `free_game`.
    Value game{{"bonus_id", random.whole(1, 1'000'000'000)}, {"bet", bet}, {"wheel_index", sector - 1}};
    if (sector > 1) return game;
    double win = Grimvale::kGrandBets * bet;
    game.set("jp_win", Value::list({{{"jp_win", win}}}));
    game.set(
        "broadcast_jp",
        Value::list({{{"jp_win", win}, {"jp_win_type", 1}, {"jp_win_id", random.whole(1, 1'000'000'000)}}}));
    return game;
}

Value toThemeInfo(const Grimvale::Round& round, bool isFree)
{
    Value info{{"special_type", round.isSpecial ? 1 : 0}};
    if (!isFree) return info;
    Value reels = Value::table();
    // The round counts reels from 1, the client from 0.
    for (int column : round.wildReels) reels.add(column - 1);
    info.set("wild_reel_list", reels);
    if (round.boostedReel) info.set("gm_special_wild_reel", *round.boostedReel - 1);
    return info;
}

/// The figures of the client's paytable: wins in bets, by symbol and number of reels, and numbers of games.
Value toPaytable()
{
    Value bets{{"grand", Grimvale::kGrandBets}};
    for (const auto& [symbol, pays] : kPays)
        bets.set(std::to_string(symbol), {{"3", pays[0]}, {"4", pays[1]}, {"5", pays[2]}});
    // Bound by position: paw is the counter of type 5, claw that of type 2.
    auto [paw, fire, bat, claw] = Grimvale::kFullMoons;
    Value games{{"blue", kBlueMoonGames}, {"paw", paw},        {"fire", fire}, {"bat", bat},
                {"claw", claw},           {"more", kMoreGames}};
    return {{"bets", bets}, {"games", games}};
}

} // namespace

Value Grimvale::spin(const Turn& turn) const
{
    bool isFree = turn.freeGame.exists();
    std::optional<FreeGames> running;
    if (isFree) running = FreeGames::of(turn.freeGame);
    bool isBoosted = isFree ? running->isBoosted : turn.isBoosted; // free games end as they began
    // Must come before the record is read, or a bet played for the first time would start without
    // counters.
    addRecord(turn.memory, turn.bet);
    Value record = turn.memory[keyOf(turn.bet)];
    Counters before = read(record), counters = before;
    Round round = play(turn.random, counters, running);

    Value result{{"item_list", toValue(round.board)},
                 {"item_list_up", toValue(round.above)},
                 {"item_list_down", toValue(round.below)},
                 {"theme_info", toThemeInfo(round, isFree)},
                 {"base_win", std::floor(round.bets * turn.bet + 1e-6)}};
    if (!round.ways.wins.empty()) result.set("win_ways", round.ways.toValue());
    if (round.sector) result.set("bonus_game", toBonusGame(turn.random, *round.sector, turn.bet));
    if (round.freeGames) {
        result.set("free_spins", round.freeGames->count);
        // These are the names that FreeGames::of() reads. The booster's flag is fixed here, so a
        // boost that runs out meanwhile doesn't change games already won.
        result.set("free_game", {{"fg_type", round.freeGames->type},
                                 {"free_spins", round.freeGames->count},
                                 {"wild_reels", round.freeGames->wildReels},
                                 {"gm_flag", isBoosted ? 1 : 0}});
    }
    // A counter can be raised from 20 to 21, won and set back to 20 in one spin; then there is
    // nothing to store or to tell.
    if (counters != before) {
        write(record, counters);
        result.set("all_disk_data", turn.memory.deepCopy());
    }
    return result;
}

void Grimvale::welcome(const Value& memory, const Value& reply) const
{
    // Every bet gets its record before the copy is made, so the client has counters to show
    // whichever bet the player picks.
    for (const Value& bet : Levels::allBets().list()) addRecord(memory, bet.number());
    reply.set("all_disk_data", memory.deepCopy());
    reply.set("paytable", toPaytable());
}
