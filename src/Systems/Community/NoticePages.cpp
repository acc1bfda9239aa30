// The events center's pages on notifications and on the game's communities, and what leads to two of these
// from elsewhere: an advert, and a popup that shows the same.

#include "src/Common/ClassRegistry.h"
#include "src/Common/DeviceFlags.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterInfoPage.h"
#include "src/Systems/Activity/Generic/ActivityPoster.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/UI/Popup/Popup.h"

namespace {

// The pages built here differ in title, line, motif, caption and action. The last argument of the
// look is "gift" for each of them.
std::shared_ptr<Object> noticePage(const char* title, const char* line, const char* motif,
                                   const char* caption, std::function<void()> open)
{
    return std::make_shared<ActivityCenterInfoPage>(ActivityCenterInfoPage::Info{
        ActivityCenterInfoPage::lookOf(title, line, motif, "gift"), caption, std::move(open)});
}

// The status is read when the page is created, so a page built before the player turned
// notifications on keeps its old text and button until it is created again.
std::shared_ptr<Object> notificationPage(const Value&, const Once<>&)
{
    if (DeviceFlags::isOpenNotifStatus())
        return noticePage("You Are in the Know", "You hear of new events and gifts as soon as they come.",
                          "bell", "OK", {});
    return noticePage("Stay in the Know", "Hear of new events and gifts as soon as they come.", "bell",
                      "TURN ON", CommunityController::askForNotifications);
}

// The returned factory copies the pointers and not the texts, so callers must pass strings that
// outlive it, as the literals in the table below do.
ClassRegistry::Factory communityPage(const char* title, const char* motif, const char* caption,
                                     std::function<void()> open)
{
    return [=](const Value&, const Once<>&) {
        return noticePage(title, "News, other players, and gift links with free coins!", motif, caption,
                          open);
    };
}

// A string literal as the last argument selects this overload, while a function such as
// `visitFanPage` selects the one above. The lambda passed on below cannot become a `const char*`,
// so the call reaches the other overload and does not recurse.
ClassRegistry::Factory communityPage(const char* title, const char* motif, const char* caption,
                                     const char* link)
{
    return communityPage(title, motif, caption, [link] { CommunityController::visitPage(link); });
}

// The slot is read when the factory runs, so one entry serves slots of different sizes.
ClassRegistry::Factory advertOf(const char* activity)
{
    return [activity](const Value& slot, const Once<>&) {
        return std::make_shared<ActivityPoster>(activity, Size{static_cast<float>(slot["width"].number()),
                                                               static_cast<float>(slot["height"].number())});
    };
}

// Both the table and the popups below use these names. They are constants so that a popup cannot
// ask for another name than the one under which its page is registered.
constexpr const char *kSuperGroupPage = "Systems/Community/SuperGroup/ActivityCenterDialog",
                     *kWhatsAppPage = "Systems/Community/WhatsApp/ActivityCenterWhatsapp";

// clang-format off
const ClassRegistry::Entry noticePages[] = {
    {"Systems/Notification/ActivityCenterNotification", notificationPage},
    {kSuperGroupPage, communityPage("Super Group", "friends", "JOIN", "openSetttingsOthers05Url")},
    {kWhatsAppPage, communityPage("Daily Rewards", "chat", "FOLLOW", "openSetttingsOthers06Url")},
    {"Systems/Inbox/GuideAttention/ActivityCenterFb", communityPage("Follow Us", "heart", "FOLLOW", CommunityController::visitFanPage)},
    {"Systems/Inbox/GuideAttention/ActivityCenterIns", communityPage("Follow Us", "star", "FOLLOW", "openSetttingsOthers02Url")},
    {"Systems/Inbox/GuideAttention/ActivityCenterTwitter", communityPage("Follow Us", "chat", "FOLLOW", "openSetttingsOthers04Url")},
    {"Systems/Community/SuperGroup/LobbyAd", advertOf("super_group")},
    {"Systems/Community/WhatsApp/LobbyAd", advertOf("follow_rewards_whatsapp")},
};
// clang-format on

const Popup<CreatorNode> superGroupPopup("super_group", {"activity_common"}, [](const Value&) {
    // The page is looked up when the popup's content is made, not while the statics are set up.
    return ClassRegistry::create<CreatorNode>(kSuperGroupPage);
});
const Popup<CreatorNode> whatsAppPopup("follow_rewards_whatsapp_popup", {"activity_common"},
                                       [](const Value&) {
                                           return ClassRegistry::create<CreatorNode>(kWhatsAppPage);
                                       });

} // namespace
