// The wish hotel: its doors, the two door games, the lottery and the sale. The client's NewYearState
// describes the state.

#include "rules/NewYearMiniGame2025/WishHotel.h"
#include "rules/Games.h"
#include "server/Product.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>
#include <span>

namespace {

constexpr int kHotel = Games::kNewYearMiniGame2025.id;
// The second item of a door, after the name of its room. chooseDoor() refuses while a door is in
// play, so there is one such door at most.
enum DoorState { kDoorShut, kDoorOpen, kDoorInPlay };
constexpr int kPullsToWish = 10;
/// Coins are in plays.
struct RoomPrize {
    double plays, wishes;
};
constexpr RoomPrize kCoinRoom{0.2, 0}, kWishRoom{0, 1}, kRoofWishes{0, 3};
// By the number of misses; the last entry also stands for more than two.
constexpr RoomPrize kCaseByMisses[] = {{0.6, 2}, {0.35, 1}, {0.15, 1}};
// Entry `stage - 1` is the whole pot at that stage, not what the stage adds to it.
constexpr RoomPrize kPotByStage[WishHotel::kPots] = {{0.2, 0}, {0.3, 1}, {0.45, 1}, {0.65, 2}, {1, 3}};

void dealFloor(GameTurn& turn);
void beginHotel(GameTurn& turn);
void priceHotel(const GameTurn& turn);
void priceLottery(const GameTurn& turn);

int doorsOfFloor(int floor)
{
    return floor <= 6 ? 3 : floor <= 13 ? 4 : 5;
}

std::vector<double> movesOfFloors()
{
    std::vector<double> moves;
    // The lift of a usual floor is equally likely at each place, so it takes (doors + 1) / 2 on
    // average: 2 of 3 doors, or 2.5 of 4. On a high-end floor the lift comes last, and all doors
    // have to be opened.
    for (int floor = 1; floor <= WishHotel::kFloors; ++floor)
        moves.push_back(WishHotel::isHighEnd(floor) ? doorsOfFloor(floor) : (doorsOfFloor(floor) + 1) / 2.0);
    return moves;
}

/// A pull is worth about as much as a play. The pot of unfinished fireworks counts too.
double savedHotelMoves(const Value& state)
{
    // `wish_worth` has the multipliers in it already, unlike the pot below.
    double saved = state["wish_worth"].number();
    for (const Value& door : state["door"].list()) {
        int64_t stage = state["firework_stage"].integer();
        // The stage stays in the state after a firework is over, so the door has to be in play as
        // well. At stage 0 there is no pot, and `stage - 1` would be outside the table.
        if (door[1] != "firework" || door[2] != kDoorInPlay || stage == 0) continue;
        const auto& [plays, wishes] = kPotByStage[stage - 1];
        // Stage 3 at X5 counts (0.45 + 1) * 5 = 7.25 moves.
        saved += (plays + wishes) * state["chosen_multi"].number();
    }
    return saved;
}

// The functions named here are declared further up, because some of them need hotelGame in turn.
// There is no rule for reached levels, so no level prize waits at the end of a run; what is saved
// is paid as tokens.
const TokenGame hotelGame(Games::kNewYearMiniGame2025, {.moves = movesOfFloors(),
                                                        .deal = dealFloor,
                                                        .begin = beginHotel,
                                                        .price = priceHotel,
                                                        .savedMoves = savedHotelMoves,
                                                        .catalogSets = 3,
                                                        .catalogPieces = 3,
                                                        .catalogPieceWorth = 0.25,
                                                        .catalogGrows = true});

// A play is counted as one token at X1. Callers multiply by the multiplier themselves.
Value cashOfPlays(double plays)
{
    return {{"cash", plays * hotelGame.tokenWorth()}};
}

/// A wish is one pull, and worth the multiplier at which it was won. Each pull pays its share of the
/// `wish_worth` of all, so nothing is gained or lost by saving wishes for another round.
void addWishes(const GameTurn& turn, double count, double worthOfEach)
{
    const Value& state = turn.state;
    state.set("act_wild", state["act_wild"].number() + count);
    state.set("wish_worth", state["wish_worth"].number() + count * worthOfEach);
    // Comes last, as both numbers decide the multiplier of the next pull. The count may be
    // negative: a pull passes -1 and so takes its share out.
    priceLottery(turn);
}

/// At which the next pull pays.
double pullMultiplier(const GameTurn& turn)
{
    double wishes = turn.state["act_wild"].number();
    // The average worth, rounded down. Two wishes worth 11 pay at X5 and then at X6: the remainder
    // stays in `wish_worth` and reaches a later pull. Without wishes, the pool shows the
    // multiplier of the round.
    return wishes > 0 ? std::floor(turn.state["wish_worth"].number() / wishes) : turn.multiplier();
}

void winRoomPrize(GameTurn& turn, RoomPrize prize)
{
    if (prize.plays > 0) turn.winCoins(prize.plays);
    // Also called for prizes without wishes, which changes neither number.
    addWishes(turn, prize.wishes, turn.multiplier());
}

Value describeRoomPrizes(const GameTurn& turn, std::span<const RoomPrize> prizes)
{
    Value list = Value::table();
    for (const auto& [plays, wishes] : prizes) {
        Value prize = cashOfPlays(plays * turn.multiplier());
        // Wishes are told as a plain count, since their multiplier goes into `wish_worth` and not
        // into their number.
        prize.set("wishes", wishes);
        list.add(prize);
    }
    return list;
}

// --- Doors ---

/// The secret `rooms` are in the order in which they are found. On a high-end floor the lift comes last.
void dealFloor(GameTurn& turn)
{
    constexpr const char* kUsual[] = {"coins", "coins", "coins",     "coins",
                                      "wish",  "wish",  "detective", "firework"};
    constexpr const char* kHighEnd[] = {"detective", "firework", "wish", "wish"};
    int doors = doorsOfFloor(turn.level());
    bool isHighEnd = WishHotel::isHighEnd(turn.level());
    Value rooms = Value::table();
    // A usual floor takes the first doors - 1 of eight shuffled rooms, so what it holds varies. A
    // high-end floor shuffles just the first doors - 1 of its list: with four doors these are the
    // detective, the firework and one wish, in some order.
    for (int room : turn.shuffled(isHighEnd ? doors - 1 : static_cast<int>(std::size(kUsual))))
        if (static_cast<int>(rooms.length()) < doors - 1)
            rooms.add(isHighEnd ? kHighEnd[room - 1] : kUsual[room - 1]);
    // Any place is equally likely on a usual floor, which movesOfFloors() counts on.
    rooms.insert(isHighEnd ? doors : turn.call.random().whole(1, doors), "lift");
    turn.secret.set("rooms", rooms);
    // The state the client sees has shut doors without names. The rooms stay in the secret, and
    // belong to the order of opening rather than to a door.
    turn.state.set("door", Value::table());
    for (int door = 0; door < doors; ++door) turn.state["door"].add(Value::list({"", kDoorShut}));
}

/// Null unless a door game is under way.
Value doorInPlay(const GameTurn& turn)
{
    // The door shares its table with the state, so what the door games set on it is kept.
    for (const Value& door : turn.state["door"].list())
        if (door[2] == kDoorInPlay) return door;
    return {};
}

void beginDetective(GameTurn& turn)
{
    std::vector<int> numbers = turn.shuffled(30);
    numbers.resize(WishHotel::kSuitcases);
    // Taken before the sort, after which the first number would be the smallest one.
    int jewel = numbers.front();
    std::ranges::sort(numbers);
    turn.secret.set("jewel", jewel);
    turn.state.set("box", Value::table());
    // The number on the suitcase, and 1 once it is opened.
    for (int number : numbers) turn.state["box"].add(Value::list({number, 0}));
    // Two clues to begin with: whether the number is odd or even, and whether 3 divides it. For 9
    // they are odd and multiple.
    turn.state.set("ans", Value::list({Value::list({jewel % 2 ? "odd" : "even", 2}),
                                       Value::list({jewel % 3 ? "no_multiple" : "multiple", 3})}));
    turn.state.set("case_prizes", describeRoomPrizes(turn, kCaseByMisses));
}

/// {pos}
Value chooseDoor(Call& call)
{
    GameTurn turn(call, hotelGame);
    Value door = turn.state["door"][call.fields["pos"]];
    if (door[2] != kDoorShut) return turn.refuse("no_such_door");
    if (doorInPlay(turn)) return turn.refuse("door_game_unfinished");
    // The last check, so that a refused choice costs nothing.
    if (!turn.pay()) return turn.refuse("no_tokens");

    // The next room in the secret order, whichever door was chosen. Removing it makes the one
    // after it next.
    Value room = turn.secret["rooms"][1];
    turn.secret["rooms"].removeItem(1);
    door.set(1, room);
    // The two games keep their door in play until they end; other rooms are done at once.
    door.set(2, room == "detective" || room == "firework" ? kDoorInPlay : kDoorOpen);
    if (room == "detective") {
        beginDetective(turn);
    } else if (room == "firework") {
        // Clears the stage of an earlier firework, which would otherwise give this one a pot from
        // the start.
        turn.state.set("firework_stage", 0);
        turn.state.set("firework_prizes", describeRoomPrizes(turn, kPotByStage));
    } else if (room == "lift") {
        // Has to come before passLevel(), while the turn still stands on the top floor at the
        // multiplier of this round.
        if (turn.level() == WishHotel::kFloors) winRoomPrize(turn, kRoofWishes);
        turn.passLevel();
    } else {
        winRoomPrize(turn, room == "wish" ? kWishRoom : kCoinRoom);
    }
    return turn.reply();
}

// --- The door games, which cost nothing ---

/// {pos}. A miss adds a clue.
Value playDetective(Call& call)
{
    GameTurn turn(call, hotelGame);
    Value door = doorInPlay(turn), box = turn.state["box"][call.fields["pos"]];
    if (door[1] != "detective") return turn.refuse("no_door_game");
    if (box[2] != 0) return turn.refuse("no_such_box");
    size_t misses = 0;
    // Counted before this box is marked, so that the box with the jewel is not taken for a miss.
    for (const Value& other : turn.state["box"].list()) misses += other[2] == 1;
    box.set(2, 1);
    // After a miss the door stays in play. With the jewel at 17, opening 12 adds the clue "above"
    // 12.
    if (double jewel = turn.secret["jewel"].number(); box[1] != jewel) {
        turn.state["ans"].add(Value::list({jewel > box[1].number() ? "above" : "below", box[1]}));
        return turn.reply();
    }
    door.set(2, kDoorOpen);
    // Found at once it pays 0.6 plays and 2 wishes, after one miss 0.35 and 1, and after two or
    // more 0.15 and 1.
    winRoomPrize(turn, kCaseByMisses[std::min(misses, std::size(kCaseByMisses) - 1)]);
    return turn.reply();
}

/// {pos} lights a rocket, and {collect: 1} takes the pot. From the second stage on, one rocket is a dud,
/// which loses the pot.
Value playFirework(Call& call)
{
    GameTurn turn(call, hotelGame);
    Value door = doorInPlay(turn);
    if (door[1] != "firework") return turn.refuse("no_door_game");
    int64_t stage = turn.state["firework_stage"].integer();
    if (call.fields["collect"] == 1) {
        // Also keeps `stage - 1` below from going under 0.
        if (stage == 0) return turn.refuse("no_prize");
    } else {
        int64_t rocket = call.fields["pos"].integer();
        if (rocket < 1 || rocket > WishHotel::kRockets) return turn.refuse("no_such_rocket");
        // The first rocket cannot fail. The test for the stage is needed because the secret may
        // still hold the dud of an earlier firework.
        if (stage > 0 && rocket == turn.secret["dud"].integer()) {
            door.set(2, kDoorOpen);
            return turn.reply();
        }
        turn.state.set("firework_stage", ++stage);
        // Drawn anew for the next rocket, among all of them: one that has been lit before may be
        // the dud now.
        turn.secret.set("dud", call.random().whole(1, WishHotel::kRockets));
        // At the last stage the pot is paid without being asked for.
        if (stage < WishHotel::kPots) return turn.reply();
    }
    door.set(2, kDoorOpen);
    winRoomPrize(turn, kPotByStage[stage - 1]);
    return turn.reply();
}

// --- The lottery ---

Value lotteryPool(double multiplier)
{
    auto entry = [](int tier, const Value& prize) { return Value::list({tier, prize}); };
    auto cash = [multiplier](double plays) { return cashOfPlays(plays * multiplier); };
    auto chips = [multiplier](double count) -> Value { return {{"chips", count * multiplier}}; };
    // The order matters: a wish is kept by its index in this list, and priceLottery() looks its
    // prize up again by that index. Cards and packs do not grow with the multiplier.
    return Value::list({entry(3, {{"game_card", 1}}), entry(3, cash(0.04)), entry(3, cash(0.08)),
                        entry(4, cash(0.2)), entry(4, chips(1)), entry(5, cash(1)), entry(5, chips(3)),
                        entry(5, {{"card_pack", Value::list({Value::list({1, 1})})}})});
}

/// The pool and the wish tell what the next pull pays.
void priceLottery(const GameTurn& turn)
{
    const Value& state = turn.state;
    state.set("reward_pool", lotteryPool(pullMultiplier(turn)));
    // The wish is {index, prize}. Its prize is renewed along with the pool, so that it pays at the
    // same multiplier as the other prizes.
    if (Value wish = state["wish"]; !wish.empty()) wish.set(2, state["reward_pool"][wish[1]][2].deepCopy());
    // Once this is cleared, pullLottery() takes the prizes as they are.
    state.set("pull_multi", {});
}

/// {index}: a five-star entry of the pool. A wish may be changed at any time.
Value makeWish(Call& call)
{
    GameTurn turn(call, hotelGame);
    Value entry = turn.state["reward_pool"][call.fields["index"]];
    // The wish pays in place of a draw, so it may only be of the top tier.
    if (entry[1] != 5) return turn.refuse("no_such_wish");
    turn.state.set("wish", Value::list({call.fields["index"], entry[2].deepCopy()}));
    Value reply = Value::table();
    EventRules::tell(call, kHotel, reply);
    return reply;
}

Value drawOfTier(const GameTurn& turn, int tier)
{
    std::vector<Value> prizes;
    for (const Value& entry : turn.state["reward_pool"].list())
        if (entry[1] == tier && !entry[2].has("game_card")) prizes.push_back(entry[2]);
    return prizes[turn.call.random().whole(0, std::ssize(prizes) - 1)];
}

/// Costs a wish, and brings a candy and two prizes: the `result_list` of [tier, prize].
Value pullLottery(Call& call)
{
    GameTurn turn(call, hotelGame);
    const Value& state = turn.state;
    if (!turn.isOpen() || state["act_wild"].number() < 1) return turn.refuse("no_wishes");
    if (state["wish"].empty()) return turn.refuse("no_wish");
    if (state.has("pull_multi")) priceLottery(turn); // an earlier version told the prizes without it
    // Read before the wish is taken away. The same number is then deducted from `wish_worth`, so a
    // pull takes out just what it pays by.
    double multiplier = pullMultiplier(turn);
    state.set("pulls_to_wish", state["pulls_to_wish"].number() - 1);
    // The count starts at 10 and is lowered first, so the tenth pull at the latest brings the
    // wish. Each one before has a chance of 5%.
    bool comesTrue = state["pulls_to_wish"].number() <= 0 || call.random().chance(0.05);

    Value results = Value::table();
    // Two prizes: the first is an ordinary draw, and the second is the wish if it comes true.
    for (bool isWish : {false, comesTrue}) {
        // An ordinary draw is of tier 4 in 15% of cases, and otherwise of tier 3.
        int tier = isWish ? 5 : call.random().chance(0.15) ? 4 : 3;
        Value prize = isWish ? state["wish"][2] : drawOfTier(turn, tier);
        turn.win(prize);
        results.add(Value::list({tier, prize}));
    }
    if (comesTrue) {
        // After the loop, which still reads the wish. The player has to make a new one before his
        // next pull.
        state.set("wish", Value::table());
        state.set("pulls_to_wish", kPullsToWish);
    }
    // After the draws, because it prices the pool again for the next pull.
    addWishes(turn, -1, multiplier);
    turn.findCatalogPiece(multiplier);
    return turn.reply({{"result_list", results}});
}

// --- The sale ---

constexpr struct {
    double price, tokens, booster;
} kHotelPacks[] = {{1.99, 100, 5}, {4.99, 280, 15}, {9.99, 600, 40}};

std::vector<Offer> allHotelOffers()
{
    std::vector<Offer> offers;
    // Offers count from 1 in the order of the packs, and the booster of an offer is found by
    // `index - 1`. A change of order has to keep the two together.
    for (int index = 1; const auto& pack : kHotelPacks)
        offers.push_back(coinOffer(index++, pack.price, 1, {{"5005702_token", pack.tokens}}));
    return offers;
}

const Product
    hotelSale("wh_token_booster", kHotel,
              {[](Call& call) { return call.activity(kHotel) ? allHotelOffers() : std::vector<Offer>(); },
               [](Call& call, Order& order, const Value&) {
                   Value state = call.activity(kHotel);
                   // Adds just the boosters, which the offer itself does not list.
                   state.set("booster",
                             state["booster"].number() + kHotelPacks[order.offer.index - 1].booster);
               }});

void beginHotel(GameTurn& turn)
{
    const Value& state = turn.state;
    // Empty lists rather than missing ones: pullLottery() and priceLottery() ask whether the wish
    // is empty.
    for (const char* list : {"wish", "box", "ans"}) state.set(list, Value::table());
    for (const char* count : {"act_wild", "wish_worth"}) state.set(count, 0);
    state.set("pulls_to_wish", kPullsToWish);
}

void priceHotel(const GameTurn& turn)
{
    Value prizes = turn.state["pass_level_reward"];
    // Lists count from 1, so the length is the place of the last level's prize. The copy keeps
    // later changes to one from reaching the other.
    turn.state.set("grand_reward", prizes[Value(prizes.length())].deepCopy());
    priceLottery(turn);
    Value offers = Value::table();
    for (const Offer& offer : allHotelOffers()) {
        Value listed = hotelSale.describe(offer);
        // Added to the description alone, from the same table that the purchase pays by, so that
        // what is shown is what is given.
        listed["benefits"].set("token_booster", kHotelPacks[offer.index - 1].booster);
        offers.add(listed);
    }
    turn.state.set("wh_token_booster_list", offers);
}

const Command doorCommand("wish_hotel_choose_door", chooseDoor, Command::Grants);
const Command detectiveCommand("wish_hotel_play_detective", playDetective, Command::Grants);
const Command fireworkCommand("wish_hotel_play_firework", playFirework, Command::Grants);
// Registered without Command::Grants, as making a wish pays nothing by itself.
const Command wishCommand("wish_hotel_make_a_wish", makeWish);
const Command pullCommand("wish_hotel_pull", pullLottery, Command::Grants);

} // namespace
