#pragma once

#ifdef VEXA_DEBUG

class ActivitySidebarNode;

/// Developer tools on the sidebar; the debug console's command `sidebar` reaches them.
namespace SidebarTestHooks {

/// Adds buttons that try the share functions and print the download records, and one that shows the last
/// change of state.
void addTestTouchList(ActivitySidebarNode& view);
/// Opens and closes the sidebar without end, and logs the memory in use.
void testPressure(ActivitySidebarNode& view);
/// Stops one such loop.
void stopPressureTest(ActivitySidebarNode& view);

} // namespace SidebarTestHooks

#endif
