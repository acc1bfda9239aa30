/*
 * Carries a theme's spins and coin collects to the server and turns the replies into events for
 * the theme. Requests come in as START_SPIN and COLLECT_COINS events and leave through send();
 * replies come back from the shared socket to oncmd(), which sorts them to onSpin() or
 * onCollected(). A refused reply ends in refuse(), which keeps the player in the theme, or in
 * leave(), which asks for the way out. isSpinAsked_ and collectCoinsCallback_ link a request to
 * its reply, so both are set before anything is sent.
 */
#include "src/SlotGameTheme/Managers/SlotProtocolManager.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Refusal.h"
#include "src/Network/Socket.h"
#include "src/Ports/Balance.h"
#include "src/Ports/Session.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"

#include <algorithm>

namespace Events = SlotCommonEvents;
using namespace SlotCommands;

namespace {

bool refusesSpin(const Value& reply)
{
    // Lists count from 1 here: onStartSpin() wraps one result in a list, and this reads it back at
    // index 1. A missing result is no table and so counts as refused.
    Value result = reply["list"][1];
    return result["cs_error"] || result["out_of_coins"] || !result.isTable();
}

struct ThemeCommand {
    const char* name;
    Refusal::Test refuses;
};
constexpr ThemeCommand COMMANDS[] = {
    {BATCH_SPIN, refusesSpin},
    {COLLECT_COINS, Refusal::unlessEmpty}, // an empty reply has paid what the client knows of
    {THEME_CHEAT, Refusal::usual},
};

// Precondition: `command` is one of COMMANDS, because the entry found is used without a comparison
// with the end.
bool isRefused(std::string_view command, const Value& reply)
{
    return std::ranges::find(COMMANDS, command, &ThemeCommand::name)->refuses(reply);
}

} // namespace

BaseThemeModule::EventMap SlotProtocolManager::getBaseEventMap()
{
    return {
        on(Events::ON_LOADING_THEME, &SlotProtocolManager::onLoadingTheme),
        on(Events::START_SPIN, &SlotProtocolManager::onStartSpin),
        on(Events::BEHAVIOR_STEP::COLLECT_COINS, &SlotProtocolManager::onCollectCoins),
    };
}

void SlotProtocolManager::onLoadingTheme()
{
    // The socket is shared by the whole game, so the handler holds a Handle and does nothing once
    // this module is gone.
    auto handler = [self = Handle<SlotProtocolManager>(*this)](const std::string& command,
                                                               const Value& data) {
        if (self) self->oncmd(command, data);
    };
    for (const ThemeCommand& command : COMMANDS) Socket::getInstance().registerCmd(command.name, handler);
}

void SlotProtocolManager::onDestroy()
{
    for (const ThemeCommand& command : COMMANDS) Socket::getInstance().unregisterCmd(command.name);
}

// --- Requests ---

void SlotProtocolManager::onStartSpin(const Value& data)
{
    // Raised on both paths, as a granted spin also goes through onSpin(), which drops results that
    // nobody asked for.
    isSpinAsked_ = true;
    Value granted = data["ooc_spin_res"];
    if (!granted.isTable()) return send(BATCH_SPIN, slotDataManager.packageBatchSpinData());
    // The reels must move before their result comes.
    delayCallBack(0.1, [this, granted] { oncmd(BATCH_SPIN, {{"list", Value::list({granted})}}); });
}

void SlotProtocolManager::onCollectCoins(const Value& data)
{
    Value request = data["special_data"].isTable() ? data["special_data"] : Value::table();
    // Set after `special_data` is taken, so `collect_type` wins over a `type` in there.
    request.set("type", data["collect_type"].integer());
    // There is one slot, so a step must have its reply before the next collect starts.
    collectCoinsCallback_ = data["callback"];
    send(COLLECT_COINS, request);
}

void SlotProtocolManager::send(const char* command, const Value& request) const
{
    logs::debug(command + (" " + json::write(request)));
    Socket::getInstance().send(command, request, true);
    if (User::getInstance().isKickOff()) Ports::Session::showConnectLost(); // no reply will come
}

// --- Replies ---

void SlotProtocolManager::oncmd(const std::string& command, const Value& data)
{
    if (!slotDataManager.getRequestStatus()) return;
    logs::debug(command + " " + json::write(data));
    sendSpinFeatureRecord(command, data);
    if (command == THEME_CHEAT) {
        if (!isRefused(command, data)) EventCenter::pushEvent(EVENTNAMES::THEME::ON_CHEAT_SUCCESS, data);
        return;
    }
    // No second reply will come, so after an error the reels or the steps would wait for ever.
    auto handle = [&] { command == BATCH_SPIN ? onSpin(data) : onCollected(data); };
    if (!errors::guard(command.c_str(), handle)) leave();
}

void SlotProtocolManager::onSpin(const Value& reply)
{
    // The first reply finds true and leaves false; a repeat finds false and stops before its
    // result is booked again.
    if (!std::exchange(isSpinAsked_, false)) return; // a reply can come twice
    Value result = reply["list"][1];
    // `||` binds tighter than `?:`, so a `cs_error` or a running free game leaves, and anything
    // else, such as `out_of_coins` in the base game, goes to refuse().
    if (isRefused(BATCH_SPIN, reply)) {
        // A free spin waits on the server: entering anew brings it back.
        return result["cs_error"] || slotDataManager.getFreeGameState() ? leave() : refuse(result);
    }
    slotDataManager.onRecvBatchSpinData(result);
    dispatchEvent(Events::ON_SPIN_RESULT, reply);
}

void SlotProtocolManager::leave()
{
    send_codeInfo_VL(Splunk_Type::Error, {{"current", "coin_error"},
                                          {"tid", slotDataManager.getThemeId()},
                                          {"isInFG", slotDataManager.getFreeGameState() ? 1 : 0},
                                          {"msg", "header_to_lobby_scene"}});
    EventCenter::pushEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME);
}

// ON_SPIN_REFUSED goes out last, after slot data and balance have been dealt with. A result with
// `coins` 500 skips the correction; one without a number there reads as -1 and asks for it.
void SlotProtocolManager::refuse(const Value& result)
{
    const User& user = User::getInstance();
    send_codeInfo_VL(Splunk_Type::CoinError, {{"aid", 641},
                                              {"serverCoins", user.serverCoins},
                                              {"clientCoins", user.getCoins()},
                                              {"tid", slotDataManager.getThemeId()},
                                              {"event_type", 2}});
    slotDataManager.onSpinRefused(result);
    // The server may have booked the spin, and told of it in a way that nobody can read.
    if (result["coins"].toNumber(-1) < 0) Ports::Balance::correct();
    dispatchEvent(Events::ON_SPIN_REFUSED);
}

void SlotProtocolManager::onCollected(const Value& reply)
{
    // It was not paid. The feature waits on the server: entering anew brings it back, with the balance that
    // counts.
    if (isRefused(COLLECT_COINS, reply)) return leave();
    slotDataManager.onRecvCollectCoinsData(reply);
    dispatchEvent(Events::ON_COLLECT_COINS_BACK, reply);
    // The member is emptied before the call, so a callback that starts another collect can store
    // its own.
    std::exchange(collectCoinsCallback_, {})(reply);
}

// --- Analytics ---

void SlotProtocolManager::sendSpinFeatureRecord(const std::string& command, const Value& data) const
{
    // Looks where a spin has its result, so a reply without such a list records nothing.
    Value result = data["list"][1];
    if (!result["free_game"] && !result["bonus_game"]) return;
    Value record = themeRecord(103, "theme_feature_triggered", command);
    record.set("bet", slotDataManager.getCurBet());
    record.set("free_triggered", result["free_game"] ? 1 : 0);
    record.set("bonus_triggered", result["bonus_game"] ? 1 : 0);
    send_codeInfo_VL(Splunk_Type::ACTION, record);
}

void SlotProtocolManager::sendThemeSplunkInfo(const std::string& msg) const
{
    send_codeInfo_VL(Splunk_Type::ACTION, themeRecord(102, "theme_spot", msg));
}

Value SlotProtocolManager::themeRecord(int aid, const char* current, const std::string& msg) const
{
    return {{"msg", msg},
            {"pid", PID::theme_game},
            {"aid", aid},
            {"current", current},
            {"tid", slotDataManager.getThemeId()},
            {"is_fg", slotDataManager.getFreeGameState() ? 1 : 0},
            {"is_auto", slotDataManager.isAutoSpin() ? 1 : 0}};
}
