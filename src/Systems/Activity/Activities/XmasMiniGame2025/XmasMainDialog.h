#pragma once

#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class ChallengePanel;
class PusherTable;
class XmasActController;

/// The board of the coin pusher: the machine, the next coins above it, and the player's helpers below. Coins
/// may be dropped while others are under way. Its result is "reset" when a round has ended.
class XmasMainDialog : public GameBoard {
public:
    XmasMainDialog(XmasActController& game, const Value& data);

private:
    void showState() override;
    void showGoals();
    void showHelpers();
    void shine(const char* item, std::string_view effect, bool isInUse);
    void showQueue();
    void onIdle() override;
    bool guideOn();
    void onExit() override;
    void onScreenResize() override;

    bool isCovered() const;
    void drop(float x);
    void onDropped(int64_t id, bool isAccepted);
    void count(const std::vector<CoinMachine::Fall>& falls);
    void tellFalls();
    void celebrate(const Prize& prize);
    void showFind(const Prize& prize);
    void playSlot();
    void offerSlot();
    void collect(bool isAll);
    void endRound();
    void shake();
    void useItems();

    XmasActController& game_;
    PusherTable& table_;
    ChallengePanel& challenge_;
    int shakeLevel_ = 0;
    double points_ = 1e9;                                      // as shown
    int dropping_ = 0;                                         // coins that the server has not confirmed
    Value collected_ = Value::table(), lost_ = Value::table(); // ids that it has not heard of
    Value slots_ = Value::table();                             // turns to show
    std::vector<Prize> finds_;                                 // prizes with a dialog or a piece to show
    Vec2 latestFall_;
};
