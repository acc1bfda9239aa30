/*
 * Runs the pick game as a cycle of states. `arm` unlocks the boxes, for a booster pick only after
 * its animation; onPick sends the pick and waits in Picked; the server's event brings dealPickRes,
 * which plays one timed sequence in Busy; and finishPick arms again or hides. Status updates act
 * only in Armed, so they cannot disturb a running sequence. Hiding leads through the prize dialog
 * before this one closes.
 */
#include "src/Systems/Badge/Badge_Pick_Dialog.h"

#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/UI/AnimationCommon.h"
#include "src/UI/Popup/Popup.h"

namespace {

// Steps here are counted in thirtieths of a second.
constexpr double kTick = 1 / 30.0;

const Popup<Badge_Pick_Dialog> badgePickPopup("badge_pick", {"badge", "game_boards"});

} // namespace

// --- Opening and closing ---

Badge_Pick_Dialog::Badge_Pick_Dialog() : CreatorNode("badge/ui/badge_pick")
{
    isPlayCommonMusicShow = isPlayCommonMusicClose = false;
    onClick("root.top_node.btn_info", [this] { badges_.showBadgePickInfoDialog(); });
    onClick("root.top_node.btn_close", [this] { hide(); });
    onClick("root.btn_prize", [this] { bag_.showInfoNode(booster_.isBoosterPick()); });
    EventCenter::registerObjectEvent(
        EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME, [this](const Value&) { dealPickRes(); }, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS, [this](const Value&) { onStatus(); }, *this);
}

/// On a low screen the game is drawn smaller, but not what lies behind it.
void Badge_Pick_Dialog::onScreenResize()
{
    // Undoes the dialog's own scale: at 0.8 the grounds get 1.25, and the product is 1 again.
    for (const char* ground : {"normal_bg", "booster_bg"}) root().need(ground).setScale(1 / scale().x);
}

void Badge_Pick_Dialog::onShow()
{
    onScreenResize();
    silence_.emplace();
    booster_.startMusic();
    // Without picks the game goes straight to hide, which still offers a prize from earlier picks.
    badges_.getPickLeft() > 0 ? arm() : hide();
}

void Badge_Pick_Dialog::hide()
{
    // The close button, a status update and the last pick can all ask to hide; the exchange lets
    // only the first one open the prize dialog.
    if (isHiding() || std::exchange(isPaying_, true)) return;
    badges_.showBadgePickWinDialog([self = Handle<Badge_Pick_Dialog>(*this)] {
        // The base class is named because this class's own hide() would return at once,
        // `isPaying_` being set already.
        if (self) self->CreatorNode::hide();
    });
}

void Badge_Pick_Dialog::onExit()
{
    AudioControl::getInstance().stopAllEffects();
    silence_.reset();
    CreatorNode::onExit();
}

// --- A pick ---

void Badge_Pick_Dialog::arm()
{
    enableButtons(!booster_.isBoosterPick());
    if (booster_.isBoosterPick())
        booster_.playMultiNodeSpine([this] {
            // This has to come before onStatus, which ignores everything outside of Armed.
            enableButtons(true);
            onStatus(); // it may have changed meanwhile
        });
}

void Badge_Pick_Dialog::enableButtons(bool enable)
{
    state_ = enable ? State::Armed : State::Busy;
    // Unlocking alone is not enough: the boxes also need a pick left, and the bag needs something
    // in it.
    boxes_.setTouchable(enable && badges_.getPickLeft() > 0);
    root().need<Button>("top_node.btn_info").setTouchable(enable);
    root().need<Button>("btn_prize").setTouchable(enable && badges_.hasPickPrize());
    if (!enable) bag_.hideInfoNode();
}

void Badge_Pick_Dialog::onPick()
{
    BadgeArt::playSound("pick");
    enableButtons(false);
    // Set after enableButtons, which has just put the state to Busy.
    state_ = State::Picked;
    badges_.sendPickBadgeBonusGame([self = Handle<Badge_Pick_Dialog>(*this)] {
        // Once the result is being played the state is no longer Picked, and unlocking then would
        // allow a pick in the middle of the sequence.
        if (self && self->state_ == State::Picked) self->enableButtons(true);
    });
}

/// The server has corrected the state, after a reply that went astray.
void Badge_Pick_Dialog::onStatus()
{
    if (state_ != State::Armed) return;
    bag_.refresh();
    booster_.refreshProgressNode();
    if (badges_.getPickLeft() <= 0) return hide();
    // The old kind is kept to compare with, as the next line works it out anew. If it changed, the
    // multiplier and the background are brought in line before arming again.
    bool wasBooster = booster_.isBoosterPick();
    booster_.setBoosterPickFlag();
    if (wasBooster == booster_.isBoosterPick()) return enableButtons(true);
    boxes_.hideMultiplier();
    booster_.refreshBg(true);
    arm();
}

/// The steps end with the dialog.
void Badge_Pick_Dialog::dealPickRes()
{
    if (state_ != State::Picked)
        return onStatus(); // the pick was made before the game was closed and reopened
    state_ = State::Busy;
    const bool isBooster = booster_.isBoosterPick();
    // A booster pick needs about 1.43 seconds more to multiply the prize. A normal one waits zero,
    // so both share one sequence.
    const double merge = isBooster ? 26 / 60.0 + 1 : 0;
    bag_.refresh();
    BadgeArt::playSound("pick_open_box");
    boxes_.open();
    BadgeArt::playSpine(root().need("bottom_node.spine_change"), "pick_particle", "animation", false);
    if (!isBooster) booster_.playPickProgressSpine();
    // The prize shows after 0.33 seconds and flies at about 1.57, or at 3.0 for a booster pick.
    // The other boxes open half a second later, and finishPick follows at about 4.13 or 5.57.
    run(sequence(delay(10 * kTick), call([this] { boxes_.showPrize(false); }), delay(22 * kTick + 0.5),
                 call([this, isBooster] {
                     if (isBooster) boxes_.playMultiAddSpine();
                 }),
                 delay(merge), call([this] { playPrizeFly(); }), delay(0.5),
                 call([this] { boxes_.openOthers(); }), delay(14 * kTick),
                 call([this, isBooster] { boxes_.showOtherPrizes(isBooster); }), delay(18 * kTick),
                 call([this] { boxes_.restOthers(); }), delay(1), call([this] { finishPick(); })));
}

void Badge_Pick_Dialog::playPrizeFly()
{
    BadgeArt::playSound("pick_fly_prize");
    boxes_.takePrize();
    Node& bag = root().need("btn_prize");
    // The bag reacts in the callback, when the light has arrived.
    BadgeArt::flyLight(root(), boxes_.pickedPlace(), bag.position(), [this, &bag] {
        BadgeArt::playSpine(root().need("bottom_node.spine_get"), "pick_particle", "animation", false);
        Build::createAnimPopByScale(bag)->runAnim();
    });
}

/// The boxes close for the next pick. After the last one they stay open behind the prize.
void Badge_Pick_Dialog::finishPick()
{
    if (badges_.getPickLeft() <= 0) return hide();
    boxes_.close();
    // From here on the flag stands for the next pick, so the background and the arming below
    // follow that one.
    booster_.setBoosterPickFlag();
    booster_.refreshBg(true);
    const bool isBooster = booster_.isBoosterPick();
    if (isBooster) booster_.playProgressSpine();
    // Arming waits 11 ticks, about 0.37 seconds, or 25 ticks before a booster pick.
    run(sequence(delay(5 * kTick), call([this] { boxes_.empty(); }), delay(6 * kTick),
                 call([this] { boxes_.wait(); }), delay(isBooster ? 14 * kTick : 0), call([this, isBooster] {
                     arm();
                     // The hint is shown once. The order of the test matters: before a booster
                     // pick the flag is not touched, so the hint waits for a normal one.
                     if (!isBooster && !std::exchange(hadShowPrizeInfo, true)) bag_.showSignNode();
                 })));
}
