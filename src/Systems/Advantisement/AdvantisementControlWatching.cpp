#include "platform/sdk/AdvertSimulator.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/User.h"
#include "src/Systems/Advantisement/ADSControl.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"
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
    if (lobby["is_login"] || !checkCanPopupEnterLobby() || popups.checkPopupListHasAct("ad_free_coins"))
        return;
    popups.addDialogToPopupTail("ad_free_coins", {{"type", Placement::enter_lobby}, {"NLL", !isUserLL()}});
}

void AdvantisementControl::openAdsDialog(const std::string& dialogType, Once<> haveLookedAd)
{
    constexpr double kBeforeNewDay = 300; // seconds in which an advert could outlast the day's counts
    recordWatchRequest(dialogType);
    if (ServerClock::getTsLeftTime(User::getInstance().getNextDayTs()) < kBeforeNewDay ||
        !checkWatchBelowLimit())
        return showNoAdsDialog();
    auto ended = [this, haveLookedAd](const Value& outcome) {
        Value closed = RewardVideoAdEvent::AD_CLOSED;
        if (outcome["ret"] != closed || outcome["realEvent"] != closed) return showNoAdsDialog();
        if (outcome["isRewarded"]) haveLookedAd();
    };
    if (ADSControl::getInstance().showAds(ended, dialogType)) sendSetAdsDisconnection(dialogType);
}

void AdvantisementControl::showNoAdsDialog()
{
    auto& popups = PopupController::getInstance();
    if (!popups.checkPopupListHasAct("ad_oops_popup")) popups.popupDialogDirectly("ad_oops_popup");
}

void AdvantisementControl::sendSetAdsDisconnection(const std::string& dialogType)
{
    if (dialogType == Placement::big_win || dialogType == Placement::coin_restore)
        Socket::getInstance().send("set_ads_disconnection", {{"type", dialogType}});
}

void AdvantisementControl::sendDialogTypeToWin(const std::string& dialogType, Once<AdReward> answered)
{
    reward_.send(dialogType, asAdReward(answered));
    recordRewardRequest(dialogType, true);
}

void AdvantisementControl::sendWheelFinishCollect(const std::string& dialogType, bool is_ads,
                                                  Once<AdReward> answered)
{
    if (dialogType == Placement::dm_box) reward_.send(dialogType, asAdReward(answered));
    if (dialogType == Placement::cash_bonus)
        TimeBonusControl::getInstance().claim(is_ads, asAdReward(answered));
    recordRewardRequest(dialogType, is_ads);
}

void AdvantisementControl::sendOfferDeclined(const std::string& dialogType)
{
    Socket::getInstance().send("get_reward_from_ads", {{"type", dialogType}, {"close", 1}});
    recordRewardRequest(dialogType, false);
}

void AdvantisementControl::sendAdsWheel(const std::string& dialogType)
{
    Socket::getInstance().send("get_ads_wheel_res", {{"type", dialogType}});
}
