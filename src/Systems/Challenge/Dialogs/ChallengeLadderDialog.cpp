/*
 * Holds what the ladder's dialogs share. The constructor adds the clock and PLAY to the subclass's
 * layout, and the subclass's constructor then calls the helpers for the countdown, grand prize and
 * progress, which read the ladder's current state. On hiding, the dialog flies into the ladder's
 * header if there is one and pops out otherwise.
 */
#include "src/Systems/Challenge/Dialogs/ChallengeLadderDialog.h"

#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/CommonUI/ClockNode.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"

ChallengeLadderDialog::ChallengeLadderDialog(std::string_view layout, const Value& params)
    : CreatorNode(layout)
{
    constexpr double kAutoPlaySeconds = 5;
    ClockNode::addTo(root().need("node_clock"), {-75, 0});
    UICommonButton::create(root().need("btn_main"),
                           {.label_str = "PLAY",
                            .touchFunc = [this] { onClickMain(); },
                            .ProgressBarRunTime = params["is_auto"] ? kAutoPlaySeconds : 0});
}

void ChallengeLadderDialog::startCountdown(double secondsEarlier)
{
    // Fixed here, so the label and the check below keep to the round in which the dialog opened,
    // even when the ladder has moved on to the next.
    double end = ladder_.getNextRoundTs();
    if (ServerClock::getTsLeftTimeNew(end) <= 0) return;
    // With 1000 seconds left and secondsEarlier at 300, the label starts at 700.
    CountDownLabel::start(root().need<Label>("node_clock.label_countdown"),
                          [=] { return ServerClock::getTsLeftTimeNew(end) - secondsEarlier; });
    // Tests the real end without secondsEarlier, so the dialog stays open for that long after the
    // label has run down.
    auto eachSecond = [this, end](const Value&) {
        if (ServerClock::getTsLeftTimeNew(end) <= 0) expire();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::HEADER::REFRESH_TIME, eachSecond, *this);
}

void ChallengeLadderDialog::showGrandPrize(Node& coin, Label& amount, float maxWidth) const
{
    amount.setText(FONTS::formatByCount4(ladder_.getGrandPrize(), 15));
    LabelTools::adaptForTwoElement(coin, amount, maxWidth, 1, 15);
}

void ChallengeLadderDialog::showProgress(SpriteBar& bar, Label& text) const
{
    bar.setPercentage(static_cast<float>(ladder_.getProgress()));
    text.setText(FONTS::format(ladder_.getCurExp(), true) + " / " + FONTS::format(ladder_.getTarExp(), true));
}

void ChallengeLadderDialog::onClickMain()
{
    // Asked before hide(), so that closing cannot change the answer.
    bool isPage = isFromActivityCenter();
    hide();
    if (isPage) EventCenter::pushEvent(EVENTNAMES::LOBBY::SCROLL_TO_THEME);
}

void ChallengeLadderDialog::onShow()
{
    if (!isFromActivityCenter()) showMask(true, 0.5, 100);
}

double ChallengeLadderDialog::playHide()
{
    ChallengeHeader* header = ladder_.getChallengeNode();
    if (!header) return PopupAnimation::popExitWin(node(), {.speed = 0.5});

    constexpr double kFlight = 0.4;
    // A handle, because the header can be destroyed during the flight; the callback tests it
    // before it adds the animation.
    Handle<Node> target(header->node_progress());
    Jukebox::playMusic("Pop-ups_Light", {.resPath = ChallengeConfig::kSounds});
    PopupAnimation::popExitEase(node(), {.delay = 0, .targetNode = target});
    run(sequence(delay(kFlight), call([target] {
                     if (target)
                         SpineTools::addSpineAnimation(
                             *target, {.file = "activity_center/spines/jieshou/jieshou", .zOrder = 99});
                 })));
    // The same time as the delay above, so the animation on the header starts just as the flight
    // ends.
    return kFlight;
}
