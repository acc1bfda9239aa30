/*
 * Lets the player switch between offered mini games and takes those not chosen out of the activity
 * data. Small functions read a chooser's state: whether it runs, what it offers and what is
 * chosen. isGameLeftOut answers from them, and chooseGameCheck uses them to clear entries in a
 * table of states. requestTransferGame asks the server for another game; onReceiveTransferGameData
 * passes the reply on to the Keeper, tells the listeners and ends the wait, after which the game
 * starts. The constructor offers the queries and dialogs to other code through Ports::MiniGames.
 */
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActController.h"

#include "engine/io/Files.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActConfig.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/Banner.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/Preload.h"

#include <algorithm>

namespace {

constexpr int kDefaultChosenGame = Games::kXmasMiniGame2025.id;

void openChooserPopup(const char* key, const Value& given, Once<Value> callback)
{
    Value data = given.isTable() ? given : Value::table();
    // A missing openTy counts as 2, and a value for which place(3) gives nothing opens no dialog.
    if (auto style = Value(data["openTy"].number(2)).place(3))
        PopupController::getInstance().open(OpenStyle{*style}, key, data, std::move(callback));
}

void fetchOfferedGame(int id, bool isForced)
{
    auto& downloads = DownloadController::getInstance();
    std::string name = ActivityQueries::getActivityName(id);
    // An id without a name has no package to fetch, and a package that is already complete is not
    // requested again.
    if (name.empty() || downloads.checkFileDownloadEnd(DOWNLOAD_TYPE::SYSTEM, name)) return;
    if (isForced)
        downloads.forceEntranceDownload(DOWNLOAD_TYPE::SYSTEM, name);
    else
        downloads.download(DOWNLOAD_TYPE::SYSTEM, name);
}

} // namespace

const Feature<ChooseMiniGameActController> chooseMiniGameFeature;

ChooseMiniGameActController::ChooseMiniGameActController()
{
    on("transfer_game", &ChooseMiniGameActController::onReceiveTransferGameData);

    namespace Calls = Ports::MiniGames;
    Calls::getIsChooseGameActive.provide(*this, getIsChooseGameActive);
    Calls::isGameLeftOut.provide(*this, isGameLeftOut);
    Calls::chooseGameCheck.provide(*this, [this](const Value& states) { chooseGameCheck(states); });
    Calls::openChooseGameDialog.provide(
        *this, [](const Once<>& next) { openChooseGameDialog({}, [next](const Value&) { next(); }); });
    Calls::openChooserIfAnyFinished.provide(*this, [this] {
        // The result tells the caller whether a chooser was asked for, so it can go on by itself
        // when no game is finished.
        if (!getIsAnyActFinish()) return false;
        openChooseGameDialog({{"openTy", 1}});
        return true;
    });
}

// --- State ---

Value ChooseMiniGameActController::getActData()
{
    // A deep copy, so that a caller who changes it leaves the stored state alone. Without a state
    // the caller still gets a table.
    return activity(ACTIVITY_TYPE).isTable() ? activity(ACTIVITY_TYPE).deepCopy() : Value::table();
}

bool ChooseMiniGameActController::getIsActUnlock()
{
    return User::getInstance().getLevel() >= 20;
}

bool ChooseMiniGameActController::isActive(const Value& state)
{
    // The end time alone decides; a start time is not looked at.
    return ServerClock::getTsLeftTimeNew(state["end_ts"].number()) > 0;
}

std::vector<int> ChooseMiniGameActController::offeredIn(const Value& state)
{
    // Without a list the default game is the one offered. chosenIn falls back to the same game, so
    // a state that has neither field leaves nothing out.
    if (!state["act_id_list"].isTable()) return {kDefaultChosenGame};
    std::vector<int> ids;
    for (const Value& id : state["act_id_list"].list()) ids.push_back(ActivityQueries::idOf(id));
    return ids;
}

int ChooseMiniGameActController::chosenIn(const Value& state)
{
    return state.has("act_id") ? ActivityQueries::idOf(state["act_id"]) : kDefaultChosenGame;
}

/// The console at Christmas may not tell which game is chosen. Both can then be played.
bool ChooseMiniGameActController::leavesOut(int chooser, const Value& state)
{
    return isActive(state) && (chooser == ACTIVITY_TYPE || state.has("act_id"));
}

bool ChooseMiniGameActController::isGameLeftOut(int activityId)
{
    // One chooser is enough: a game that one has chosen is still left out if the other one runs,
    // offers it and has chosen something else.
    return std::ranges::any_of(ChooseMiniGameActConfig::kChoosers, [activityId](int chooser) {
        Value state = activity(chooser);
        return leavesOut(chooser, state) && activityId != chosenIn(state) &&
               std::ranges::count(offeredIn(state), activityId) > 0;
    });
}

// Changes the given table in place, although the reference is const: the entries of games that are
// left out are emptied.
void ChooseMiniGameActController::chooseGameCheck(const Value& activityData, bool ignoreDownload)
{
    for (int chooser : ChooseMiniGameActConfig::kChoosers) {
        std::string key = std::to_string(chooser);
        // A chooser's state in the given data goes before the stored one, so a new choice takes
        // effect with the data that brings it. The stored state serves when the data has no block
        // for that chooser.
        Value state = activityData[key].isTable() ? activityData[key] : activity(chooser);
        if (activityData.isTable() && leavesOut(chooser, state))
            leaveOutGames(activityData, state, ignoreDownload);
    }
}

void ChooseMiniGameActController::leaveOutGames(const Value& activityData, const Value& state,
                                                bool ignoreDownload)
{
    // Once a finished game is met, this stays true for the rest of the list. If the second of
    // three is finished, the first gets an ordinary download and the other two a forced one.
    bool isForced = false;
    for (int id : offeredIn(state)) {
        std::string key = std::to_string(id);
        // An id may be a text key or a number key, so both are read here and both are emptied
        // below.
        Value block = activityData.has(key) ? activityData[key] : activityData[id];
        // Has to come before the entry is emptied, or a finished game that is not chosen would go
        // unnoticed.
        if (block["is_finish"] == 1) bAnyActFinish = isForced = true;
        if (id != chosenIn(state)) {
            activityData.set(key, {});
            activityData.set(id, {});
        }
        if (!ignoreDownload) fetchOfferedGame(id, isForced);
    }
}

bool ChooseMiniGameActController::getIsAnyActFinish()
{
    // The pass below can set the flag but never resets it, so an earlier result must be wiped
    // first. Passing true keeps this query from starting downloads.
    bAnyActFinish = false;
    chooseGameCheck(DataCenter::get("user.activity_data"), true);
    return bAnyActFinish;
}

// --- Switching ---

int ChooseMiniGameActController::getChooseGameId()
{
    // The current choice is read when no id is held yet; after that the held id is returned, even
    // if the state has changed.
    if (!FChooseGameId) FChooseGameId = getCurChooseGameId();
    return *FChooseGameId;
}

void ChooseMiniGameActController::requestTransferGame(int transToActId, Once<> switched)
{
    // One switch at a time: while a reply is awaited, another tap sends nothing.
    if (transToActId <= 0 || transfer_.waiting()) return;
    // Without an answer, the current state decides. The switch counts as done if the wanted game
    // is now the chosen one and no offered game is finished; otherwise the player is asked to try
    // again.
    auto unanswered = [this, transToActId, switched] {
        if (getCurChooseGameId() != transToActId || getIsAnyActFinish()) {
            Banner::show("That did not work. Please try again.");
            return switched.drop();
        }
        // Asked before the listeners and the caller are told, since either may close the dialog.
        // The game starts by itself only if the player still had the chooser open.
        bool isAwaited =
            PopupController::getInstance().getDialogByKey(ChooseMiniGameActConfig::MAIN_DIALOG) != nullptr;
        tellSwitch({});
        switched();
        if (isAwaited) startChooseGameImmediately();
    };
    transfer_.send("transfer_game", {{"new_act_id", transToActId}, {"id", ACTIVITY_TYPE}},
                   LoadingMark::until<>(
                       [this, switched] {
                           switched();
                           startChooseGameImmediately();
                       },
                       unanswered));
    // startChooseGameImmediately goes by this id when the answer comes, so it is set to the new
    // game while the request is still under way.
    setChooseGameId(transToActId);
}

void ChooseMiniGameActController::onReceiveTransferGameData(const Value& data)
{
    // An accepted reply has the chooser's own state under its id; a reply without that table
    // counts as refused.
    bool isRefused = !data[std::to_string(ACTIVITY_TYPE)].isTable();
    // Nobody waits for this reply any more. If it was accepted, a refresh of the Balance follows
    // and no game is started; a refusal needs nothing.
    if (!transfer_.waiting()) return isRefused ? void() : Balance::getInstance().refresh();
    if (isRefused) {
        transfer_.take().cancel();
        Banner::show("That did not work. Please try again.");
        return Balance::getInstance().refresh();
    }
    Keeper::take("transfer_game", {{"activity_data", data}}); // the reply has the states themselves
    // Runs after the Keeper has taken the states, because it reads the activity data again, and
    // before the listeners are told, so that they find the pass already done. Ending the wait
    // comes last, since that starts the game.
    getIsAnyActFinish();
    tellSwitch(data);
    transfer_.finish();
}

void ChooseMiniGameActController::tellSwitch(const Value& reply)
{
    // The reply is empty when the switch was found out without an answer, so listeners cannot
    // count on its fields.
    for (const char* event : {EVENTNAMES::CHOOSE_MINI_GAME::ON_RECEIVE_REMOTE_DATA,
                              EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON, EVENTNAMES::LOBBY::REFRESH_ADV})
        EventCenter::pushEvent(event, reply);
}

void ChooseMiniGameActController::startChooseGameImmediately()
{
    // An id that the table of games does not know starts nothing.
    if (const auto* game = ChooseMiniGameActConfig::SpecificActConfig(getChooseGameId()))
        game->startChooseGame();
}

// --- Dialogs ---

void ChooseMiniGameActController::openChooseGameDialog(const Value& data, Once<Value> callback)
{
    // The sheets are requested before the dialog opens, which gives them a head start on its
    // pictures.
    initTexturesRes();
    openChooserPopup(ChooseMiniGameActConfig::MAIN_DIALOG, data, std::move(callback));
}

void ChooseMiniGameActController::openConfirmGameDialog(const Value& data, Once<Value> callback)
{
    openChooserPopup(ChooseMiniGameActConfig::CONFIRM_DIALOG, data, std::move(callback));
}

void ChooseMiniGameActController::initTexturesRes()
{
    Preload::Pictures pictures;
    // A sheet that is not on the device is skipped and not requested.
    for (int id : getChooseGameList())
        if (Files::exists(getSheetPathByActId(id) + ".plist"))
            pictures.plistAnimate.push_back(getSheetPathByActId(id));
    Preload::preLoadResAsync(pictures);
}

std::string ChooseMiniGameActController::getSheetPathByActId(int actId)
{
    // The first five digits name the sheet: 1234567 gives 12345, so games that share those digits
    // share a sheet. A shorter id is used whole.
    return "activities/choose_mini_game/textures/" + std::to_string(actId).substr(0, 5);
}

std::string ChooseMiniGameActController::getSmallActSpritePathByActId(int actId, std::string_view spriteName)
{
    // With the sheet 12345 and the name icon, this gives
    // "#activities/choose_mini_game/textures/12345/icon.png". The name must come without its
    // extension.
    return "#" + getSheetPathByActId(actId) + "/" + std::string(spriteName) + ".png";
}
