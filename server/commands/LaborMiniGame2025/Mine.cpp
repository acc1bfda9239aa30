// The brick-mining game. The client's LaborActController describes its state. The secret has what lies
// behind the bricks, by place: {"0_3": "ore"}.

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "rules/LaborMiniGame2025/MineWall.h"
#include "rules/MiniGame/GameLevels.h"
#include "rules/MiniGame/MoveRefusal.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>
#include <utility>

namespace {

/// Ores of each wall, by level.
constexpr int kOreTargets[] = {4, 8, 13, 4, 8, 13, 4, 8, 13};
// Full veins reach fifteen after five. With short ones, a vein may start at 14 and end at 17, so
// this is the least number, not the exact one.
constexpr int kOresInVein = 3, kOresInWall = 15;
constexpr int kBombsThrown = 5;
constexpr double kPlaysPerCoins = 0.8;

/// The deeper the wall, the harder its bricks. All others are earth.
constexpr struct {
    // How many bricks of each kind a wall has; they are dealt by rank in buildWall.
    int powder, stones, bricks;
} kMineWalls[] = {{1, 0, 20}, {1, 6, 26}, {2, 14, 28}};
// Each wall hides this list once, as far as free places last: three relics, four coins, two chips
// and one of each tool.
constexpr const char* kMineFinds[] = {"relic", "coins", "bomb_man", "relic", "coins", "drill",
                                      "relic", "chips", "coins",    "chips", "coins"};

// Rows and columns count from 0 here, while the lists of a Value count from 1. Laying and opening
// must build the same key, or a find is lost.
std::string mineKey(int row, int column)
{
    return format("%d_%d", row, column);
}

/// Each ore of a vein lies beside the one before. A vein that runs into a corner stays short.
void layVein(GameTurn& turn, int place)
{
    // `place` counts from 0, row by row, so callers take 1 off a shuffled number.
    for (int ore = 0; ore < kOresInVein; ++ore) {
        int row = place / MineWall::kColumns, column = place % MineWall::kColumns;
        turn.secret.set(mineKey(row, column), "ore");
        constexpr int kWays[][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
        bool hasNext = false;
        for (int way : turn.shuffled(4)) {
            int down = row + kWays[way - 1][0], right = column + kWays[way - 1][1];
            if (down < 0 || down >= MineWall::kRows || right < 0 || right >= MineWall::kColumns ||
                turn.secret.has(mineKey(down, right)))
                continue;
            place = down * MineWall::kColumns + right;
            hasNext = true;
            break;
        }
        if (!hasNext) return;
    }
}

void buildWall(GameTurn& turn)
{
    constexpr int kPlaces = MineWall::kRows * MineWall::kColumns;
    auto [powder, stones, bricks] = kMineWalls[MineWall::wallOf(turn.level())];
    Value map = Value::table();
    // Each place draws a different rank. On the second wall, {1, 6, 26}, rank 1 is powder, 2 to 7
    // are stone, 8 to 33 are brick, and the rest are earth.
    for (int place = 0; int rank : turn.shuffled(kPlaces)) {
        if (place++ % MineWall::kColumns == 0) map.add(Value::table());
        int kind = rank <= powder                     ? MineWall::kPowder
                   : rank <= powder + stones          ? MineWall::kStone
                   : rank <= powder + stones + bricks ? MineWall::kBrick
                                                      : MineWall::kEarth;
        // A cell is {kind, knocks left, ore shown}. Powder opens at one knock; the other kinds
        // need as many as their own number.
        map[Value(map.length())].add(Value::list({kind, kind == MineWall::kPowder ? 1 : kind, 0}));
    }
    turn.state.set("map", map);
    turn.state.set("ore_count", 0);
    // Only the first level empties the tools, so unused ones carry over to the later walls of the
    // round.
    if (turn.level() == 1) turn.state.set("tool_list", Value::list({0, 0}));

    int finds = 0;
    // One shuffle serves both steps: its first places start veins until there is enough ore, and
    // later ones take a find each. Ore comes first, so that a vein never has to grow around finds.
    for (int place : turn.shuffled(kPlaces)) {
        int row = (place - 1) / MineWall::kColumns, column = (place - 1) % MineWall::kColumns;
        if (turn.secret.has(mineKey(row, column))) continue;
        if (turn.secret.count() < kOresInWall) // short veins have others make up for them
            layVein(turn, place - 1);
        else if (finds < std::ssize(kMineFinds))
            turn.secret.set(mineKey(row, column), kMineFinds[finds++]);
    }
}

void beginMine(GameTurn& turn)
{
    turn.state.set("target_list", Value::table());
    for (int target : kOreTargets) turn.state["target_list"].add(target);
}

int reachedMineLevels(const Value& state)
{
    return MineWall{state}.reachedLevels();
}

// Counts unused tools as the moves they save: a drill is a whole row and a bomb man five bricks,
// times the chosen multiplier.
double savedMineTools(const Value& state)
{
    MineWall wall{state};
    return state["chosen_multi"].number() * (wall.toolsLeft(MineWall::kDrill) * MineWall::kColumns +
                                             wall.toolsLeft(MineWall::kBombMan) * kBombsThrown);
}

const TokenGame mineGame(Games::kLaborMiniGame2025, {.moves = {6, 10, 16, 6, 10, 19, 5, 9, 21},
                                                     .deal = buildWall,
                                                     .levelsPerBoard = MineWall::kLevels,
                                                     .begin = beginMine,
                                                     .reachedLevels = reachedMineLevels,
                                                     .savedMoves = savedMineTools,
                                                     .catalogSets = 3,
                                                     .catalogPieces = 5});

/// What one knock or tool does to the wall. `hits` tells it, brick by brick: {pos, find, coins}. Ore is in
/// the wall itself.
struct Blow {
    // Takes one layer off. With 3 knocks left the brick goes to 2 and the hit has only its place;
    // the last knock goes through `open`, which handles finds and powder for knocks and tools
    // alike.
    void knock(int row, int column)
    {
        int left = wall.knocksLeft(row, column) - 1;
        if (left <= 0) return open(row, column);
        wall.cell(row, column).set(2, left);
        hits.add({{"pos", Value::list({row, column})}});
    }

    /// Opens all layers of a brick.
    void open(int row, int column)
    {
        if (wall.knocksLeft(row, column) <= 0) return;
        // This must come before the blast below, whose nine places include this brick. Were it
        // still closed, the powder would set itself off without end. Neighbouring powder ends its
        // chain in the same way.
        wall.cell(row, column).set(2, 0);
        Value hit{{"pos", Value::list({row, column})}};
        take(turn.secret[mineKey(row, column)].text(), wall.cell(row, column), hit);
        hits.add(hit);
        if (wall.cell(row, column)[1] != MineWall::kPowder) return;
        // Walks the 3 by 3 square: 0 is up and left, 4 the brick itself, 8 down and right.
        for (int near = 0; near < 9; ++near) open(row + near / 3 - 1, column + near % 3 - 1);
    }

    /// A reply tells of one relic, so another is coins.
    void take(std::string find, const Value& cell, const Value& hit)
    {
        // The flag lasts for one Blow, so a whole blast or tool counts together. This line stands
        // before the coins so that a second relic is paid there.
        if (find == "relic" && std::exchange(hasRelic, true)) find = "coins";
        if (find == "relic") turn.findCatalogPiece();
        if (find == "coins") hit.set("coins", turn.winCoins(kPlaysPerCoins));
        // Half the multiplier, rounded up: 1 gives 1 chip, and 5 gives 3.
        if (find == "chips") turn.win({{"chips", std::ceil(turn.multiplier() / 2)}});
        if (find == "bomb_man") addTool(MineWall::kBombMan);
        if (find == "drill") addTool(MineWall::kDrill);
        if (find == "ore") {
            cell.set(3, 1);
            turn.state.set("ore_count", turn.state["ore_count"].number() + 1);
        } else if (!find.empty()) {
            hit.set("find", find);
        }
    }

    void addTool(int type) const { turn.state["tool_list"].set(type, wall.toolsLeft(type) + 1); }

    // `turn` has to be declared before `wall`, which is built from its state, since members are
    // initialised in this order.
    GameTurn& turn;
    MineWall wall{turn.state};
    Value hits = Value::table();
    bool hasRelic = false;
};

/// {pos}: [row, column]. Several knocks may be under way, so every reply repeats it. A refusal has no state:
/// that would be older than those of the knocks that follow.
Value knockBrick(Call& call)
{
    GameTurn turn(call, mineGame);
    Value pos = call.fields["pos"];
    // A missing or outlying number becomes -1, for the cell check below to refuse.
    int row = pos[1].whole(0, MineWall::kRows - 1).value_or(-1);
    int column = pos[2].whole(0, MineWall::kColumns - 1).value_or(-1);
    auto refuse = [&](const char* reason, MoveRefusal code) {
        Value reply = call.refuse(reason);
        reply.set("pos", pos);
        reply.set("code", code);
        return reply;
    };
    if (!turn.state) return refuse("no_activity", MoveNotAllowed);
    Blow blow{turn};
    if (!blow.wall.cell(row, column)) return refuse("no_such_brick", MoveNotAllowed);
    // An earlier knock or its powder may have opened this brick while the request was under way,
    // so the client gets a code of its own for it. Nothing has been paid yet.
    if (blow.wall.knocksLeft(row, column) <= 0) return refuse("already_open", MoveOvertaken);
    if (!turn.pay()) return refuse("no_tokens", MoveNotAllowed);
    blow.knock(row, column);
    return turn.reply({{"pos", pos}, {"hit_list", blow.hits}});
}

/// {type, row}. The drill opens its row, and the bomb man any five bricks.
Value useMineTool(Call& call)
{
    GameTurn turn(call, mineGame);
    Blow blow{turn};
    int tool = call.fields["type"].countUpTo(MineWall::kDrill);
    auto row = call.fields["row"].whole(0, MineWall::kRows - 1);
    if (tool != MineWall::kBombMan && tool != MineWall::kDrill) return turn.refuse("no_such_tool");
    int left = blow.wall.toolsLeft(tool);
    if (!turn.isOpen() || left < 1) return turn.refuse("no_tool");
    if (tool == MineWall::kDrill && !row) return turn.refuse("no_such_row");

    if (tool == MineWall::kDrill) {
        for (int column = 0; column < MineWall::kColumns; ++column) blow.open(*row, column);
    } else {
        int bombs = 0;
        for (int place : turn.shuffled(MineWall::kRows * MineWall::kColumns)) {
            int at = (place - 1) / MineWall::kColumns, column = (place - 1) % MineWall::kColumns;
            // The knocks left are read anew for each place, because powder may have opened it a
            // moment ago. Bricks opened by powder do not count among the five, and a nearly empty
            // wall may take fewer bombs.
            if (bombs == kBombsThrown || blow.wall.knocksLeft(at, column) <= 0) continue;
            blow.open(at, column);
            ++bombs;
        }
    }
    // A tool that opens nothing is not used up.
    if (blow.hits.empty()) return turn.refuse("nothing_there");
    // Counted again instead of using `left`, since the opened bricks may have held a tool of the
    // same type. With 1 before and 1 found, 1 remains; `left - 1` would lose the find.
    turn.state["tool_list"].set(tool, blow.wall.toolsLeft(tool) - 1);
    return turn.reply({{"hit_list", blow.hits}});
}

/// {type, index}. Levels are collected in order. The last ends the round, so the tools come first.
Value collectMineChallenge(Call& call)
{
    GameTurn turn(call, mineGame);
    MineWall wall{turn.state};
    bool isAll = call.fields["type"] == GameLevels::kCollectAll;
    if (!isAll && (call.fields["type"] != GameLevels::kCollectOne || call.fields["index"] != turn.level()))
        return turn.refuse("no_such_level");
    // The range is fixed before the loop, because passing a level moves `turn.level()`. At level 4
    // with 6 reached, collecting all passes 4, 5 and 6, and collecting one passes only 4.
    int first = turn.level(), reached = wall.reachedLevels(), last = isAll ? reached : first;
    if (!turn.isOpen() || reached < first) return turn.refuse("not_reached");
    if (last == std::ssize(kOreTargets) && wall.canUseTools()) return turn.refuse("tools_wait");
    for (int level = first; level <= last; ++level) turn.passLevel();
    return turn.reply();
}

/// {set}
Value collectMineCollection(Call& call)
{
    GameTurn turn(call, mineGame);
    // The pieces of a set come from the relics that `take` finds behind bricks.
    if (!turn.collectCatalogSet(call.fields["set"])) return turn.refuse("not_complete");
    return turn.reply();
}

const Command knockCommand("voduvi_ruvavur_knock", knockBrick, Command::Grants);
const Command mineToolCommand("voduvi_ruvavur_using_tool", useMineTool, Command::Grants);
const Command mineChallengeCommand("voduvi_ruvavur_collect_pass", collectMineChallenge, Command::Grants);
const Command mineCollectionCommand("voduvi_ruvavur_collect_catalog", collectMineCollection, Command::Grants);

} // namespace
