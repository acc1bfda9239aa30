/*
 * Carries out the waiting parts of an advert dialog: the advert itself, the server's reply, the
 * bar's prize and the booster's animation. `reward` is the state they share: requestReward fills
 * it, the subclass and beforeStepPrize read it, and updateAcc clears it once the bar is done. So a
 * subclass must finish with `reward` before `ended` runs. Replies go through a handle and are
 * dropped when the dialog is gone or hiding.
 */
#include "src/Systems/Advantisement/AdBaseCreatorNode.h"

#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/NodeTools.h"
#include "src/UI/SpineTools.h"

AdBaseCreatorNode::AdBaseCreatorNode(std::string_view layout, std::string dialogType,
                                     std::string_view accHolder, float tagY)
    : CreatorNode(layout), dialogType_(std::move(dialogType)),
      tagPlace_(DoubleAdTagPlace::create(root(), {0, tagY}, DoubleAdCountDown::Style::Dialog))
{
    // This is decided once: a dialog opened while adverts cannot be shown stays without the bar.
    if (ctl.canShowAds())
        accumulate_ = &root().need(accHolder).add(
            std::make_shared<AccumulateNode>(std::bind_front(&AdBaseCreatorNode::beforeStepPrize, this)));
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, root());
}

void AdBaseCreatorNode::watchAd()
{
    ctl.openAdsDialog(dialogType_, [self = Handle(*this)] {
        // The result tells the caller whether the dialog took the watched advert. One that is
        // already collecting refuses, or a second reward would overwrite the one being paid.
        if (!self || self->isHiding() || self->isCollecting()) return false;
        self->haveLookedAd();
        return true;
    });
}

void AdBaseCreatorNode::requestReward()
{
    auto answered = [self = Handle(*this)](const AdReward& paid) {
        if (!self || self->isHiding()) return;
        // An empty main prize counts as a refusal, even if a step's prize came with it.
        if (paid.prize.empty()) return self->onRewardFailed(true);
        self->reward = paid;
        self->onGetRewardData();
    };
    auto unanswered = [self = Handle(*this)] {
        if (self && !self->isHiding()) self->onRewardFailed(false);
    };
    ctl.sendDialogTypeToWin(dialogType_, {answered, unanswered});
}

void AdBaseCreatorNode::updateAcc(const Once<>& ended)
{
    Once<> paid = [this, ended] {
        reward = {}; // a step's prize that the bar did not pay is credited now
        ended();
    };
    // Without a bar the reward is cleared and `ended` follows at once, so the subclass needs no
    // case of its own.
    accumulate_ ? accumulate_->updateProgress(reward.stepPrize, paid) : paid();
}

void AdBaseCreatorNode::beforeStepPrize(int step, const Once<>& collect)
{
    // An undoubled prize waits a second and is collected. A doubled one has its number changed at
    // the badge's impact, and is collected when the animation finishes.
    if (!reward.isDoubled()) return after(1, collect);
    playDoubleAdBoost(
        accumulate_->prizeNode(step), DOUBLE_AD_REWARD_SPINE,
        [this, step] { accumulate_->updateDoubleRewardNumber(step, reward.stepPrize.rewards()); }, collect);
}

void AdBaseCreatorNode::setCollecting(bool isCollecting)
{
    isCollecting_ = isCollecting;
    tagPlace_.setBtnEnabled(!isCollecting);
}

void AdBaseCreatorNode::playDoubleAdBoost(const Node& target, const char* spine_path,
                                          std::function<void()> impact, std::function<void()> finish)
{
    constexpr const char* DOUBLE_AD_ICON = "advantisement/double_ad_rewards/nopack/icon_x2.png";
    constexpr const char* DOUBLE_AD_TAG_SPINE = "advantisement/double_ad_rewards/spines/booster/biaoqian";
    constexpr double kFlight = 0.45, DOUBLE_AD_IMPACT_DELAY = 2;
    constexpr Vec2 kBadgeOnTag{-146.5f, 13.5f};
    // Both points are in the root's coordinates, as the badge is its child. Without a tag the
    // flight starts from the root's origin.
    Vec2 start = tagPlace_.tag() ? tagPlace_.position() : Vec2{}, end = NodeTools::toNodePos(root(), target);
    Skeleton* badge = SpineTools::addSpineAnimation(root(), {.file = DOUBLE_AD_TAG_SPINE,
                                                             .animateName = "animation2",
                                                             .pos = start + kBadgeOnTag,
                                                             .zOrder = 1000,
                                                             .isRetain = true});
    // The payment hangs on `finish`, so both steps still run, at once, when the badge cannot be
    // made.
    if (!badge) {
        impact();
        return finish();
    }
    badge->attachToSlot("chacao4x4", std::make_shared<Sprite>(DOUBLE_AD_ICON));
    SpineTools::addSpineAnimation(root(), {.file = spine_path, .pos = end, .zOrder = 1001});
    badge->run(sequence(moveTo(kFlight, end), removeSelf()));
    // These delays both count from now: the impact comes at 0.45 seconds, as the badge arrives,
    // and the finish at 2.45.
    after(kFlight, std::move(impact));
    after(kFlight + DOUBLE_AD_IMPACT_DELAY, std::move(finish));
}

void AdBaseCreatorNode::after(double seconds, std::function<void()> step)
{
    root().run(sequence(delay(seconds), call(std::move(step))));
}
