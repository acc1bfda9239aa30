// The coin pusher. The client's XmasActController describes its state.

#include "engine/core/Json.h"
#include "engine/core/StoredTime.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "server/Product.h"
#include "server/commands/MiniGame/ChipsUse.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>

namespace {

constexpr int kCoinPusher = Games::kXmasMiniGame2025.id;
constexpr int kPusherTargets[] = {12, 30, 54, 84, 120};
constexpr int kShakeMarks[] = {30, 55, 85, 120};
constexpr size_t kQueue = 5, kLongestBoardText = 40'000;
constexpr double kBankTarget = 30, kChipsPerSlot = 15, kWallsSold = 20, kPushesSold = 4;

/// Of each kind: how many a fresh machine has, how often it is drawn, what it pays in plays and in points,
/// and the points that its present brings.
constexpr struct {
    int fresh, often;
    double plays, points, brings = 0;
} kPusherCoins[PusherCoins::kTypes + 1] = {
    {},
    {62, 72, 0.08, 1},
    {8, 8, 0.2, 2},
    {1, 0, 0.6, 5},
    {1, 3, 0, 1, 1},
    {1, 4, 0, 1, 5},
    {0, 1, 0, 1, 15},
    {1, 3, 0, 1, 8},
    {2, 5, 0, 1, 4},
    {2, 4, 0, 1, 1},
    {0, 0, 1, 8},
};

void addTo(const Value& state, const char* field, double amount)
{
    state.set(field, std::max(0.0, state[field].number() + amount));
}

// --- What may fall ---

/// The machine moves on the player's screen alone. Of the coins that he says have fallen over the front edge,
/// the server believes as many as a very good player brings there, and the others stay in the machine: some
/// of a fresh machine's, half of what comes in, and what the helpers add. It counts points, and those with a
/// present apart, so that nobody gains by letting only the best ones fall.
///
/// Good luck in one round is bad luck in another. What a player has left therefore goes on into his next
/// rounds, up to a limit: chance alone seldom uses it up, and a cheat does so once.
constexpr struct Allowance {
    const char* name;
    double aRound;
} kWins{"wins", 23}, kPresents{"presents", 15};
constexpr double kMostLuck = 30;
constexpr double kWonShare = 0.5, kWinsPerWall = 1, kWinsPerLongPush = 2, kWinsPerPush = 10;
/// Time only limits the pace: what fell while there was no connection is told together.
constexpr double kWinsPerSecond = 5, kSecondsToldTogether = 60;

const Allowance& allowanceOf(int64_t type)
{
    return kPusherCoins[type].brings > 0 ? kPresents : kWins;
}

Value allowancesOf(const GameTurn& turn)
{
    return turn.call.player().of("coin_pusher");
}

double leftOf(const GameTurn& turn, const Allowance& allowance)
{
    return allowancesOf(turn)[allowance.name].number(kMostLuck + allowance.aRound);
}

void allow(const GameTurn& turn, const Allowance& allowance, double points)
{
    allowancesOf(turn).set(allowance.name, leftOf(turn, allowance) + points);
}

void allowCoin(const GameTurn& turn, int64_t type, double share)
{
    allow(turn, allowanceOf(type), share * (kPusherCoins[type].points + kPusherCoins[type].brings));
}

[[nodiscard]] bool takeWin(const GameTurn& turn, int type)
{
    auto now = static_cast<double>(turn.call.now());
    double played = turn.state["played_until"].number();
    if (storedTime(static_cast<int64_t>(played), turn.call.now()) == 0) played = 0;
    played = std::max(played, now - kSecondsToldTogether);
    if (played >= now || leftOf(turn, allowanceOf(type)) <= 0) return false;
    turn.state.set("played_until", played + 1 / kWinsPerSecond);
    allowCoin(turn, type, -1);
    return true;
}

// --- Coins ---

int64_t nextCoinId(const Value& state)
{
    addTo(state, "last_id", 1);
    return state["last_id"].integer();
}

/// The client lets every coin fall that the board lists and the machine lacks.
void putOnBoard(const Value& state, int type, int count)
{
    for (int i = 0; i < count; ++i) state["board"].set(std::to_string(nextCoinId(state)), type);
}

void addCoins(const GameTurn& turn, int type, int count = 1)
{
    putOnBoard(turn.state, type, count);
    allowCoin(turn, type, kWonShare * count);
}

int drawCoin(const GameTurn& turn)
{
    std::vector<int> lots;
    for (int type = 1; type <= PusherCoins::kTypes; ++type)
        lots.insert(lots.end(), static_cast<size_t>(kPusherCoins[type].often), type);
    return lots[static_cast<size_t>(turn.call.random().whole(0, std::ssize(lots) - 1))];
}

void fillQueue(const GameTurn& turn)
{
    Value queue = turn.state["queue"];
    while (queue.length() < kQueue) queue.add(Value::list({nextCoinId(turn.state), drawCoin(turn)}));
}

/// A round begins with a fresh machine, since its coins pay by the round's multiplier.
void dealMachine(GameTurn& turn)
{
    for (const char* list : {"board", "queue"}) turn.state.set(list, Value::table());
    for (const char* count : {"points", "power"}) turn.state.set(count, 0);
    turn.state.set("board_data", "");
    for (const Allowance& allowance : {kWins, kPresents})
        allowancesOf(turn).set(allowance.name,
                               std::min(kMostLuck, leftOf(turn, allowance)) + allowance.aRound);
    for (int type = 1; type <= PusherCoins::kTypes; ++type)
        putOnBoard(turn.state, type, kPusherCoins[type].fresh);
    fillQueue(turn);
}

template <size_t Count>
Value listOf(const int (&numbers)[Count])
{
    Value list = Value::table();
    for (int number : numbers) list.add(number);
    return list;
}

void listPusherSales(const GameTurn& turn);

void beginPusher(GameTurn& turn)
{
    turn.state.set("target_list", listOf(kPusherTargets));
    turn.state.set("machine_progress", listOf(kShakeMarks));
    turn.state.set("front_friction", 0.3);
    turn.state.set("edge_friction", 0.3);
    turn.state.set("bank_target", kBankTarget);
    turn.state.set("bank", Value::table());
    turn.state.set("one_more_slot", {{"chips", kChipsPerSlot}});
    turn.state.set("act_wild", 5);
    turn.state.set("act_wild_2", 1);
}

const TokenGame coinPusher(Games::kXmasMiniGame2025, {.moves = {14, 20, 27, 34, 40},
                                                      .deal = dealMachine,
                                                      .levelsPerBoard = std::size(kPusherTargets),
                                                      .begin = beginPusher,
                                                      .price = listPusherSales,
                                                      .reachedLevels = PusherCoins::reachedLevels,
                                                      .catalogSets = 4,
                                                      .catalogPieces = 6,
                                                      .catalogPieceWorth = 2});

// --- Dropping and collecting ---

/// {id}: the first coin of the queue.
Value dropCoin(Call& call)
{
    GameTurn turn(call, coinPusher);
    Value first = turn.state["queue"][1], id = call.fields["id"];
    if (!first || id != first[1]) return turn.refuse("not_the_next_coin");
    if (!turn.pay()) return turn.refuse("no_tokens");
    turn.state["board"].set(first[1].toText(), first[2]);
    turn.state["queue"].removeItem(1);
    allowCoin(turn, first[2].integer(), kWonShare);
    fillQueue(turn);
    return turn.reply();
}

/// A turn of the mini-slot: {symbols, won}. What it has won is in the state already.
Value playSlot(GameTurn& turn)
{
    const Value& state = turn.state;
    constexpr double kPays = 0.6;
    auto draw = [&turn] { return turn.call.random().whole(1, PusherCoins::kSlotSymbols); };
    if (!turn.call.random().chance(kPays)) {
        int64_t first = draw();
        return {{"symbols", Value::list({first, draw(), first % PusherCoins::kSlotSymbols + 1})}};
    }
    int64_t won = draw();
    while (won == PusherCoins::CoinTower && state["board"].placeOf(COIN_TOWER) > 0) won = draw();
    switch (won) {
    case PusherCoins::UltraCoin:
        addCoins(turn, STAR_MEGA, 2);
        break;
    case PusherCoins::LongPush:
        addTo(state, "long_push", 3);
        break;
    case PusherCoins::CoinTower:
        addCoins(turn, COIN_TOWER);
        break;
    case PusherCoins::Wall:
        addTo(state, "act_wild", 5);
        break;
    case PusherCoins::Coins:
        addCoins(turn, STAR, 10);
    }
    return {{"symbols", Value::list({won, won, won})}, {"won", won}};
}

void collectCoin(GameTurn& turn, int type, const Value& slots)
{
    const Value& state = turn.state;
    if (kPusherCoins[type].plays > 0) turn.winCoins(kPusherCoins[type].plays);
    addTo(state, "points", kPusherCoins[type].points);
    switch (type) {
    case GAIN_CHIPS:
        return turn.win({{"chips", turn.multiplier()}});
    case GAIN_STAR_MEGA:
        return addCoins(turn, STAR_MEGA);
    case GAIN_STAR_MEGA_MULTI:
        return addCoins(turn, STAR_MEGA, 3);
    case GAIN_COIN_RAIN:
        return addCoins(turn, STAR, 8);
    case GAIN_SLOT:
        return slots.add(playSlot(turn));
    case GAIN_COLLECTION:
        turn.findCatalogPiece();
        break;
    default:
        break;
    }
}

/// The bank takes only common coins. The others fall into the machine again.
bool canLose(int type)
{
    return type == COIN_TOWER || std::ranges::count(PusherCoins::kBankTypes, type) > 0;
}

/// What falls into the gaps at the sides goes into the bank, until that is full.
void loseCoin(const Value& state, int type)
{
    double saved = 0;
    for (const auto& [name, count] : state["bank"].fields()) saved += count.number();
    std::string name(PusherCoins::E_COIN_NAME[type]);
    if (saved < state["bank_target"].number() && type != COIN_TOWER)
        state["bank"].set(name, state["bank"][name].number() + 1);
}

/// {collect_coin_list, lost_coin_list}: the ids of coins that fell over the front edge, and into the gaps.
/// The reply's `slots` are the turns of the mini-slot, and `stay_list` has the coins that are still in the
/// machine.
Value collectCoins(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.isOpen()) return turn.refuse("no_round");
    Value slots = Value::table(), staying = Value::table();
    for (const char* list : {"collect_coin_list", "lost_coin_list"})
        for (const Value& id : call.fields[list].list()) {
            auto type = static_cast<int>(turn.state["board"][id.toText()].integer());
            if (type == 0) continue; // it was counted before
            bool isWon = list[0] == 'c';
            if (isWon ? !takeWin(turn, type) : !canLose(type)) {
                staying.add(id);
                continue;
            }
            turn.state["board"].set(id.toText(), {});
            addTo(turn.state, "power", 1);
            isWon ? collectCoin(turn, type, slots) : loseCoin(turn.state, type);
        }
    return turn.reply({{"slots", slots}, {"stay_list", staying}});
}

/// {type, index}. Levels are collected in order, by hand.
Value collectPusherLevel(Call& call)
{
    GameTurn turn(call, coinPusher);
    Value type = call.fields["type"];
    int first = turn.level(), reached = PusherCoins::reachedLevels(turn.state);
    if (type != GameLevels::kCollectAll && (type != GameLevels::kCollectOne || call.fields["index"] != first))
        return turn.refuse("no_such_level");
    if (!turn.isOpen() || reached < first) return turn.refuse("not_reached");
    for (int level = first; level <= (type == GameLevels::kCollectAll ? reached : first); ++level)
        turn.passLevel();
    return turn.reply();
}

// --- The machine ---

/// A reply that pays nothing.
Value told(Call& call, const Value& fields = Value::table())
{
    Value reply = fields.deepCopy();
    EventRules::tell(call, kCoinPusher, reply);
    return reply;
}

/// {board_data}: where its coins lie, as text that only the client reads.
Value saveBoard(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.state) return turn.refuse("no_activity");
    std::string text = call.fields["board_data"].text();
    if (text.size() > kLongestBoardText || !json::parse(text).error.empty()) return turn.refuse("no_board");
    turn.state.set("board_data", text);
    return told(call);
}

/// Shakes the machine, by as much as the power has grown.
Value usePower(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.isOpen() || PusherCoins::shakeLevel(turn.state) == 0) return turn.refuse("no_power");
    turn.state.set("power", 0);
    return told(call);
}

/// {num}: the pusher's strokes since the last time. Each uses up a wall item, and a pusher item or else a
/// long push.
Value usePushes(Call& call)
{
    GameTurn turn(call, coinPusher);
    double strokes = call.fields["num"].countUpTo(100);
    if (!turn.isOpen() || turn.state["pause"] == 1) return turn.refuse("paused");
    if (strokes == 0) return turn.refuse("no_push");
    auto use = [&turn](const char* item, double count, double wins) {
        double used = std::min(count, turn.state[item].number());
        addTo(turn.state, item, -used);
        allow(turn, kWins, used * wins);
        allow(turn, kPresents, used * wins / 2);
        return used;
    };
    use("act_wild", strokes, kWinsPerWall);
    double pushes = use("act_wild_2", strokes, kWinsPerPush);
    use("long_push", strokes - pushes, kWinsPerLongPush);
    return told(call);
}

/// {pause}: the items wait while it is 1.
Value pausePushes(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.state) return turn.refuse("no_activity");
    turn.state.set("pause", call.fields["pause"] == 1 ? 1 : 0);
    return told(call);
}

/// {reset}: 1 when the player wants the next round at once. The reply has the chooser's state, too.
Value answerReset(Call& call)
{
    constexpr int kChooser = Games::kChooser;
    GameTurn turn(call, coinPusher);
    if (!turn.state || turn.isOpen()) return turn.refuse("round_is_on");
    Value reply = told(call);
    if (call.activity(kChooser)) EventRules::tell(call, kChooser, reply);
    return reply;
}

/// Another turn of the mini-slot.
Value buySlot(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.isOpen()) return turn.refuse("no_round");
    if (!ChipsUse::pay(call, turn.state["one_more_slot"]["chips"].number())) return turn.refuse("no_chips");
    return told(call, {{"slots", Value::list({playSlot(turn)})}});
}

// --- The bank ---

const Offer kPusherSales[] = {coinOffer(1, 1.99),
                              coinOffer(2, 0.99, 1, {{"cd_wild", kWallsSold}, {"cd_wild_2", kPushesSold}})};

std::vector<Offer> pusherOffers(Call& call)
{
    GameTurn turn(call, coinPusher);
    if (!turn.isOpen()) return {};
    return {std::begin(kPusherSales) + turn.state["bank"].empty(), std::end(kPusherSales)};
}

/// All coins of the bank fall into the machine again.
void openBank(Call& call, Order& order, const Value&)
{
    if (order.offer.index != 1) return;
    GameTurn turn(call, coinPusher);
    for (const auto& [name, count] : turn.state["bank"].fields())
        addCoins(turn, PusherCoins::typeOf(name.text()), static_cast<int>(count.integer()));
    turn.state.set("bank", Value::table());
}

const Product pusherSales("coin_dozer", kCoinPusher, {pusherOffers, openBank});

void addItems(const char* field, Call& call, const Value& amount, const Value& reply)
{
    Value state = call.activity(kCoinPusher);
    if (!state) return;
    addTo(state, field, amount.number());
    EventRules::tell(call, kCoinPusher, reply, "activity_data_updated");
}

const Grant itemGrants[] = {{"cd_wild", std::bind_front(addItems, "act_wild")},
                            {"cd_wild_2", std::bind_front(addItems, "act_wild_2")}};

void listPusherSales(const GameTurn& turn)
{
    turn.state.set("sales", Value::table());
    for (const Offer& offer : kPusherSales) turn.state["sales"].add(pusherSales.describe(offer));
}

const Command dropCommand("coin_dozer_click", dropCoin, Command::Grants);
const Command collectCoinsCommand("coin_dozer_collect", collectCoins, Command::Grants);
const Command collectPassCommand("coin_dozer_collect_pass", collectPusherLevel, Command::Grants);
const Command saveBoardCommand("coin_dozer_save_board_data", saveBoard);
const Command powerCommand("coin_dozer_consume_power", usePower);
const Command pushesCommand("coin_dozer_consume_wild", usePushes);
const Command pauseCommand("coin_dozer_is_pause", pausePushes);
const Command resetCommand("coin_dozer_is_reset", answerReset);
const ChipsUse slotForChips("coin_dozer", buySlot);

} // namespace
