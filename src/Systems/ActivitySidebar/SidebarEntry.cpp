/*
 * Collects row functions as their file-scope objects are constructed, and join() later calls them
 * in order of group and place to build one list.
 */
#include "src/Systems/ActivitySidebar/SidebarEntry.h"

#include <map>

namespace {

using EntryPlace = std::pair<SidebarGroup, int>;

std::multimap<EntryPlace, SidebarEntries::Rows (*)()>& entryLines()
{
    // Created on first use, because registering objects in other files may be constructed before
    // this file's own statics.
    static std::multimap<EntryPlace, SidebarEntries::Rows (*)()> lines;
    return lines;
}

} // namespace

SidebarEntries::SidebarEntries(SidebarGroup group, int place, Rows (*rows)())
{
    entryLines().emplace(EntryPlace(group, place), rows);
}

SidebarEntries::Rows SidebarEntries::join(bool isUserLL)
{
    Rows first, others;
    for (const auto& [place, rows] : entryLines()) {
        // For such a user the advertisement group also moves ahead of the others.
        bool isFirst = place.first == SidebarGroup::feature_storage_center_lobby ||
                       (isUserLL && place.first == SidebarGroup::advertisement);
        for (SidebarEntry& entry : rows()) (isFirst ? first : others).push_back(std::move(entry));
    }
    first.insert(first.end(), others.begin(), others.end());
    return first;
}
