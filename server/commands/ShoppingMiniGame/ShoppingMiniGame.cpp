// The box cutting game. The client's ShoppingController describes its state. The secret has what lies in
// the boxes without goods, by place: {"2_3": "scissors"}.

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "rules/MiniGame/MoveRefusal.h"
#include "rules/ShoppingMiniGame/ShoppingBoard.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/MiniGame/Luck.h"

#include <cmath>

namespace {

using ShoppingBoard::Box;

struct ShoppingLevel {
    int rows, columns, twoLayerBoxes;
    std::vector<int> goods; // their types, the largest first
};
// clang-format off
const ShoppingLevel kShoppingLevels[] = {
    {4, 3, 0, {9}},         {4, 4, 0, {5, 3}},       {4, 4, 2, {10, 4}},      {4, 4, 2, {7, 3}},
    {5, 4, 2, {11, 1}},     {5, 4, 3, {9, 6}},       {5, 4, 3, {8, 4, 2}},    {5, 5, 3, {13}},
    {5, 5, 3, {10, 5, 3}},  {5, 5, 4, {12, 1}},      {5, 5, 4, {11, 6}},      {5, 5, 4, {9, 7, 4}},
    {6, 5, 4, {12, 5}},     {6, 5, 5, {13, 3, 2}},   {6, 5, 5, {11, 10}},     {6, 5, 5, {12, 8, 4}},
    {6, 6, 6, {13, 9, 6}},  {6, 6, 6, {11, 7, 5}},   {6, 6, 7, {12, 10, 3}},  {7, 6, 8, {13, 12, 11}},
};
// clang-format on
/// Smaller maps have room for the first ones only.
constexpr const char* kBoxFinds[] = {"scissors", "candy", "coins", "gift",     "candy", "coins",
                                     "candy",    "chips", "pass",  "candy",    "coins", "candy",
                                     "chips",    "candy", "coins", "scissors", "candy", "gift"};

std::string findKey(int row, int column)
{
    return format("%d_%d", row, column);
}

/// Nothing is placed when the earlier goods have left no room.
bool placeGoods(GameTurn& turn, const ShoppingLevel& level, int type)
{
    const auto [rows, columns] = ShoppingBoard::goodsConfig[type - 1];
    Value map = turn.state["map"], goods = turn.state["goods_list"];
    int across = level.columns - columns + 1;
    for (int spot : turn.shuffled((level.rows - rows + 1) * across)) {
        int top = (spot - 1) / across + 1, left = (spot - 1) % across + 1;
        std::vector<Value> cells;
        for (int i = 0; i < rows * columns; ++i) cells.push_back(map[top + i / columns][left + i % columns]);
        if (std::ranges::any_of(cells, [](const Value& cell) { return cell[3] != 0; })) continue;
        goods.add({{"goods_index", goods.length() + 1}, {"type", type}, {"pos", Value::list({top, left})}});
        for (const Value& cell : cells) cell.set(3, goods.length());
        return true;
    }
    return false;
}

bool stackBoxes(GameTurn& turn, const ShoppingLevel& level)
{
    for (const char* list : {"map", "goods_list"}) turn.state.set(list, Value::table());
    for (int row = 1; row <= level.rows; ++row) {
        turn.state["map"].add(Value::table());
        for (int column = 1; column <= level.columns; ++column)
            turn.state["map"][row].add(Value::list({Box::Plain, 0, 0}));
    }
    return std::ranges::all_of(level.goods, [&](int type) { return placeGoods(turn, level, type); });
}

void dealBoxes(GameTurn& turn)
{
    const ShoppingLevel& level = kShoppingLevels[turn.level() - 1];
    while (!stackBoxes(turn, level)) continue;
    turn.state.set("level", turn.level());
    turn.state.set("gift_count", 0);

    int count = level.rows * level.columns;
    auto rowOf = [&](int box) { return (box - 1) / level.columns + 1; };
    auto columnOf = [&](int box) { return (box - 1) % level.columns + 1; };
    for (int left = level.twoLayerBoxes; int box : turn.shuffled(count))
        if (left-- > 0) turn.state["map"][rowOf(box)][columnOf(box)].set(1, Box::TwoLayers);
    int finds = std::min<int>(count / 2, std::size(kBoxFinds));
    for (int hidden = 0; int box : turn.shuffled(count))
        if (hidden < finds && turn.state["map"][rowOf(box)][columnOf(box)][3] == 0)
            turn.secret.set(findKey(rowOf(box), columnOf(box)), kBoxFinds[hidden++]);
}

void beginShopping(GameTurn& turn)
{
    turn.state.set("target_list", Value::table());
    for (const ShoppingLevel& level : kShoppingLevels) turn.state["target_list"].add(level.goods.size());
}

/// Each gift of a level's boxes adds so much to its prize.
constexpr double kGiftShare = 0.1;

/// Of the level that is played. The count of the last round is still there before a new one begins.
void addGifts(const GameTurn& turn)
{
    Value prize = turn.state["pass_level_reward"][turn.level()];
    if (turn.isOpen())
        prize.set("coins",
                  std::round(prize["coins"].number() * (1 + kGiftShare * turn.state["gift_count"].number())));
}

const TokenGame shoppingGame(Games::kShoppingMiniGame, {.moves = {5,  7,  9,  9,  14, 11, 14, 11, 14, 18,
                                                                  14, 15, 15, 23, 14, 20, 22, 20, 21, 28},
                                                        .deal = dealBoxes,
                                                        .begin = beginShopping,
                                                        .price = addGifts,
                                                        .catalogSets = 4,
                                                        .catalogPieces = 4});

/// One cut, with all that its scissors open.
struct BoxCut {
    struct Find {
        Value pos;
        std::string kind;
    };

    void open(int row, int column)
    {
        if (map[row][column][1] == Box::Open) return;
        map[row][column].set(1, Box::Open);
        std::string kind = turn.secret[findKey(row, column)].text();
        if (kind == "scissors") return runScissors(row, column);
        if (!kind.empty()) finds.push_back({Value::list({row, column}), kind});
    }

    /// Scissors go through both layers of a box.
    void runScissors(int row, int column)
    {
        using enum ShoppingBoard::Way;
        auto way = turn.call.random().whole(AlongRow, BothWays);
        tell("scissors", {{"pos", Value::list({row, column})}, {"way", way}});
        for (int other = 1; way != AlongColumn && map[row][other]; ++other) open(row, other);
        for (int other = 1; way != AlongRow && map[other]; ++other) open(other, column);
    }

    bool areGoodsFree() const
    {
        for (const Value& row : map.list())
            for (const Value& cell : row.list())
                if (cell[1] != Box::Open && cell[3] != 0) return false;
        return true;
    }

    /// A reply pays in one dialog at most, so a cut has one candy, and none when it passes the level. A find
    /// that cannot be given is coins.
    void take(const Find& find) const
    {
        constexpr double kCoinShare = 0.06, kPassShare = 0.2;
        Value levelPrize = turn.state["pass_level_reward"][turn.level()];
        if (find.kind == "candy" && !told.has("candy") && !areGoodsFree()) {
            turn.findCatalogPiece();
            return tell("candy", {{"pos", find.pos}});
        }
        if (find.kind == "gift") {
            double gifts = turn.state["gift_count"].number(), coins = levelPrize["coins"].number();
            levelPrize.set("coins", std::round(coins + coins / (1 + gifts * kGiftShare) * kGiftShare));
            turn.state.set("gift_count", gifts + 1);
            return tell("gift", {{"pos", find.pos}});
        }
        Value prize;
        if (find.kind == "chips") prize = {{"chips", std::ceil(turn.multiplier() / 2)}};
        if (find.kind == "pass" && levelPrize.has("pass"))
            prize = {{"pass", std::ceil(levelPrize["pass"].number() * kPassShare)}};
        if (prize)
            turn.win(prize);
        else
            prize = {{"coins", turn.winCoins(kCoinShare * turn.game.rules.moves[turn.level() - 1])}};
        tell("prize", {{"pos", find.pos}, {"prize", prize}});
    }

    void tell(const char* list, const Value& entry) const
    {
        if (!told.has(list)) told.set(list, Value::table());
        told[list].add(entry);
    }

    GameTurn& turn;
    Value map = turn.state["map"], told = Value::table();
    std::vector<Find> finds = {};
};

/// What the player knows of the goods: the client has their places, but he sees them only where a box is
/// open.
struct SeenGoods {
    explicit SeenGoods(const Value& state) : map(state["map"])
    {
        for (const Value& goods : state["goods_list"].list()) {
            bool isSeen = false;
            for (const Value& row : map.list())
                for (const Value& cell : row.list())
                    isSeen |= cell[1] == Box::Open && cell[3] == goods["goods_index"];
            isSeen ? seen.add(goods["goods_index"]) : hidden.add(goods);
        }
    }

    bool has(const Value& index) const { return seen.placeOf(index) > 0; }
    /// That hidden goods lie there, by all the places in which they can be.
    double chanceAt(int row, int column) const
    {
        double none = 1;
        for (const Value& goods : hidden.list()) {
            double ways = 0, here = 0;
            const auto [rows, columns] = ShoppingBoard::goodsConfig[goods["type"].integer() - 1];
            for (int top = 1; map[top + rows - 1]; ++top)
                for (int left = 1; map[top][left + columns - 1]; ++left) {
                    if (!hasRoom(top, left, rows, columns)) continue;
                    ++ways;
                    here += row >= top && row < top + rows && column >= left && column < left + columns;
                }
            none *= 1 - here / ways;
        }
        return 1 - none;
    }

private:
    bool hasRoom(int top, int left, int rows, int columns) const
    {
        for (int i = 0; i < rows * columns; ++i)
            if (Value cell = map[top + i / columns][left + i % columns]; cell[1] == Box::Open || has(cell[3]))
                return false;
        return true;
    }

    Value map, seen = Value::table(), hidden = Value::table();
};

/// {pos, level}. Every reply has the `pos`, since several cuts may be under way. `prize_info` has the lists
/// `scissors`, `candy`, `gift` and `prize`, whose entries have a `pos` each.
Value cutBox(Call& call)
{
    GameTurn turn(call, shoppingGame);
    Value pos = call.fields["pos"], map = turn.state["map"];
    int row = pos[1].place(map.length()).value_or(0), column = pos[2].place(map[1].length()).value_or(0);
    Value cell = map[row][column];
    auto refuse = [&](const char* reason, MoveRefusal code) {
        Value reply = turn.refuse(reason);
        reply.set("pos", pos);
        reply.set("code", code);
        return reply;
    };
    if (call.fields["level"] != turn.level()) return refuse("other_level", MoveOvertaken);
    if (!cell) return refuse("no_such_place", MoveNotAllowed);
    if (cell[1] == Box::Open) return refuse("already_open", MoveOvertaken);
    SeenGoods goods(turn.state);
    Luck luck(turn.state);
    if (cell[1] != Box::TwoLayers && !goods.has(cell[3]) &&
        !luck.guess(goods.chanceAt(row, column), cell[3] != 0))
        return refuse("no_such_place", MoveNotAllowed);
    if (!turn.pay()) return refuse("no_tokens", MoveNotAllowed);
    luck.store(turn.state);

    BoxCut cut{turn};
    if (cell[1] == Box::TwoLayers)
        cell.set(1, Box::SecondLayer);
    else
        cut.open(row, column);
    for (const BoxCut::Find& find : cut.finds) cut.take(find);
    if (cut.areGoodsFree()) turn.passLevel();
    Value fields{{"pos", pos}, {"prize_info", cut.told}};
    if (cut.told.has("gift")) fields.set("new_gift", cut.told["gift"].length());
    return turn.reply(fields);
}

const Command cutBoxCommand("package_tracker_cut", cutBox, Command::Grants);

} // namespace
