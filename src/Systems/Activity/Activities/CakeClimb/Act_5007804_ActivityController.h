#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/CakeClimb/CakeBubbles.h"

/// The cake climb: for seven days, cream from spins carries the player up a cake that he shares with others.
/// Each day is settled in the inbox. Who has reached the last cake level competes on a leaderboard instead.
class Act_5007804_ActivityController : public CakeBubbles, public Single<Act_5007804_ActivityController> {
public:
    Act_5007804_ActivityController();

    // --- The room: who climbs the same cake ---
    /// The callback is dropped when the server refuses or does not answer.
    void requestJumpTheCakeRoom(Once<> callback = {});
    Value getCakeRoomLeaderBoard() const { return state().at("cake_room.leader_board"); }
    bool hasCakeRoomData() const { return !getCakeRoomLeaderBoard().empty(); }
    /// The player's {stage, placing, total_token1}.
    Value getCakeRoomFocus() const;

    // --- The ranking ---
    /// For the debug console, `options.isOperateUser` asks for the saved ranking of `options.season_num`.
    void requestJumpTheCakeRanking(Once<> callback = {}, const Value& options = {});
    Value getRankInfo() const { return state()["rank_info"]; }

    // --- The settlement of past days ---
    static Value getDailyCollectData();
    static bool checkIsMailActive() { return getDailyCollectData().exists(); }
    void requestDailyCollect(Once<Prize> callback) const;
    void openDailyCollectWithDownload(const Value& data, Once<Value> callback) const;

    // --- The guide ---
    int getGuideOnce() const;
    void requestRecordUserGuide(int step);
    /// Shows the example at the first visit; true if it did.
    bool tryShowFirstEnterGuide();

    // --- Dialogs. The callback runs when the dialog closes, or when it is not opened ---
    /// The cake, or the ranking of a player who takes part in it; but the settlement of past days goes first,
    /// unless `data.skip_daily_collect_guard` is set. `data.openStyle` 1 opens it at once, 3 as the next.
    void openPromoDialog(const Value& data = {}, Once<Value> callback = {}) override;
    /// The ranking for everybody.
    void openRankDialog(const Value& data = {}, Once<Value> callback = {});
    void openRuleDialog() const;
    void openExampleDialog(Once<Value> callback = {}) const;

    void playActSound(const char* soundKey) const { playMusic(soundKey); }

protected:
    void clearCustomCacheData() override;

private:
    /// A new day empties the room's history.
    void noteDay();
    void onReceiveJumpTheCakeRoom(const Value& reply);
    void onReceiveJumpTheCakeRanking(const Value& reply);
    void onReceiveRecordUserGuide(const Value& reply);
    void storeGuide(const Value& step) const;
    /// Asks behind the loading mark, and goes on once the mark has gone.
    static void loadThen(const std::function<void(Once<>)>& request, const Once<Value>& callback,
                         const std::function<void()>& open);

    Pending<> room_{Unanswered::AskAgain}, ranking_{Unanswered::AskAgain};
    bool isGuideRequested_ = false;
    Value day_; // of the state that was last told
};
