/*
 * Answers questions about badge tasks by joining the theme being played, the table that describes
 * its tasks, and the server's lists in the base class. The current theme's id selects the
 * descriptions, and the server's target is written into their `des` lines. Progress comes from
 * walking `ts_list` up to the first unfinished task, and bet locks from comparing `curBet_` with
 * `min_bet_list`. Nothing is cached except the table, so answers follow the status and the bet at
 * once.
 */
#include "src/Systems/Badge/BadgeThemes.h"

#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "src/Common/DataFile.h"
#include "src/Common/FONTS.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/ThemeIds.h"
#include "src/Config/ThemeList.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"

#include <algorithm>

namespace {

/// Writes the target in place of a line's "{}". "{,}" stands for all digits with commas, and "{5}" for at
/// most five characters.
std::string withTarget(std::string line, double target)
{
    size_t begin = line.find('{'), end = line.find('}');
    // A line without both braces is a fixed text and stays as it is.
    if (begin == line.npos || end == line.npos) return line;
    std::string format = line.substr(begin + 1, end - begin - 1);
    // "Win {5}" has its braces at 4 and 6, so `format` is "5" and becomes the limit for
    // formatByCount4. Empty braces write the plain number.
    std::string number =
        format.empty()  ? Value(target).toText()
        : format == "," ? FONTS::format(target, true)
                        : FONTS::formatByCount4(target, static_cast<int>(Value(format).toNumber()), true);
    // The count takes in both braces, 3 characters for "{5}". Only the first pair in a line is
    // replaced.
    return line.replace(begin, end - begin + 1, number);
}

} // namespace

int BadgeThemes::getCurrentThemeId()
{
    auto theme = RunningTheme::get();
    return theme ? ThemeIds::checkThemeID(theme->getThemeId()) : 0;
}

void BadgeThemes::dealAllBriefStatusOrder()
{
    Value lobby = LobbyThemeControl::getInstance().themeInfo();
    // Without this check an empty lobby would drop every theme from the status.
    if (lobby.empty()) return;
    std::vector<Brief> ordered;
    for (const Value& theme : lobby.list()) {
        int id = LobbyThemeControl::idOf(theme);
        const Brief* item = getItemFromStatus(ThemeIds::checkThemeID(id));
        // Two lobby entries can convert to the same normal id, and the count keeps only the first.
        // findTheme gets the lobby's own id, while the status is searched by the normal one.
        if (item && findTheme(id) && std::ranges::count(ordered, item->tid, &Brief::tid) == 0)
            ordered.push_back(*item);
    }
    // The lookups in the loop need the old list, so the new one replaces it only now.
    allBriefStatus_ = std::move(ordered);
}

// --- A task ---

Value BadgeThemes::getCurThemeConfig()
{
    Value own = SlotDataManager::getInstance().getThemeConfig("BadgeTaskConfig");
    if (!own.empty()) return own;
    // Read once and kept for all themes; only the key depends on the theme being played.
    static const Value table = dataFile::read("badge tasks", "badge/BadgeTaskConfig");
    return table[std::to_string(getCurrentThemeId())];
}

std::string BadgeThemes::getTaskName(int task)
{
    Value entry = getCurThemeConfig()[task];
    return entry["name1"].text() + " " + entry["name2"].text();
}

std::string BadgeThemes::getTaskIcon(int theme, int task)
{
    Value entry = getCurThemeConfig()[task];
    // The sheet has to be loaded before hasFrame below can find a picture in it.
    if (entry["icon_plist"]) {
        std::string sheet =
            format("theme_resource/theme%d/%s.plist", theme, entry["icon_plist"].text().c_str());
        if (Files::exists(sheet)) Sheets::load(sheet);
    }
    std::string icon = entry["icon_path"].text() + ".png";
    // The '#' marks a sprite frame and is not part of the frame's own name, hence substr(1).
    return icon.starts_with('#') && Sheets::hasFrame(icon.substr(1)) ? icon : "";
}

Vec2 BadgeThemes::getTaskIconPos(int task, bool from_list)
{
    Value entry = getCurThemeConfig()[task];
    // In the list `icon_pos_list` wins, then `icon_pos`, then (0, -6). Elsewhere it is `icon_pos`,
    // then (0, -10).
    Vec2 otherwise = dataFile::point(entry["icon_pos"], from_list ? Vec2{0, -6} : Vec2{0, -10});
    return from_list ? dataFile::point(entry["icon_pos_list"], otherwise) : otherwise;
}

std::vector<std::string> BadgeThemes::getTaskDes(int theme, int task) const
{
    return describe(getCurThemeConfig()[task], getTaskTotalVal(theme, task));
}

std::vector<std::string> BadgeThemes::describe(const Value& entry, const Value& target)
{
    std::vector<std::string> lines;
    if (!target.isNumber()) return lines;
    for (const Value& line : entry["des"].list()) lines.push_back(withTarget(line.text(), target.number()));
    return lines;
}

// --- Progress ---

int BadgeThemes::getThemeLogoFrameType() const
{
    const Brief* theme = getItemFromStatus(getCurrentThemeId());
    // A theme without badges gets the same tier as a finished one.
    return theme ? BadgeConfig::openTier(theme->bin) : BadgeConfig::totalType + 1;
}

int BadgeThemes::getCurThemeTotalCount() const
{
    const Brief* theme = getItemFromStatus(getCurrentThemeId());
    return theme ? theme->count() : 0;
}

int BadgeThemes::getCurThemeTaskId() const
{
    int theme = getCurrentThemeId(), latest = 1;
    auto count = static_cast<int>(record(theme)["ts_list"].length());
    int first = 1;
    // With times 50, 90, 70, 0 the walk stops at task 4 and `latest` is 2. Completed tasks after a
    // gap are not looked at.
    for (; first <= count && isTaskComplete(theme, first); ++first)
        if (getTaskCompleteTime(theme, first) > getTaskCompleteTime(theme, latest)) latest = first;
    if (count == 0) return 0;
    if (first > count) return latest;
    int tier = BadgeConfig::getTaskType(first);
    // First-tier tasks never give way, whatever the bet. An unknown bet counts as high enough.
    if (tier == 1 || !isThemeLockBet(theme, first).value_or(false)) return first;
    // The search ends where the tier changes, so getTaskType must give another tier past the last
    // task. If no other task of the tier fits, the locked one is shown after all.
    for (int task = first + 1; BadgeConfig::getTaskType(task) == tier; ++task)
        if (!isTaskComplete(theme, task) && !isThemeLockBet(theme, task).value_or(false)) return task;
    return first;
}

// --- Locks ---

bool BadgeThemes::isTaskLock(int task, int theme) const
{
    auto& hub = ActivityCenterControl::getInstance();
    if (hub.canPlay("badge_open_all")) return false;
    // These two activities lift the locks of the one theme they name, unlike the one above.
    for (const char* opens : {"badge_open", "badge_open_extend"})
        if (hub.canPlay(opens) && hub.getActivityThemeID(opens) == theme) return false;
    return BadgeConfig::getTaskType(task) > getThemeLogoFrameType();
}

double BadgeThemes::getMinBet(int theme, int task) const
{
    return entry(theme, "min_bet_list", task).number();
}

std::optional<bool> BadgeThemes::isThemeLockBet(int theme, int task) const
{
    bool isKnown = entry(theme, "min_bet_list", task).isNumber();
    if (!curBet_ || !isKnown || isTaskComplete(theme, task)) return {};
    // A bet equal to the minimum is enough: at a minimum of 1000, 999 is locked and 1000 is not.
    return *curBet_ < getMinBet(theme, task);
}

std::optional<bool> BadgeThemes::isThemeLockBet() const
{
    return isThemeLockBet(getCurrentThemeId(), getCurThemeTaskId());
}
