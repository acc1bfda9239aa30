/*
 * Decides which cards a player sees, in which order, and what a tap on one does. Two tables of
 * function pointers hold the rows: the first for cards that can pay coins, the second for the
 * others. cards() asks the rows anew at each call, so its answer follows the state of the
 * controllers behind them. The remaining methods open pages or ask for notifications, and some of
 * the rows lead back to them.
 */
#include "src/Systems/Community/CommunityController.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/Feature.h"
#include "src/Common/Links.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Network/SimpleAchievements.h"
#include "src/Ports/Friends.h"
#include "src/Ports/Services.h"
#include "src/Ports/Tickets.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

using Card = CommunityController::Card;

constexpr int kActivity = 30059;
constexpr const char* kPopup = "community_dialog";

// The answer comes in a callback, which stores it and tells the player. The function also serves
// as the callback for the return from the settings.
void learnPermission()
{
    Sdk::of(Sdk::Kind::Push).call("requestPermission", {}, [](bool isAllowed, const Value&) {
        DeviceFlags::setOpenNotifStatus(isAllowed);
        Banner::show(isAllowed ? "Notifications are on." : "Allow notifications in your device's settings.");
    });
}

bool mayOpenLinks()
{
    return !Services::isTrue("platform.isUrlForbidden");
}

// The layouts `email`, `invite` and `union` have no row, since this product lacks their features.
const Card kPayingCards[] = {
    {CommunityController::kFaceBookCard, [] { return !FaceBookControl::getInstance().isConnected(); },
     [](Node&) { FaceBookControl::getInstance().invite(); },
     [] { return FaceBookControl::getInstance().promisedReward(); }},
    {"timebonus", [] { return true; }, [](Node&) { TimeBonusControl::getInstance().collect(); }, nullptr,
     [] { return TimeBonusControl::getInstance().secondsLeft(); }},
    {"store", [] { return StoreControl::getInstance().getDailyCoins() > 0; },
     [](Node&) { StoreControl::getInstance().openStore(); },
     [] { return StoreControl::getInstance().getDailyCoins(); },
     [] { return StoreControl::getInstance().secondsToFreeCoins(); }},
};
const Card kOtherCards[] = {
    {"notification", [] { return !DeviceFlags::isOpenNotifStatus(); },
     [](Node&) { CommunityController::askForNotifications(); }},
    {"vl_bucks", [] { return Ports::Tickets::openWebShopWeb.isProvided(); },
     [](Node&) { Ports::Tickets::openWebShopWeb("community"); }},
    {"friends", [] { return Ports::Friends::openFriends.isProvided(); },
     [](Node&) { Ports::Friends::openFriends(); }},
    {"supergroup", mayOpenLinks, [](Node&) { CommunityController::visitPage("openSetttingsOthers05Url"); }},
    {"whatsapp", mayOpenLinks, [](Node&) { CommunityController::visitPage("openSetttingsOthers06Url"); }},
};

} // namespace

const Feature<CommunityController> communityFeature;

std::vector<Card> CommunityController::cards() const
{
    constexpr double kDay = 86'400'000; // milliseconds
    // Whole days of server time: 172,800,000 ms gives 2, so the second table starts at index 2,
    // with "friends". The clamp keeps the conversion to an unsigned number in range.
    auto day = static_cast<size_t>(std::clamp(ServerClock::getServerTime() / kDay, 0.0, 1e9));
    std::vector<Card> all(std::begin(kPayingCards), std::end(kPayingCards));
    // Stable, so that both groups keep the table's order: if only "timebonus" has to wait, the
    // result is "facebook", "store", "timebonus".
    std::ranges::stable_partition(all, [](const Card& card) { return !card.isWaiting(); });
    std::ranges::rotate_copy(kOtherCards, kOtherCards + day % std::size(kOtherCards),
                             std::back_inserter(all));
    // Comes after the rotation, which therefore counts all rows of the second table, offered or
    // not.
    std::erase_if(all, [](const Card& card) { return !card.isOffered(); });
    return all;
}

bool CommunityController::hasCoins()
{
    // The "timebonus" row is offered at any time, so this is true at least whenever its wait is
    // over.
    return std::ranges::any_of(kPayingCards,
                               [](const Card& card) { return card.isOffered() && !card.isWaiting(); });
}

void CommunityController::lobbyAdTouch(const Value&, const Value&, const std::string& act_name) const
{
    // Any other name leads to the dialog with the cards, at the end of the popup queue.
    if (act_name == kFaceBookCard) return FaceBookControl::getInstance().invite();
    PopupController::getInstance().addDialogToPopupTail(kPopup, {{"form", "adv"}, {"act_id", kActivity}});
}

void CommunityController::visitPage(const char* name)
{
    Links::openPage(name);
    SimpleAchievements::sendInteractionReq();
}

void CommunityController::visitFanPage()
{
    LoginControl::getInstance().openSetttingsOthers01Url();
    SimpleAchievements::sendInteractionReq();
}

/// iOS asks a player once. Later only its settings can change the answer, so they open, and the answer is
/// read again on the return.
void CommunityController::askForNotifications()
{
    // Read before learnPermission() asks again, so that the refusal known until now decides.
    bool mustOpenSettings = Device::shared().isIOS() && DeviceFlags::hasRefusedNotif();
    learnPermission();
    if (!mustOpenSettings) return;
    LoginControl& login = LoginControl::getInstance();
    // Set before the settings open, so that it is in place when the player returns.
    login.setNotificationCallback(learnPermission);
    login.openSetting();
}
