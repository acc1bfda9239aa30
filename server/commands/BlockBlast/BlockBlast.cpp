// The block puzzle. The client's BlockBlastController describes its state.

#include "rules/BlockBlast/BlockBoard.h"
#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/Pass/PassRanking.h"

#include <cmath>
#include <utility>

namespace {

/// What a placed block brings on average.
constexpr double kPointsPerMove = 10;
constexpr double kPlaysPerLine = 0.1;
/// In this many of a thousand blocks lies the item.
constexpr struct {
    BlockBoard::Cell item;
    int perThousand;
} kBlockItems[] = {{BlockBoard::Jewel, 60}, {BlockBoard::Fan, 30}, {BlockBoard::Magnet, 15}};

// --- Blocks ---

Value dealBlock(GameTurn& turn)
{
    int weights = 0;
    for (const auto& shape : BlockBoard::kShapes) weights += shape.weight;
    int64_t drawn = turn.call.random().whole(1, weights), rank = turn.call.random().whole(1, 1000);
    const BlockBoard::Shape* shape = BlockBoard::kShapes;
    while ((drawn -= shape->weight) > 0) ++shape;
    Value block{{"type", shape->type}};
    for (const auto& [item, perThousand] : kBlockItems) {
        if (rank > 0 && rank <= perThousand) {
            block.set("item", item);
            block.set("at", turn.call.random().whole(1, std::ssize(BlockBoard::cellsOf(shape->type))));
        }
        rank -= perThousand;
    }
    return block;
}

/// A block that would end the game is dealt anew a few times.
void refillBlock(GameTurn& turn, const BlockBoard& board, int index)
{
    constexpr int kTries = 6;
    Value blocks = turn.state["block_list"];
    for (int tried = 0; tried == 0 || (tried < kTries && board.isStuck(blocks)); ++tried)
        blocks.set(index, dealBlock(turn));
}

/// The game is over when no block fits, and neither fan nor magnet can help.
void storeBlockBoard(const GameTurn& turn, const BlockBoard& board)
{
    const Value& state = turn.state;
    bool canTurn = false;
    for (const Value& block : state["block_list"].list())
        canTurn |= BlockBoard::turned(block["type"].integer()) != block["type"].integer();
    bool canHelp = state["act_wild_2"].number() > 0 || (canTurn && state["act_wild"].number() > 0);
    state.set("hole", board.toValue());
    state.set("failed_flag", !canHelp && board.isStuck(state["block_list"]) ? 1 : 0);
}

void layEmptyBoard(GameTurn& turn)
{
    BlockBoard board{Value()};
    turn.state.set("block_list", Value::table());
    for (int index = 1; index <= BlockBoard::kOffered; ++index) refillBlock(turn, board, index);
    for (const char* count : {"score", "record_flag"}) turn.state.set(count, 0);
    storeBlockBoard(turn, board);
}

// --- The challenge ---

/// The levels below `level` are reached, and those before `cur_level` collected.
void showBlockLevels(const GameTurn& turn)
{
    int level = 1;
    Value targets = turn.state["target_list"], flags = Value::table();
    while (targets[level] && targets[level].number() <= turn.state["pass_score"].number()) ++level;
    for (int each = 1; each <= std::ssize(turn.game.rules.moves); ++each)
        flags.add(each < turn.level() ? 1 : 0);
    turn.state.set("level", level);
    turn.state.set("collect_flag", flags);
}

/// The first round begins on an empty board. Later the player may take one before his first move.
void beginBlockChallenge(GameTurn& turn)
{
    turn.state.set("pass_score", turn.state["target_list"][turn.level() - 1].number());
    if (turn.state["round"] == 1) layEmptyBoard(turn);
    showBlockLevels(turn);
}

void beginBlockRun(GameTurn& turn)
{
    constexpr double kLeaderScore = 9000;
    Value targets = Value::table();
    for (double moves = 0; double more : turn.game.rules.moves)
        targets.add(std::round((moves += more) * kPointsPerMove / 10) * 10);
    turn.state.set("target_list", targets);
    turn.state.set("best_score", 0);
    for (const char* item : {"act_wild", "act_wild_2"}) turn.state.set(item, 1);
    PassRanking::begin(turn.call, turn.state, {"best_score", 1, kLeaderScore});
    turn.state.set("rank_prize", {}); // the players compete for the honour
}

int reachedBlockLevels(const Value& state)
{
    return static_cast<int>(state["level"].integer(1)) - 1;
}

const TokenGame blockGame(Games::kBlockBlast, {.moves = {4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10, 11, 12, 13},
                                               .deal = beginBlockChallenge,
                                               .levelsPerBoard = Games::kBlockBlast.maxLevel,
                                               .begin = beginBlockRun,
                                               .reachedLevels = reachedBlockLevels,
                                               .catalogSets = 4,
                                               .catalogPieces = 8,
                                               .catalogGrows = true});

/// Clears the full lines and books what they bring. A reply tells of one jewel, so another is coins.
void scoreBlocks(GameTurn& turn, BlockBoard& board, int placed)
{
    auto [lines, cells] = board.clearLines();
    double plays = kPlaysPerLine * lines;
    bool hasJewel = false;
    auto add = [&](const char* field, double more) {
        turn.state.set(field, turn.state[field].number() + more);
    };
    for (const auto& [place, cell] : cells) {
        if (cell == BlockBoard::Fan) add("act_wild", 1);
        if (cell == BlockBoard::Magnet) add("act_wild_2", 1);
        if (cell != BlockBoard::Jewel) continue;
        if (std::exchange(hasJewel, true))
            plays += turn.game.rules.catalogPieceWorth;
        else
            turn.findCatalogPiece();
    }
    int points = placed + BlockBoard::pointsFor(lines);
    for (const char* score : {"score", "pass_score"}) add(score, points);
    if (turn.state["score"].number() > turn.state["best_score"].number()) {
        turn.state.set("best_score", turn.state["score"]);
        turn.state.set("record_flag", 1);
    }
    showBlockLevels(turn);
    if (plays > 0) turn.winCoins(plays);
}

// --- Commands ---

/// {index, pos}: a block of the list, and [row, column] of its corner at the top left.
Value addBlock(Call& call)
{
    GameTurn turn(call, blockGame);
    int index = call.fields["index"].place(BlockBoard::kOffered).value_or(0);
    Value block = turn.state["block_list"][index], pos = call.fields["pos"];
    BlockBoard::Place corner{pos[1].countUpTo(BlockBoard::kSide), pos[2].countUpTo(BlockBoard::kSide)};
    BlockBoard board(turn.state["hole"]);
    if (!block) return turn.refuse("no_such_block");
    if (!board.fits(block, corner)) return turn.refuse("no_room");
    if (!turn.pay()) return turn.refuse("no_tokens");
    board.put(block, corner);
    scoreBlocks(turn, board, static_cast<int>(BlockBoard::cellsOf(block["type"].integer()).size()));
    refillBlock(turn, board, index);
    storeBlockBoard(turn, board);
    return turn.reply();
}

/// {wild, way}: 1 turns the blocks of the list, and 2 pulls those on the board.
Value useBlockItem(Call& call)
{
    GameTurn turn(call, blockGame);
    bool isFan = call.fields["wild"] == 1;
    std::string way = call.fields["way"].text();
    if (!isFan && call.fields["wild"] != 2) return turn.refuse("no_such_item");
    const char* field = isFan ? "act_wild" : "act_wild_2";
    if (!turn.isOpen() || turn.state[field].number() < 1) return turn.refuse("no_item");
    if (!isFan && std::ranges::count(BlockBoard::kWays, way) == 0) return turn.refuse("no_such_way");

    BlockBoard board(turn.state["hole"]);
    turn.state.set(field, turn.state[field].number() - 1);
    if (isFan) {
        for (const Value& block : turn.state["block_list"].list()) BlockBoard::turn(block);
    } else {
        board.pull(way);
        scoreBlocks(turn, board, 0);
    }
    storeBlockBoard(turn, board);
    return turn.reply();
}

/// {reset}: 1 for an empty board, once no block fits or a challenge begins; 0 keeps it for the new challenge.
Value resetBlocks(Call& call)
{
    GameTurn turn(call, blockGame);
    bool isChallenge = turn.state["pass_score"] == 0, isNew = call.fields["reset"] == 1;
    bool isStuck = BlockBoard(turn.state["hole"]).isStuck(turn.state["block_list"]);
    if (!turn.isOpen() || !(isChallenge || (isNew && isStuck))) return turn.refuse("board_in_play");
    if (isNew) layEmptyBoard(turn);
    return turn.reply();
}

/// Pays all levels that are reached.
Value collectBlockLevels(Call& call)
{
    GameTurn turn(call, blockGame);
    int64_t reached = turn.state["level"].integer(1) - 1;
    if (!turn.isOpen() || reached < turn.level()) return turn.refuse("not_reached");
    for (int64_t level = turn.level(); level <= reached; ++level) turn.passLevel();
    showBlockLevels(turn);
    return turn.reply();
}

Value getBlockRanking(Call& call)
{
    Value state = call.activity(blockGame.id);
    return state ? PassRanking::standings(call.player(), state, call.now()) : call.refuse("no_activity");
}

const Command addBlockCommand("block_blast_add_block", addBlock, Command::Grants);
const Command blockItemCommand("block_blast_use_wild", useBlockItem, Command::Grants);
const Command resetBlocksCommand("block_blast_is_reset", resetBlocks, Command::Grants);
const Command collectBlocksCommand("block_blast_collect_pass", collectBlockLevels, Command::Grants);
const Command blockRankingCommand("block_blast_get_pass_ranking", getBlockRanking);

} // namespace
