#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

void openGuideCheck(const Row& row, const TouchRequest& request)
{
    if (request.isFrom(Origin::kLobby) && hasEventsCenterPopup())
        open(row, OpenStyle::Tail, kEventsCenterPopup,
             {{"form", Origin::kLobby}, {"act_id", row.id()}, {"default_page", 1}});
    else if (request.isFrom(Origin::kLobby) || request.isFrom(Origin::kStore))
        open(row, OpenStyle::Tail, "user_guide_check_dialog");
}

/// Adverts that ask the player to check in, or to allow notifications.
Rows reminders()
{
    // clang-format off
    return {
        Row("guide_check", 1019, whenService("guideCtl.canPlayWeekCard", 2), openGuideCheck, moduleAd("Systems/UserGuide/UserGuideCheck/GuideCheckAdNode")).tapOpens().silent(),
        Row("notification_open", 1017, {}, directWithoutData("notification_pop"), layout("notification/ui/inbox_ggw")).package("notification"),
    };
    // clang-format on
}

const Family reminderFamily(21, reminders);

} // namespace
} // namespace ActivityRows
