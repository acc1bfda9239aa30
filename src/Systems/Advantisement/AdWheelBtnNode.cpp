/*
 * Turns the server's multiplier into a spin of the wheel and reports it to the host dialog. A
 * watched advert, or a plain collect that the host does not handle itself, goes through
 * sendCollect(), which locks the buttons and asks the server. wheelSpin() hands the prize to the
 * host and, if the reply has a multiplier, picks the sector and starts the wheel, after the
 * booster's show when it was doubled. onWheelStop() sends the sector's label to the host's coins,
 * then tellHost() reports the rate. The later steps read `rate_`, `sector_` and `stepPrize_`,
 * which wheelSpin() sets.
 */
#include "src/Systems/Advantisement/AdWheelBtnNode.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/SpineTools.h"

namespace {

/// Clockwise, 45 degrees apart. Sector 4 is at the top at first, and the wheel stops on one of 5 to 8.
constexpr double kSectorRates[] = {1.5, 2, 2.5, 3, 1.5, 2, 2.5, 3};
constexpr int kSectorCount = 8, kTopSector = 4;

Value advertWheelData()
{
    return {{"speedUpTime", 0.25},  {"rotateTime", 1.5},      {"maxSpeed", 900},
            {"speedDownTime", 0.5}, {"downBounceTime", 0.25}, {"direction", 1}};
}

/// 0 for a multiplier that the wheel does not have.
int sectorShowing(double rate)
{
    // The rates stand in the table twice, so the search starts after the top sector: 2.5 gives 7,
    // not 3. These rates are exact in binary, so == is enough.
    for (int sector = kTopSector + 1; sector <= kSectorCount; ++sector)
        if (kSectorRates[sector - 1] == rate) return sector;
    return 0;
}

} // namespace

AdWheelBtnNode::AdWheelBtnNode(const Ports::Ads::WheelHost& host)
    : host_(host),
      root_(add(CreatorUITools::getInstance().createUi("advantisement/ad_common/ui/wheel_collect"))
                .need("root")),
      wheel_(root_.need("wheel.node")), hub_(wheel_.need<Button>("hub_btn")),
      look_btn_(root_.need<Button>("btn_parent.look_btn")),
      collect_(root_.need<Button>("btn_parent.collect")),
      tagPlace_(DoubleAdTagPlace::create(look_btn_, {390, 54}, DoubleAdCountDown::Style::Button))
{
    setName("ad_wheel");
    setVisible(false);
    for (Button* watch : {&look_btn_, &hub_}) {
        watch->mark("sound", "common_press_button_open");
        watch->onClick([this] { watchAd(); });
    }
    collect_.onClick([this] { collectPlain(); });
    wheelObject_ =
        &wheel_.need("single_wheel").attach(std::make_shared<BaseWheelExtend>(advertWheelData(), [this] {
            onWheelStop();
        }));
}

void AdWheelBtnNode::showPopup()
{
    ActionTools::scaleShow(*this, 0, 10 / 60.0);
    auto& pointer = wheel_.need<Skeleton>("win_point.spine");
    pointer.play("ani_tanchu", false);
    pointer.queue("ani_zhizhen", true);
    SpineTools::addSpineAnimation(wheel_.need("ani_node"),
                                  {"advantisement/ad_common/spines/wheel/zhuanpan_kuang", "ani_tanchu"});
}

void AdWheelBtnNode::watchAd()
{
    AdvantisementControl::getInstance().openAdsDialog(host_.dialog_type, [self = Handle(*this)] {
        // The node may be gone when the advert ends, or a collect may have locked the buttons;
        // then no second request is sent.
        if (!self || !self->look_btn_.isEnabled()) return false;
        self->haveLookedAd();
        return true;
    });
}

void AdWheelBtnNode::haveLookedAd()
{
    collect_.setVisible(false);
    sendCollect(true);
}

void AdWheelBtnNode::collectPlain()
{
    if (!host_.noAdsCollect) return sendCollect(false);
    // sendCollect() locks the buttons itself; on the host's own way it has to be done here.
    enableButtons(false);
    host_.noAdsCollect();
}

void AdWheelBtnNode::sendCollect(bool is_ads)
{
    enableButtons(false);
    auto answered = [self = Handle(*this)](const AdReward& reward) {
        if (self) self->wheelSpin(reward);
    };
    // The host may close without a prize: the controller repeats the request for a watched advert, and what
    // was not paid can be collected where the host was opened.
    auto unanswered = [self = Handle(*this)] {
        if (self) self->host_.rewarded({});
    };
    AdvantisementControl::getInstance().sendWheelFinishCollect(host_.dialog_type, is_ads,
                                                               {answered, unanswered});
}

void AdWheelBtnNode::enableButtons(bool enabled)
{
    hub_.setTouchable(enabled); // it does not turn grey while the wheel turns around it
    look_btn_.setEnabled(enabled);
    collect_.setEnabled(enabled);
}

void AdWheelBtnNode::wheelSpin(const AdReward& reward)
{
    const Value& reply = reward.prize.reply();
    host_.rewarded(reward.prize);
    // A reply without a multiplier ends here: the host has been given the prize, the wheel stays
    // still and collect_event is not called.
    if (!reply["ads_wheel_rate"].exists()) return;
    stepPrize_ = reward.stepPrize;
    rate_ = reply["ads_wheel_rate"].number(1);
    bool is_double = reply["double_reward"].isTable() && !reply["double_reward"].empty();
    // `rate_` includes the booster's doubling, the table does not: a doubled 5 is looked up as 2.5
    // and gives sector 7. A plain 4 gives 0, and the host is told without a spin.
    sector_ = sectorShowing(is_double ? rate_ / 2 : rate_);
    if (sector_ == 0) return tellHost();
    // Sector 7 lies 135 degrees clockwise from the top, so the wheel has to end at -135 to bring
    // it there.
    wheelObject_->updateWheelData({{"endAngle", -45 * (sector_ - kTopSector)}});
    auto start = [this] {
        wheelObject_->start();
        Jukebox::playMusic("wheel", {.resPath = "advantisement/ad_common/sounds/"});
    };
    is_double ? playDoubleBuffReceive(start) : start();
}

/// The booster's badge leaves its tag for the middle of the wheel, and doubles the sectors.
void AdWheelBtnNode::playDoubleBuffReceive(const std::function<void()>& start)
{
    auto tag = tagPlace_.tag();
    // Every way out of this method has to run `start`: here, without a carrier, and after the
    // show. Otherwise the wheel would not turn and the host would not be told.
    if (!tag) return start();
    tag->showOnlyIcon();
    Vec2 middle = NodeTools::toNodePos(root_, wheel_);
    Skeleton* carrier = SpineTools::addSpineAnimation(
        root_, {.file = "advantisement/double_ad_rewards/spines/booster/biaoqian",
                .pos = NodeTools::toNodePos(root_, tag->icon()),
                .zOrder = 99,
                .isRetain = true});
    if (!carrier) return start();
    // The tag's icon is hidden only once the carrier is there to replace it.
    tag->icon().setVisible(false);
    carrier->attachToSlot("chacao4x4",
                          std::make_shared<Sprite>("advantisement/double_ad_rewards/nopack/icon_x2.png"));
    auto doubleSectors = [this, middle, start] {
        SpineTools::addSpineAnimation(
            root_,
            {.file = "advantisement/double_ad_rewards/spines/booster/zhuanpan", .pos = middle, .zOrder = 99});
        // The labels take the doubled rates, 1.5 as "3X" and 2.5 as "5X", to agree with `rate_`.
        for (int sector = 1; sector <= kSectorCount; ++sector)
            labelOf(sector).setText(format("%gX", 2 * kSectorRates[sector - 1]));
        // This runs on the dialog's node, because the carrier removes itself right after the call.
        run(sequence(delay(10 / 30.0), call(start)));
    };
    carrier->run(sequence(together(eased(ease::sineInOut, moveTo(0.5, middle)), scaleTo(0.5, 1.8f)),
                          delay(0.3), eased(ease::quadIn, scaleTo(0.15, 0.6f)), call(doubleSectors),
                          removeSelf()));
}

void AdWheelBtnNode::onWheelStop()
{
    Jukebox::stopMusic("wheel");
    Jukebox::playMusic("wheel_green", {.resPath = "commontips/sounds/"});
    SpineTools::addSpineAnimation(wheel_.need("ani_node"),
                                  {"advantisement/ad_common/spines/wheel/zhongjiang", "ani_zhongjiang"});
    Node &label = labelOf(sector_), &above = root_.need("ani_node");
    // The label leaves the turned wheel and is set upright for its flight; the target is therefore
    // worked out in the new parent's coordinates. labelOf() no longer finds this label under the
    // wheel.
    label.changeParent(above);
    label.setRotation(0);
    Vec2 target = NodeTools::toNodePos(above, host_.mult_coins_node);
    label.run(sequence(scaleTo(0.3, 2),
                       eased(ease::exponentialOut, together(moveTo(0.5, target), scaleTo(0.5, 0.6f))),
                       scaleTo(0.2, 0), call([this] { tellHost(); })));
}

void AdWheelBtnNode::tellHost()
{
    // The advert may have reached a step of the day's bar, which this dialog does not show.
    run(sequence(delay(1), call([this] { stepPrize_.flyFrom(wheel_); })));
    // The host is told at once, while the step's prize waits a second before it flies.
    host_.collect_event(rate_);
}

Label& AdWheelBtnNode::labelOf(int sector) const
{
    return wheel_.need<Label>(format("single_wheel.single_node%d.mul", sector));
}
