/*
 * Plays the merge game on the server: it deals blocks and orders, and answers the moves that add,
 * sell, merge away or split things. A move first checks its request and calls takeBoard(), which
 * puts the player's own board into the state. It then works on a MergeMap copy of that board,
 * which counts only once storeMap() writes it back, so a refusal after takeBoard() keeps the
 * player's merges but drops the move. Tokens, prizes and levels are left to GameTurn. The state
 * also holds the sale prices, the orders and the last sale, which the moves read instead of
 * working them out again.
 */
#include "server/commands/MergeGame/MergeTurn.h"

#include "server/commands/MiniGame/ChipsUse.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// The levels of the things that each order takes, by the game's level.
const std::vector<std::vector<int>> kOrdersOfLevel[] = {{{3}, {2, 2}, {3, 3}},    {{4}, {3, 3}, {4, 3, 2}},
                                                        {{5}, {4, 3}, {4, 4, 3}}, {{5}, {5, 4}, {4, 4, 4}},
                                                        {{6}, {5, 5}, {5, 4, 4}}, {{7}, {6, 5}, {5, 5, 5}}};
/// The blocks of MergeMap::mapBlockConfig that open with each level.
const std::vector<size_t> kBlocksOfLevel[] = {{2, 3}, {4}, {5}, {0}, {1}, {}};

/// In plays. A thing counts as many units as the things of level 1 that it is made of.
constexpr double kSaleOfUnit = 0.01, kOrderOfUnit = 0.015, kCoinsOfLevel[] = {0.2, 0.5, 1.2};

double unitsOf(int value)
{
    // Units double with each level: level 1 is 1, level 3 is 4 and level 5 is 16. A wild has none.
    return MergeMap::isWild(value) ? 0 : std::exp2(MergeMap::levelOf(value) - 1);
}

/// A new block holds some dimmed things, which have to be merged away.
void openBlock(const GameTurn& turn, MergeMap& map, const MergeMap::Block& block)
{
    constexpr double kDimmedChance = 0.45;
    // Both corners belong to the block, hence <= in both loops.
    for (int row = block.start_pos.row; row <= block.end_pos.row; ++row)
        for (int column = block.start_pos.column; column <= block.end_pos.column; ++column) {
            Random& random = turn.call.random();
            int type = static_cast<int>(random.whole(1, MergeMap::kChains));
            int level = static_cast<int>(random.whole(1, 3));
            // On level 1 the block opens empty, since the player has nothing yet to merge dimmed
            // things with.
            bool isDimmed = turn.level() > 1 && random.chance(kDimmedChance);
            // The tens are the kind and the last digit the level, so kind 3 of level 2 is kDimmed
            // + 32.
            map.at({row, column}) = isDimmed ? MergeMap::kDimmed + type * 10 + level : MergeMap::kEmpty;
        }
}

Value sellPrices(const GameTurn& turn)
{
    // The table counts from 1, so sell() can look a price up by the thing's level. Units depend on
    // the level alone, which lets kind 1 stand for every kind: level 4 is 8 units, or 0.08 plays.
    Value prices = Value::table();
    for (int level = 1; level <= MergeMap::topLevel(1); ++level)
        prices.add(turn.coinsFor(kSaleOfUnit * unitsOf(10 + level) * turn.multiplier()));
    return prices;
}

} // namespace

// --- Levels ---

void MergeTurn::deal(GameTurn& turn)
{
    // Later levels go on with the board as the player left it, and open their blocks on it. Only
    // level 1 starts without the old one.
    MergeMap map(turn.level() > 1 ? turn.state["map"] : Value());
    for (size_t block : kBlocksOfLevel[turn.level() - 1])
        openBlock(turn, map, MergeMap::mapBlockConfig[block]);
    // A level within the round leaves running bubbles and the last sale alone; a new round clears
    // them.
    if (turn.level() == 1) {
        turn.state.set("bubble_list", Value::table());
        turn.state.set("last_sale", Value::table());
    }
    turn.state.set("map", map.toValue());
    turn.state.set("mission_info", Value::table());
    for (const std::vector<int>& levels : kOrdersOfLevel[turn.level() - 1]) {
        Value mission = Value::table();
        // Each order has its own shuffle, so it asks for different kinds, though two orders may
        // share one. Levels {4, 3, 2} with the kinds 5, 1, 3 give 54, 13 and 32. An order can't
        // have more things than there are chains.
        std::vector<int> types = turn.shuffled(MergeMap::kChains);
        for (size_t i = 0; i < levels.size(); ++i) mission.add(types[i] * 10 + levels[i]);
        turn.state["mission_info"].add({{"mission", mission}, {"collected", 0}});
    }
    // GameTurn prices the levels before it deals, and passLevel() deals without pricing, so the
    // new orders would otherwise have no prize.
    price(turn);
}

void MergeTurn::price(const GameTurn& turn)
{
    // Both prices contain the multiplier, so they have to be renewed when it changes. An order for
    // levels {3, 3} is 4 + 4 units, worth 0.12 plays.
    turn.state.set("sell_coins", sellPrices(turn));
    for (const Value& order : turn.state["mission_info"].list()) {
        double units = 0;
        for (const Value& value : order["mission"].list())
            units += unitsOf(static_cast<int>(value.integer()));
        order.set("prize", {{"coins", turn.coinsFor(kOrderOfUnit * units * turn.multiplier())}});
    }
}

double MergeTurn::savedMoves(const Value& state)
{
    double plays = 0;
    for (int value : MergeMap(state["map"]).cells) {
        // Dimmed things and wilds are worth nothing here. Coins have their own scale, and a pot
        // counts by its units like any other thing. Coins of level 2 and a thing of level 3 make
        // 0.54 plays, or 5.4 tokens at multiplier 10.
        if (!MergeMap::isItem(value) || value >= MergeMap::kDimmed || MergeMap::isWild(value)) continue;
        plays += MergeMap::typeOf(value) == MergeMap::kCoins ? kCoinsOfLevel[MergeMap::levelOf(value) - 1]
                                                             : kSaleOfUnit * unitsOf(value);
    }
    return plays * state["chosen_multi"].number();
}

// --- The player's board ---

/// A bubble that the server does not know yet has begun by now.
bool MergeTurn::takeBoard()
{
    const Value& told = call.fields["map"];
    MergeMap map(told);
    // isOpen() comes first because it also tells whether there is a state to compare with. A
    // refusal here leaves the state untouched.
    if (!isOpen() || !MergeMap::isSound(told) || !MergeMap(state["map"]).leadsTo(map)) return false;
    auto now = static_cast<double>(call.now());
    // Finds the bubble with the same row and column and gives its time. Without one the result is
    // null, so that number() falls back on its argument.
    auto timeIn = [](const Value& list, const Value& pos) -> Value {
        for (const Value& bubble : list.list())
            if (bubble[1] == pos[1] && bubble[2] == pos[2]) return bubble[3];
        return {};
    };
    Value bubbles = Value::table();
    for (size_t i = 0; i < map.cells.size(); ++i) {
        if (!MergeMap::isInBubble(map.cells[i])) continue;
        Value bubble = MergeMap::placeOf(i).toValue();
        // The server keeps when a bubble ends, while the client sends when it began. The client's
        // time counts if there is one, then the server's, then a full span from now.
        double known = timeIn(state["bubble_list"], bubble).number(now + MergeMap::kBubbleSeconds);
        double end = timeIn(call.fields["bubble"], bubble).number(known - MergeMap::kBubbleSeconds) +
                     MergeMap::kBubbleSeconds;
        // The end stays within one span from now: a start 10 seconds ago leaves the span less 10
        // seconds, and one that is long past ends now.
        bubble.add(std::clamp(end, now, now + MergeMap::kBubbleSeconds));
        bubbles.add(bubble);
    }
    // The list is built anew from the board, so bubbles that are gone from it drop out here.
    storeMap(map);
    state.set("bubble_list", bubbles);
    return true;
}

Value MergeTurn::saveMap()
{
    if (!takeBoard()) return refuse("wrong_board");
    Value reply = Value::table();
    EventRules::tell(call, game.id, reply);
    return reply;
}

// --- New things ---

/// Most are of a kind that an open order wants.
int MergeTurn::drawFood(const Value& levelChances) const
{
    constexpr int kCoinsChance = 6, kPotChance = 4, kJuniorChance = 3, kAdvancedChance = 1;
    constexpr double kWantedChance = 0.65;
    // The steps cut 1 to 100 into ranges: 1–6 gives coins, 7–10 a pot, 11–13 a junior wild, 14 an
    // advanced one, and 15–100 goes on to an ordinary thing.
    int64_t roll = call.random().whole(1, 100);
    if ((roll -= kCoinsChance) <= 0) return MergeMap::kCoins * 10 + 1;
    if ((roll -= kPotChance) <= 0) return MergeMap::kPot * 10 + 1;
    if ((roll -= kJuniorChance) <= 0) return MergeMap::kJuniorWild;
    if ((roll -= kAdvancedChance) <= 0) return MergeMap::kAdvancedWild;

    // A kind that two open orders want is in the list twice, and so is twice as likely to be
    // picked. Only its kind is used; the level is drawn below.
    Value wanted = Value::table();
    for (const Value& order : state["mission_info"].list())
        if (order["collected"] != 1)
            for (const Value& value : order["mission"].list()) wanted.add(value);
    int type = static_cast<int>(call.random().whole(1, MergeMap::kChains));
    if (!wanted.empty() && call.random().chance(kWantedChance))
        type = MergeMap::typeOf(static_cast<int>(
            wanted[Value(call.random().whole(1, static_cast<int64_t>(wanted.length())))].integer()));
    // The chances are percentages for levels 1 to 3. With 60, 30 and 10, a roll of 85 leaves 25,
    // which the 30 of level 2 covers; a roll of 95 leaves 35 and reaches level 3. The limit gives
    // any remainder to level 3.
    int level = 1;
    for (int64_t left = call.random().whole(1, 100) - levelChances[1].integer(); left > 0 && level < 3;
         ++level)
        left -= levelChances[level + 1].integer();
    return type * 10 + level;
}

Value MergeTurn::addDessert()
{
    auto type = call.fields["type"].place(MergeMap::kBags.size());
    if (!type) return refuse("no_such_bag");
    if (!takeBoard()) return refuse("wrong_board");
    const auto& bag = MergeMap::kBags[static_cast<size_t>(*type) - 1];
    MergeMap map(state["map"]);
    // Room is checked before payment, so a full board costs no tokens and the loop below can place
    // the whole bag.
    if (map.count(MergeMap::kEmpty) < bag.count) return refuse("board_full");
    if (!pay(bag.plays)) return refuse("no_tokens");

    Value chances = Value::list({bag.levels[0], bag.levels[1], bag.levels[2]});
    int left = bag.count;
    // Walking the cells in random order scatters the things over the empty ones.
    for (int cell : shuffled(static_cast<int>(map.cells.size()))) {
        int& value = map.cells[static_cast<size_t>(cell - 1)];
        if (left == 0 || value != MergeMap::kEmpty) continue;
        value = drawFood(chances);
        --left;
    }
    storeMap(map);
    // New things end the chance to take the last sale back.
    state.set("last_sale", Value::table());
    return reply();
}

// --- Selling ---

Value MergeTurn::sellDessert()
{
    auto place = Place::of(call.fields["pos"]);
    if (!place) return refuse("no_such_place");
    if (!takeBoard()) return refuse("wrong_board");
    const Value& way = call.fields["way"];
    Value answer = way == 1 ? sell(*place) : way == 2 ? undoSale(*place) : collect(*place);
    // A refusal already is a complete reply and must not go through reply(), which would book a
    // prize.
    if (answer.has("error")) return answer;
    Value told = reply(answer);
    // The amount stands in `sell_reward`, so the field of the same name is cleared from the reply
    // itself.
    for (const auto& [kind, amount] : answer["sell_reward"].fields()) told.set(kind, {});
    return told;
}

Value MergeTurn::sell(Place place)
{
    MergeMap map(state["map"]);
    int value = std::exchange(map.at(place), MergeMap::kEmpty);
    // Only things of the ordinary chains are sold. Coins and pots have kinds above kChains and go
    // through collect(). The thing has left only the copy so far, so a refusal loses nothing.
    if (value < 10 || value >= MergeMap::kDimmed || MergeMap::typeOf(value) > MergeMap::kChains)
        return refuse("not_for_sale");
    storeMap(map);
    double coins = state["sell_coins"][MergeMap::levelOf(value)].number();
    win({{"coins", coins}});
    // The sum is kept with the sale, so that undoing it takes back exactly what was paid, even if
    // prices have changed since.
    state.set("last_sale", {{"value", value}, {"coins", coins}, {"pos", place.toValue()}});
    return {{"sell_reward", {{"win", coins}}}};
}

Value MergeTurn::undoSale(Place place)
{
    MergeMap map(state["map"]);
    Value sale = state["last_sale"];
    double coins = sale["coins"].number();
    if (sale.empty()) return refuse("nothing_sold");
    // The thing returns to the place in the request, which may differ from where it was sold but
    // has to be empty.
    if (map.at(place) != MergeMap::kEmpty) return refuse("place_taken");
    // The coins may have been spent in the meantime. They are taken from the balance at once, not
    // through win().
    if (call.player().coins < coins) return refuse("no_coins");
    call.player().coins -= coins;
    map.at(place) = static_cast<int>(sale["value"].integer());
    storeMap(map);
    // Cleared so that one sale can be undone only once.
    state.set("last_sale", Value::table());
    return {{"withdraw", {{"coins", coins}}}};
}

/// A pot of a higher level holds more than those that it was made of. Without a catalogue it holds chips.
Value MergeTurn::collect(Place place)
{
    // This table and kCoinsOfLevel have three entries, so coins and pots must not go beyond level
    // 3.
    constexpr int kCardsOfLevel[] = {1, 3, 7};
    constexpr double kCardsPerChip = 2.5;
    MergeMap map(state["map"]);
    int value = std::exchange(map.at(place), MergeMap::kEmpty), type = MergeMap::typeOf(value);
    bool isPrize = value >= 10 && value < MergeMap::kDimmed && type > MergeMap::kChains;
    if (!isPrize) return refuse("no_prize");
    storeMap(map);
    if (type == MergeMap::kCoins)
        return {{"sell_reward", {{"win", winCoins(kCoinsOfLevel[MergeMap::levelOf(value) - 1])}}}};
    if (game.rules.catalogSets == 0) {
        // A pot of level 2 stands for 3 cards: at multiplier 10 that is 12 chips, and at
        // multiplier 1 it is 1.2, rounded up to 2.
        double chips = std::ceil(kCardsOfLevel[MergeMap::levelOf(value) - 1] * multiplier() / kCardsPerChip);
        win({{"chips", chips}});
        return {{"sell_reward", {{"delta_chips", chips}}}};
    }
    Value cards = Value::table();
    for (int left = kCardsOfLevel[MergeMap::levelOf(value) - 1]; left > 0; --left)
        cards.add(findCatalogPiece());
    return {{"catalog_card_list", cards}};
}

// --- Orders ---

Value MergeTurn::collectMission()
{
    // `order` shares its table with the state, so setting `collected` below marks the order there.
    // takeBoard() replaces only the board and the bubbles, and leaves it valid.
    Value order = state["mission_info"][call.fields["index"]], places = call.fields["pos_list"];
    if (!order || order["collected"] == 1) return refuse("no_such_order");
    if (!takeBoard()) return refuse("wrong_board");
    MergeMap map(state["map"]);
    if (places.length() != order["mission"].length()) return refuse("not_complete");
    // The places must come in the order of the wanted things. Each thing found leaves the copy at
    // once; if a later one is missing, the copy is dropped and the stored board keeps them all.
    for (int number = 1; const Value& wanted : order["mission"].list()) {
        auto place = Place::of(places[number++]);
        if (!place || map.at(*place) != wanted.integer()) return refuse("not_complete");
        map.at(*place) = MergeMap::kEmpty;
    }
    storeMap(map);
    order.set("collected", 1);
    win(order["prize"]);
    // The level is passed only with its last open order.
    for (const Value& other : state["mission_info"].list())
        if (other["collected"] != 1) return reply();
    // This has to come before passLevel(), which after the last level begins a new round with
    // another board and multiplier.
    if (level() == std::ssize(kMoves)) convertBoard();
    passLevel();
    return reply();
}

/// The round is over, and what is left on the board pays as if it were sold.
void MergeTurn::convertBoard()
{
    // savedMoves() has the multiplier in it and winCoins() applies it again, so it is divided out
    // once: 2 tokens at multiplier 5 are 0.4 plays.
    state.set("conversion", winCoins(savedMoves(state) / multiplier()));
}

// --- Chips ---

Value MergeTurn::spendChips()
{
    auto place = Place::of(call.fields["pos"]);
    if (!place) return refuse("no_such_place");
    if (!takeBoard()) return refuse("wrong_board");
    MergeMap map(state["map"]);
    int& value = map.at(*place);
    bool isBubble = call.fields["way"] == "bubble";
    if (isBubble ? !MergeMap::isInBubble(value) : !MergeMap::canSplit(value)) return refuse("not_possible");
    auto free = map.nearestEmpty(*place);
    // Freeing a bubble needs no room, but a split puts a second thing on the board. Chips are
    // taken after this check, so a refusal costs none.
    if (!isBubble && !free) return refuse("board_full");
    if (!ChipsUse::pay(call, isBubble ? MergeMap::bubbleChips(value, multiplier()) : MergeMap::kSplitChips))
        return refuse("no_chips");
    // `value` refers to the cell itself. A bubble is kBubble on top of its thing, so subtracting
    // it leaves the thing. A split lowers the level by one and copies the result: 34 becomes two
    // of 33.
    if (isBubble)
        value -= MergeMap::kBubble;
    else
        map.at(*free) = --value;
    storeMap(map);
    Value reply = Value::table();
    EventRules::tell(call, game.id, reply);
    return reply;
}
