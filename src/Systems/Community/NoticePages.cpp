// The events center's pages on notifications and on the game's communities.

#include "src/Common/ClassRegistry.h"
#include "src/Common/DeviceFlags.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterInfoPage.h"
#include "src/Systems/Community/CommunityController.h"

namespace {

std::shared_ptr<Object> noticePage(const char* title, const char* line, const char* motif,
                                   const char* caption, std::function<void()> open)
{
    return std::make_shared<ActivityCenterInfoPage>(ActivityCenterInfoPage::Info{
        ActivityCenterInfoPage::lookOf(title, line, motif, "gift"), caption, std::move(open)});
}

std::shared_ptr<Object> notificationPage(const Value&, const Once<>&)
{
    if (DeviceFlags::isOpenNotifStatus())
        return noticePage("You Are in the Know", "You hear of new events and gifts as soon as they come.",
                          "bell", "OK", {});
    return noticePage("Stay in the Know", "Hear of new events and gifts as soon as they come.", "bell",
                      "TURN ON", CommunityController::askForNotifications);
}

ClassRegistry::Factory communityPage(const char* title, const char* motif, const char* caption,
                                     std::function<void()> open)
{
    return [=](const Value&, const Once<>&) {
        return noticePage(title, "News, other players, and gift links with free coins!", motif, caption,
                          open);
    };
}

ClassRegistry::Factory communityPage(const char* title, const char* motif, const char* caption,
                                     const char* link)
{
    return communityPage(title, motif, caption, [link] { CommunityController::visitPage(link); });
}

// clang-format off
const ClassRegistry::Entry noticePages[] = {
    {"Systems/Notification/ActivityCenterNotification", notificationPage},
    {"Systems/Community/SuperGroup/ActivityCenterDialog", communityPage("Super Group", "friends", "JOIN", "openSetttingsOthers05Url")},
    {"Systems/Community/WhatsApp/ActivityCenterWhatsapp", communityPage("Daily Rewards", "chat", "FOLLOW", "openSetttingsOthers06Url")},
    {"Systems/Inbox/GuideAttention/ActivityCenterFb", communityPage("Follow Us", "heart", "FOLLOW", CommunityController::visitFanPage)},
    {"Systems/Inbox/GuideAttention/ActivityCenterIns", communityPage("Follow Us", "star", "FOLLOW", "openSetttingsOthers02Url")},
    {"Systems/Inbox/GuideAttention/ActivityCenterTwitter", communityPage("Follow Us", "chat", "FOLLOW", "openSetttingsOthers04Url")},
};
// clang-format on

} // namespace
