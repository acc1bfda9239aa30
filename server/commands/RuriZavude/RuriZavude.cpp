// The board jump. The client's RuriZavudeController describes its state. The secret has what the `hats` hide.

#include "rules/Games.h"
#include "rules/RuriZavude/JumpBoard.h"
#include "server/commands/MiniGame/ChipsUse.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

using namespace JumpBoard;

constexpr int kShortestRocket = 6, kLongestRocket = 12;
constexpr double kPlaysPerCoinCell = 0.5, kPlaysPerHat = 0.5, kPlaysPerRocket = 2.5, kPlaysPerWing = 3;
constexpr int kWingsInPack = 3, kHats = 4;

/// Every three rows have one slide, and so many cells with something to find.
void layFestival(GameTurn& turn)
{
    constexpr int kCellsOfPart = 18;
    constexpr struct {
        const char* find;
        int perPart;
    } kFinds[] = {{"house", 1}, {"coins", 4}, {"fireworks", 2}};
    int cells = kCellsOfLevel[turn.level() - 1];
    Value slides = Value::table(), onSlides = Value::table();
    for (int part = 0; part < cells / kCellsOfPart; ++part) {
        Value foot = part * kCellsOfPart + turn.call.random().whole(2, 6);
        Value top = part * kCellsOfPart + turn.call.random().whole(13, 17);
        slides.add(Value::list({top, foot}));
        onSlides.add(top);
        onSlides.add(foot);
    }
    std::vector<int> free = turn.shuffled(cells - 1); // the last cell ends the level
    std::erase_if(free, [&](int cell) { return onSlides.placeOf(cell) > 0; });
    Value map{{"slide", slides}};
    for (auto next = free.begin(); const auto& [find, perPart] : kFinds) {
        map.set(find, Value::table());
        for (int i = 0; i < perPart * cells / kCellsOfPart; ++i) map[find].add(*next++);
    }
    turn.state.set("map", map);
    turn.state.set("pos", 0);
    turn.state.set("hat_disconnection", Value::table());
    turn.tellCounts({"rocket", "wing"});
}

void priceWings(const GameTurn& turn)
{
    turn.state.set("wing_offer",
                   {{"wings", kWingsInPack}, {"chips", kWingsInPack * kPlaysPerWing * turn.multiplier()}});
}

double savedJumps(const Value& state)
{
    return state["rocket"].number() * kPlaysPerRocket + state["wing"].number() * kPlaysPerWing +
           state["hat_disconnection"]["plays"].number() * state["chosen_multi"].number(1);
}

const TokenGame boardJump(Games::kRuriZavude, {.moves = {17, 22, 27, 32, 37, 42},
                                               .deal = layFestival,
                                               .price = priceWings,
                                               .savedMoves = savedJumps});

// --- Landing ---

/// Takes the find from the cell, if it is there.
bool takeFind(const GameTurn& turn, const char* find, int64_t cell)
{
    Value cells = turn.state["map"][find];
    size_t place = cells.placeOf(cell);
    if (place > 0) cells.removeItem(place);
    return place > 0;
}

/// A magician's house has a row of hats with coins. One of them, but never the first, hides a puff of smoke.
void openHats(const GameTurn& turn)
{
    Value hats = Value::table();
    for (int rank : turn.shuffled(kHats - 1)) hats.add(kPlaysPerHat * rank);
    hats.insert(static_cast<size_t>(turn.call.random().whole(2, kHats)), 0);
    turn.secret.set("hats", hats);
    turn.state.set("hat_disconnection", {{"lifted", 0}, {"plays", 0}, {"coins", 0}});
}

/// Wings carry the piece up a slide from its foot, and keep it at the top. Without them it slides down.
void takeSlide(const GameTurn& turn)
{
    for (const Value& slide : turn.state["map"]["slide"].list()) {
        Value top = slide[1], foot = slide[2], cell = turn.state["pos"];
        if (cell != top && cell != foot) continue;
        bool hasWings = turn.useMove("wing");
        return turn.state.set("pos", hasWings ? top : foot);
    }
}

/// The reply has the `cell` that the piece reaches. A slide may take it on from there.
Value jump(GameTurn& turn, int64_t steps, const Value& told)
{
    int64_t last = kCellsOfLevel[turn.level() - 1];
    int64_t cell = std::min(turn.state["pos"].integer() + steps, last);
    turn.state.set("pos", cell);
    told.set("cell", cell);
    if (cell == last) {
        turn.passLevel();
    } else if (takeFind(turn, "coins", cell)) {
        turn.winCoins(kPlaysPerCoinCell);
    } else if (takeFind(turn, "fireworks", cell)) {
        turn.saveMoves("rocket", 1);
    } else if (takeFind(turn, "house", cell)) {
        openHats(turn);
    } else {
        takeSlide(turn);
    }
    return turn.reply(told);
}

bool areHatsOpen(const GameTurn& turn)
{
    return !turn.state["hat_disconnection"].empty();
}

// --- Moves ---

Value spinForJump(Call& call)
{
    GameTurn turn(call, boardJump);
    if (areHatsOpen(turn)) return turn.refuse("hats_open");
    if (!turn.pay()) return turn.refuse("no_tokens");
    int64_t steps = call.random().whole(1, kWheelSegments);
#ifdef VEXA_QA
    if (int64_t wish = call.fields["cheat"].integer(); wish > 0 && wish <= kWheelSegments) steps = wish;
#endif
    return jump(turn, steps, {{"wheel_res", steps}});
}

Value lightRocket(Call& call)
{
    GameTurn turn(call, boardJump);
    if (areHatsOpen(turn)) return turn.refuse("hats_open");
    if (!turn.useMove("rocket")) return turn.refuse("no_rockets");
    return jump(turn, call.random().whole(kShortestRocket, kLongestRocket), Value::table());
}

/// {is_close}. 0 lifts the next hat. 1 takes the coins of the lifted ones, as does the last hat with coins.
/// The smoke takes them away.
Value pickHat(Call& call)
{
    GameTurn turn(call, boardJump);
    if (!areHatsOpen(turn)) return turn.refuse("no_hats");
    Value open = turn.state["hat_disconnection"];
    bool isOver = call.fields["is_close"] == 1;
    if (!isOver) {
        open.set("lifted", open["lifted"].number() + 1);
        double plays = turn.secret["hats"][open["lifted"]].number();
        open.set("plays", plays > 0 ? open["plays"].number() + plays : 0);
        open.set("coins", turn.coinsFor(open["plays"].number() * turn.multiplier()));
        isOver = plays == 0 || open["lifted"] == kHats - 1;
    }
    if (isOver) {
        if (open["plays"].number() > 0) turn.winCoins(open["plays"].number());
        turn.state.set("hat_disconnection", Value::table());
    }
    return turn.reply();
}

/// Chips buy wings, at the price of the round's multiplier.
Value sellWings(Call& call)
{
    GameTurn turn(call, boardJump);
    if (!turn.isOpen()) return turn.refuse("no_offer");
    if (!ChipsUse::pay(call, turn.state["wing_offer"]["chips"].number())) return turn.refuse("no_chips");
    turn.saveMoves("wing", kWingsInPack);
    Value reply = Value::table();
    EventRules::tell(call, boardJump.id, reply);
    return reply;
}

const Command jumpCommands[] = {{"ruri_zavude_spin", spinForJump, Command::Grants},
                                {"ruri_zavude_fireworks", lightRocket, Command::Grants},
                                {"ruri_zavude_hat", pickHat, Command::Grants}};
const ChipsUse wingsForChips("ruri_zavude_wing", sellWings);

} // namespace
