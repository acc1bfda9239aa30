/*
 * Receives uncaught errors through the engine's hook, adds a call stack and sends the text as JSON
 * to the report address. onError calls sendMsgToServer first, which itself returns at once in
 * debug mode or on a Mac. In debug mode onError then logs the text and shows it in a window.
 */
#include "src/Common/ScriptErrorMsg.h"

#include "engine/core/CallStack.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"
#include "engine/io/Http.h"
#include "engine/scene/Window.h"
#include "platform/Device.h"
#include "src/Config/Config.h"
#include "src/Ports/Player.h"

#include <cmath>
#include <exception>

namespace {

struct Sent {
    double second = 0; // in which the last report went out
};

/// How the server numbers the store builds.
int platformCode()
{
    const Device& device = Device::shared();
    const bool builds[] = {device.isIOS(),          device.isAmazon(), device.isHuawei(), device.isChromeOS(),
                           device.isFacebook(),     device.isWeb(),    device.isWinRT(),  device.isSamsung(),
                           device.isSamsungCloud(), device.isAptoide()};
    // The first match wins and its place gives the number: iOS 2, Amazon 3, and so on; 1 remains
    // for a build that none of the tests recognizes.
    for (size_t i = 0; i < std::size(builds); ++i)
        if (builds[i]) return static_cast<int>(i) + 2;
    return 1;
}

std::string reportText(const std::string& text)
{
    std::string report =
        format("[ (platform = %s,  version=%s, Hot_version=%d)\n%s\n]", Config::platform().c_str(),
               Config::version().c_str(), Config::HOTUPDATE_VERSION, text.c_str());
    // Double line breaks go first, so that at most a single one is left before the bracket for the
    // next step: a text ending in a line break still closes with "]" right behind it.
    report = replaceAll(report, "\n\n", "\n");
    report = replaceAll(report, "\n]", "]");
    return replaceAll(report, "'", "\"");
}

Value record(const std::string& text)
{
    Value record{{"step", "scriptError"},
                 {"bug", reportText(text)},
                 {"p", platformCode()},
                 {"id", "0"},
                 {"c", 0},
                 {"lv", 0},
                 {"rt", 1},
                 {"new_ts", 0},
                 {"uuid", Device::shared().id()},
                 {"appV", Config::versionCode()},
                 {"debug", 0}};
    // Comes last so that the player's fields replace the zeros set above.
    for (const auto& [key, value] : Ports::Player::errorFields().fields()) record.set(key, value);
    return record;
}

void onError(const std::string& what, const std::string& where)
{
    // Set only while an exception is being handled; then the stack of its origin is wanted, not
    // the one of this handler.
    bool wasThrown = std::current_exception() != nullptr;
    std::string text = "SCRIPT ERROR: " + what + " (" + where + ")\n" +
                       (wasThrown ? CallStack::ofError() : CallStack::now());
    ScriptErrorMsg::sendMsgToServer(text);
    if (!Config::appDebugMode) return;
    std::string line(40, '-');
    logs::info(line + "\n" + text + line);
    Window::showMessage(text);
}

} // namespace

void ScriptErrorMsg::install()
{
    errors::setHook(onError);
}

void ScriptErrorMsg::sendMsgToServer(const std::string& text)
{
    if (Config::appDebugMode || Device::shared().isMac()) return;
    double second = std::floor(Clock::wall());
    // Compares whole seconds, not distances: after a report at 12.2 one at 12.9 is lost, but one
    // at 13.0 goes out.
    if (std::exchange(Singles::get<Sent>().second, second) == second) return;
    std::string report = json::write({{"sourcetype", "client"}, {"msg", record(text)}, {"mode", 0}});
    logs::debug(report);
    Http::shared().post(Config::reportAddress() + "/send_vl_log", report,
                        {{"Content-Type", "application/json"}}, {});
}
