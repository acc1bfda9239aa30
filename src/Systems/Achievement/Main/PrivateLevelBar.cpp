/*
 * Drives the bar that fills towards the next private level, and the track that slides out from it.
 * private_index is the level the bar counts from, while longNodeState says whether the track rests
 * or moves, and taps act only on a resting track. A collect ends in updateShortProgress, which
 * refills the bar or, if the controller's level has passed private_index, hands over to
 * playLevelUp. Both ways end by turning the track's button on again, the second one only after the
 * rewards are paid and the title check has answered.
 */
#include "src/Systems/Achievement/Main/PrivateLevelBar.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Main/LevelSpan.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr Vec2 kTrackOpen{0, 0}, kTrackClosed{0, 670};
constexpr double kTrackSlide = 0.3, kTrackDimming = 0.2, kBarFilling = 0.5;
/// Drawing orders of the screen's mask: only the bar takes taps; only the pages take none.
constexpr int kMaskBelowBar = 19, kMaskAbovePages = 4;

Skeleton* addBarShine(Node& parent, const char* animation, bool isLoop)
{
    return SpineTools::addSpineAnimation(
        parent,
        {.file = MainScreenArt::file("spines/main/jindutiao"), .animateName = animation, .isLoop = isLoop});
}

} // namespace

// node_ comes first among the members, so the others can be looked up through it. The handlers
// keep `this`, so the object must stay in place as long as the buttons can call them.
PrivateLevelBar::PrivateLevelBar(Node& progress_node, Button& catcher)
    : node_(progress_node), bg_btn(catcher), long_btn(node_.need<Button>("long_btn")),
      bar_(node_.need<ProgressBar>("progress.bar")),
      long_node(node_.need("long_parent.parent").add(std::make_shared<LongProgressNode>()))
{
    long_btn.onClick([this] { onClickLongBtn(); });
    // The catcher appears once the dimming ends after 0.2 s, but the track is OPEN only after 0.3
    // s; a tap in between does nothing.
    bg_btn.onClick([this] {
        if (longNodeState == LongNodeState::OPEN) closeTrack();
    });
    node_.need("dim").setOpacity(0);
    node_.need("private_icon").setScale(0.85f);
    changeLongprogress(false);
    initShortProgress();
}

void PrivateLevelBar::setCollecting(bool isCollecting)
{
    // The button's touchable flag is the only record of a running collect; isCollecting reads it
    // back, so nothing else should switch it.
    long_btn.setTouchable(!isCollecting);
}

bool PrivateLevelBar::isCollecting() const
{
    return !long_btn.isTouchable();
}

// --- The bar ---

void PrivateLevelBar::initShortProgress()
{
    private_index = AchievementController::getInstance().getPrivateLevelData();
    fillBar(0);
}

void PrivateLevelBar::fillBar(double seconds)
{
    // The span is measured from private_index, which therefore has to be brought up to date before
    // this call.
    auto span = LevelSpan::getRealProgress(AchievementController::getInstance().getTotalExp(), private_index);
    const PrivateLevel& next = AchievementDefinitions::get().privateLevel(private_index + 1);
    bar_.progressTo(seconds, span.percent());
    node_.need<Label>("lbl_23").setText(span.text());
    node_.need<Sprite>("private_icon").setPicture(MainScreenArt::emblemOf(next));
    node_.need<Label>("level").setText(MainScreenArt::numeralOf(next));
    // A span of length 0 has nothing left to fill, so the name then stands without "Next: ".
    node_.need<Label>("name").setText((span.length > 0 ? "Next: " : "") + MainScreenArt::nameOf(next));
}

void PrivateLevelBar::updateShortProgress(const Prize& prize, const TitleCheck& check)
{
    // The shine loops and wouldn't end by itself, so it is removed after a second.
    if (Node* shine = addBarShine(node_.need("ani_up"), "ani_jieshou", true))
        shine->run(sequence(delay(1), removeSelf()));
    // The controller must already hold the collected experience here, since the new level is found
    // by comparing it with the one last shown.
    if (AchievementController::getInstance().getPrivateLevelData() > private_index)
        return playLevelUp(prize, check);
    fillBar(kBarFilling);
    // The bar needs 0.5 s of these 1.3 s, which leaves 0.8 s to look at the result before the
    // button and the pages respond again. `check` is captured by value because the caller's
    // reference may be gone by then.
    node_.run(sequence(delay(1.3), call([this, check] {
                           if (check) check({});
                           setCollecting(false);
                           EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::HIDE_MASK);
                       })));
}

/// Several levels at once are celebrated as one.
void PrivateLevelBar::playLevelUp(const Prize& prize, const TitleCheck& check)
{
    auto& achievements = AchievementController::getInstance();
    // The old level is kept for the rewards while private_index moves on at once. Going from 4 to
    // 6, the bar first fills up against level 4, and the later fillBar counts from 6 towards 7.
    int before = std::exchange(private_index, achievements.getPrivateLevelData());
    bar_.progressTo(kBarFilling, 100);
    node_.need<Label>("lbl_23").setText(
        LevelSpan::getRealProgress(achievements.getTotalExp(), before).text());

    // This may be called long after the collect began. The bar isn't a node itself, so the handle
    // of its node tells whether `this` may still be used.
    auto end = [this, alive = Handle<Node>(node_)] {
        if (!alive) return;
        setCollecting(false);
        waitForClosingTap();
    };
    // The title check gets the same ending for both of its callbacks, so the collect finishes
    // whichever one it calls; without a check it finishes at once.
    auto paid = [check, end] { check ? check({end, end}) : end(); };
    // The bar is emptied without animation before it is filled, otherwise it would run back from
    // 100 to the new value instead of rising from 0.
    auto celebrate = [this, before, prize, paid] {
        openTrack(true);
        long_node.updateLongProgress(before, prize, paid);
        bar_.progressTo(0, 0);
        fillBar(kBarFilling);
    };
    // The burst waits until the bar is full, and the track opens 0.1 s later, 0.6 s after the
    // start.
    node_.run(sequence(delay(kBarFilling),
                       call([this] { addBarShine(node_.need("progress.ani_down"), "ani_zhangman", false); }),
                       delay(0.1), call(celebrate)));
}

// --- The track ---

void PrivateLevelBar::onClickLongBtn()
{
    // While the track is moving neither branch applies, so a quick second tap can't start an
    // opposing slide.
    if (longNodeState == LongNodeState::CLOSED)
        openTrack(false);
    else if (longNodeState == LongNodeState::OPEN)
        closeTrack();
}

void PrivateLevelBar::openTrack(bool isCollect)
{
    longNodeState = LongNodeState::TRANSITIONING;
    // After a collect updateLongProgress sets the contents instead, as it needs the level from
    // before.
    if (!isCollect) long_node.showCurrentLevel();
    long_node.setVisible(true);
    long_node.run(sequence(eased(ease::cubicOut, moveTo(kTrackSlide, kTrackOpen)),
                           call([this] { longNodeState = LongNodeState::OPEN; })));
    turnArrow(true, 0.1);
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::SHOW_MASK, kMaskBelowBar);
    // After a collect the mask stays below the bar and no catcher appears, because the rewards are
    // still being paid; playLevelUp's ending calls waitForClosingTap later.
    node_.need("dim").run(sequence(fadeTo(kTrackDimming, 173), call([this, isCollect] {
                                       if (!isCollect) waitForClosingTap();
                                   })));
}

void PrivateLevelBar::waitForClosingTap()
{
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::SHOW_MASK, kMaskAbovePages);
    bg_btn.setVisible(true);
}

void PrivateLevelBar::closeTrack()
{
    longNodeState = LongNodeState::TRANSITIONING;
    // The catcher goes first, so that it takes no more taps during the slide.
    bg_btn.setVisible(false);
    long_node.run(sequence(eased(ease::cubicIn, moveTo(kTrackSlide, kTrackClosed)), hide(),
                           call([this] { longNodeState = LongNodeState::CLOSED; })));
    turnArrow(false, 0.1);
    // The mask is lifted after 0.2 s, but the state is CLOSED only after 0.3 s, so isTrackClosed()
    // can still be false when the pages respond again.
    node_.need("dim").run(sequence(fadeOut(kTrackDimming),
                                   call([] { EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::HIDE_MASK); })));
}

void PrivateLevelBar::changeLongprogress(bool open)
{
    // State, position and visibility have to change together, because the slides start from
    // wherever the track stands and the taps go by the state.
    longNodeState = open ? LongNodeState::OPEN : LongNodeState::CLOSED;
    long_node.setPosition(open ? kTrackOpen : kTrackClosed);
    long_node.setVisible(open);
    turnArrow(open, 0);
}

void PrivateLevelBar::turnArrow(bool open, double seconds)
{
    auto& arrow = node_.need<Sprite>("jiantou");
    std::string picture = open ? MainScreenArt::progressPicture("progress_img_26")
                               : "#achievement_packs/profile_card/textures/main/main_img_16.png";
    // A change still under way would otherwise set its older picture after the new one.
    arrow.stopAll();
    // The picture is swapped while the arrow is faded out, so a turn takes twice `seconds`, and 0
    // swaps it at once.
    arrow.run(
        sequence(fadeOut(seconds), call([&arrow, picture] { arrow.setPicture(picture); }), fadeIn(seconds)));
}
