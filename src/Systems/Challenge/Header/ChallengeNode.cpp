/*
 * Puts the header together from ladder progress, bet mask, boost area, board and collector, and
 * passes events on to them. Records go to the collector; when it has played the last one, onIdle
 * makes up for a refresh that had to wait and checks again whether the round has to be closed.
 * roundEnd_ is fixed when the node is made and tells its round apart from the controller's: once
 * they differ, refreshAll() no longer redraws and the node waits to be replaced. spinFlag,
 * inFeature and challengeDisabled decide which taps count, and inFeature also puts off the
 * automatic dialog.
 */
#include "src/Systems/Challenge/Header/ChallengeNode.h"

#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/Header/ChallengeBetMask.h"
#include "src/Systems/Challenge/Header/ChallengeBoard.h"
#include "src/Systems/Challenge/Header/ChallengeBoostArea.h"
#include "src/Systems/Challenge/Header/ChallengeCollector.h"
#include "src/Systems/Challenge/Header/ChallengeProgress.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

const auto challengeNodeEntry = ClassRegistry::entryOf<ChallengeNode>(ChallengeHeader::kClass);

/// Holds the end of the round whose main dialog has opened by itself.
constexpr const char* kGreetedRoundKey = "challenge_next_round_ts";

bool isThemeSpinning()
{
    auto theme = RunningTheme::get();
    return theme && theme->isSpinOrFeatureState();
}

} // namespace

ChallengeNode::ChallengeNode()
    : ctl(ChallengeControl::getInstance()), guide_mode(ctl.isGuideMode()),
      hasExtraPrizeFlag(ctl.showsExtraPrize()), roundEnd_(ctl.getNextRoundTs())
{
    setName("challenge_node");
    // The start is recorded at once, and needPopExtraPrize remembers for this node that the dialog
    // is still owed.
    if (ctl.isExtraPrizePromotionDue()) {
        needPopExtraPrize = true;
        ctl.setExtraPrizeBeginTs();
    }
    CreatorUITools::getInstance().createUi("challenge/ui/challenge_node", *this);
    currentProgress = &node_progress()
                           .need("content_node")
                           .add(std::make_shared<ChallengeProgress>(guide_mode, hasExtraPrizeFlag));
    currentProgress->showLadder();
    mask_ = &currentProgress->need("node_mask").attach(std::make_shared<ChallengeBetMask>());
    boost_ = &currentProgress->need("token_parent").attach(std::make_shared<ChallengeBoostArea>(guide_mode));
    // The order counts here: the board takes the progress button as its opener, and the collector
    // takes both the progress and the board.
    board_ =
        &need("root").add(std::make_shared<ChallengeBoard>(guide_mode, currentProgress->btn_progress), -1);
    collector_ = &add(std::make_shared<ChallengeCollector>(*this, *currentProgress, *board_));
    // finish() has already cleared inCollectToken by now; otherwise tryDisableCurrentChallenge()
    // would hold back.
    collector_->onIdle = [this] {
        if (isRefreshDue_) refreshAll();
        if (guide_mode != ChallengeGuideMode::Star) tryDisableCurrentChallenge();
    };

    Node& tip = need("root.tip_node");
    tip.setPosition(guide_mode == ChallengeGuideMode::Star ? -265 : -249, tip.y());
    if (auto* mission = ctl.getMissionConfig())
        tip.need<Label>("label_task").setText(ChallengeBetMask::withTargetBet(mission->desc_tip));
    currentProgress->btn_info.onClick([this] {
        // Before the first spin there is no dialog yet; the board tells what can be won.
        if (!challengeDisabled && !ctl.popupMainDialog()) board_->showBoard(true);
    });
    currentProgress->btn_progress.onClick([this] {
        if (!challengeDisabled) spinFlag ? showMissionTip() : board_->showBoard(true);
    });
    // The header can be made in the middle of a spin, when the event that announced it has passed.
    showSpinState(isThemeSpinning());
    startCountdown();
    listenToTheme();
    listenToLadder();
}

// --- Events ---

void ChallengeNode::on(const char* event, std::function<void(const Value&)> react)
{
    EventCenter::registerObjectEvent(event, std::move(react), *this);
}

void ChallengeNode::listenToTheme()
{
    using namespace EVENTNAMES;
    on(THEME::ON_ENTER_THEME, [this](const Value&) { enterThemeFlag = true; });
    on(THEME::ON_ENTER_THEME_READY, [this](const Value&) { tryAutoShow(); });
    on(QUEST::AFTER_WELCOME, [this](const Value&) {
        questWelcomeFlag = true;
        tryAutoShow();
    });
    on(THEME::SPIN_OR_FEATURE,
       [this](const Value& data) { onSpinOrFeature(data["spin_or_feature"].boolean()); });
    on(THEME::SPIN_START, [this](const Value&) {
        board_->showBoard(false);
        mask_->refresh();
    });
    for (const char* event : {THEME::CHANGE_BET, THEME::POINT_BET, THEME::ENTER_LOADING_HIDE,
                              THEME::REFRESH_THEME_BET, USER::LEVEL})
        on(event, [this](const Value&) { mask_->refresh(); });
    on(LOBBY::REFRESH_DAY, [this](const Value&) { onRefreshDay(); });
}

void ChallengeNode::listenToLadder()
{
    using namespace EVENTNAMES;
    on(CHALLENGE::ON_GET_TOKEN, [this](const Value&) {
        board_->updateBoardNode();
        collector_->onGetToken();
    });
    on(CHALLENGE::START_COLLECT, [this](const Value& flight) {
        if (!challengeDisabled) collector_->startCollectToken(flight);
    });
    // Unlike START_COLLECT this is let through when the challenge is disabled, because the event
    // can carry a callback that has to run.
    on(CHALLENGE::START_ADD_PROGRESS,
       [this](const Value& data) { collector_->addProgress(data["callback"]); });
    on(CHALLENGE::GUIDE_PROGRESS, [this](const Value& data) { collector_->guideProgress(data["callback"]); });

    on(CHALLENGE::SHOW_MASK_NODE,
       [this](const Value& data) { mask_->setAllowed(data["state"].boolean() && !challengeDisabled); });
    on(CHALLENGE::SHOW_BOARD, [this](const Value& time) { board_->showBoardOnUnlock({}, time.number(3)); });
    on(CHALLENGE::GUIDE_END, [this](const Value&) { board_->endShowcase(); });
    on(CHALLENGE::POP_ENDLESS_TIP, [this](const Value&) { board_->toggleEndlessTip(); });
    // The refreshed blocks bring the crowns of a reply that was lost.
    for (const char* event : {CHALLENGE::REFRESH_ALL, USER::BLOCKS_REFRESHED})
        on(event, [this](const Value&) { refreshAll(); });
    for (const char* event : {MISSION_PASS::BUY_PASS_DATA_UPDATE, MISSION_PASS::PASS_LEVEL_UPDATE,
                              CHALLENGE::UNLOCK_MP_CHALLENGE_BUFF})
        on(event, [this](const Value&) { boost_->refresh(); });
    // A purchase waits for whoever listens to UNLOCK_PASS, so the header listens only while it has a boost.
    if (ctl.getIsOpenMPChallengeBuff()) on(STORE::UNLOCK_PASS, [this](const Value&) { boost_->refresh(); });
}

void ChallengeNode::refreshAll()
{
    if (ctl.getNextRoundTs() != roundEnd_) return; // the holder is about to replace this node
    board_->updateBoardNode();
    // During a collection the ladder is left as it is, since drawing the final state would run
    // ahead of the crowns still to be played; onIdle then calls this again.
    isRefreshDue_ = ctl.isCollecting();
    if (!isRefreshDue_ && !isCompleted()) currentProgress->showLadder();
    boost_->refresh();
}

// --- For the controller and the holder ---

bool ChallengeNode::isCompleted() const
{
    return currentProgress->isCompleted();
}

void ChallengeNode::showBoardOnUnlock(const Once<>& callback)
{
    board_->showBoardOnUnlock(callback);
}

void ChallengeNode::refreshMPExtraTokenArea()
{
    boost_->refresh();
}

void ChallengeNode::showLadderBefore(const Value& record)
{
    currentProgress->showLadderBefore(record);
}

void ChallengeNode::setTouchEnabled(bool state)
{
    currentProgress->btn_progress.setTouchable(state);
    // Enabling touch does not lift the lock of a spin or feature. btn_progress needs no such lock,
    // as its click chooses between tip and board.
    currentProgress->btn_info.setTouchable(state && !inFeature && !spinFlag);
}

void ChallengeNode::onHeaderHide()
{
    board_->showBoard(false);
}

// --- The round's end ---

void ChallengeNode::startCountdown()
{
    constexpr double kLongestCollection = 100;
    // An ordinary round stops counting kSettleSeconds early, so that it can be closed before the
    // next one begins; guides count to the very end.
    const double end =
        roundEnd_ - (guide_mode == ChallengeGuideMode::Off ? ChallengeRules::kSettleSeconds : 0);
    // A server whose clock is behind answers with the same star guide. The new header must not ask again at
    // once, but leaves that to the next keepalive.
    const bool isAsked =
        guide_mode == ChallengeGuideMode::Star && ServerClock::getTsLeftTimeNew(roundEnd_) <= 0;
    CountDownLabel::start(
        node_progress().need<Label>("node_clock.label_countdown"),
        [end] { return ServerClock::getTsLeftTimeNew(end); },
        [this, isAsked] {
            // Crowns in play may hold up the closing, and onIdle then tries again. This is the
            // backstop: 100 seconds after the countdown an ordinary round is disabled even if a
            // collection has not ended.
            run(sequence(delay(kLongestCollection), call([this] { disableCurrentChallenge(); })));
            if (!isAsked) tryDisableCurrentChallenge();
        });
}

void ChallengeNode::tryDisableCurrentChallenge()
{
    if (guide_mode == ChallengeGuideMode::Star) return ctl.leaveFinishedGuide();
    // onIdle comes here after collections in mid-round too, so the time has to be checked as well.
    if (ServerClock::getTsLeftTimeNew(roundEnd_) <= ChallengeRules::kSettleSeconds && !inCollectToken)
        disableCurrentChallenge();
}

void ChallengeNode::disableCurrentChallenge()
{
    // The mode is tested first, so a guide never sets challengeDisabled. exchange() makes a second
    // call do nothing, as when the backstop fires after the round was closed on time.
    if (guide_mode != ChallengeGuideMode::Off || std::exchange(challengeDisabled, true)) return;
    mask_->setAllowed(false);
    board_->showBoard(false);
    Node& overlay = currentProgress->need("node_mask2");
    ActionTools::graduallyShow(overlay);
    ActionTools::graduallyHide(node_progress().need("node_clock"), 0, 0.2);
    auto& time = overlay.need<Label>("label_time");
    CountDownLabel::start(
        time, [end = roundEnd_] { return ServerClock::getTsLeftTimeNew(end); },
        [&time] { time.setText("soon."); }, // after the spin or the free games that are under way
        {CountDownStyle::MinutesSeconds, "in ", "."});
}

void ChallengeNode::liftSettleState()
{
    if (!std::exchange(challengeDisabled, false)) return;
    mask_->setAllowed(true);
    Node &overlay = currentProgress->need("node_mask2"), &clock = node_progress().need("node_clock");
    // Fades from disableCurrentChallenge() may still be running and would work against the values
    // set here.
    overlay.stopAll();
    overlay.setVisible(false);
    clock.stopAll();
    ActionTools::graduallyShow(clock);
}

void ChallengeNode::onRefreshDay()
{
    if (!ctl.isOpen()) return;
    liftSettleState();
    // With the same round end only the day has changed, so a redraw is enough. Otherwise the node
    // has to be replaced: during a spin or collection the header control is asked, else the event
    // is pushed directly.
    if (ctl.getNextRoundTs() == roundEnd_) return refreshAll();
    if (spinFlag || inCollectToken) return SuspensionHeaderControl::getInstance().requestRefresh();
    EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER, {{"withSpineLight", true}});
}

// --- Spins, and the automatic dialog ---

void ChallengeNode::showSpinState(bool isRunning)
{
    spinFlag = isRunning;
    currentProgress->btn_info.setTouchable(!isRunning);
    currentProgress->btn_info.setColor(isRunning ? Color{200, 200, 200} : Color{255, 255, 255});
}

void ChallengeNode::onSpinOrFeature(bool isRunning)
{
    showSpinState(isRunning);
    mask_->refresh();
    if (isRunning) return;
    collector_->expectNoMoreTokens();
    // inFeature is set only if tryAutoShow() met a running spin or feature, so this repeats the
    // attempt that was put off then.
    if (std::exchange(inFeature, false)) tryAutoShow();
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_ITEM);
}

// Several events lead here, and each call checks whether all conditions hold by now, so their
// order does not matter. After a quest its welcome has to be over; from elsewhere a fresh user
// gets no dialog. If the theme is spinning, inFeature makes onSpinOrFeature() try again.
void ChallengeNode::tryAutoShow()
{
    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    bool isWelcome =
        scene && scene->from() == "quest" ? questWelcomeFlag : !User::getInstance().isFreshUser();
    if (!enterThemeFlag || !isWelcome || autoShow) return;
    inFeature = isThemeSpinning();
    if (inFeature) return;
    // Set before the wait, so that a further event does not queue a second dialog.
    autoShow = true;
    OnScreen::await(Layer::Dialog, *this, [this] { autoPopMainDialog({}); });
}

// Each way out calls closed or hands it on, so the callback runs even if no dialog opens. With an
// extra prize only its own dialog can open, once per node, and the normal greeting is left out.
// Otherwise a round is greeted once, as its end is stored under kGreetedRoundKey.
void ChallengeNode::autoPopMainDialog(const Once<>& callback)
{
    Once<Value> closed{[callback](const Value&) { callback(); }, [callback] { callback(); }};
    if (ctl.isMaxLevel()) return closed({});
    if (hasExtraPrizeFlag) {
        if (!std::exchange(needPopExtraPrize, false)) return closed({});
        return PopupController::getInstance().popupDialogDirectly(
            ChallengeConfig::kMainPopup, {{"is_auto", true}, {"from", "extra_prize"}}, closed);
    }
    if (ctl.inSettleTime() || Value(libMM::getIntegerForKey(kGreetedRoundKey)) == ctl.getNextRoundTs())
        return closed({});
    libMM::setIntegerForKey(kGreetedRoundKey, ctl.getNextRoundTs());
    ctl.popupMainDialog(OpenStyle::Tail, {{"is_auto", true}}, closed);
}

void ChallengeNode::showMissionTip()
{
    constexpr int kClosing = 1;
    if (ctl.getIsOpenMPChallengeBuff() || tip_state == Tip::Moving) return;
    Node& tip = need("root.tip_node");
    // A tap on the open tip closes it ahead of time. Without this stop the timer would then find
    // it Closed and open it again.
    stop(kClosing);
    if (std::exchange(tip_state, Tip::Moving) == Tip::Open)
        return ActionTools::scaleHide(tip, 0, 0.2, [this] { tip_state = Tip::Closed; });
    ActionTools::scaleShow(tip, 0, 0.3, [this] { tip_state = Tip::Open; });
    // The 3 seconds run from the start of the 0.3 second growth, so the call finds the tip Open
    // and takes the hiding branch.
    run(sequence(delay(3), call([this] { showMissionTip(); })), kClosing);
}
