/*
 * Keeps the badge icon beside the reels in step with the player's badges and bet. The work runs
 * through refreshUnlockNode, called from the constructor, on the two badge events and by whoever
 * reports that the entrance is over. It compares the bet lock with the mask's visibility and
 * starts an animation when the two differ, so the mask doubles as the record of the state on
 * screen. Until a call has passed enterTheme as true, neither animation starts.
 */
#include "src/Systems/Badge/Badge_Theme_Icon_Node.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Event/EventCenter.h"
#include "src/Ports/Theme.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/AnimationCommon.h"

namespace {

constexpr double kIconTick = 1 / 60.0;
constexpr float kLogoScale = 0.45f;

} // namespace

Badge_Theme_Icon_Node::Badge_Theme_Icon_Node() : BaseTipItem("badge/ui/theme_icon")
{
    auto& button = root().need<Button>("btn_play");
    button.setFeedback(Button::Feedback::ZoomAndGrey);
    button.setPressedNode(root());
    button.setSwallows(false);
    button.onClick([this] { onEnterBtnClick(); });
    const char* ground = Ports::Theme::isLounge() ? "lounge" : "normal";
    progress_.need<Sprite>("progress_bg")
        .setPicture(format("#badge/textures/icon/ingame_sidebar_barbg_%s.png", ground));
    for (const char* event : {EVENTNAMES::BADGE::GET_BADGE, EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { refreshUnlockNode(); }, *this);
    refreshUnlockNode();
}

void Badge_Theme_Icon_Node::on_enter_btn_clicked()
{
    BadgeController::getInstance().showBadgeThemeMainDialog();
}

void Badge_Theme_Icon_Node::refreshUnlockNode(bool enterTheme)
{
    auto& badges = BadgeController::getInstance();
    // This stays set, so that later refreshes from events, which pass false, still animate.
    hasEnterTheme |= enterTheme;
    bool isLocked = badges.isThemeLockBet().value_or(false);
    // Before the entrance showLockSpine returns without touching the mask, so the difference
    // remains and a later refresh acts on it.
    if (isLocked && !mask_.isVisible()) showLockSpine();
    if (!isLocked && mask_.isVisible()) showUnlockSpine(enterTheme);

    // Children count from 1: type 2 shows the second child of both holders, which keeps the mask's
    // shape matched to the frame.
    for (Node* holder : {&root().need("frame_node"), &mask_})
        for (int type = 1; const auto& look : holder->children())
            look->setVisible(type++ == badges.getThemeLogoFrameType());
    logo_.setScale(kLogoScale);
    root().need<Sprite>("icon").setPicture(LobbyThemeControl::iconOf(BadgeThemes::getCurrentThemeId()));
    int done = badges.getCurThemeTotalCount();
    progress_.need<Gauge>("progress").setPercentage(100.0 * done / BadgeConfig::kTasks);
    progress_.need<Label>("label_progress").setText(format("%d/%d", done, BadgeConfig::kTasks));
}

void Badge_Theme_Icon_Node::showUnlockSpine(bool enterTheme)
{
    if (!hasEnterTheme) return;
    if (enterTheme && BadgeController::isEnterThemeTipFlag()) BadgeController::setEnterThemeTipFlag();
    // Stops the lock's endless wobble, which would otherwise fight the scaling below.
    for (Node* part : {&logo_, &mask_, &lock_}) part->stopAll();
    logo_.run(sequence(delay(9 * kIconTick), scaleTo(6 * kIconTick, 1.67f * kLogoScale),
                       scaleTo(10 * kIconTick, kLogoScale)));
    // The closing hide matters: refreshUnlockNode tests visibility, not opacity.
    mask_.run(sequence(delay(7 * kIconTick), fadeOut(8 * kIconTick), hide()));
    lock_.run(sequence(scaleTo(7 * kIconTick, 1.3f), scaleTo(8 * kIconTick, 0),
                       call([this] { progress_.setVisible(true); })));
}

void Badge_Theme_Icon_Node::showLockSpine()
{
    if (!hasEnterTheme) return;
    for (Node* part : {&logo_, &mask_, &lock_}) part->stopAll();
    logo_.run(sequence(scaleTo(10 * kIconTick, 1.67f * kLogoScale), scaleTo(6 * kIconTick, kLogoScale)));
    mask_.setVisible(true);
    // Visible but transparent, so a refresh during the delay already finds the mask and does not
    // start over.
    mask_.setOpacity(0);
    mask_.run(sequence(delay(10 * kIconTick), fadeIn(8 * kIconTick)));
    lock_.setVisible(true);
    progress_.setVisible(false);
    auto wobble = [this] {
        Build::createAnimRepeat(lock_, Build::createAnimScaleToBigAndShaking(lock_), true)->runAnim();
    };
    lock_.run(sequence(delay(10 * kIconTick), scaleTo(8 * kIconTick, 1.3f), scaleTo(7 * kIconTick, 1),
                       call(wobble)));
}
