/*
 * Draws an extra prize with its countdown, its frozen time or the mark that it was missed.
 * loadData() gathers the prize and the two times, timeLeft() turns them into seconds, and init()
 * chooses the look from that. UPDATE_EXTRA_TS repeats both steps, while UPDATE_EXTRA_ITEM and the
 * end of the countdown can only fade to the missed mark.
 */
#include "src/Systems/Challenge/ExtraPrizeItem.h"

#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

#include <algorithm>

namespace {

/// The header, unless it has crowns still to play, which may have won the extra prize in time.
ChallengeHeader* headerWithoutCrowns()
{
    ChallengeControl& challenge = ChallengeControl::getInstance();
    // Null stands for both cases, crowns still to play and no header at all.
    return challenge.isCollecting() ? nullptr : challenge.getChallengeNode();
}

} // namespace

ExtraPrizeItem::ExtraPrizeItem(const Params& params) : showsCommonBtn_(params.show_common_btn)
{
    CreatorUITools::getInstance().createUi("challenge/ui/extra_prize", *this);
    setName("extra_prize");
    EventCenter::registerObjectEvent(
        EVENTNAMES::CHALLENGE::UPDATE_EXTRA_TS,
        [this](const Value&) {
            // Empty parameters, so a prize or an end time given to the constructor is replaced by
            // the current level's.
            loadData({});
            init();
        },
        need("root"));
    EventCenter::registerObjectEvent(
        EVENTNAMES::CHALLENGE::UPDATE_EXTRA_ITEM, [this](const Value&) { onUpdateExtraItem(); },
        need("root"));
    need("root.label_countdown").mark("isForbidPause", true); // its time runs on behind dialogs
    loadData(params);
    init();
}

std::string ExtraPrizeItem::formatTime(double seconds)
{
    constexpr double kDay = 86'400;
    // 90,000 seconds go to the label's day format, exactly 86,400 still to the clock format. 1,000
    // gives "00:16:40", and a negative time counts as 0.
    return seconds > kDay ? CountDownLabel::text(seconds) : ServerClock::formatTime(std::max(seconds, 0.0));
}

void ExtraPrizeItem::loadData(const Params& params)
{
    const ChallengeControl& challenge = ChallengeControl::getInstance();
    prize_ = params.extra_prize ? params.extra_prize : challenge.getExtraPrize();
    endTs_ = params.extra_prize_ts.value_or(challenge.getExtraPrizeTs());
    freezeTs_ = challenge.getExtraFreezeTs();
}

/// The server pays an extra prize whose countdown has not begun, or was held in time, however late it is.
double ExtraPrizeItem::timeLeft() const
{
    // Infinity keeps a prize that has not begun from counting as missed; without a prize, 0 makes
    // it count so.
    if (endTs_ <= 0) return prize_.empty() ? 0 : INFINITY;
    // With an end of 1000 and a freeze at 940 this stays 60 whatever the clock says. A freeze at
    // or after the end counts as missed.
    return freezeTs_ > 0 ? endTs_ - freezeTs_ : ServerClock::getTsLeftTimeNew(endTs_);
}

void ExtraPrizeItem::init()
{
    Node &root = need("root"), &missed = need("sprt_miss");
    auto &countdown = root.need<Label>("label_countdown"), &held = root.need<Label>("label_freeze");
    // init() runs again on the same nodes, so an old countdown or a half-done fade must stop
    // first, or it would go on to hide the new look.
    CountDownLabel::stop(countdown);
    for (Node* look : {&root, &missed}) {
        look->stopAll();
        look->setOpacity(255);
    }
    bool isMissed = timeLeft() <= 0, hasBegun = endTs_ > 0, isFrozen = freezeTs_ > 0;
    root.setVisible(!isMissed);
    missed.setVisible(isMissed);
    if (isMissed) return;

    ChallengeArt::createCommonReward(prize_, root.need("node_prize"), true, showsCommonBtn_);
    root.need("sprt_freeze").setVisible(isFrozen);
    root.need("time_bg").setVisible(hasBegun);
    held.setVisible(hasBegun && isFrozen);
    countdown.setVisible(hasBegun && !isFrozen);
    // Neither label shows before the countdown has begun, so the infinite time is never formatted.
    if (held.isVisible()) held.setText(formatTime(timeLeft()));
    if (countdown.isVisible())
        CountDownLabel::start(
            countdown, [this] { return timeLeft(); }, [this] { onCountdownEnd(); });
}

/// In a busy theme, UPDATE_EXTRA_ITEM switches later.
void ExtraPrizeItem::onCountdownEnd()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    ChallengeHeader* header = headerWithoutCrowns();
    // Outside a theme the mark comes at once. Inside one it needs a header without crowns, no
    // running spin and isInFG() false.
    if (!theme || (!theme->isInFG() && header && !header->spinFlag)) switchToMissed();
}

void ExtraPrizeItem::onUpdateExtraItem()
{
    if (headerWithoutCrowns() && timeLeft() <= 0) switchToMissed();
}

void ExtraPrizeItem::switchToMissed()
{
    constexpr double kFade = 0.5;
    Node& missed = need("sprt_miss");
    // Both triggers can come for the same prize; the second must not restart the fade.
    if (missed.isVisible()) return;
    missed.setVisible(true);
    missed.setOpacity(0);
    missed.run(fadeIn(kFade));
    need("root").run(sequence(fadeOut(kFade), hide()));
}
