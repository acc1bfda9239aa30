/*
 * Compares what the watch has recorded with what could have been reached, and prints four lists.
 * The first two hold everything that was sent or opened, whatever the arguments. The two of missed
 * names are narrowed by the event and by the hunt, and when both are given, a name must pass both.
 */
#include "tools/wander/Reach.h"

#include "server/EventRules.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/wander/AchievementHunt.h"
#include "tools/wander/Watch.h"

#include <cstdio>

namespace {

/// It is named after the event, or waits for the event's package.
bool isPopupOf(int event, const std::string& key)
{
    // A calendar row with a switch decides alone, by its name anywhere in the key. Other events go
    // on to the activity configuration, where they must have an entry.
    for (const Value& row : Calendar::rows().list())
        if (row["switch"] && row["id"] == event) return key.find(row["name"].text()) != std::string::npos;
    const ActivityConfigEntry& entry = *ActivityQueries::getActivityByActivityNumberConfig(event);
    const PopupEntry* popup = PopupController::getInstance().getPopupDialogConfig(key);
    // Here the name must begin the key; otherwise only the popup's first package counts.
    return key.starts_with(entry.name) ||
           (popup && !popup->packages.empty() && popup->packages.front().key == entry.plainKey());
}

} // namespace

void printReach(const Watch& watch, int event, bool hunts)
{
    std::string sent, opened, neverSent, neverOpened;
    auto isWanted = [&](const std::string& name) { return !hunts || AchievementHunt::owns(name); };
    for (const auto& [command, count] : watch.commands()) sent += " " + command;
    // Event 0 stands for no event, so all commands are candidates.
    for (const std::string& command : event ? EventRules::commandsOf(event) : Command::names())
        if (!watch.commands().contains(command) && isWanted(command)) neverSent += " " + command;
    for (const std::string& key : watch.popups()) opened += " " + key;
    for (const std::string& key : watch.popupKeys())
        if (!watch.popups().contains(key) && isWanted(key) && (!event || isPopupOf(event, key)))
            neverOpened += " " + key;
    printf("sent:%s\nopened:%s\nnever sent:%s\nnever opened:%s\n", sent.c_str(), opened.c_str(),
           neverSent.c_str(), neverOpened.c_str());
}
