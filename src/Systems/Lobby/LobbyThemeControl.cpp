/*
 * Keeps the list of the lobby's themes, tells which of them are unlocked and leads the player into
 * one. onEnterLobby checks the server's list and stores it in the DataCenter, from where themeInfo
 * reads it for the other methods. It also notes the player's level, against which showUnlocked
 * finds the themes that a later level event has opened. enterTheme passes the lock, the check for
 * an update and the wait for packages, in this order, before it opens the theme. Other systems
 * reach some of this through the ports that the constructor fills.
 */
#include "src/Systems/Lobby/LobbyThemeControl.h"

#include "src/Common/Feature.h"
#include "src/Common/ThemeIds.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Lobby.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

#include <climits>

namespace {

std::string nameOf(int theme_id)
{
    const ThemeEntry* theme = findTheme(theme_id);
    return theme ? theme->name : "This slot";
}

bool isLevelReached(const Value& theme)
{
    return User::getInstance().getLevel() >= theme["need_level"].number();
}

} // namespace

const Feature<LobbyThemeControl> lobbyThemeFeature;

LobbyThemeControl::LobbyThemeControl() : Controller(ResetTurn::LobbyThemeControl)
{
    Ports::Lobby::themeInfo.provide(*this, &LobbyThemeControl::themeInfo);
    Ports::Lobby::hasLobbyThemeData.provide(*this, [this] { return !themeInfo().empty(); });
    Ports::Lobby::setCurrentThemeId.provide(*this, &LobbyThemeControl::setCurrentThemeId);
    Ports::Lobby::loadPlayedThemes.provide(*this, [] {
        User::getInstance().setRecentThemeList(LoginControl::getInstance().loadPlayedThemes());
    });
    Ports::Lobby::downloadTheme.provide(*this, [](int theme_id) {
        DownloadController::getInstance().download(DOWNLOAD_TYPE::THEME, theme_id);
    });
    onEvent(EVENTNAMES::USER::LEVEL,
            [this](const Value& data) { showUnlocked(static_cast<int>(data["level"].integer())); });
}

// With the level unset, the next level event only sets a new starting point and does not announce
// old themes as new.
void LobbyThemeControl::reset()
{
    currentThemeId_ = -1;
    knownLevel_.reset();
}

/// The device remembers the themes that were played, the latest first.
void LobbyThemeControl::setCurrentThemeId(int theme_id)
{
    currentThemeId_ = theme_id;
    // The id is kept even then, so currentThemeId is right for event themes too. A negative id
    // means the lobby, which is nothing to remember.
    if (theme_id < 0 || ThemeIds::checkIsActThemeID(theme_id)) return; // an event's theme is in no list
    Value played = LoginControl::getInstance().loadPlayedThemes();
    // Taken out before it is put in front, so that a theme is listed once: 8 played after 5, 8, 3
    // gives 8, 5, 3. Places count from 1, and 0 means that it is not in the list.
    if (size_t place = played.placeOf(theme_id)) played.removeItem(place);
    played.insert(1, theme_id);
    LoginControl::getInstance().SavePlayedThemes(played);
    Ports::Lobby::loadPlayedThemes();
}

std::string LobbyThemeControl::iconOf(int theme_id)
{
    const ThemeEntry* theme = findTheme(theme_id);
    // A theme that the application's own list lacks gets the picture "poster_plain".
    return "lobby/nopack/poster_" + std::string(theme ? theme->resourceId : "plain") + ".png";
}

bool LobbyThemeControl::isUnlocked(const Value& theme)
{
    return isLevelReached(theme) || ChargeBonusController::getInstance().canPlayAllUnLock();
}

/// The themes that a level-up has opened. One spin can raise the level by several.
void LobbyThemeControl::showUnlocked(int level)
{
    // From level 3 to 6, `before` is 3, and themes that need 4, 5 or 6 are announced. Without a
    // known level `before` is the new level itself. The test below is isLevelReached and not
    // isUnlocked, as themes opened by the charge bonus are not the level's doing.
    int before = std::exchange(knownLevel_, level).value_or(level);
    Value opened = Value::table();
    for (const Value& theme : themeInfo().list())
        if (theme["need_level"].number() > before && isLevelReached(theme)) opened.add(theme);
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
    Value themes = Value::table(), told = reply["theme_info"];
    // Drops records without a usable id. The upper bound matters because idOf casts the id to an
    // int.
    for (const auto& [place, theme] : told.fields())
        if (double id = theme["theme_id"].number(); id >= 1 && id <= INT_MAX) themes.add(theme.deepCopy());
    knownLevel_ = User::getInstance().getLevel();
    // Has to be read before the new list is stored below, which would make it false for a good
    // first list.
    bool wereUnknown = themeInfo().empty();
    // After a damaged list the earlier one stays. Without an earlier one, the server is asked once more.
    if (themes.empty() || themes.length() != told.count()) {
        if (!wereUnknown) return;
        // A reply that bears Balance's own mark does not ask again, which would go round without
        // end. What is usable of it is stored instead; if that is nothing, the next reply still
        // counts as the first.
        if (reply["from"].text() != Balance::kFrom) return Balance::getInstance().refresh();
    }
    DataCenter::set("user.lobby",
                    {{"themeInfo", themes}, {"recommend_group", reply["recommend_group"].deepCopy()}});
    // Only the first list is announced. A later one replaces it silently and shows when the lobby
    // next fills its themes.
    if (!wereUnknown) return;
    Ports::Lobby::loadPlayedThemes();
    EventCenter::pushEvent(EVENTNAMES::LOBBY::THEMES_KNOWN);
}

Value LobbyThemeControl::getThemeData(int theme_id) const
{
    for (const Value& theme : themeInfo().list())
        if (idOf(theme) == theme_id) return theme;
    return {};
}

void LobbyThemeControl::enterTheme(int theme_id, const std::string& from, bool isHigh)
{
    if (Value theme = getThemeData(theme_id); !isUnlocked(theme))
        return Banner::show(nameOf(theme_id) + " opens at level " + theme["need_level"].toText() + ".");
    if (LoginControl::getInstance().needUpdate(true)) return askForUpdate(theme_id);
    // Runs once the packages are settled, perhaps much later, so it holds copies of its arguments.
    // If they did not arrive, it does nothing.
    auto open = [theme_id, from, isHigh](bool isHere) {
        if (isHere && !ThemeEntrance::getInstance().enterTheme(theme_id, from, isHigh))
            askForUpdate(theme_id); // this build lacks its code
    };
    std::vector<PopupEntry::Package> packages;
    for (const char* type : {"theme_loading", "theme_loading2", "theme"})
        packages.push_back({type, ThemeIds::checkThemeID(theme_id)});
    PopupController::getInstance().waitForPackages(packages, true, open);
}

void LobbyThemeControl::enterFavourite()
{
    // Recently played themes come first, the latest leading, then the lobby's order. The first
    // unlocked one wins: if 8 is locked in 8, 5, the player enters 5. Without an unlocked theme
    // nothing happens.
    for (const Value& themes : {User::getInstance().getRecentThemeList(), themeInfo()})
        for (const Value& theme : themes.list())
            if (isUnlocked(theme)) return enterTheme(idOf(theme));
}

void LobbyThemeControl::askForUpdate(int theme_id)
{
    PopupController::getInstance().popupDialogDirectly(
        "update02", {{"name", nameOf(theme_id)}, {"icon", iconOf(theme_id)}});
}
