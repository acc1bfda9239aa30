/*
 * Rebuilds the boost's display from nothing at each refresh(): the old nodes go, build() adds the
 * common layout with its clicks, and then either showBoost() or showOffer() fills it. An active
 * boost shows its rate and remaining spins, while the offer alternates between two rates. The
 * spine hangs under a node looked up from the host, so it has a handle of its own and is removed
 * separately.
 */
#include "src/Systems/Challenge/Header/ChallengeBoostArea.h"

#include "engine/core/Text.h"
#include "engine/widgets/Button.h"
#include "src/Common/ServerClock.h"
#include "src/Ports/Services.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

void showBoostRate(Label& label, double rate, bool isActive)
{
    // The rate is a fraction: 0.125 gives +12.5%. Fourteen digits hide the rounding noise of the
    // product, as 0.07 * 100 is 7.000000000000001 but shows as +7%.
    label.setText(format("+%.14g%%", rate * 100));
    label.setColor(isActive ? Color{255, 255, 255} : Color{123, 123, 123});
}

} // namespace

void ChallengeBoostArea::refresh()
{
    const ChallengeControl& ctl = ChallengeControl::getInstance();
    // Removal comes before the test, so a boost that has closed leaves nothing behind.
    if (area_) area_->removeFromParent();
    if (spinePower) spinePower->removeFromParent();
    if (mode_ != ChallengeGuideMode::Off || !ctl.getIsOpenMPChallengeBuff()) return;
    build();
    ctl.getMPChallengeBuffActivated() ? showBoost() : showOffer();
}

void ChallengeBoostArea::build()
{
    area_ = Handle<Node>(node().add(CreatorUITools::getInstance().createUi("challenge/ui/boost_area")));
    area_->need<Button>("btn_tip").onClick([this] { showResetTip(); });
    for (const char* name : {"btn_collect", "btn_unlock"})
        area_->need<Button>(name).onClick([] {
            Services::tell("DailyMissionControl.popupMission",
                           {{"index", 3}, {"from", "challenge_mp_collect"}});
        });
}

void ChallengeBoostArea::showBoost()
{
    const ChallengeControl& ctl = ChallengeControl::getInstance();
    int spins = ctl.getEffectiveChallengeBuffNum();
    showBoostRate(area_->need<Label>("label_mul"), ctl.getEffectiveChallengeBuffRate(), spins > 0);
    // 2 gives (2 SPINS), 1 gives (1 SPIN) and 0 gives (0 SPIN), the last with a grey rate and the
    // tip button shown.
    area_->need<Label>("label_spins").setText("(" + numberText(spins) + (spins > 1 ? " SPINS)" : " SPIN)"));
    area_->need("btn_tip").setVisible(spins <= 0);
    Skeleton* power =
        spins > 0 ? ChallengeArt::createSpine("power_token", node().need("node_spine")) : nullptr;
    if (!power) return;
    power->play(ctl.getMissionType() == ChallengeRules::kBigWinMission ? "crown1" : "crown2", true);
    spinePower = Handle<Node>(*power);
}

void ChallengeBoostArea::showOffer()
{
    bool canCollect = Services::isTrue("MissionPassControl.hasUnclaimedChallengeRowRewards");
    area_->need(canCollect ? "btn_collect" : "btn_unlock").setVisible(true);
    Value rates = Services::value("MissionPassControl.getMPChallengeBuffRate");
    // A pointer, since the lambdas capture by value and would copy the label itself if this were a
    // reference.
    auto* label = &area_->need<Label>("label_mul");
    auto showRate = [=](int index) {
        return call([=] { showBoostRate(*label, rates[index].number(), false); });
    };
    showBoostRate(*label, rates[1].number(), false);
    label->run(forever(sequence(delay(5), showRate(2), delay(5), showRate(1))));
}

void ChallengeBoostArea::showResetTip()
{
    Node* tip = &area_->need("node_tip");
    if (tip->isVisible()) return;
    // The reset time is read anew at each call, so a change of it reaches a countdown that is
    // already running.
    CountDownLabel::start(
        tip->need<Label>("label_desc"),
        [] { return ServerClock::getTsLeftTime(ChallengeControl::getInstance().getMPExtraBoostResetTs()); },
        {}, {CountDownStyle::Full, "The boost will reset in\n", ""});
    ActionTools::scaleShow(*tip, 0, 0.3, [tip] { ActionTools::scaleHide(*tip, 5); });
}
