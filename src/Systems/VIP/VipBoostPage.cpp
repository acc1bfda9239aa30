/*
 * Builds the events center's page for a running VIP boost and enters it in the class registry
 * under a fixed name.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterInfoPage.h"
#include "src/Systems/VIP/VIPController.h"

namespace {

std::shared_ptr<Object> makeVipBoostPage(const Value&, const Once<>&)
{
    return std::make_shared<ActivityCenterInfoPage>(ActivityCenterInfoPage::Info{
        .look = ActivityCenterInfoPage::lookOf("VIP Boost", "Your boost is running. Enjoy it while it lasts!",
                                               "crown", "bolt"),
        .caption = "OK",
        .secondsLeft = [] {
            // Asks the controller for the end at each call, so a changed end in the record counts
            // from the next call on.
            return ServerClock::getTsLeftTimeNew(VIPController::getInstance().getVipBoostEndTs());
        }});
}

const ClassRegistry::Entry vipBoostPage("Systems/Vip/ActivityCenterBoosterActivate", makeVipBoostPage);

} // namespace
