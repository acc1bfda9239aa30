/*
 * Decides whether the player may be offered rewarded adverts and keeps that answer current as
 * replies arrive. The user type from the server is the central state: replies pass it to
 * updateUserType, which compares the permission before and after the change, then starts loading
 * adverts, checks the packages or tells the screens. Showing an offer needs both the permission
 * and the downloaded packages. The day's counts are not copied into members but read from the
 * stored user.advertisement block whenever they are asked for. A flag remembers that a bought
 * booster is running, so that its end can be reported.
 */
#include "src/Systems/Advantisement/AdvantisementControl.h"

#include "engine/io/Store.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Network/Reports.h"
#include "src/Ports/Ads.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/Advantisement/ADSControl.h"
#include "src/Systems/Advantisement/AdWheelBtnNode.h"

namespace {

constexpr const char* kAdvertBlock = "user.advertisement";

DownloadResource::List advertPackages()
{
    DownloadResource::List list;
    for (const char* key : AdvantisementConfig::resource) list.push_back({DOWNLOAD_TYPE::SYSTEM, key});
    return list;
}

/// The server's configuration can close adverts for all players but those of a white list.
bool AdvantisementClosed()
{
    Value closed = DataCenter::get("config.AdvantisementClosed");
    // Without the setting, or with 0, adverts are open to everyone and the white list is not read.
    if (!closed || closed == 0) return false;
    for (const Value& id : DataCenter::get("config.AdvantisementWhiteList").list())
        if (id.toNumber() == static_cast<double>(User::getInstance().getUserID())) return false;
    return true;
}

} // namespace

const Feature<AdvantisementControl> advantisementFeature;
const KeptBlock advertBlock{"advertisement"};

AdvantisementControl::AdvantisementControl()
    : packages_({.getResource = advertPackages, .listen_level = false, .onDownloadFinish = [this] {
                     // canShowAds() also depends on the packages, so a finished download can open
                     // offers without any reply from the server.
                     updateAllScene();
                 }})
{
    using Self = AdvantisementControl;
    on("login", &Self::onLogin);
    on("keepalive", &Self::onKeepAlive);
    on("collect_store", &Self::onCollectStore);
    on("batch_spin", &Self::onSpin);
    on("collect_coins", &Self::onCollectCoins);
    on("update_ads_setting", &Self::onUpdateUserType);
    on("update_usertype", &Self::onUpdateUserType);
    // A reply that carries no rate leaves the held one in place.
    on("get_ads_wheel_res",
       [this](const Value& reply) { ads_wheel_rate_ = reply["ads_wheel_rate"].number(ads_wheel_rate_); });
    // First, so that the screen that gets the prize finds the new counts.
    for (const char* command : {"get_reward_from_ads", "collect_cash_bonus", "collect_dm_box"})
        onFirst(command, &Self::onGetAdsReward);
    on("reconnect", &Self::onBlocksReplaced);
    // The event's own value is ignored; the handler gets the stored user block and reads
    // user_ads_type from it.
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED,
            [this](const Value&) { onBlocksReplaced(DataCenter::get("user")); });
    onEvent(EVENTNAMES::LOBBY::ON_STAGE_READY, [this](const Value& lobby) { offerCoinsInLobby(lobby); });
    onEvent(EVENTNAMES::HEADER::REFRESH_TIME, [this](const Value&) {
        // While the bought booster runs, a tick ends here. The first tick after its end clears the
        // flag, so later ticks also stop here and the end is reported once for each watch.
        if (!doubleAdExpireWatching_ || isBoughtBoosterRunning()) return;
        doubleAdExpireWatching_ = false;
        // With `from`, the server can tell this from the player's own use of the switch.
        Reports::getInstance().send("update_ads_setting", {{"switch", 0}, {"from", "booster_end"}});
        EventCenter::pushEvent(EVENTNAMES::ADVERTISE::DOUBLE_AD_REWARDS_END);
    });
    providePorts();
}

void AdvantisementControl::providePorts()
{
    using Self = AdvantisementControl;
    Ports::Ads::onNewPay.provide(*this, &Self::upAdsDate);
    Ports::Ads::isUserLL.provide(*this, &Self::isUserLL);
    Ports::Ads::canShowAds.provide(*this, &Self::canShowAds);
    Ports::Ads::hasDownloadEnd.provide(*this, &Self::checkResourceEnd);
    Ports::Ads::checkWatchAds.provide(*this, &Self::checkWatchAds);
    Ports::Ads::hasDoubleAdRewards.provide(*this, &Self::hasDoubleAdRewards);
    Ports::Ads::checkCanPopupEnterLobby.provide(*this, &Self::checkCanPopupEnterLobby);
    Ports::Ads::checkTimeBonusCanLook.provide(*this, &Self::checkTimeBonusCanLook);
    Ports::Ads::createWheelBtnNode.provide(
        *this, [this](const Ports::Ads::WheelHost& host) -> std::function<void()> {
            // The host gets an empty function when adverts cannot be shown, and must test for that
            // before calling it. Otherwise the function holds the new node's address without
            // keeping the node alive.
            if (!canShowAds()) return {};
            return std::bind_front(&AdWheelBtnNode::showPopup,
                                   &host.parent.add(std::make_shared<AdWheelBtnNode>(host)));
        });
    // Wider than hasDoubleAdRewards(): a bought booster counts here even when the player's level
    // or permission would rule out the offer.
    Ports::Ads::isDoubleAdRewardsOn.provide(
        *this, [this] { return hasDoubleAdRewards() || isBoughtBoosterRunning(); });
}

// --- Who may watch ---

bool AdvantisementControl::checkWatchAds() const
{
    return Config::versionCode() >= ADSControl::kFirstVersion && checkWatchAdsByNewData(user_ads_type_);
}

bool AdvantisementControl::checkWatchAdsByNewData(std::optional<AdUserType> type) const
{
    // The test for a value must come first, because the dereference after it needs one. Before the
    // first login the answer is therefore no.
    return type && AdvertRules::canWatch(*type) && !AdvantisementClosed() &&
           ADSControl::getInstance().isLegalAdUser();
}

bool AdvantisementControl::checkSettingAds() const
{
    // The server's closing setting and the build's version are not asked here, so the switch can
    // be present while checkWatchAds() is false.
    return user_ads_type_ && AdvertRules::hasSwitch(*user_ads_type_) &&
           ADSControl::getInstance().isLegalAdUser();
}

bool AdvantisementControl::isUserLL() const
{
    // 2 is the value of kLL among the kinds of AttributionRules.
    return DataCenter::get("user.orghlo") == 2;
}

bool AdvantisementControl::checkCanPopupEnterLobby() const
{
    // The division brings the server's clock from milliseconds to the seconds in which
    // enter_lobby_ts is compared.
    return canShowAds() && ServerClock::getNewServerTime() / 1000 > getEnterLobbyTs();
}

void AdvantisementControl::updateUserType(const Value& given, bool isLogin)
{
    using AdvantisementConfig::kSwitchState;
    if (!given.isNumber()) return;
    auto type = static_cast<AdUserType>(given.integer());
    // Needs the old type, so it has to run before the exchange below.
    if (user_ads_type_ == AdUserType::On && type == AdUserType::SwitchedOff)
        Store::shared().set(kSwitchState, 0);
    // The order of the two declarations matters: couldWatch is worked out with the old type, and
    // only then is the new one stored.
    bool couldWatch = checkWatchAds(), isChange = std::exchange(user_ads_type_, type) != type;
    // At login the caller goes on with checkResource(true), so nothing is loaded or announced
    // here.
    if (isLogin) return;
    // A player who could watch before gets refreshed screens on a change of type, even if watching
    // is now closed. One who gains the permission goes through checkResource() instead, which
    // refreshes the screens once the packages are there.
    if (couldWatch && isChange) updateAllScene();
    if (!couldWatch && checkWatchAds()) {
        ADSControl::getInstance().startLoadAds(true);
        checkResource();
    }
    if (type == AdUserType::SwitchedOn) Store::shared().set(kSwitchState, 1);
}

// Does nothing for players who may not watch. With all packages present the screens are refreshed
// at once; otherwise the downloads are requested. The flag is also set by onKeepAlive at a new
// day, so it stands for a fresh start rather than for a login alone.
void AdvantisementControl::checkResource(bool isLogin)
{
    if (!checkWatchAds()) return;
    if (isLogin) ADSControl::getInstance().startLoadAds();
    if (checkResourceEnd()) return updateAllScene();
    if (isLogin) {
        for (const char* key : AdvantisementConfig::resource)
            DownloadController::getInstance().forceEntranceDownload(DOWNLOAD_TYPE::SYSTEM, key);
        return;
    }
    packages_.downloadResource();
}

void AdvantisementControl::updateAllScene()
{
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    EventCenter::pushEvent(EVENTNAMES::ADVERTISE::UPDATE_SCENE);
}

void AdvantisementControl::sendSettingIsOpen(bool isOpen)
{
    Reports::getInstance().send("update_ads_setting", {{"switch", isOpen ? 1 : 0}});
}

// --- The server's block ---

Value AdvantisementControl::getAdsData() const
{
    Value block = DataCenter::get(kAdvertBlock);
    // The empty table lets callers index a field without testing whether the block has arrived.
    return block.isTable() ? block : Value::table();
}

// Reads a count and clamps it while it still has 64 bits, so 5000000000 becomes 1000000 instead of
// overflowing the int, and -3 becomes 0. `otherwise` answers for a missing field: callers that
// test for "below 1" pass 1, so an unknown count closes the offer.
int AdvantisementControl::count(const char* field, int otherwise) const
{
    constexpr int64_t kMost = 1'000'000;
    return static_cast<int>(std::clamp<int64_t>(getAdsData()[field].integer(otherwise), 0, kMost));
}

void AdvantisementControl::upAdsDate(const Value& reply)
{
    updateUserType(reply["user_ads_type"]);
}

void AdvantisementControl::onLogin(const Value& reply)
{
    // number() hands over a number in any case, so the test in updateUserType passes and each
    // login sets a type. This must precede checkResource(), which asks for the permission.
    updateUserType(reply["user_ads_type"].number(), true);
    checkResource(true);
    refreshDoubleAdExpireWatch();
}

/// After a reconnect or a refreshed balance, which make up for replies that were lost.
void AdvantisementControl::onBlocksReplaced(const Value& blocks)
{
    updateUserType(blocks["user_ads_type"]);
    // Goes on only for a running booster that the watch did not know of; a known one needs no
    // second announcement.
    if (doubleAdExpireWatching_ || !isBoughtBoosterRunning()) return;
    refreshDoubleAdExpireWatch();
    EventCenter::pushEvent(EVENTNAMES::ADVERTISE::UPDATE_DOUBLE_AD_REWARDS);
}

void AdvantisementControl::onKeepAlive(const Value& reply)
{
    upAdsDate(reply);
    // An ordinary keepalive ends after the type. Only one with daily_config or day_flag refreshes
    // the offers and checks the packages again.
    if (!reply["daily_config"].exists() && !reply["day_flag"]) return;
    if (checkWatchAds() && !checkResourceEnd()) updateAllScene(); // with all packages, the next call does it
    checkResource(true);
}

void AdvantisementControl::onUpdateUserType(const Value& reply)
{
    upAdsDate(reply);
    // updateUserType checks the packages only when watching becomes possible; this call also
    // covers a player who was already allowed.
    if (reply["user_ads_type"].exists()) checkResource();
}

void AdvantisementControl::onSpin(const Value& result)
{
    upAdsDate(result);
    bool hasOffer = result["lose_ads_coins"] || result["win_ads_type"];
    // The type was updated first because canShowAds() depends on it. An offer that cannot be shown
    // is not stored.
    if (!hasOffer || !canShowAds()) return;
    if (Value coins = result["lose_ads_coins"])
        DataCenter::set("user.lose_ads_coin", {{"coins_data", coins}});
    onCollectCoins(result);
}

// Serves collect_coins replies directly as well as spins, and canShowAds() is tested only on the
// way from onSpin.
void AdvantisementControl::onCollectCoins(const Value& reply)
{
    if (!reply["win_ads_type"]) return;
    DataCenter::set("user.win_ads_data",
                    {{"win_ads_type", reply["win_ads_type"]}, {"win_ads_coins", reply["win_ads_coins"]}});
}

void AdvantisementControl::onGetAdsReward(const Value& reply)
{
    // The permission can be lost between a reward request and its reply, so a request that still
    // waits lets the reply through.
    if (!checkWatchAds() && !reward_.waiting()) return;
    upAdsDate(reply);
    EventCenter::pushEvent(EVENTNAMES::ADVERTISE::ON_COLLECT_AD_REWARD, reply);
}

// --- The booster ---

double AdvantisementControl::getDoubleAdRewardsLeftTime() const
{
    return ServerClock::getTsLeftTimeNew(getDoubleAdRewardsTs());
}

Value AdvantisementControl::getDoubleAdRewardsProduct() const
{
    Value product = getAdsData()["product_info"];
    return product.isTable() ? product : Value::table();
}

bool AdvantisementControl::hasDoubleAdRewards() const
{
    return User::getInstance().getLevel() >= AdvertRules::kBoosterLevel && checkWatchAds() &&
           getDoubleAdRewardsLeftTime() > 0;
}

bool AdvantisementControl::isBoughtBoosterRunning() const
{
    // Level and permission are left out, so a booster that was bought is watched to its end even
    // when adverts are closed to the player.
    return getDoubleAdRewardsPurchased() && getDoubleAdRewardsLeftTime() > 0;
}

void AdvantisementControl::refreshDoubleAdExpireWatch()
{
    // Assigns in both directions: a login without a running booster also clears a watch left from
    // before.
    doubleAdExpireWatching_ = isBoughtBoosterRunning();
}

void AdvantisementControl::onCollectStore(const Value& reply)
{
    if (!reply["advertisement"].isTable()) return;
    upAdsDate(reply);
    EventCenter::pushEvent(EVENTNAMES::ADVERTISE::UPDATE_DOUBLE_AD_REWARDS);
    refreshDoubleAdExpireWatch();
}
