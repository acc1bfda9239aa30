/*
 * Leads from an offered advert to its reward. openAdsDialog either shows a notice or plays the
 * advert, and after a rewarded viewing it calls the screen, which can ask for the prize through
 * sendDialogTypeToWin. If the screen declines, payWithoutScreen makes the request itself. Reward
 * requests go through the shared reward_, which also tells whether a placement still awaits its
 * answer. The placement's name ties the steps together, in requests and in records alike.
 */
#include "platform/sdk/AdvertSimulator.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/User.h"
#include "src/Systems/Advantisement/ADSControl.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/PopupController.h"

// The way from an advert to its reward.

namespace {

namespace Placement = AdvantisementConfig::dialogType;

void recordAdvertAction(int bid, int aid, const std::string& dialogType, const Value& lookAd = {})
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::advertisement},
                                           {"bid", bid},
                                           {"aid", aid},
                                           {"click_from", dialogType},
                                           {"lookAd", lookAd}});
}

void recordRewardRequest(const std::string& dialogType, bool hasWatched)
{
    recordAdvertAction(2, 102, dialogType, hasWatched ? 1 : 0);
}

// The lambda keeps its own copy of `answered`, since the reply arrives after the caller's
// reference may have gone.
Once<Prize> asAdReward(const Once<AdReward>& answered)
{
    return [answered](const Prize& prize) { answered(AdReward(prize)); };
}

} // namespace

void AdvantisementControl::recordOfferShown(const std::string& dialogType) const
{
    recordAdvertAction(4, 104, dialogType);
}

void AdvantisementControl::recordWatchRequest(const std::string& dialogType) const
{
    recordAdvertAction(3, 103, dialogType);
}

/// On the return from a theme. Players who came by a paid campaign cannot put the offer off by declining it.
void AdvantisementControl::offerCoinsInLobby(const Value& lobby)
{
    auto& popups = PopupController::getInstance();
    // An entry that comes from the login gets no offer, nor does one while the same dialog is
    // already in the popup list. mayOpen() is asked last, when all else allows the offer.
    if (lobby["is_login"] || !checkCanPopupEnterLobby() || popups.checkPopupListHasAct("ad_free_coins") ||
        !mayOpen(Reason::Offer, "lobby advert"))
        return;
    popups.addDialogToPopupTail("ad_free_coins", {{"type", Placement::enter_lobby}, {"NLL", !isUserLL()}});
}

void AdvantisementControl::openAdsDialog(const std::string& dialogType, std::function<bool()> haveLookedAd)
{
    constexpr double kBeforeNewDay = 300; // seconds in which an advert could outlast the day's counts
    recordWatchRequest(dialogType);
    // With 299 seconds left the day counts as ending; with exactly 300 an advert may still start.
    bool isDayEnding = ServerClock::getTsLeftTime(User::getInstance().getNextDayTs()) < kBeforeNewDay;
    // An advert that still waits for the server may have used up the day's allowance.
    if (isDayEnding || !checkWatchBelowLimit() || reward_.isUnanswered(dialogType)) return showNoAdsDialog();
    // Both ret and realEvent must be AD_CLOSED, or the notice appears. An advert closed without a
    // reward ends silently. haveLookedAd runs only after a rewarded one, and its false leads to
    // payment without a screen.
    auto ended = [this, dialogType, haveLookedAd](const Value& outcome) {
        Value closed = RewardVideoAdEvent::AD_CLOSED;
        if (outcome["ret"] != closed || outcome["realEvent"] != closed) return showNoAdsDialog();
        if (outcome["isRewarded"] && !haveLookedAd()) payWithoutScreen(dialogType);
    };
    if (ADSControl::getInstance().showAds(ended, dialogType)) sendSetAdsDisconnection(dialogType);
}

/// The offer has closed while its advert ran, as at a new day or a new login.
void AdvantisementControl::payWithoutScreen(const std::string& dialogType)
{
    Once<AdReward> answered = [](const AdReward& reward) {
        if (!reward.prize.empty()) Banner::announce("Your advert's reward has been added!");
    };
    // is_ads is fixed at 1 because this path is reached only after a rewarded advert.
    reward_.send({{"type", dialogType}, {"is_ads", 1}}, asAdReward(answered));
    recordRewardRequest(dialogType, true);
}

void AdvantisementControl::showNoAdsDialog()
{
    auto& popups = PopupController::getInstance();
    // A notice already in the popup list is not opened a second time.
    if (!popups.checkPopupListHasAct("ad_oops_popup")) popups.popupDialogDirectly("ad_oops_popup");
}

void AdvantisementControl::sendSetAdsDisconnection(const std::string& dialogType)
{
    // Of the placements, just these two are announced to the server once their advert has started.
    if (dialogType == Placement::big_win || dialogType == Placement::coin_restore)
        Socket::getInstance().send("set_ads_disconnection", {{"type", dialogType}});
}

void AdvantisementControl::sendDialogTypeToWin(const std::string& dialogType, Once<AdReward> answered)
{
    // The day's first marquee draw needs no advert: with marquee_ads at 0 the request carries
    // is_ads 0, and from 1 on it carries 1. A missing count reads as 1 and so gives no free draw.
    bool isFreeDraw = dialogType == Placement::marquee && checkisFirstMarquee();
    reward_.send({{"type", dialogType}, {"is_ads", isFreeDraw ? 0 : 1}}, asAdReward(answered));
    recordRewardRequest(dialogType, true);
}

void AdvantisementControl::sendWheelFinishCollect(const std::string& dialogType, bool is_ads,
                                                  Once<AdReward> answered)
{
    // A cash bonus taken without an advert is claimed through TimeBonusControl and bypasses
    // reward_; the answer reaches the caller in the same form.
    if (dialogType == Placement::cash_bonus && !is_ads)
        TimeBonusControl::getInstance().claim({{"is_ads", 0}}, asAdReward(answered));
    else
        reward_.send({{"type", dialogType}, {"is_ads", is_ads ? 1 : 0}}, asAdReward(answered));
    recordRewardRequest(dialogType, is_ads);
}

void AdvantisementControl::sendOfferDeclined(const std::string& dialogType)
{
    reward_.sendDeclined(dialogType);
    recordRewardRequest(dialogType, false);
}

void AdvantisementControl::sendAdsWheel(const std::string& dialogType)
{
    // The reply is handled in the constructor's get_ads_wheel_res handler, so getAdsWheelRate()
    // gives the previous multiplier until it arrives.
    Socket::getInstance().send("get_ads_wheel_res", {{"type", dialogType}});
}
