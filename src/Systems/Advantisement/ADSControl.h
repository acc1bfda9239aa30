#pragma once

#include "engine/core/Singles.h"
#include "src/HControllers/AudioControl.h"
#include "src/Network/Controller.h"
#include "src/UI/Popup/OnScreen.h"

#include <set>

/// The bridge to the advert networks: chooses one for the build, decides whether the device may show adverts,
/// and shows rewarded videos. Features ask AdvantisementControl instead.
class ADSControl : public Controller, public Single<ADSControl> {
public:
    /// The first version of the program that has an advert network.
    static constexpr int kFirstVersion = 1047;
    /// Gets {ret, isRewarded, impression, realEvent}; `ret` and `realEvent` are RewardVideoAdEvents.
    using Outcome = std::function<void(const Value&)>;

    ADSControl();

    static bool isAppLovinMaxSupported();
    static bool isAdMobSupported();
    /// The network of this build; empty when it has none.
    const std::string& plugin() const { return ins_; }
    std::string getAdProvider() const;
    /// False when the device is known to fail at adverts. Decided at each login.
    bool isLegalAdUser() const { return isLegalAdUser_; }

    /// Returns whether the video has started. The game is held and its music silent until the outcome, which
    /// comes also when the network never reports one: it is a failure, and a reward that is reported later
    /// still follows it. While a video runs, or without a network, the callback is not called.
    bool showAds(Outcome callback, const std::string& placement);
    void startLoadAds(bool noNeedDelay = false);

    // The network's consent form, for players in the EU.
    bool isPrivacyOptionsRequired() const;
    void showPrivacyOptionsForm();
    void delayShowCmpAndLoadAds();
    /// Forgets the consent; in debug mode only.
    void resetCMP();

    /// Keeps the limit and the count of Zezu Rerez adverts in themes.
    void setADZezuRerezInfo(const Value& data);
    int64_t theme_ad_gm_limit_count = 0, theme_ad_gm_current_count = 0;

    void reset() override;

private:
    void tellPlugin(const char* operation, const Value& arguments = Value::table()) const;
    void watchVideo();
    void endVideo(const Value& outcome);

    std::string ins_;
    bool isLegalAdUser_ = true;
    struct Cover {
        OnScreen held{Layer::Cover};
        MusicSilence silent;
    };

    Outcome video_;
    std::optional<Cover> cover_; // until its outcome
    int videoNumber_ = 0, secondsUnheard_ = 0;
    std::set<int> givenUp_; // the numbers of videos whose outcome did not come in time
};
