#pragma once

#include "engine/core/Singles.h"
#include "rules/Games.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

#include <optional>
#include <vector>

namespace EVENTNAMES::CHOOSE_MINI_GAME {
/// The server has switched the game; the data is its reply, if that was not lost.
inline constexpr const char* ON_RECEIVE_REMOTE_DATA = "CHOOSE_MINI_GAME.ON_RECEIVE_REMOTE_DATA";
} // namespace EVENTNAMES::CHOOSE_MINI_GAME

/// Of several mini-games that run at once, the player keeps one. While the chooser is active, the others have
/// no state, icon or advert, and a finished game leads to the chooser's dialog. Its state has `end_ts`, the
/// offered games as `act_id_list`, and the chosen one as `act_id`.
class ChooseMiniGameActController : public Controller, public Single<ChooseMiniGameActController> {
public:
    static constexpr int ACTIVITY_TYPE = Games::kChooser;

    ChooseMiniGameActController();

    static Value getActData();
    static bool getIsActUnlock();
    static bool getIsChooseGameActive() { return isActive(activity(ACTIVITY_TYPE)); }
    static std::vector<int> getChooseGameList() { return offeredIn(activity(ACTIVITY_TYPE)); }
    static int getCurChooseGameId() { return chosenIn(activity(ACTIVITY_TYPE)); }
    /// Offered and not chosen. The hub keeps such games out of its adverts and of the events center.
    static bool isGameLeftOut(int activityId);

    /// Removes the games that are left out from a table of states, and fetches the packages of all. The
    /// table's own state of the chooser, if it has one, is newer than the stored one and decides.
    void chooseGameCheck(const Value& activityData, bool ignoreDownload = false);
    /// Also prunes the store.
    bool getIsAnyActFinish();

    // --- Switching ---

    /// The game that starts after a switch.
    int getChooseGameId();
    void setChooseGameId(int id) { FChooseGameId = id; }
    /// `switched` runs before the game starts, and is dropped once it is known that nothing was switched.
    void requestTransferGame(int transToActId, Once<> switched = {});
    void startChooseGameImmediately();

    // --- Dialogs. `data.openTy` 1 opens them at once, 2 (the default) last in the queue, 3 first ---

    static void openChooseGameDialog(const Value& data = {}, Once<Value> callback = {});
    /// `data.act_id` is the game to switch to.
    static void openConfirmGameDialog(const Value& data = {}, Once<Value> callback = {});

    /// Loads the sheets of the offered games in the background.
    static void initTexturesRes();
    /// Without its ending. It is named after the event that the game belongs to.
    static std::string getSheetPathByActId(int actId);
    static std::string getSmallActSpritePathByActId(int actId, std::string_view spriteName);

private:
    static bool isActive(const Value& state);
    static bool leavesOut(int chooser, const Value& state);
    static std::vector<int> offeredIn(const Value& state);
    static int chosenIn(const Value& state);
    void leaveOutGames(const Value& activityData, const Value& state, bool ignoreDownload);
    void onReceiveTransferGameData(const Value& data);
    static void tellSwitch(const Value& reply);

    std::optional<int> FChooseGameId;
    bool bAnyActFinish = false;
    Pending<> transfer_;
};
