// The code guessing. The client's FatherActController describes its state. The secret has the `code`, and its
// `gold` symbol.

#include "rules/FatherMiniGame/CodeKeypad.h"
#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

using namespace CodeKeypad;

constexpr const char* kUnknown = "?";
// One row for each level, as in the list of moves below: the first safe has 10 keys and a code of
// 2 symbols, the eighth 20 keys and 6 symbols.
constexpr struct {
    int keys, code;
} kSafes[] = {{10, 2}, {10, 3}, {15, 3}, {15, 4}, {20, 4}, {20, 5}, {20, 5}, {20, 6}};
constexpr int kMissesPerTool = 4, kKeysPerTool = 3;
constexpr double kPlaysPerFind = 0.1;
/// The marquee's lamps, all equally likely. Coins are given in plays, chips for each step of the multiplier.
constexpr struct {
    double plays = 0, chips = 0, tools = 0;
} kLamps[] = {{.plays = 0.5}, {.chips = 1}, {.plays = 1}, {.tools = 1},
              {.plays = 0.5}, {.chips = 2}, {.plays = 2}, {.tools = 1}};

std::string symbolAt(int number)
{
    // Symbols are numbered from 1, the characters of the map from 0.
    return std::string(1, NumberCharMap[number - 1]);
}

void lockSafe(GameTurn& turn)
{
    const auto& [keys, length] = kSafes[turn.level() - 1];
    Value map = Value::table(), answer = Value::table(), code = Value::table();
    // The first numbers drawn form the code and the others only join the keypad. No number comes
    // twice, so a symbol has a single place in the code, which findSymbol() relies on.
    for (int number : turn.shuffled(keys)) {
        map.set(symbolAt(number), kUntried);
        if (static_cast<int>(code.length()) == length) continue;
        code.add(symbolAt(number));
        answer.add(kUnknown);
    }
    turn.state.set("map", map);
    turn.state.set("answer", answer);
    // Only the shown symbol is cleared. The prizes in `marquee_info` are left alone, so those
    // still waiting outlast the safe they were won on.
    turn.state.set("marquee_answer", {});
    turn.tellCounts({"tool", "misses"});
    turn.secret.set("code", code);
    // Picked from the code itself, so a player who completes the code always meets the gold
    // symbol.
    turn.secret.set("gold", code[Value(turn.call.random().whole(1, length))]);
}

void beginCodeGuessing(GameTurn& turn)
{
    turn.state.set("marquee_info", Value::table());
    turn.state.set("misses_per_tool", kMissesPerTool);
}

void priceMarquee(const GameTurn& turn)
{
    Value lamps = Value::table();
    // Each lamp has exactly one kind of prize, so the list keeps the order of the lamps and
    // findSymbol() can use the drawn number as its index.
    for (const auto& [plays, chips, tools] : kLamps) {
        if (plays > 0) lamps.add({{"coins", turn.coinsFor(plays * turn.multiplier())}});
        if (chips > 0) lamps.add({{"chips", chips * turn.multiplier()}});
        if (tools > 0) lamps.add({{"tools", tools}});
    }
    turn.state.set("marquee_reward_list", lamps);
}

double savedTools(const Value& state)
{
    constexpr double kPlaysPerTool = 1.5;
    double tokens = state["tool"].number() * kPlaysPerTool;
    // Waiting prizes count with the value stored when they were won. Two tools and one prize won
    // at multiplier 1 make 2 * 1.5 + 2 = 5.
    for (const Value& won : state["marquee_info"].list()) tokens += won["tokens"].number();
    return tokens;
}

const TokenGame codeGuessing(Games::kFatherMiniGame, {.level = 20,
                                                      .sellsTokens = false,
                                                      .moves = {5, 5, 7, 8, 9, 10, 10, 11},
                                                      .deal = lockSafe,
                                                      .begin = beginCodeGuessing,
                                                      .price = priceMarquee,
                                                      .savedMoves = savedTools});

bool isInCode(const GameTurn& turn, int number)
{
    return turn.secret["code"].placeOf(symbolAt(number)) > 0;
}

/// Belongs to the code, and is not found yet.
bool isSought(const GameTurn& turn, int number)
{
    // Depends on the marks in `map`, so a found symbol must be marked before its neighbours are
    // judged again.
    return isInCode(turn, number) && turn.state["map"][symbolAt(number)] != kRight;
}

/// A wrong key is warm when one beside, above or below it is still to be found.
KeyMark markOf(const GameTurn& turn, int number)
{
    if (isInCode(turn, number)) return kRight;
    // The column tests keep the last key of a row from touching the first key of the next. The two
    // row tests keep the number within the symbols that exist.
    int column = (number - 1) % kKeysInRow;
    bool isWarm = (column > 0 && isSought(turn, number - 1)) ||
                  (column < kKeysInRow - 1 && isSought(turn, number + 1)) ||
                  (number > kKeysInRow && isSought(turn, number - kKeysInRow)) ||
                  (number + kKeysInRow <= std::ssize(NumberCharMap) && isSought(turn, number + kKeysInRow));
    return isWarm ? kWarm : kCold;
}

/// Warm keys cool down when the last one that they touch is found.
void coolKeys(const GameTurn& turn)
{
    // Goes through all symbols, also those that a smaller keypad lacks; these are not marked warm
    // and are passed over.
    for (int number = 1; number <= std::ssize(NumberCharMap); ++number)
        if (Value marks = turn.state["map"]; marks[symbolAt(number)] == kWarm)
            marks.set(symbolAt(number), markOf(turn, number));
}

/// The gold symbol runs the marquee, whose prize waits until it is collected.
void findSymbol(GameTurn& turn, const Value& symbol)
{
    // The symbol goes to its own place in the code, so a right guess also shows the player where
    // it belongs.
    turn.state["answer"].set(turn.secret["code"].placeOf(symbol), symbol);
    turn.winCoins(kPlaysPerFind);
    if (symbol != turn.secret["gold"]) return;
    int64_t lamp = turn.call.random().whole(1, std::ssize(kLamps));
    constexpr double kPlaysPerLamp = 2; // if the run ends before it is collected
    turn.state.set("marquee_answer", symbol);
    // The reward is copied as it is priced now. `tokens` keeps 2 plays times the multiplier, which
    // savedTools() adds up for prizes not collected yet.
    turn.state["marquee_info"].add({{"index", lamp},
                                    {"reward", turn.state["marquee_reward_list"][Value(lamp)].deepCopy()},
                                    {"tokens", kPlaysPerLamp * turn.multiplier()}});
}

/// {code}, one symbol.
Value guessCode(Call& call)
{
    GameTurn turn(call, codeGuessing);
    Value symbol = call.fields["code"];
    // Tested before the payment, so pressing a tried key costs no token.
    if (turn.state["map"][symbol] != kUntried) return turn.refuse("no_such_key");
    if (!turn.pay()) return turn.refuse("no_tokens");
    // The client shows the guide's third step after the first guess.
    if (turn.state["guide_once"] == 0b011) turn.state.set("guide_once", 0b111);

    KeyMark mark = markOf(turn, static_cast<int>(NumberCharMap.find(symbol.text()) + 1));
    // Must be stored before coolKeys() runs: until the key is marked right it counts as sought and
    // would keep its neighbours warm.
    turn.state["map"].set(symbol, mark);
    if (mark == kRight) {
        coolKeys(turn);
        findSymbol(turn, symbol);
    } else if (double misses = turn.state["misses"].number() + 1; misses < kMissesPerTool) {
        turn.state.set("misses", misses);
    } else {
        // The fourth miss lands here, as 3 + 1 is no longer below 4. It starts the count again and
        // earns a tool.
        turn.state.set("misses", 0);
        turn.saveMoves("tool", 1);
    }
    // Comes after findSymbol(), so the last symbol's coins and marquee run are settled before the
    // level passes.
    if (turn.state["answer"].placeOf(kUnknown) == 0) turn.passLevel();
    return turn.reply();
}

/// The reply names some wrong symbols as `wrong_answer_list`.
Value removeWrongSymbols(Call& call)
{
    GameTurn turn(call, codeGuessing);
    // Works because lockSafe() numbers the keys from 1 to their count without gaps.
    std::vector<int> wrong = turn.shuffled(static_cast<int>(turn.state["map"].count()));
    std::erase_if(wrong, [&](int number) {
        return isInCode(turn, number) || turn.state["map"][symbolAt(number)] != kUntried;
    });
    // Must precede useMove(), or a tool would be spent with no key left to remove.
    if (wrong.empty()) return turn.refuse("nothing_to_remove");
    if (!turn.useMove("tool")) return turn.refuse("no_tools");
    // The list is still shuffled, so its first 3 are a random choice. With fewer left, all of them
    // go.
    if (std::ssize(wrong) > kKeysPerTool) wrong.resize(kKeysPerTool);
    Value symbols = Value::table();
    for (int number : wrong) {
        // Removed keys turn warm or cold like guessed ones, so they still give a clue, but they
        // don't count as misses.
        turn.state["map"].set(symbolAt(number), markOf(turn, number));
        symbols.add(symbolAt(number));
    }
    return turn.reply({{"wrong_answer_list", symbols}});
}

Value collectMarquee(Call& call)
{
    GameTurn turn(call, codeGuessing);
    Value waiting = turn.state["marquee_info"];
    if (waiting.empty()) return turn.refuse("nothing_to_collect");
    // Tools go to the saved moves, coins and chips are won directly.
    for (const Value& won : waiting.list())
        won["reward"].has("tools") ? turn.saveMoves("tool", won["reward"]["tools"].number())
                                   : turn.win(won["reward"]);
    // Emptied once every prize is handed out, so a second request finds nothing to collect.
    turn.state.set("marquee_info", Value::table());
    return turn.reply();
}

const Command safeCommands[] = {{"crack_code_guess", guessCode, Command::Grants},
                                {"crack_code_remove", removeWrongSymbols, Command::Grants},
                                {"crack_code_collect_marquee_reward", collectMarquee, Command::Grants}};

} // namespace
