/*
 * Draws a mini-game's sidebar icon and keeps its token count and bar in step with the flights that
 * bring tokens. A spin's gain is queued by prepareForFlyToken(), onSidebarAction() flies it in,
 * and its landing lets play_ move the bar and report the tokens earned; challenge tokens are
 * counted as they land. The count shown lives in play_ and may lag behind the controller's until
 * rollTokenNum() or showStoredValues() evens them out. Events of the game, the bet and the sidebar
 * refresh the marks or cut the play short.
 */
#include "src/Systems/Activity/MiniGame/BaseMiniGameSideBar.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/MiniGame/TokenCurve.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/Activity/MiniGame/MiniGameEvents.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

namespace {

// Marks the endless turn between bar and time, so that stopChangeAction() can stop it on the root
// without touching the root's other actions.
constexpr int TAG_CHANGE = 10002;

// Called from the constructor's initializers. parts_ has to stay declared before progress_node,
// newly_node and play_, which are found or built in it.
Node& addGameIconParts(Node& root)
{
    Node& parts = root.add(std::make_shared<Node>());
    parts.setName("game");
    CreatorUITools::getInstance().createUi("sidebar/ui/mini_game_item", parts);
    return parts;
}

const ClassRegistry::Entry gameSidebarItem("Systems/Activity/MiniGame/SidebarItem", [](const Value& told,
                                                                                       const Once<>&) {
    return std::make_shared<BaseMiniGameSideBar>(*MiniGameController::find(told["activity_name"].text()),
                                                 told["data"]);
});

} // namespace

BaseMiniGameSideBar::BaseMiniGameSideBar(MiniGameController& game, const Value& params)
    : SidebarItem(game.getActivityName()), ActCtrl(game), parts_(addGameIconParts(root())),
      time_node(root().need("time_node")), progress_node(parts_.need("progress_node")),
      newly_node(parts_.need("newly_node")), play_(parts_)
{
    isTemp = params["is_temp"].boolean();
    // Kept so that playUnlockAni() can tell the level that opens the game from the other levels.
    wasLocked_ = !_isUnlock();
    root().need("second_motif").setVisible(false);
    root().need("motif").setPosition(0, 20);
    registerRedPoint({.func = [this] { return _isUnlock() ? ActCtrl.getIconMark() : 0; },
                      .red_scale = 0.77f,
                      .relate_node = &root()});
    // The tip is judged after the roll, by the count then shown. If 20 tokens have brought it to
    // 120, the counts compared are 100 and 120.
    play_.onEarned = [this](double tokens) {
        countIn(tokens, [this, tokens] {
            checkShowSidebarTip(play_.shownToken(), tokens);
            showSidebarTip();
        });
    };
    // onSidebarAction() stops the turn between bar and time for a flight; this starts it again
    // when play_ has nothing left.
    play_.onDrained = [this] { startChangeAction(); };

    Value extra = params["extra"];
    // A temporary copy starts without the tokens that are about to land in it: with 120 stored and
    // 20 flying it opens at 100. A flight of another kind takes nothing off.
    double flying = isTemp && extra["key"].text("token") == "token" ? extra["delta_count"].number() : 0;
    play_.reset(game.getToken() - flying, game.getTokenProgress());
    listen();
}

void BaseMiniGameSideBar::listen()
{
    using namespace EVENTNAMES;
    auto on = [this](const char* event, auto handler) {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, parts_);
    };
    // These two put the stored values on the icon at once, without waiting for a flight.
    for (const char* event : {STORE::COLLECT_STORE, USER::BLOCKS_REFRESHED})
        on(event, [this] { showStoredValues(); });
    EventCenter::registerObjectEvent(
        ACTIVITY_C::UPDATE_DATA,
        [this](const Value& changed) {
            if (changed["act_id"] == ActCtrl.getActId()) onDataUpdate();
        },
        parts_);
    for (const char* event : {THEME::CHANGE_BET, THEME::SPIN_OR_FEATURE, THEME::ON_ENTER_THEME})
        on(event, [this] { changeSideBarState(); });
    on(THEME::SPIN_START, [this] {
        changeSideBarState();
        rollTokenNum(); // tokens whose flight has never come
    });
    on(THEME::SYSTEM_SPIN_END, [this] { showSidebarTip(); });
    on(ACTIVITY_C::ON_CHOOSE_MUL, [this] { initCornerNode(); });
    on(USER::LEVEL, [this] { playUnlockAni(); });
}

void BaseMiniGameSideBar::onEnter()
{
    SidebarItem::onEnter();
    initCornerNode();
    startChangeAction();
}

bool BaseMiniGameSideBar::hasProgress() const
{
    return !ActCtrl.descriptor().spins.empty();
}

/// A spin's tokens wait for their flight. Those spent or bought in a dialog have none.
void BaseMiniGameSideBar::onDataUpdate()
{
    // At the reels means in a theme with no dialog open. With 100 shown there, a stored 120 waits
    // for its flight and only the marks are refreshed, while a stored 80 is shown at once.
    bool isAtTheReels = CurrentScene::inTheme() && PopupController::getInstance().getDialogCount() == 0;
    if (!isAtTheReels || ActCtrl.getToken() < play_.shownToken()) return showStoredValues();
    updateBaseRedPoint();
    initCornerNode();
}

void BaseMiniGameSideBar::updateWithData()
{
    updateBaseRedPoint();
    initCornerNode();
    rollTokenNum();
}

// --- The tap ---

void BaseMiniGameSideBar::on_enter_btn_clicked()
{
    if (isTemp) return;
    // Comes before the checks below, so a tap on a locked or disabled icon also brings the count
    // up to the stored one.
    clearQueueAndUpdateProgress();
    if (!_isUnlock()) return SidebarItem::on_enter_btn_clicked();
    if (disable) return;
    ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
    ActCtrl.showDialog();
}

void BaseMiniGameSideBar::setBoxBtnEnable(const Value& data)
{
    if (isTemp || !data) return;
    // The flag is kept besides the button's own state, because on_enter_btn_clicked() asks for it
    // too.
    disable = data["spin_or_feature"].boolean();
    root().need<Button>("enter_btn").setTouchable(!disable);
}

// --- Lock, hint, booster and full mark ---

void BaseMiniGameSideBar::initCornerNode()
{
    changeSideBarState();
    parts_.need("content.icon_node.haver_booster_spine").setVisible(ActCtrl.hasBooster());
    setTokenMaxAndBoosterState();
}

void BaseMiniGameSideBar::changeSideBarState()
{
    bool isLocked = !_isUnlock();
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // The hint needs a theme, an unlocked game with a bar, a target bet, and a current bet worth
    // less than kLeastDollars. A bet worth exactly that much shows no hint.
    bool raise = theme && !isLocked && hasProgress() && ActCtrl.getTargetBet() > 0 &&
                 ActCtrl.getBetDollar(theme->getCurBet()) < TokenCurve::kLeastDollars;
    setRaiseBetNode(raise);
    parts_.setVisible(!isLocked); // the lock and its level take their place
    Color tint = raise ? Color{127, 127, 127} : Color{};
    NodeTools::tintNode(parts_.need("content"), tint);
    root().need("motif").setColor(tint);
}

void BaseMiniGameSideBar::setRaiseBetNode(bool is_show)
{
    // The hint is made when first needed and afterwards only shown or hidden. If it could not be
    // made, the handle stays empty and the next call tries again.
    if (is_show && !raiseBetNode)
        if (Skeleton* hint = SpineTools::addSpineAnimation(
                root(), {"commonEffect/raise_bet/spine", "idle", {28, -8}, 1, true})) {
            hint->setName("raise_bet");
            raiseBetNode = *hint;
        }
    if (raiseBetNode) raiseBetNode->setVisible(is_show);
}

bool BaseMiniGameSideBar::getIsTokenMax() const
{
    // Asks for the controller's count and not the shown one, so the mark can appear while tokens
    // are still flying. Reaching the limit is enough: with a limit of 500, 500 is full and 499 is
    // not.
    return ActCtrl.getToken() >= ActCtrl.getTokenByName("token_count");
}

bool BaseMiniGameSideBar::shouldShowBooster() const
{
    // The full mark goes before the booster, so this version never shows both.
    return !getIsTokenMax() && ActCtrl.hasBooster();
}

void BaseMiniGameSideBar::setTokenMaxAndBoosterState()
{
    double spins = ActCtrl.getBoosterNum();
    parts_.need("max").setVisible(getIsTokenMax());
    parts_.need("booster_node").setVisible(shouldShowBooster());
    auto& left = parts_.need<Label>("booster_node.spin_count");
    left.shrinkToWidth(left.width());
    // A booster with no spins to count runs by time. The label then counts down to its end, after
    // which initCornerNode() looks at the booster anew.
    if (spins == 0 && ActCtrl.hasBooster())
        return CountDownLabel::start(
            left, [this] { return ServerClock::getTsLeftTimeNew(ActCtrl.getBoosterEndTs()); },
            [this] { initCornerNode(); }, {.form = CountDownStyle::MinutesSeconds});
    // 9,999 is still written in full; larger numbers take the short form.
    left.setText((spins > 9999 ? FONTS::formatByCount4(spins, 4, true, true) : FONTS::int2String(spins)) +
                 (spins > 1 ? " spins" : " spin"));
}

void BaseMiniGameSideBar::playUnlockAni()
{
    // The exchange stores the new state and returns the former one. Only the step from locked to
    // unlocked goes on: a game that was open already, or is still locked, returns here.
    if (!std::exchange(wasLocked_, !_isUnlock()) || wasLocked_) return;
    // A copy, since the base hides its lock at each update.
    auto& lock = root().add(std::make_shared<Sprite>("#sidebar/textures/sidebar/lock.png"));
    lock.setName("opening_lock");
    lock.setSize(root().need("lock").size());
    lock.setPosition(root().need("lock").position());
    ActionTools::scaleHide(lock);
    // The parts, the hint and the bar were held back by the lock, so they are worked out again
    // now.
    initCornerNode();
    startChangeAction();
}

// --- Bar and time. They are hidden by scale, since the NEW mark decides whether the time is visible ---

void BaseMiniGameSideBar::startChangeAction()
{
    constexpr double kLastDay = 86'400, kTurn = 20 / 60.0;
    bool showsBar = hasProgress() && CurrentScene::inTheme() && _isUnlock();
    // Puts the icon in a fixed state first, with the bar alone or the time alone. It also ends an
    // earlier turn, so repeated calls do not pile up.
    stopChangeAction(!showsBar);
    // With exactly 86,400 seconds left the bar stays alone; with 86,399 the two begin to take
    // turns.
    if (!showsBar || ServerClock::getTsLeftTimeNew(ActCtrl.getEndTs()) >= kLastDay) return;
    auto swap = [this](bool toTime) {
        auto turn = [this, toTime] {
            // The part that leaves shrinks in a third of a second, and the one that comes starts
            // growing halfway through. Each swap waits 4 seconds, turns and waits 1 more, so going
            // to the time and back takes 10 seconds.
            for (Node* part : {&progress_node, &time_node, &newly_node})
                part->run(toTime == (part == &progress_node)
                              ? scaleTo(kTurn, 0, 1)
                              : sequence(delay(kTurn / 2), scaleTo(kTurn, 1, 1)));
        };
        return sequence(delay(4), call(turn), delay(1));
    };
    root().run(forever(sequence(swap(true), swap(false))), TAG_CHANGE);
}

void BaseMiniGameSideBar::stopChangeAction(bool show_time_node)
{
    root().stop(TAG_CHANGE);
    for (Node* part : {&progress_node, &time_node, &newly_node}) {
        // A turn already begun runs on the parts themselves, and would go on to overwrite the
        // scale set below if only the root were stopped.
        part->stopAll();
        part->setScale(show_time_node == (part == &progress_node) ? 0 : 1, 1);
    }
}

// --- Fly-ins ---

void BaseMiniGameSideBar::prepareForFlyToken(const SpinGain& gain)
{
    if (gain.progress > 0)
        play_.addTokenProgressOrder({gain, ActCtrl.getTokenProgress()});
    else
        rollTokenNum(); // nothing will fly
}

void BaseMiniGameSideBar::onSidebarAction(Once<> callback)
{
    // With no order waiting, the ladder's part begins at once. Otherwise the turn stops with the
    // bar in view, where the landing token will move it.
    if (!play_.hasWaiting()) return playRestOfAction(callback);
    stopChangeAction(false);
    collectBActivityToken({IconFlights::tokenPictureOf(activityName)},
                          [this, callback] { onReelTokenArrived(callback); });
}

void BaseMiniGameSideBar::onReelTokenArrived(const Once<>& callback)
{
    // The closed sidebar pauses its icons, and would play all those spins when it opens.
    if (!isTemp) isSidebarClosed_ ? play_.skip() : play_.addTokenProgress();
    playRestOfAction(callback);
}

/// The ladder's token and jump-ins. The ladder's tokens are counted also when they could not fly.
void BaseMiniGameSideBar::playRestOfAction(const Once<>& callback)
{
    // Whether the ladder brings tokens is noted before the base's action starts, and not asked
    // when it has ended.
    SidebarItem::onSidebarAction(
        [this, callback, hasLadderTokens = preparedChallengeFlight().delta_count > 0] {
            if (hasLadderTokens) rollTokenNum();
            callback();
        });
}

void BaseMiniGameSideBar::onFlyTokenStart(const ChallengeFlight& tokens)
{
    // The stored count includes the flying tokens already. With 120 stored and 20 flying, a shown
    // 120 drops to 100 so that the landing can add them, while a shown 90 stays.
    double before = ActCtrl.getToken() - tokens.delta_count;
    if (play_.shownToken() > before) play_.setToken(before);
}

void BaseMiniGameSideBar::challengeFlyCallback(const ChallengeFlight& landed)
{
    countIn(landed.delta_count);
    checkShowSidebarTip(ActCtrl.getToken(), landed.delta_count);
    updateWithData();
    // Tokens from a chest leave their tip noted, and a later call such as the one at the spin's
    // end shows it.
    if (!isTemp && landed.from != CHALLENGE_FLY_TOKEN_FROM::CHEST) showSidebarTip();
}

/// The game may have more already, whose flight is yet to come.
void BaseMiniGameSideBar::countIn(double tokens, std::function<void()> counted)
{
    // With 100 shown and 20 landing, a stored 130 gives 120 and a stored 110 gives 110.
    showToken(std::min(ActCtrl.getToken(), play_.shownToken() + tokens), std::move(counted));
}

/// Shows all that the game has, unless some is still on its way.
void BaseMiniGameSideBar::rollTokenNum()
{
    // Rolling to the full count during any of these would show tokens before they land, and the
    // landing would then add nothing.
    bool isMoreToCome =
        !play_.isIdle() || isFlyingFromChallenge() || ChallengeControl::getInstance().isCollecting();
    if (!isMoreToCome && play_.shownToken() != ActCtrl.getToken()) showToken(ActCtrl.getToken());
}

void BaseMiniGameSideBar::showToken(double token, std::function<void()> shown)
{
    // A closed sidebar gets its count without a roll, and `shown` is called right away, so the
    // caller's next step happens either way.
    if (!isSidebarClosed_) return play_.rollToken(token, std::move(shown));
    play_.setToken(token);
    if (shown) shown();
}

void BaseMiniGameSideBar::showStoredValues()
{
    // The reset comes first, so the rollTokenNum() inside updateWithData() finds the stored count
    // already shown.
    play_.reset(ActCtrl.getToken(), ActCtrl.getTokenProgress());
    updateWithData();
    startChangeAction();
}

void BaseMiniGameSideBar::clearQueueAndUpdateProgress()
{
    // A tap, a stopped action and a closing sidebar all come through here, and leave the icon on
    // the stored count with no gain pending in the controller.
    ActCtrl.clearDeltaToken();
    showStoredValues();
}

void BaseMiniGameSideBar::stopSidebarAction()
{
    SidebarItem::stopSidebarAction();
    clearQueueAndUpdateProgress();
}

void BaseMiniGameSideBar::onSidebarShowed()
{
    isSidebarClosed_ = false;
    // If play_ is still busy, its onDrained starts the turn later.
    if (play_.isIdle()) startChangeAction();
}

void BaseMiniGameSideBar::onSidebarHide()
{
    // Set before the values are brought up to date, so that a difference in the count is set and
    // not rolled on a paused icon.
    isSidebarClosed_ = true;
    clearQueueAndUpdateProgress();
}

// --- Bubbles ---

void BaseMiniGameSideBar::checkShowSidebarTip(double tokenCnt, double delta_count)
{
    // Each judgement replaces a tip that is still waiting, even when no new one is due.
    WSideTipData.reset();
    if (!ActCtrl.descriptor().tips.empty()) return; // its controller shows them
    // The first tip goes before the full one, and that before the milder one. It stays due until
    // it has been shown, because showSidebarTip() writes its key.
    if (libMM::getIntegerForKey(activityName + "_first_tip") == 0)
        WSideTipData = {TipType::First, tokenCnt};
    else if (tokenCnt >= ActCtrl.getTokenByName("token_count"))
        WSideTipData = {TipType::Full, tokenCnt};
    else if (ActCtrl.isNeedPopTips2(tokenCnt - delta_count, tokenCnt))
        WSideTipData = {TipType::Enough, tokenCnt};
}

void BaseMiniGameSideBar::showSidebarTip()
{
    // Outside a theme the tip stays noted, and a later call can show it.
    if (!WSideTipData || !CurrentScene::inTheme()) return;
    // Taking the tip out as it is read keeps the next call from showing it again.
    auto [type, token] = *std::exchange(WSideTipData, {});
    if (type == TipType::First) libMM::setIntegerForKey(activityName + "_first_tip", 1);
    const char* line = type == TipType::First  ? "You have won tokens. Tap to play!"
                       : type == TipType::Full ? "You have plenty of tokens. Play now!"
                                               : "Your tokens are piling up!";
    ActivitySidebarController::getInstance().addTips(
        activityName, {{"tip_type", static_cast<int>(type)}, {"token_cnt", token}, {"line", line}});
}
