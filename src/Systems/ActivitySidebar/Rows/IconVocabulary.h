#pragma once

#include "src/Systems/ActivitySidebar/SidebarEntry.h"

/// The words in which the sidebar's icon rows are written. A rule that only one row needs is a function in
/// that row's file.
///
///     Row("summer_mini_game", gate(35), packIcon(), newMark()).height(133),
///
/// No row hands its icon to a feature. Whoever needs one, as the target of a flight, asks
/// ActivitySidebarController::getSideBarItemNode().
namespace SidebarIcons {

using Rows = SidebarEntries::Rows;
using Mark = NewlyOpened;
using Test = SidebarEntry::Test;

/// How a row makes its icon.
struct Icon {
    SidebarEntry::Builder create;
    /// False in a build that lacks the class or controller. The row then takes no slot and downloads nothing.
    Test isBuilt = [](const SidebarEntry&) { return true; };
};

/// Unless it says otherwise, a row waits for the package that is named like its key.
struct Row : SidebarEntry {
    Row(std::string name, Test shows, Icon icon, std::optional<NewlyOpened> mark = {});

    Row& height(float slotHeight);
    Row& package(std::function<std::string()> name);
    Row& package(const char* name);
    Row& noPackage();
    Row& canCollect(Test test);
};

// --- Visibility tests ---

/// The event runs, and the registry does not hide it. Below its unlock level its icon is a locked one.
Test gate(int level = 2);
/// The event runs and is unlocked.
Test playable(int level);
Test fromLevel(int level);
/// A module that is asked through Services says yes.
Test ask(const char* question, Value request = {});
/// Fetches the package that is named like the key, whatever the test says.
Test fetch(Test test);
Test both(Test first, Test second);
bool inTheme(const SidebarEntry&);
bool outsideTheme(const SidebarEntry&);
/// The server's block of the row's activity; null when there is none.
Value stateOf(const SidebarEntry& entry);

// --- Icons ---

/// The "SidebarItem" of the activity's package, or else the generic one.
Icon packIcon();
/// Another class of the activity's package, or else the same as packIcon().
Icon packClass(const char* classKey);
/// As packIcon(), for a game that is played through its controller.
Icon gameIcon();
/// What the activity's controller makes in createSideBar().
Icon controllerIcon();
/// The same for a promotion, which gets a generic controller when it has none.
Icon promoIcon();
/// A class by its path in the ClassRegistry.
Icon moduleIcon(const char* path);
/// The node that a module answers through Services.
Icon serviceIcon(const char* question, Value request = {});
/// In a build without this icon, the same as packIcon().
Icon orPackIcon(Icon own);

// --- NEW marks ---

/// Returns each season, and is hidden on the event's last day.
NewlyOpened newMark();
/// The same, but also shown on the last day.
NewlyOpened newMarkToTheEnd();

} // namespace SidebarIcons
