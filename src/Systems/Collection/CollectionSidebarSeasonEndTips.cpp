/*
 * Fills a sidebar bubble with a countdown to the season's end, and registers it under its path.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

/// The sidebar's bubble of a season's last week: the time that is left for its task.
class CollectionSidebarSeasonEndTips : public SidebarTip {
public:
    CollectionSidebarSeasonEndTips() : SidebarTip("card_album", {{"title", "Season Ends Soon"}})
    {
        // The wording is chosen once, when the bubble is built. With the task completed, the time
        // itself ends the sentence; otherwise " left" follows it.
        CountDownStyle style{.before = CollectionSeason::isSeasonCompleted() ? "New prizes to win in\n"
                                                                             : "Win the season's prize!\n",
                             .after = CollectionSeason::isSeasonCompleted() ? "" : " left"};
        // The end is read once and captured, while the remaining time is computed anew. The empty
        // argument is the callback for zero, where nothing needs to happen.
        CountDownLabel::start(
            need<Label>("root.line"),
            [end = CollectionSeason::getSeasonTs()] { return ServerClock::getTsLeftTimeNew(end); }, {},
            style);
    }
};

const auto seasonEndTipsEntry = ClassRegistry::entryOf<CollectionSidebarSeasonEndTips>(
    "Systems/Collection/CollectionSidebarSeasonEndTips");

} // namespace
