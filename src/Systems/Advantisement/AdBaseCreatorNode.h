#pragma once

#include "src/Systems/Advantisement/AccumulateNode.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/Advantisement/DoubleAdTagPlace.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the dialogs that pay for an advert. A subclass leads through the steps:
///
///     watchAd() -> haveLookedAd() -> requestReward() -> onGetRewardData() -> it pays -> updateAcc()
///
/// The dialog carries the booster's tag and the bar of the day's adverts, and closes when a new day begins.
/// A reward that it has not paid by then, or whose advert still runs, is credited all the same.
class AdBaseCreatorNode : public CreatorNode {
protected:
    static constexpr const char* DOUBLE_AD_COIN_SPINE =
        "advantisement/double_ad_rewards/spines/booster/jinbikuang";
    static constexpr const char* DOUBLE_AD_REWARD_SPINE =
        "advantisement/double_ad_rewards/spines/booster/jiangli";

    /// `accHolder` is the path from the root to the node that gets the bar; `tagY` the height of the tag.
    AdBaseCreatorNode(std::string_view layout, std::string dialogType, std::string_view accHolder,
                      float tagY);

    const std::string& dialogType() const { return dialogType_; }

    void watchAd();
    /// The advert was watched to the end, and the dialog is still open.
    virtual void haveLookedAd() = 0;

    void requestReward();
    /// `reward` holds what the server has paid.
    virtual void onGetRewardData() = 0;
    /// There is nothing to show, and a banner has said why. Without a reply, the reward is credited later.
    virtual void onRewardFailed(bool isRefused) = 0;
    /// Call it once the reward has landed: the bar moves on and pays its step's prize. Then `ended` follows.
    void updateAcc(const Once<>& ended);

    /// From the watched advert until all is paid, neither the tag nor the back key closes the dialog.
    void setCollecting(bool isCollecting);
    bool isCollecting() const { return isCollecting_; }
    bool closesOnBack() const override { return !isCollecting_; }

    /// The booster's badge flies from its tag to the target, where the skeleton plays. `finish` follows two
    /// seconds after the impact.
    void playDoubleAdBoost(const Node& target, const char* spine_path, std::function<void()> impact,
                           std::function<void()> finish);
    void after(double seconds, std::function<void()> step);

    AdvantisementControl& ctl = AdvantisementControl::getInstance();
    AdReward reward;

private:
    void beforeStepPrize(int step, const Once<>& collect);

    std::string dialogType_;
    DoubleAdTagPlace& tagPlace_;
    AccumulateNode* accumulate_ = nullptr; // null while adverts cannot be shown
    bool isCollecting_ = false;
};
