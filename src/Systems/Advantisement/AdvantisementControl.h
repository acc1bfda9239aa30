#pragma once

#include "engine/core/Singles.h"
#include "rules/Advantisement/AdvertRules.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/Advantisement/AdReward.h"
#include "src/Systems/Advantisement/AdRewardRequests.h"
#include "src/Systems/Advantisement/AdvantisementConfig.h"

#include <optional>

/// Rewarded adverts: who may watch, the day's counts, and the way from an advert to its reward.
///
///     ads.openAdsDialog(type, [dialog] { if (dialog) dialog->haveLookedAd(); return bool(dialog); });
///     ads.sendDialogTypeToWin(type, {[dialog](const AdReward& reward) { ... }, onNoReply});
class AdvantisementControl : public Controller, public Single<AdvantisementControl> {
public:
    AdvantisementControl();

    // --- Who may watch ---
    /// The build, the server's configuration, the device and the player's type all allow adverts.
    bool checkWatchAds() const;
    /// The same, and their packages are on the device: offers may be shown.
    bool canShowAds() const { return checkWatchAds() && checkResourceEnd(); }
    bool checkResourceEnd() const { return packages_.hasDownloadEnd(); }
    /// Whether the settings have the advert switch.
    bool checkSettingAds() const;
    /// Empty before the first login.
    std::optional<AdUserType> getUserAdsType() const { return user_ads_type_; }
    bool isUserLL() const;

    // --- The day's allowances, from `user.advertisement` ---
    Value getAdsData() const;
    bool checkWatchBelowLimit() const { return getTodayAdsTimes() < AdvertRules::WATCH_UPPER_LIMIT; }
    bool canShowDMAds() const { return checkWatchAds() && count("daily_mission_ads", 1) < 1; }
    bool checkTimeBonusCanLook() const { return count("time_bonus_ads", 1) < 1 && canShowAds(); }
    bool checkCanPopupEnterLobby() const;
    bool checkisFirstMarquee() const { return count("marquee_ads", 1) == 0; }
    /// The marquee's draws that are left today.
    int getMarqueeCount() const { return std::max(0, getMarqueeMaxCount() - getMarqueeAds()); }
    int getMarqueeMaxCount() const { return AdvertRules::MARQUEE_MAX_COUNT; }
    int getMarqueeAds() const { return count("marquee_ads"); }
    int getTodayAdsTimes() const { return count("today_ads"); }
    int getAccProgress() const { return count("accumulate_count"); }
    int getQuestDoubleSpeedCount() const { return count("spin_buff_ads"); }
    int getCollectionAdCount() const { return count("card_ads"); }
    int getStampAdCount() const { return count("stamp_ads"); }
    double getEnterLobbyTs() const { return getAdsData()["enter_lobby_ts"].number(); }
    Value getAccPrize() const { return getAdsData()["accumulate_prize"]; }
    Value getNormalPrize() const { return getAdsData()["normal_prize"]; }

    // --- The booster that doubles advert rewards. Its offer and its effect end at the same time. ---
    double getDoubleAdRewardsTs() const { return getAdsData()["double_reward_buff"].number(); }
    double getDoubleAdRewardsLeftTime() const;
    bool getDoubleAdRewardsPurchased() const { return count("purchase_flag") == 1; }
    Value getDoubleAdRewardsProduct() const;
    /// It is on offer, or bought.
    bool hasDoubleAdRewards() const;
    bool isDoubleAdRewardsActive() const { return hasDoubleAdRewards() && getDoubleAdRewardsPurchased(); }

    // --- From an advert to its reward ---
    /// Plays an advert, or shows a notice when there is none. `haveLookedAd` is called when it was watched to
    /// the end, and returns whether its screen asks for the reward. If not, the reward is paid without a
    /// screen.
    void openAdsDialog(const std::string& dialogType, std::function<bool()> haveLookedAd);
    void showNoAdsDialog();
    /// Asks for the reward; its prize is empty when the server refuses. `answered` is dropped when no reply
    /// comes; the reward then reaches the player without the screen.
    void sendDialogTypeToWin(const std::string& dialogType, Once<AdReward> answered);
    /// The same for the multiplier wheel's buttons, after an advert or without one.
    void sendWheelFinishCollect(const std::string& dialogType, bool is_ads, Once<AdReward> answered);
    /// Tells the server that the player has closed the offer.
    void sendOfferDeclined(const std::string& dialogType);
    void recordOfferShown(const std::string& dialogType) const;
    void recordWatchRequest(const std::string& dialogType) const;
    /// Asks for the wheel's next multiplier, which then is getAdsWheelRate().
    void sendAdsWheel(const std::string& dialogType);
    double getAdsWheelRate() const { return ads_wheel_rate_; }

    void sendSettingIsOpen(bool isOpen);

private:
    int count(const char* field, int otherwise = 0) const;
    void providePorts();
    bool checkWatchAdsByNewData(std::optional<AdUserType> type) const;
    void updateUserType(const Value& type, bool isLogin = false);
    void upAdsDate(const Value& reply);
    void checkResource(bool isLogin = false);
    void updateAllScene();
    void sendSetAdsDisconnection(const std::string& dialogType);
    void payWithoutScreen(const std::string& dialogType);
    void offerCoinsInLobby(const Value& lobby);
    bool isBoughtBoosterRunning() const;
    void refreshDoubleAdExpireWatch();

    void onLogin(const Value& reply);
    void onBlocksReplaced(const Value& blocks);
    void onKeepAlive(const Value& reply);
    void onCollectStore(const Value& reply);
    void onSpin(const Value& result);
    void onCollectCoins(const Value& reply);
    void onUpdateUserType(const Value& reply);
    void onGetAdsReward(const Value& reply);

    std::optional<AdUserType> user_ads_type_;
    double ads_wheel_rate_ = 0;
    bool doubleAdExpireWatching_ = false;
    DownloadResource packages_;
    AdRewardRequests reward_;
};
