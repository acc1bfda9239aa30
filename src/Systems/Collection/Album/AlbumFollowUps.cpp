/*
 * Decides whether an offer or the group's invitation follows the album. Each candidate passes its
 * own conditions first and asks mayOpen() last, so a refusal leaves the stored state as it was and
 * the popup stays due.
 */
#include "src/Systems/Collection/Album/AlbumFollowUps.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

// One flag of 0 is enough; an empty list means that nothing is left.
bool hasRushOfferLeft(const Value& state)
{
    for (const Value& flag : state["purchase_flag"].list())
        if (flag == 0) return true;
    return false;
}

bool hasRechargeGiftLeft(const Value& state)
{
    return state["total_purchase"].number() < state["purchase_line"][2].number(249);
}

bool popCardOffer(int id, bool (*isOfUse)(const Value& state))
{
    constexpr int kPause = 1800;
    auto& hub = ActivityCenterControl::getInstance();
    Value record = hub.getActivityData(id);
    std::string name = record["activityName"].text();
    const ActivityConfigEntry* entry = hub.getActivityConfig(name);
    if (record["popup"].number() == 0 || !entry || !isOfUse(entry->state())) return false;
    if (!hub.canPlay(name) || !entry->mayPopUpByItself()) return false;
    double last = libMM::getTimeForKey(ActivityBaseDialogCreator::autoPopKey(id));
    // The server's time is in milliseconds, the stored one in seconds. A popup shown 1200 seconds
    // ago blocks the offer, one shown 1800 seconds ago does not, and 0 means that none is
    // recorded.
    if (last != 0 && ServerClock::getServerTime() / 1000 - last < kPause) return false;
    if (!mayOpen(Reason::Offer, "album sale")) return false;

    Value data = {{"process_type", DataCenter::get("config.enter_lobby_process_type").integer(1)},
                  {"from", Origin::kAutoPop}};
    entry->touch({.params = {{"data", data}, {"act_id", id}}, .slot = record});
    return true;
}

} // namespace

bool AlbumFollowUps::checkActPop()
{
    // The second offer is tried when the first has not opened, so at most one opens.
    return popCardOffer(40012, hasRushOfferLeft) || popCardOffer(40008, hasRechargeGiftLeft);
}

bool AlbumFollowUps::popSuperGroupDialog(const Once<Value>& closed)
{
    constexpr const char *kPopup = "super_group", *kRatioKey = "cache_collection_card_ratio";
    constexpr double kThresholds[] = {0.5, 0.7, 0.9};
    const auto& control = CollectionControl::getInstance();
    auto& popups = PopupController::getInstance();
    if (!popups.getPopupDialogConfig(kPopup) || !control.isExistSetCompleted() || CurrentScene::inTheme())
        return false;

    double ratio = static_cast<double>(control.getCardCount()) / control.getCardMaxCount();
    double cached = libMM::getFloatForKey(kRatioKey, -1);
    auto isPassed = [=](double threshold) { return cached < threshold && threshold <= ratio; };
    // With a stored 0.45 and a ratio of 0.72, both 0.5 and 0.7 are passed. That gives one
    // invitation, and storing 0.72 leaves 0.9 as the next threshold. With nothing stored, a ratio
    // below 0.9 will do, as a completed set has been required above.
    if (cached == -1 ? ratio >= 0.9 : std::ranges::none_of(kThresholds, isPassed)) return false;
    if (!mayOpen(Reason::Offer, "invitation")) return false;
    libMM::setFloatForKey(kRatioKey, ratio);
    // The result is true although the popup may still be waiting for the win layer; the ratio has
    // been stored by then.
    OnScreen::await(Layer::Win, [&popups, closed] {
        popups.popupDialogDirectly(kPopup, {{"from", "collection"}}, closed);
    });
    return true;
}
