#include "src/Systems/Lobby/LobbyThemeControl.h"

#include "src/Config/ThemeList.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

namespace {

Value allThemes()
{
    Value list = Value::table();
    for (const ThemeEntry& theme : THEME_LIST)
        list.add({{"theme_id", theme.theme_id},
                  {"name", theme.name},
                  {"resourceId", theme.resourceId},
                  {"year", theme.year},
                  {"basebet", theme.basebet}});
    return list;
}

std::string nameOf(int theme_id)
{
    const ThemeEntry* theme = findTheme(theme_id);
    return theme ? theme->name : "This ride";
}

} // namespace

LobbyThemeControl::LobbyThemeControl()
{
    auto answer = [this](const char* name, std::function<Value(const Value&)> provider) {
        Services::provideValue(name, *this, std::move(provider));
    };
    answer("THEME_LIST", [list = allThemes()](const Value&) { return list; });
    answer("LobbyThemeControl.themeInfo", [this](const Value&) { return themeInfo(); });
    answer("LobbyThemeControl.hasLobbyThemeData",
           [this](const Value&) { return Value(!themeInfo().empty()); });
    Services::provideAction("LobbyThemeControl.checkNeedShowJpWin", *this, [](const Value&) {
        JackpotControl::getInstance().showSelfJackpotNotification();
    });
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::LEVEL,
        [this](const Value& data) { showUnlocked(static_cast<int>(data["level"].integer())); }, *this);
}

bool LobbyThemeControl::isUnlocked(const Value& theme)
{
    return User::getInstance().getLevel() >= theme["unlock_level"].number();
}

/// The themes that a level-up has opened.
void LobbyThemeControl::showUnlocked(int level) const
{
    Value opened = Value::table();
    for (const Value& theme : themeInfo().list())
        if (theme["unlock_level"] == Value(level) && !theme["soon"]) opened.add(theme);
    if (!opened.empty())
        PopupController::getInstance().addDialogToPopupTail("level_up_unlock_theme",
                                                            {{"level", level}, {"themes", opened}});
}

Value LobbyThemeControl::themeInfo() const
{
    return DataCenter::get("user.lobby.themeInfo", Value::table());
}

void LobbyThemeControl::onEnterLobby(const Value& reply)
{
    if (!reply["theme_list"].isTable()) return;
    bool wereUnknown = themeInfo().empty();
    DataCenter::updateUserData("lobby", {{"themeInfo", reply["theme_list"].deepCopy()}});
    if (wereUnknown) EventCenter::pushEvent(EVENTNAMES::LOBBY::THEMES_KNOWN);
}

void LobbyThemeControl::enterTheme(int theme_id)
{
    for (const Value& theme : themeInfo().list()) {
        if (theme["theme_id"] != Value(theme_id)) continue;
        if (theme["soon"]) return Banner::show(nameOf(theme_id) + " opens its gates soon!");
        if (!isUnlocked(theme))
            return Banner::show(nameOf(theme_id) + " opens at level " + theme["unlock_level"].toText() + ".");
    }
    PopupController::getInstance().waitForPackages({{"theme", theme_id}}, true,
                                                   [this, theme_id](bool isHere) {
                                                       if (isHere) open(theme_id);
                                                   });
}

void LobbyThemeControl::open(int theme_id)
{
    if (!ThemeEntrance::getInstance().enterTheme(theme_id))
        Banner::show(nameOf(theme_id) + " opens its gates soon!");
}
