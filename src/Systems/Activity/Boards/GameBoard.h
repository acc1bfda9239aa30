#pragma once

#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Boards/MovePrize.h"

#include <set>

class CatalogButton;
class PrizeTrack;

/// Base of a mini-game's main dialog: the frame with title, tokens, multiplier, countdown, prize track, rules
/// and close, around a stage. A game draws its state on the stage, and plays each move in three steps:
///
///     if (!beginMove()) return;
///     shake(box);                                    // at once, before the server has answered
///     game.cut(pos, awaitMove([this](const Prize& prize) {
///         run(sequence(openBox(prize.reply()), call([this, prize] { finishMove(prize, box); })));
///     }));
///
/// However the move ends, showState() follows, and the board takes the next tap; so too when the reply makes
/// no sense and an error ends the play.
class GameBoard : public ActivityScreen {
public:
    /// Of the stage, around its origin. It shrinks on a low screen.
    static constexpr Size kStage{720, 1100};

    GameBoard(MiniGameController& game, std::string_view stageLayout, const Value& data);

    /// A move or one of the board's dialogs is under way.
    bool isBusy() const { return isBusy_; }
    /// No dialog lies over it. What goes on without a pause, such as falling coins, asks for that.
    bool isUppermost() const;

protected:
    float stageWidth() const;
    /// Whether a low screen leaves the stage wider than high.
    bool isStageWide() const { return stageWidth() >= 1000; }
    /// On a wide stage the part grows to its height, and leaves a column of this width at its right, and a
    /// row below it, or above it when `row` is negative. Returns the column's middle; 0 on a high screen,
    /// where the part stands at `place`.
    float growBeside(Node& part, Size size, Vec2 place, float column, float row = 0) const;

    /// Draws the stored state anew: at the start, after each move, and when the server corrects it.
    virtual void showState() = 0;
    /// Begins what a move has left to show, before anything that the player has asked for meanwhile. The
    /// board is busy then.
    virtual void goOn() {}
    /// The board waits for the player. The place for guide().
    virtual void onIdle() {}

    /// The layout's `root`.
    Node& stage() const { return *stage_; }

    /// Takes the cost of so many plays off the counter. False while the board is busy, and when the tokens do
    /// not suffice; the player is then told how to get more.
    bool beginMove(double plays = 1);
    /// Takes the cost of more plays off the counter while a move is under way. False without the tokens.
    bool extendMove(double plays = 1);
    /// The callback for the move's Claim. `play` runs only for an accepted move while the board is open, and
    /// must lead to finishMove().
    Once<Prize> awaitMove(std::function<void(const Prize&)> play);
    /// Pays the move: passed levels and completed sets in their dialogs, anything else from `source`. From
    /// there also flies the reply's `catalog_piece`.
    void finishMove(const Prize& prize, Node& source);
    /// Pays each in its dialog, one after the other.
    void showMilestones(std::vector<MovePrize::Milestone> won, const std::function<void()>& then);

    /// Shows the stored state, and takes taps again.
    void settle();
    /// Tells the player how to get more tokens.
    void offerTokens();
    /// Closes the board with the result "spin": to the slot beneath it, else to a favourite one.
    void goToReels();
    /// The board is busy until the dialog has closed. Without such a dialog, `then` runs at once.
    void openOver(std::string_view dialogKey, const Value& data,
                  std::function<void(const Value& result)> then);
    /// Does what the player has tapped for, at once or when the move that is under way has ended. The latest
    /// tap counts, and none when a dialog comes between. The second tap of a double click means nothing.
    void afterMove(std::function<void()> wanted);
    void openAfterMove(const char* dialogKey);
    bool isDialogWanted() const { return wanted_ != nullptr; }

    /// Points at the node, unless the player has seen this step. True when it does; onIdle() follows then.
    bool guide(int step, Node& node, const std::string& text);

    void onShowStart() override;
    void onCovered() override;
    void onScreenResize() override;
    void onExit() override;

private:
    void addCatalog();
    void keepTaps();
    void showFrame();
    void showTokens(double count);
    enum class Outcome { None, Level, Round }; // what the move has ended
    void leaveLevel(Outcome outcome);
    void chooseMultiplier();
    void beginBooster() const;

    MiniGameController& game_;
    Node* stage_;
    PrizeTrack& track_;
    CatalogButton* catalog_ = nullptr;
    Label& tokens_;
    std::set<int> guided_; // the steps that the server may not have confirmed yet
    bool isBusy_ = false, isCounted_ = false;
    std::function<void()> wanted_; // what the player has tapped for during a move
    int turn_ = 0;                 // counts the moves, the dialogs and their ends
    double movedAt_ = 0;           // the latest move's begin, and the tap before it
    Vec2 movedFrom_;
};
