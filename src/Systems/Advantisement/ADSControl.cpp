/*
 * Picks one advert network at construction and names it to the SDK when loading adverts, showing
 * videos or handling consent. One rewarded video runs at a time, and a filled video_ means that it
 * is running. It ends through endVideo, called either by the SDK's report or by a check made once
 * a second. A video given up by that check leaves its number in givenUp_, through which a late
 * reward still reaches its callback.
 */
#include "src/Systems/Advantisement/ADSControl.h"

#include "engine/core/Log.h"
#include "platform/Device.h"
#include "platform/sdk/AdvertSimulator.h"
#include "src/Common/Feature.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/Config.h"
#include "src/Systems/Advantisement/ADSConfig.h"

#include <utility>

namespace {

constexpr int IOS_APPLOVIN_MIN_VERSION = 1063, kFirstAdMobVersion = 1056;

Sdk& advertSdk()
{
    return Sdk::of(Sdk::Kind::Adverts);
}

std::string chooseAdvertPlugin()
{
    // On iOS, version 1063 gives AppLovin, 1060 AdMob, 1050 IronSource, and 1040 no network.
    if (ADSControl::isAdMobSupported()) return ADSControl::isAppLovinMaxSupported() ? "AppLovin" : "AdMob";
    return Config::versionCode() >= ADSControl::kFirstVersion ? "IronSource" : "";
}

Value unrewarded(RewardVideoAdEvent event)
{
    return {{"ret", event}, {"isRewarded", false}, {"realEvent", event}};
}

} // namespace

const Feature<ADSControl> adsControlFeature;

ADSControl::ADSControl() : Controller(ResetTurn::ADSControl), ins_(chooseAdvertPlugin())
{
    ADSControl::reset();
}

void ADSControl::reset()
{
    isLegalAdUser_ = ADSConfig::ofThisBuild().allowsThisDevice();
}

bool ADSControl::isAppLovinMaxSupported()
{
    return Device::shared().isIOS() && Config::versionCode() >= IOS_APPLOVIN_MIN_VERSION;
}

bool ADSControl::isAdMobSupported()
{
    const Device& device = Device::shared();
    bool hasAdMob =
        device.isAndroid() || device.isAptoide() || device.isIOS() || device.isAmazon() || device.isSamsung();
    return hasAdMob && Config::versionCode() >= kFirstAdMobVersion;
}

std::string ADSControl::getAdProvider() const
{
    return advertSdk().ask("getAdProvider", {{"plugin", ins_}}).text("admob");
}

// --- Videos ---

bool ADSControl::showAds(Outcome callback, const std::string& placement)
{
    if (ins_.empty() || video_) return false;
    if (!advertSdk().ask("isVideoReady")) {
        // The callback has its outcome before false is returned, so a caller that also reports a
        // failure on false would report it twice.
        callback(unrewarded(RewardVideoAdEvent::AD_NOT_READY));
        return false;
    }
    // The state is set before the SDK is called, so that a report made during that call finds its
    // video running.
    video_ = callback;
    secondsUnheard_ = 0;
    cover_.emplace();
    TimerCallFunc::addLoopCallFunc([this] { watchVideo(); }, 1, *this, "video");
    // The number ties a report to its own video. If video 3 was given up and video 4 is running, a
    // report for 3 leaves 4 alone and can only reach the callback captured here.
    auto reported = [self = Handle(*this), number = ++videoNumber_, callback](bool, const Value& outcome) {
        if (!self) return;
        if (self->video_ && self->videoNumber_ == number) return self->endVideo(outcome);
        // Erasing the number makes a late reward pay once. A late report without a reward leaves
        // the number in place.
        if (outcome["isRewarded"] && self->givenUp_.erase(number)) callback(outcome);
    };
    advertSdk().call("showVideoAds", {{"plugin", ins_}, {"placement", placement}}, reported);
    return true;
}

/// A video that has left the screen without an outcome has failed.
void ADSControl::watchVideo()
{
    constexpr int kPatience = 5; // seconds
    // One second on screen sets the count back to 0, so only five checks in a row without the
    // video end it.
    secondsUnheard_ = advertSdk().ask("isVideoShowing") ? 0 : secondsUnheard_ + 1;
    if (secondsUnheard_ < kPatience) return;
    // This must precede endVideo, whose callback may start another video and so change
    // videoNumber_.
    givenUp_.insert(videoNumber_);
    endVideo(unrewarded(RewardVideoAdEvent::AD_FAILED));
}

void ADSControl::endVideo(const Value& outcome)
{
    TimerCallFunc::unscheduleFunc("video", *this);
    cover_.reset();
    // video_ is emptied before the callback runs, and the cover is already gone, so the callback
    // may start the next video at once.
    std::exchange(video_, {})(outcome);
}

void ADSControl::startLoadAds(bool noNeedDelay)
{
    tellPlugin("startLoadAds", {{"noNeedDelay", noNeedDelay}});
}

void ADSControl::tellPlugin(const char* operation, const Value& arguments) const
{
    if (ins_.empty()) return logs::debug(std::string("no advert network for ") + operation);
    arguments.set("plugin", ins_);
    advertSdk().call(operation, arguments);
}

// --- Consent ---

bool ADSControl::isPrivacyOptionsRequired() const
{
    return !ins_.empty() && advertSdk().ask("isPrivacyOptionsRequired", {{"plugin", ins_}}).boolean();
}

void ADSControl::showPrivacyOptionsForm()
{
    tellPlugin("showPrivacyOptionsForm");
}

void ADSControl::delayShowCmpAndLoadAds()
{
    tellPlugin("delayShowCmpAndLoadAds");
}

void ADSControl::resetCMP()
{
    if (Config::appDebugMode) tellPlugin("resetCMP");
}

void ADSControl::setADZezuRerezInfo(const Value& data)
{
    // The present value is passed as the fallback for a missing field.
    theme_ad_gm_limit_count = data["theme_ad_zezu_rerez_limit_count"].integer(theme_ad_gm_limit_count);
    theme_ad_gm_current_count = data["theme_ad_zezu_rerez_current_count"].integer(theme_ad_gm_current_count);
}
