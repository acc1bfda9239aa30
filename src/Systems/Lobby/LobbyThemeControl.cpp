#include "src/Systems/Lobby/LobbyThemeControl.h"

#include "src/Common/Services.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/CommonUI/Banner.h"
#include "src/Systems/Lobby/ThemeList.h"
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
    answer("LobbyThemeControl.themeInfo", [this](const Value&) { return themes_; });
    answer("LobbyThemeControl.hasLobbyThemeData",
           [this](const Value&) { return Value(hasLobbyThemeData()); });
    answer("LobbyThemeControl.reset", [this](const Value&) {
        themes_ = Value::table();
        return Value();
    });
}

void LobbyThemeControl::onEnterLobby(const Value& reply)
{
    if (reply["theme_list"].isTable()) themes_ = reply["theme_list"].deepCopy();
}

void LobbyThemeControl::enterTheme(int theme_id)
{
    for (const Value& theme : themes_.list())
        if (theme["theme_id"] == Value(theme_id) && theme["soon"])
            return Banner::show(nameOf(theme_id) + " opens its gates soon!");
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
