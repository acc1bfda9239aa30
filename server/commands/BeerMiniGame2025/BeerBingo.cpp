// The bingo game. The client's BeerActController describes its state.

#include "rules/BeerMiniGame2025/BingoCard.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "server/commands/MiniGame/ChipsUse.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>

namespace {

// Bingos needed for each level, counted over all cards of a round. The last, 24, is as many as two
// full cards of twelve lines give.
constexpr int kBingoTargets[] = {1, 3, 5, 8, 11, 15, 19, 24};
constexpr int kBingosPerWheel = 3, kChipsPerGoldToken = 20;
/// In thousandths, for each reel.
constexpr int kColumnWildChance = 44, kCardWildChance = 12;
/// Coins are given in plays, and chips for each step of the multiplier.
constexpr struct {
    // Each sector fills just one of plays, chips and goldTokens, and priceBingo takes the first
    // that is above zero. The weights add up to 29, so the sector of 6 plays comes once in 29
    // turns on average.
    double plays, chips;
    int goldTokens, weight;
} kBeerWheel[] = {{6, 0, 0, 1}, {0, 0, 1, 6}, {0.6, 0, 0, 6}, {0, 1, 0, 4},
                  {2, 0, 0, 3}, {0, 0, 3, 2}, {1, 0, 0, 5},   {0, 3, 0, 2}};
static_assert(std::size(kBeerWheel) == BingoCard::kWheelSectors);

// The table behind a Value is shared, so this changes the player's state even through a const
// reference.
void addTo(const Value& state, const char* field, double amount)
{
    state.set(field, state[field].number() + amount);
}

// The map is a list of rows, and each pass of the outer loop adds one column's cell to all of
// them. A cell is the pair of its number and its mark. The ranges must match those of
// drawBingoNumber, or reels would show numbers that their column cannot hold.
void dealBingoCard(GameTurn& turn)
{
    Value map = Value::table();
    while (map.length() < BingoCard::kSide) map.add(Value::table());
    for (int column = 0; column < BingoCard::kSide; ++column) {
        std::vector<int> numbers = turn.shuffled(BingoCard::kNumbersPerColumn);
        for (int row = 0; row < BingoCard::kSide; ++row)
            map[row + 1].add(
                Value::list({column * BingoCard::kNumbersPerColumn + numbers[row], BingoCard::kOpen}));
    }
    turn.state.set("map", map);
    turn.state.set("spin_res", Value::table());
    for (const char* count : {"spin", "extra_spin"}) turn.state.set(count, 0);
}

// Only a new round clears the bingos and wheel turns. nextBingoCard calls dealBingoCard alone, so
// both carry over from card to card.
void dealBingoRound(GameTurn& turn)
{
    for (const char* count : {"bingo_count", "wheel_spin"}) turn.state.set(count, 0);
    dealBingoCard(turn);
}

// The player starts with one gold token. The only offer sells three for 60 chips.
void beginBingo(GameTurn& turn)
{
    turn.state.set("target_list", Value::table());
    for (int target : kBingoTargets) turn.state["target_list"].add(target);
    turn.state.set("wheel_target", kBingosPerWheel);
    turn.state.set("act_wild", 1);
    turn.state.set("wild_product_list", Value::list({{{"act_wild", 3}, {"chips", 3 * kChipsPerGoldToken}}}));
}

/// Each line of a card pays more than the one before. The twelfth comes with the full house.
void priceBingo(const GameTurn& turn)
{
    Value lines = Value::table(), wheel = Value::table();
    // Rewards go by how many lines the card has, not by which line it is. The first pays 0.25
    // plays, the eleventh 0.75 and the last 5, all times the multiplier.
    for (int line = 1; line <= BingoCard::kLines; ++line)
        lines.add({{"coins",
                    turn.coinsFor(turn.multiplier() * (line < BingoCard::kLines ? 0.2 + 0.05 * line : 5))}});
    // The order of kBeerWheel must be kept, since spinBeerWheel uses the drawn sector as the index
    // into this list. The multiplier raises coins and chips, but not gold tokens.
    for (const auto& sector : kBeerWheel)
        wheel.add(sector.plays > 0   ? Value{{"coins", turn.coinsFor(turn.multiplier() * sector.plays)}}
                  : sector.chips > 0 ? Value{{"chips", turn.multiplier() * sector.chips}}
                                     : Value{{"act_wild", sector.goldTokens}});
    turn.state.set("line_reward", lines);
    turn.state.set("wheel_list", wheel);
}

int reachedBingoLevels(const Value& state)
{
    return BingoCard{state}.reachedLevels();
}

/// Gold tokens count by their price. Turns of the wheel pay by the multiplier.
double savedBingoMoves(const Value& state)
{
    // A waiting wheel turn counts as its average prize: 20.6 / 29, or about 0.71 plays, times the
    // multiplier, and 12 / 29 of a gold token, which at 20 chips makes about 8.3. Sectors that
    // give chips add nothing to the sum.
    constexpr double kTokensPerChip = 1;
    double plays = 0, goldTokens = 0, weights = 0;
    for (const auto& sector : kBeerWheel) {
        plays += sector.plays * sector.weight;
        goldTokens += sector.goldTokens * sector.weight;
        weights += sector.weight;
    }
    double turns = state["wheel_spin"].number() / weights;
    return turns * plays * state["chosen_multi"].number() +
           (state["act_wild"].number() + turns * goldTokens) * kChipsPerGoldToken * kTokensPerChip;
}

const TokenGame bingoGame(Games::kBeerMiniGame2025, {.moves = {4, 8, 8, 12, 12, 16, 16, 20},
                                                     .deal = dealBingoRound,
                                                     .levelsPerBoard = std::size(kBingoTargets),
                                                     .begin = beginBingo,
                                                     .price = priceBingo,
                                                     .reachedLevels = reachedBingoLevels,
                                                     .savedMoves = savedBingoMoves});

// --- Spins and wilds ---

int64_t drawBingoNumber(const GameTurn& turn, int column)
{
    // Columns count from 1 here, but from 0 in dealBingoCard. If a column had 15 numbers, column 3
    // would draw from 31 to 45 in both.
    return (column - 1) * BingoCard::kNumbersPerColumn +
           turn.call.random().whole(1, BingoCard::kNumbersPerColumn);
}

/// A wild that finds no open cell becomes a number that is marked already.
void dropIdleWilds(const BingoCard& card)
{
    // Without this the game would be stuck: a waiting wild blocks the next spin and the next card,
    // and useBingoWild accepts open places only. It runs again after each wild used, as that one
    // may have taken the last open cell of another.
    Value drawn = card.state["spin_res"];
    for (int column = 1; column <= BingoCard::kSide; ++column)
        if ((drawn[column] == BingoCard::kColumnWild && card.openIn(BingoCard::kSide + column) == 0) ||
            (drawn[column] == BingoCard::kCardWild && card.openPlaces().empty()))
            drawn.set(column, card.cell(column)[1]);
}

/// A spin is marked, counted and paid once it has no wild left. The card had so many lines before it.
Value finishBingoSpin(GameTurn& turn, size_t lines)
{
    const Value& state = turn.state;
    BingoCard card{state};
    dropIdleWilds(card);
    // While a wild waits, nothing is marked, counted or paid. useBingoWild comes back here after
    // each wild, and the last one lets the spin finish.
    if (card.hasWild()) return turn.reply();

    // All places that are no longer open get the same mark, so kChosen lasts only as long as the
    // spin is unfinished.
    for (int place = 1; place <= BingoCard::kPlaces; ++place)
        if (!card.isOpen(place)) card.cell(place).set(2, BingoCard::kMarked);
    addTo(state, card.hasUsedSpins() ? "extra_spin" : "spin", 1);
    // If `lines` is 2 and the card now has 4, rewards 3 and 4 are paid. The wheel is checked after
    // each single bingo, so two at once cannot jump over a multiple of three: going from 5 to 7
    // still gives a turn at 6.
    while (lines < card.lines().length()) {
        turn.win(state["line_reward"][Value(++lines)]);
        addTo(state, "bingo_count", 1);
        if (state["bingo_count"].integer() % kBingosPerWheel == 0) addTo(state, "wheel_spin", 1);
    }
    return turn.reply();
}

/// {type}. A gold spin also takes a gold token, and has a wild for the whole card.
Value spinBingo(Call& call)
{
    GameTurn turn(call, bingoGame);
    BingoCard card{turn.state};
    bool isGold = call.fields["type"] == BingoCard::kGoldSpin;
    if (!isGold && call.fields["type"] != BingoCard::kNormalSpin) return turn.refuse("no_such_spin");
    if (card.hasWild()) return turn.refuse("wild_waits");
    if (card.isOver()) return turn.refuse("card_over");
    if (isGold && turn.state["act_wild"].number() < 1) return turn.refuse("no_gold_token");
    // Paying comes after all other checks, so a spin refused by them costs no tokens.
    if (!turn.pay()) return turn.refuse("no_tokens");

    Value drawn = Value::table();
    for (int column = 1; column <= BingoCard::kSide; ++column) {
        // Of the 1000 values, 1 to 12 give a card wild, 13 to 56 a column wild, and the other 944
        // a number of the reel's own column.
        int64_t luck = call.random().whole(1, 1000);
        drawn.add(luck <= kCardWildChance                       ? BingoCard::kCardWild
                  : luck <= kCardWildChance + kColumnWildChance ? BingoCard::kColumnWild
                                                                : drawBingoNumber(turn, column));
#ifdef VEXA_QA
        if (Value wish = call.fields["cheat"][column]; wish.isNumber()) drawn.set(column, wish);
#endif
    }
    // Scenarios decide the next draws.
    if (Value draws = turn.secret["draws"]; draws[1]) {
        // A prepared draw replaces all reels and is used up by this spin.
        drawn = draws[1];
        draws.removeItem(1);
    }
    if (isGold) {
        // The third reel is set after the prepared draw has been taken, so that a gold spin has
        // its card wild in any case.
        addTo(turn.state, "act_wild", -1);
        drawn.set(3, BingoCard::kCardWild);
    }
    // The card reads the live state, so its lines must be counted before the new draw is stored
    // there. finishBingoSpin pays only for lines beyond this count.
    size_t lines = card.lines().length();
    turn.state.set("spin_res", drawn);
    return finishBingoSpin(turn, lines);
}

/// {index, pos}: the reel that shows the wild, and the place to mark.
Value useBingoWild(Call& call)
{
    GameTurn turn(call, bingoGame);
    BingoCard card{turn.state};
    Value reel = call.fields["index"], wild = turn.state["spin_res"][reel];
    if (!turn.isOpen() || !BingoCard::isWild(wild)) return turn.refuse("no_wild");
    // The range is checked on the 64-bit value. Narrowed to int first, a huge number could turn
    // into a valid place.
    int64_t pos = call.fields["pos"].integer();
    if (pos < 1 || pos > BingoCard::kPlaces) return turn.refuse("no_such_place");
    int place = static_cast<int>(pos);
    if (!card.isOpen(place)) return turn.refuse("place_taken");
    if (wild == BingoCard::kColumnWild && reel != BingoCard::columnOf(place))
        return turn.refuse("other_column");
    size_t lines = card.lines().length();
    card.cell(place).set(2, BingoCard::kChosen);
    // The reel now shows the number of the chosen cell and no longer counts as a wild.
    turn.state["spin_res"].set(reel, card.cell(place)[1]);
    return finishBingoSpin(turn, lines);
}

Value nextBingoCard(Call& call)
{
    GameTurn turn(call, bingoGame);
    BingoCard card{turn.state};
    if (card.hasWild()) return turn.refuse("wild_waits");
    // A card can be left once its regular spins are used or it is over, but not earlier.
    if (!turn.isOpen() || !(card.hasUsedSpins() || card.isOver())) return turn.refuse("spins_left");
    dealBingoCard(turn);
    return turn.reply();
}

// --- Prizes ---

/// The reply's `wheel_res` is the sector.
Value spinBeerWheel(Call& call)
{
    GameTurn turn(call, bingoGame);
    if (!turn.isOpen() || turn.state["wheel_spin"].number() < 1) return turn.refuse("no_wheel_spin");
    addTo(turn.state, "wheel_spin", -1);
    // Each sector is listed as often as its weight says: sector 1 once, sector 2 six times, and so
    // on up to 29 lots. An even draw among them is then a weighted draw of sectors.
    std::vector<int> lots;
    for (int sector = 1; const auto& row : kBeerWheel) lots.insert(lots.end(), row.weight, sector++);
    int sector = lots[call.random().whole(0, std::ssize(lots) - 1)];
    Value prize = turn.state["wheel_list"][sector];
    // Gold tokens are kept in the event's state, so they are added there instead of being paid out
    // as a win.
    prize.has("act_wild") ? addTo(turn.state, "act_wild", prize["act_wild"].number()) : turn.win(prize);
    return turn.reply({{"wheel_res", sector}});
}

/// {type, index}. Levels are collected in order. The last ends the round, so wilds and wheel come first.
Value collectBingoChallenge(Call& call)
{
    GameTurn turn(call, bingoGame);
    BingoCard card{turn.state};
    bool isAll = call.fields["type"] == GameLevels::kCollectAll;
    // A single collect must name the player's current level, so a request that is repeated after
    // the level has passed is refused.
    if (!isAll && (call.fields["type"] != GameLevels::kCollectOne || call.fields["index"] != turn.level()))
        return turn.refuse("no_such_level");
    int first = turn.level(), last = isAll ? card.reachedLevels() : first;
    if (!turn.isOpen() || card.reachedLevels() < first) return turn.refuse("not_reached");
    // A new round sets the wheel turns to 0 and deals a new card, which would lose whatever still
    // waits. This also stops a collect of all levels that would reach the last one.
    if (last == std::ssize(kBingoTargets) && (card.hasWild() || turn.state["wheel_spin"].number() > 0))
        return turn.refuse("prizes_wait");
    // At level 3 with five levels reached, collecting all passes 3, 4 and 5.
    for (int level = first; level <= last; ++level) turn.passLevel();
    return turn.reply();
}

/// {index}
Value sellGoldTokens(Call& call)
{
    GameTurn turn(call, bingoGame);
    Value offer = turn.state["wild_product_list"][call.fields["index"]];
    if (!offer) return turn.refuse("no_offer");
    // The chips are taken before the tokens are added, so a player who cannot pay gets none.
    if (!ChipsUse::pay(call, offer["chips"].number())) return turn.refuse("no_chips");
    addTo(turn.state, "act_wild", offer["act_wild"].number());
    Value reply = Value::table();
    EventRules::tell(call, bingoGame.id, reply);
    return reply;
}

const Command bingoSpinCommand("beer_bingo_bash_spin", spinBingo, Command::Grants);
const Command bingoWildCommand("beer_bingo_bash_use_wild", useBingoWild, Command::Grants);
const Command bingoCardCommand("beer_bingo_bash_next_card", nextBingoCard, Command::Grants);
const Command bingoWheelCommand("beer_bingo_bash_wheel_spin", spinBeerWheel, Command::Grants);
const Command bingoCollectCommand("beer_bingo_bash_collect_pass", collectBingoChallenge, Command::Grants);
const ChipsUse goldTokensForChips("beer_gold_token", sellGoldTokens);

} // namespace
