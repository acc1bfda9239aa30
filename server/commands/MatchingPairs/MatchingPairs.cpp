// Both editions of the matching game. The client's PairsGameController describes the state.

#include "rules/Games.h"
#include "rules/MatchingPairs/LoveNotes.h"
#include "rules/MatchingPairs/PairsTable.h"
#include "rules/MiniGame/CatalogRound.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/MiniGame/Luck.h"

#include <cmath>

namespace {

// Deals boards of hidden pairs, checks the cards that a player turns up, and pays for the pairs
// and for the album pieces that lie on some cards. Both editions run on one set of rules and are
// told apart by the game's id, or by `catalog_collected` where only the state is at hand. A move
// plays on a PairsTable built from the stored map, and payPairs then writes the map, the
// magnifiers and the album back. An album of notes must be begun before it is priced, because the
// price reads the round.
constexpr int kNotesEdition = Games::kValentineDayMiniGame2025.id,
              kKeepsakeEdition = Games::kValentineDayMiniGames.id;
constexpr int kPairFaces = 16;
constexpr struct {
    int rows, columns;
} kPairBoards[] = {{3, 2}, {4, 3}, {4, 4}, {4, 4}, {5, 4}, {5, 4}, {6, 4}, {6, 5}};

bool hasNotes(const GameTurn& turn)
{
    return turn.game.id == kNotesEdition;
}

// Gives the table inside the state, not a copy: callers add to it and set counts in it directly.
Value albumOf(const GameTurn& turn)
{
    return turn.state[hasNotes(turn) ? "catalog" : "illustrated_list"];
}

Value albumPrize(const GameTurn& turn, double tokens)
{
    return {{"cash", tokens * turn.piecesMultiplier() * turn.game.tokenWorth()}};
}

// --- Dealing ---

/// Some cards carry a piece of the album. Keepsakes are always missing ones; one note in four may be a
/// double.
void hideAlbumPieces(GameTurn& turn, const Value& cards)
{
    Value album = albumOf(turn), hidden = Value::table();
    std::vector<int> places = turn.shuffled(static_cast<int>(cards.length()));
    size_t wanted = hasNotes(turn) ? 3 : 1;
    for (int id : turn.shuffled(static_cast<int>(album.length()))) {
        // A missing piece passes at once. One that the player has is skipped, but a note still
        // gets through with a chance of 1/4. So fewer than `wanted` may be hidden, or none.
        if (album[id] != 0 && !(hasNotes(turn) && turn.call.random().chance(0.25))) continue;
        // The count before the insertion picks the next shuffled place: the second piece takes
        // places[1], and no two share a card.
        hidden.set(std::to_string(id), cards[places[hidden.count()]]);
        if (hidden.count() == wanted) break;
    }
    turn.state.set("note_heart_info", hidden);
}

/// Every second level has a pair of magnifiers.
void dealPairs(GameTurn& turn)
{
    auto [rows, columns] = kPairBoards[turn.level() - 1];
    std::vector<int> faces = turn.shuffled(kPairFaces), order = turn.shuffled(rows * columns);
    // Taken out first, so that the magnifier cannot come up on an odd level, or twice on an even
    // one. The largest board has 15 pairs, and at least 15 of the 16 faces remain.
    std::erase(faces, PairsTable::kMagnifier);
    if (turn.level() % 2 == 0) faces.front() = PairsTable::kMagnifier;
    Value map = Value::table();
    for (int place = 0; int card : order) {
        if (place % columns == 0) map.add(Value::table());
        // Cards 1 and 2 share faces[0], 3 and 4 share faces[1]. On level 2, with 3 columns, place
        // 3 has just opened a row and goes to row 3 / 3 + 1 = 2.
        map[place++ / columns + 1].add(Value::list({faces[(card - 1) / 2], PairsTable::Hidden}));
    }
    turn.state.set("map", map);
    turn.state.set("level", turn.level());
    hideAlbumPieces(turn, PairsTable(map).cardsThatAre(PairsTable::Hidden));
}

void pricePairsAlbum(const GameTurn& turn)
{
    constexpr double kNotesTokens[] = {8, 16, 40}, kKeepsakeTokens = 50;
    if (!hasNotes(turn)) return turn.state.set("illustrated_prize", albumPrize(turn, kKeepsakeTokens));
    Value prizes = Value::table();
    for (double tokens : kNotesTokens)
        prizes.add(
            albumPrize(turn, tokens * CatalogRound::prizeFactor(turn.state["catalog_round"].integer())));
    turn.state.set("catalog_grand", prizes);
}

/// Doubles count for the next album.
void beginNotesAlbum(GameTurn& turn)
{
    Value counts = Value::table();
    // Reads the old album, so it must run before the new one is stored. A note held 3 times starts
    // with 2, one held once with 0.
    for (int id = 1; id <= LoveNotes::kCount; ++id) counts.add(std::max(0.0, albumOf(turn)[id].number() - 1));
    int64_t round = turn.state["catalog_round"].integer() + 1;
    turn.state.set("catalog", counts);
    turn.state.set("catalog_round", round);
    turn.state.set("catalog_collected", 0);
    turn.state.set("pop_up", round > 1 ? 1 : 0);
    turn.state.set("pieces_found", 0);
}

void beginKeepsakeAlbum(GameTurn& turn)
{
    turn.state.set("illustrated_list", Value::table());
    for (int id = 1; id <= PairsTable::kKeepsakes; ++id) albumOf(turn).add(0);
    turn.state.set("pieces_found", 0);
}

void beginPairsGame(GameTurn& turn)
{
    turn.state.set("act_wild", 2);
    turn.state.set("ab_type", 1);
    hasNotes(turn) ? beginNotesAlbum(turn) : beginKeepsakeAlbum(turn);
}

/// Only the newer edition has prizes that are collected by hand.
int reachedPairsLevels(const Value& state)
{
    // In the newer edition a cleared board stays until its prize is collected, so a cleared map
    // means that the current level is still owed.
    bool isDue = state.has("catalog_collected") && PairsTable(state["map"]).isCleared();
    return isDue ? static_cast<int>(state["cur_level"].integer(1)) : 0;
}

std::vector<Value> uncollectedPairsPrizes(const Value& state)
{
    int reached = reachedPairsLevels(state);
    if (reached == std::ssize(kPairBoards)) ++reached; // the grand prize is listed behind them
    std::vector<Value> prizes = TokenGame::levelPrizes(state, reached);
    if (!state.has("catalog_collected")) return prizes;
    int64_t collected = state["catalog_collected"].integer(), found = LoveNotes::different(state["catalog"]);
    // `collected` counts from 0 and the prizes from 1: with one paid, kMilestones[1] is tested
    // next, and its prize is entry 2.
    for (; collected < std::ssize(LoveNotes::kMilestones); ++collected)
        if (found >= LoveNotes::kMilestones[collected])
            prizes.push_back(state["catalog_grand"][Value(collected + 1)]);
    return prizes;
}

double savedMagnifiers(const Value& state)
{
    // Close to the moves per pair in pairsRules, such as 17 for the 10 pairs of a 5 by 4 board.
    // Two magnifiers at a multiplier of 3 save 2 * 1.7 * 3 = 10.2.
    constexpr double kPlaysPerPair = 1.7;
    return state["act_wild"].number() * kPlaysPerPair * state["chosen_multi"].number();
}

TokenGame::Rules pairsRules(bool sellsTokens)
{
    return {.sellsTokens = sellsTokens,
            .moves = {5, 10, 13, 13, 17, 17, 20, 25},
            .deal = dealPairs,
            .begin = beginPairsGame,
            .price = pricePairsAlbum,
            .reachedLevels = reachedPairsLevels,
            .prizesDue = uncollectedPairsPrizes,
            .savedMoves = savedMagnifiers};
}

const TokenGame notesGame(Games::kValentineDayMiniGame2025, pairsRules(true));
const TokenGame keepsakeGame(Games::kValentineDayMiniGames, pairsRules(false));

/// The requests do not name their edition, so the calendar never runs both. Where a trial does, the one that
/// the player has begun is meant.
const TokenGame& editionOf(Call& call)
{
    Value newer = call.activity(kNotesEdition), earlier = call.activity(kKeepsakeEdition);
    // A `confirm_flag` of 1 stands for an edition that is not begun yet. The earlier one wins if
    // it runs alone or is the only one begun; otherwise the newer is taken.
    bool isEarlier = earlier && (!newer || (newer["confirm_flag"] == 1 && earlier["confirm_flag"] != 1));
    return isEarlier ? keepsakeGame : notesGame;
}

// --- Moves ---

/// Pays the pairs that were found. The reply has them as `pair_list`, and the album's pieces that were on
/// them as `note_heart_info`. The earlier edition pays a full album and the level at once.
Value payPairs(GameTurn& turn, const PairsTable& table)
{
    constexpr double kPlaysPerPair = 0.2;
    turn.state.set("map", table.map);
    for (const Value& pair : table.pairs.list()) {
        turn.winCoins(kPlaysPerPair);
        if (table.faceAt(pair[1]) == PairsTable::kMagnifier)
            turn.state.set("act_wild", turn.state["act_wild"].number() + 1);
    }
    Value found = Value::table(), left = Value::table(), album = albumOf(turn);
    // A piece is won only once its card belongs to a found pair. On a card that merely lies open
    // it stays for a later request.
    for (const auto& [id, pos] : turn.state["note_heart_info"].fields())
        (table.stateAt(pos) == PairsTable::Found ? found : left).set(id, pos);
    for (const auto& [id, pos] : found.fields()) {
        album.set(id.toNumber(), album[id.toNumber()].number() + 1);
        turn.countPiece(turn.multiplier());
    }
    // Follows the counting of the pieces, as the prize depends on piecesMultiplier. A keepsake
    // album that is now full is paid at this price.
    if (!found.empty()) pricePairsAlbum(turn);
    turn.state.set("note_heart_info", left);

    Value told{{"pair_list", table.pairs}, {"note_heart_info", found}};
    if (hasNotes(turn)) return turn.reply(told);
    // No 0 in the list means that no keepsake is missing. The prize is won first, since the calls
    // after it empty the list and replace the price.
    if (album.placeOf(0) == 0) {
        turn.win(turn.state["illustrated_prize"]);
        beginKeepsakeAlbum(turn);
        pricePairsAlbum(turn);
    }
    // Comes after the album's renewal, so that a board dealt from here on hides pieces of the new
    // album.
    if (table.isCleared()) turn.passLevel();
    return turn.reply(told);
}

/// Turns up the open card's partner, or else the first pair.
void findPair(PairsTable& table)
{
    Value hidden = table.cardsThatAre(PairsTable::Hidden),
          first = table.openCard() ? table.openCard() : hidden[1];
    // Without an open card, the first candidate is `first` itself, so a matching face is not
    // enough: the search ends only with a pair that the table accepts.
    for (const Value& pos : hidden.list())
        if (table.faceAt(pos) == table.faceAt(first) && table.play(Value::list({first, pos}))) return;
}

/// What the player knows of the faces: the client has all of them, but he sees only those that he turns up.
struct SeenCards {
    // Works on a copy of the seen cards, so that a refused request leaves the stored ones as they
    // were until store is called.
    explicit SeenCards(const GameTurn& turn) : luck(turn.state), seen(turn.secret["seen"].deepCopy())
    {
        if (!seen.isTable()) seen = Value::table();
    }

    /// False for a try that does not hold. A partner that has not been seen was guessed.
    bool play(PairsTable& table, const Value& entry)
    {
        double unseen = -1; // the first card is no choice
        // Has to be counted before the table and `seen` change. On a fresh board of 6 cards it
        // comes to 5, so a guessed partner has a chance of 1 in 5.
        for (const Value& pos : table.cardsThatAre(PairsTable::Hidden).list()) unseen += !has(pos);
        bool isGuess = entry[2].exists() && !has(entry[2]);
        size_t before = table.pairs.length();
        if (!table.play(entry)) return false;
        for (const Value& pos : entry.list()) seen.set(keyOf(pos), 1);
        return !isGuess || luck.guess(1 / std::max(1.0, unseen), table.pairs.length() > before);
    }
    void store(const GameTurn& turn) const
    {
        luck.store(turn.state);
        turn.secret.set("seen", seen);
    }

private:
    static std::string keyOf(const Value& pos) { return pos[1].toText() + "_" + pos[2].toText(); }
    bool has(const Value& pos) const { return seen.has(keyOf(pos)); }

    Luck luck;
    Value seen;
};

/// {matching_list}. The list holds as a whole or not at all.
Value matchPairs(Call& call)
{
    GameTurn turn(call, editionOf(call));
    PairsTable table(turn.state["map"]);
#ifdef VEXA_QA
    if (call.fields["map"].isTable()) table = PairsTable(call.fields["map"]);
    if (call.fields["cheat_flag"] == 1 && turn.isOpen()) {
        // The number of hidden cards is more than enough calls: 6 cards take 3, and the other
        // calls find an empty list and do nothing.
        for (size_t left = table.cardsThatAre(PairsTable::Hidden).length(); left > 0; --left) findPair(table);
        return payPairs(turn, table);
    }
#endif
    Value list = call.fields["matching_list"];
    if (list.length() == 0) return turn.refuse("no_picks");
    SeenCards cards(turn);
    for (const Value& entry : list.list())
        if (!cards.play(table, entry)) return turn.refuse("no_such_card");
    // The price is known only when the whole list has been played. The seen cards and the map are
    // stored after the payment, so a player short of tokens gets no pairs.
    if (!turn.pay(table.plays)) return turn.refuse("no_tokens");
    cards.store(turn);
    return payPairs(turn, table);
}

Value useMagnifier(Call& call)
{
    GameTurn turn(call, editionOf(call));
    PairsTable table(turn.state["map"]);
    if (!turn.isOpen() || table.isCleared()) return turn.refuse("no_such_card");
    if (turn.state["act_wild"].number() < 1) return turn.refuse("no_magnifier");
    // Taken off before payPairs, which adds one if the pair turned up is the magnifiers: 1 goes to
    // 0 and back to 1.
    turn.state.set("act_wild", turn.state["act_wild"].number() - 1);
    findPair(table);
    return payPairs(turn, table);
}

Value collectPairsLevel(Call& call)
{
    // Fixed to the newer edition, because payPairs passes the level of the earlier one by itself.
    GameTurn turn(call, notesGame);
    if (!turn.isOpen() || !PairsTable(turn.state["map"]).isCleared()) return turn.refuse("not_cleared");
    turn.passLevel();
    return turn.reply();
}

Value collectLoveNotes(Call& call)
{
    GameTurn turn(call, notesGame);
    if (!LoveNotes::isPrizeDue(turn.state)) return turn.refuse("not_reached");
    // One request pays one milestone, in order, so a player who has reached two needs two
    // requests.
    int milestone = static_cast<int>(turn.state["catalog_collected"].integer()) + 1;
    turn.win(turn.state["catalog_grand"][milestone]);
    turn.state.set("catalog_collected", milestone);
    // The next album sets `catalog_collected` back to 0, so this must follow the line that stores
    // the milestone. The new round then needs new prices.
    if (milestone == std::ssize(LoveNotes::kMilestones)) {
        beginNotesAlbum(turn);
        pricePairsAlbum(turn);
    }
    return turn.reply();
}

Value seeNewNotesAlbum(Call& call)
{
    GameTurn turn(call, notesGame);
    if (!turn.state) return turn.refuse("no_activity");
    turn.state.set("pop_up", 0);
    // Tells only the field that changed. Nothing is paid here, and the command is registered
    // without Grants.
    return {{"activity_data", {{std::to_string(kNotesEdition), {{"pop_up", 0}}}}}};
}

const Command matchPairsCommand("matching_loves_matching", matchPairs, Command::Grants);
const Command magnifierCommand("matching_loves_note", useMagnifier, Command::Grants);
const Command pairsLevelCommand("matching_loves_collect_pass_reward", collectPairsLevel, Command::Grants);
const Command loveNotesCommand("matching_loves_collect_catalog", collectLoveNotes, Command::Grants);
const Command seeNotesAlbumCommand("matching_loves_see_pop_up", seeNewNotesAlbum);

} // namespace
