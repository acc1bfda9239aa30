/*
 * Builds the page that announces new card sets, either with a countdown to the next ones or with
 * word that the latest have come. The registry entry at the end makes it available under a class
 * path.
 */
#include "engine/text/Label.h"
#include "rules/Collection/CollectionConfig.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Collection/Ad/CollectionAdDialog.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

/// The events center's page of the season's new sets: those that open within three days, else the latest.
std::shared_ptr<Object> makeNewSetsPage(const Value&, const Once<>&)
{
    constexpr double kNear = 3 * 86'400;
    std::vector<int> lastSets = CollectionSeason::getNewSet();
    if (lastSets.empty()) return std::make_shared<CollectionAdDialog>(); // the season changed meanwhile
    // Capped at the list's length, so that opened - 1 stays a valid index.
    int opened = std::min(CollectionSeason::getNewSetState(), static_cast<int>(lastSets.size()));
    auto secondsLeft = [opening = CollectionSeason::getOpenInfo(opened + 1).open_ts] {
        return ServerClock::getTsLeftTimeNew(opening);
    };
    // Before the first opening the coming set is shown however far off it is, as there is no
    // latest one. With 1 of 3 opened, index 1 is shown within the three days and index 0 before
    // that.
    bool isComing = opened == 0 || (opened < std::ssize(lastSets) && secondsLeft() <= kNear);

    auto page = std::make_shared<CollectionAdDialog>(
        CollectionConfig::lineOfSet(lastSets[static_cast<size_t>(isComing ? opened : opened - 1)]));
    page->root().need<Label>("label_title").setText("NEW SETS");
    auto& line = page->root().need<Label>("label_line");
    line.setText("Fresh cards have come\nto your album!");
    if (isComing && secondsLeft() > 0)
        CountDownLabel::start(line, secondsLeft,
                              [] { EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::REFRESH); },
                              {.before = "They come to your album in\n"});
    return page;
}

const ClassRegistry::Entry newSetsPageEntry("Systems/Collection/Offer/ActivityCenterDialog", makeNewSetsPage);

} // namespace
