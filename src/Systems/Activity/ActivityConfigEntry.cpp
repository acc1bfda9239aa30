/*
 * Holds the behaviour of one registry row. The builder calls return the row itself, so they chain,
 * and several store small functions that the queries run later, so an answer is worked out when it
 * is asked for. A tap passes through touch(), which tells the sidebar first and then runs the
 * row's own function.
 */
#include "src/Systems/Activity/ActivityConfigEntry.h"

#include "src/Model/DataCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

Value TouchRequest::data() const
{
    if (!params["data"].isTable()) params.set("data", Value::table());
    return params["data"];
}

ActivityConfigEntry::ActivityConfigEntry(std::string activityName, int id, Lock lock, Tap tap, Advert advert)
    : name(std::move(activityName)), show_lock(std::move(lock)), touchFunc(std::move(tap)),
      showFunc(std::move(advert))
{
    // With id 0 `activity_type` stays empty, and id() answers -1.
    if (id != 0) alsoId(id);
    package(name);
}

Value ActivityConfigEntry::state() const
{
    return DataCenter::get("user.activity_data." + std::to_string(id()));
}

bool ActivityConfigEntry::mayPopUpByItself() const
{
    // The veto is asked first and wins over is_auto_pop_func; a row with neither test may pop up.
    if (not_c_activities_popup && not_c_activities_popup()) return false;
    return !is_auto_pop_func || is_auto_pop_func();
}

void ActivityConfigEntry::touch(const TouchRequest& request) const
{
    if (!touchFunc) return;
    // Either mark, on the request or inside its data, is enough to make it an automatic popup.
    if (!request.isFrom(Origin::kAutoPop) && request.params["data"]["from"] != Origin::kAutoPop)
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(name);
    touchFunc(*this, request);
}

ActivityConfigEntry& ActivityConfigEntry::alsoId(int id)
{
    activity_type.push_back(id);
    return *this;
}

ActivityConfigEntry& ActivityConfigEntry::package(std::string key)
{
    return with(&ActivityConfigEntry::resource_key, [key = std::move(key)] { return key; });
}

ActivityConfigEntry& ActivityConfigEntry::needs(std::vector<std::string> packages)
{
    Related all = related();
    // Replaces the packages of an earlier needs() but keeps the themes, while needsTheme()
    // appends, so the two can be chained in either order.
    all.keys = std::move(packages);
    return with(&ActivityConfigEntry::relative_resource_key, [all] { return all; });
}

ActivityConfigEntry& ActivityConfigEntry::needsTheme(int themeId)
{
    Related all = related();
    all.themeKey.push_back(themeId);
    return with(&ActivityConfigEntry::relative_resource_key, [all] { return all; });
}

ActivityConfigEntry& ActivityConfigEntry::neverPops()
{
    return with(&ActivityConfigEntry::not_c_activities_popup, [] { return true; });
}
