// The tool game. ToolPile has the rules of its tiles. The state also has `illustrated_list`, 1 for each tool
// of the catalogue whose pair the player has found in this round.

#include "rules/Games.h"
#include "rules/LaborMiniGame/ToolPile.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

/// The level's own tools, those of the earlier ones, and the kinds that are no tools.
std::vector<int> toolsOfLevel(const GameTurn& turn)
{
    std::vector<int> kinds;
    for (int kind = 1; kind < ToolPile::kFirstTools[turn.level()]; ++kind) kinds.push_back(kind);
    for (int kind = ToolPile::kTools + 1; kind <= ToolPile::kKinds; ++kind) kinds.push_back(kind);
    return kinds;
}

/// A pile lies in any order, but the final tool is at the bottom of its own.
void dealTools(GameTurn& turn)
{
    bool isFinal = turn.level() == ToolPile::kLevels;
    std::vector<int> kinds = isFinal ? std::vector{ToolPile::kFinalTool, 20, 21, 20} : toolsOfLevel(turn);
    size_t pairs = ToolPile::placesOf(turn.level()).size() / 2;
    Value map = Value::table();
    for (size_t pair = 0; pair < pairs; ++pair)
        for (int tile = 0; tile < 2; ++tile) map.add(kinds[pair % kinds.size()]);
    int64_t deal = std::max(turn.call.now(), turn.state["deal"].integer() + 1);
    ToolPile pile({{"level", turn.level()}, {"deal", deal}, {"map", map}});
    if (!isFinal) pile.shuffle();
    for (const auto& [field, value] : pile.state().fields()) turn.state.set(field, value);

    if (turn.level() > 1) return;
    turn.state.set("catalog_round", turn.state["round"]); // a new one for each
    turn.state.set("illustrated_list", Value::table());
    for (int tool = 1; tool <= ToolPile::kTools; ++tool) turn.state["illustrated_list"].add(0);
}

const TokenGame toolGame(Games::kLaborMiniGame, {.moves = {24, 42, 66, 68, 96, 8}, .deal = dealTools});

/// {eliminate_list, shuffle_flag}. The list holds as a whole or not at all. The pile shuffles itself when it
/// has to, so the flag tells nothing new.
Value eliminateTools(Call& call)
{
    constexpr double kPlaysPerTool = 2.4;
    GameTurn turn(call, toolGame);
    if (!turn.isOpen()) return turn.refuse("no_tokens");
    ToolPile pile(turn.state);
    for (const Value& pair : call.fields["eliminate_list"].list())
        if (!pile.play(pair)) return turn.refuse("no_such_pair");
    bool isFinal = pile.level == ToolPile::kLevels;
    double plays = isFinal ? 0 : static_cast<double>(pile.played.size()) * ToolPile::kTokensPerPair;
    if (!turn.pay(plays)) return turn.refuse("no_tokens");

    for (const auto& [field, value] : pile.state().fields()) turn.state.set(field, value);
    for (int tool : pile.played) {
        if (turn.state["illustrated_list"][tool] != 0) continue;
        turn.state["illustrated_list"].set(tool, 1);
        turn.winCoins(kPlaysPerTool);
    }
    if (pile.isComplete()) turn.passLevel();
    return turn.reply();
}

const Command eliminateToolsCommand("tools_matching_eliminate", eliminateTools, Command::Grants);

} // namespace
