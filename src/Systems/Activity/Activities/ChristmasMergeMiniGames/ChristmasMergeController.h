#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"

/// The merge game at Christmas. It belongs to a console of two games, of which the player has one at a time:
/// the `act_id` of the console's state. Where that tells none, it is the game whose board is open.
class ChristmasMergeController : public MergeController, public Single<ChristmasMergeController> {
public:
    ChristmasMergeController();

    std::string getFoodName(int value) const override;

    /// Fades the music in steps of 0.1 s, for as long as the node lives, unless it is near the end volume.
    /// Music that begins only meanwhile is faded from `beginVolume`, if that is given.
    static void dealMusic_FadeLoopMusic(Node& node, double endVolume, double duration = 1, double delayed = 0,
                                        std::optional<double> beginVolume = {});

    // --- The console ---

    /// Adds a button to the frame of one of the console's games that leads to the other, while both run.
    void addConsoleButton(Node& top);
    /// Both dialogs call back at once while the console does not run. By default the first comes last in the
    /// queue, and the second first.
    void showSelectGamesDialog(Once<Value> callback = {}, bool overlap = false);
    /// `data.act_id` is the game to switch to.
    void showSelectGamesConfirmDialog(const Value& data, Once<Value> callback = {}, bool overlap = false);
    /// Makes this game the console's. `switched` gets the reply, and is dropped without one.
    void sendTransferGame(int new_act_id, Once<Value> switched);
    /// Tells that the console's games have changed, and opens the one of this id; none with 0.
    void openSelectGames(int act_id);

private:
    void switchTo(int act_id);
    void installScreens();
    static bool isConsoleOn();
    MiniGameController& activeGame();
    static void leaveOtherGame(int act_id);

    Pending<Value> transfer_;
};
