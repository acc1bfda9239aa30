#pragma once

#include "src/Systems/Activity/MiniGame/MiniGameController.h"

class Button;
class CreatorNode;
class Label;
class Prize;

/// Gives a mini-game its screens, with one call in its controller's constructor. The game's package brings
/// `background.png` (720 x 1560), `logo.png`, `hero.png` and its token in "nopack".
///
/// The game gets those of the kit's dialogs that its descriptor's `popupNameEnum` names:
///
///     RULE_DIALOG, GUIDE_DIALOG
///     CHOOSE_LEVEL_DIALOG       the levels and their prizes
///     COLLECT_LEVEL_DIALOG      a level's prize
///     COLLECT_ROUND_DIALOG      the last level's prize, if it has a key of its own
///     REPLAY_DIALOG             after the last level
///     TOKEN_SALE_DIALOG         the tokens have run out
///     CHIPS_BUY_TOKEN_DIALOG    tokens for chips
///     CONVERT_DIALOG            what was bought
///     CATALOG_DIALOG            with COLLECT_SET_DIALOG and COLLECT_CATALOG_DIALOG
///     CATALOG_PAGE_DIALOG       one set of it
namespace BoardKit {

/// One of the three sentences that explain a game, with a picture of its "nopack".
struct Rule {
    std::string picture, text;
};

void install(MiniGameController& game, MiniGameController::MakeDialog board, std::vector<Rule> rules);

/// Opens a dialog of the game over this one, which then hears its result, unless it has closed meanwhile.
/// What no tap has asked for waits until nothing covers the `board`, such as the coins of its last move.
void openOver(const MiniGameController& game, CreatorNode& board, std::string_view dialogKey,
              const Value& data, std::function<void(const Value& result)> then);

/// What the dialogs for the prize of a level or a round show, once the reply is stored.
Value levelPrize(const MiniGameController& game, const Prize& prize);
/// Where the game's tokens come from, as a sentence.
std::string tokenSource(const MiniGameController& game);
/// The coins that a find has won rise from this point of the node, and fade. Below 0 they are lost.
void showGain(Node& node, Vec2 at, double coins);
inline constexpr double kFlightTime = 0.55;
/// A picture flies across the stage from one node to another, and `landed` is called.
void fly(Node& stage, const std::string& picture, Node& from, Node& to, std::function<void()> landed);
/// The button inside the node at a point of the screen; null without one.
Button* buttonAt(Node& node, Vec2 place);
/// Scales the node so that its longer side is so long.
Node& fitInto(Node& node, float side);
/// A centred line in the boards' heavy letters, no wider than `width`.
Label& addText(Node& parent, std::string_view text, float size, float width);
/// A badge in the corner of a catalogue's grand prize, with what the catalogue's round adds to its prizes:
/// 1.1 reads "+10%". Hidden while that is nothing.
Node& createRatioNode(Node& catalog, double mul);
/// Marks a piece that the player has not seen in the catalogue yet, in the corner of its picture, which has
/// this side and stands in the middle of the cell.
void tagAsNew(const MiniGameController& game, Node& cell, float side);
/// Swells once. It ends at `scale`, also when it is interrupted by another.
void pulse(Node& node, float scale = 1);
/// A sound that all games share: "pick", "swap", "move", "step", "hit", "miss", "win", "level" or "round".
void playSound(std::string_view name);

} // namespace BoardKit
