/*
 * Runs the clash's header over the slot game in two views, of which one is visible at a time: a
 * folded one with the sides, jars and board, and an expanded one that slides in. Score events go
 * to `info_`, whose returned gain decides whether a gorilla comes out, and then updateUI redraws
 * the background, the open board and the jars. `bgState_` keeps the background's last state from
 * one event to the next and is also handed to the bet lock.
 */
#include "src/Systems/BigGuyClash/BigGuyClashThemeNode.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/BigGuyClashPlayerInfoNode.h"
#include "src/Systems/BigGuyClash/ClashEvents.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/Systems/CommonUI/ClockNode.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Panel.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

namespace {

// Where the expanded view waits while folded; its shown place is the origin.
constexpr Vec2 kExpandAway{0, 460};
constexpr double kExpandSeconds = 5.0 / 30;
constexpr double kFeastBananas = 10; // a gain that a side's gorilla comes out for

bool isInSpinState()
{
    auto theme = RunningTheme::get();
    return theme && theme->isSpinOrFeatureState();
}

const auto clashThemeNodeEntry =
    ClassRegistry::entryOf<BigGuyClashThemeNode>("Systems/BigGuyClash/BigGuyClashThemeNode");

} // namespace

BigGuyClashThemeNode::BigGuyClashThemeNode()
    : clash_(BigGuyClashControl::getInstance()),
      layout_(add(CreatorUITools::getInstance().createUi("big_guy_clash/ui/theme_header"))),
      fold_(layout_.need("fold_node")), board_(fold_.need("board_node")),
      expand_(layout_.need("expand_node")),
      info_(fold_.need("player_info_node").add(std::make_shared<BigGuyClashPlayerInfoNode>()))
{
    setName("clash_header");
    board_.setVisible(false);
    fold_.need("close_board_btn").setVisible(false);
    forceExpandAreaCollapsed();
    initFoldBoardNodeHead();
    for (Node* view : {&fold_, &expand_}) initTimeNodeWithCountDown(view->need("time_node"));
    // Goes before the bet lock, which is given the `bgState_` that this sets.
    updateUI();
    updateBetLock(true);
    bindButtons();
    listen();
}

void BigGuyClashThemeNode::bindButtons()
{
    for (const char* name : {"expand_btn", "expand_sprite"})
        fold_.need<Button>(name).onClick([this] {
            if (!isInSpinState()) openExpandArea();
        });
    fold_.need<Button>("show_board_btn").onClick([this] {
        // The board stays shut until the highest crown index reaches 1, and does not open during a
        // spin or a feature.
        if (clash_.getMaxCrownIndex() < 1 || isInSpinState()) return;
        Panel::open(board_, [this] { setBoardExpanded(false); });
        setBoardExpanded(true);
    });
    fold_.need<Button>("close_board_btn").onClick([this] { setBoardExpanded(false); });
    expand_.need<Button>("btn_info").onClick([this] { clash_.popupRuleDialog(); });
    expand_.need<Button>("btn_fold").onClick([this] {
        // Brings the folded view up to date before it returns. The gains are not looked at, so
        // bananas first counted here bring out no gorilla.
        info_.updateRobotNode();
        info_.updatePlayerCoinNode();
        info_.updatePlayerBananaNode(true);
        closeExpandArea();
    });
}

void BigGuyClashThemeNode::listen()
{
    namespace CLASH = EVENTNAMES::BIG_GUY_CLASH;
    namespace THEME = EVENTNAMES::THEME;
    // A round that has been collected keeps its last picture until the header is replaced.
    auto on = [this](const char* event, const std::function<void()>& react) {
        EventCenter::registerObjectEvent(
            event,
            [this, react](const Value&) {
                if (clash_.hasClashData()) react();
            },
            *this);
    };
    on(CLASH::ROBOT_UPDATE, [this] { updateRobot(); });
    on(CLASH::PLAYER_UPDATE_SCORE, [this] { updatePlayer(); });
    on(CLASH::MATCH_DIALOG_CLOSED, [this] {
        // openExpandArea does nothing while the view is visible, so it is folded at once first;
        // that way it is redrawn and slides in anew.
        forceExpandAreaCollapsed();
        openExpandArea();
    });
    on(CLASH::ROUND_END, [this] {
        // Puts in the final figures without a pop, and ends one that is still running.
        info_.resetNode();
        updateUI();
    });
    on(EVENTNAMES::USER::REFRESH_COINS, [this] { info_.updatePlayerCoinNode(); });
    on(THEME::ENTER_LOADING_HIDE, [this] { updateBetLock(true); });
    for (const char* event : {THEME::CHANGE_BET, THEME::REFRESH_THEME_BET})
        on(event, [this] { updateBetLock(false); });
}

void BigGuyClashThemeNode::initTimeNodeWithCountDown(Node& time_node)
{
    ClockNode::addTo(time_node.need("clock_node"), {}, 0.56f);
    auto& label = time_node.need<Label>("time_lbl");
    // An ended round gets a still zero and no clock, so building the header does not report the
    // end again.
    if (clash_.isClashEnded()) return label.setText(CountDownLabel::text(0));
    // Both views start a clock of their own, so onRoundTimer can be called more than once for the
    // same end.
    CountDownLabel::start(
        label, [this] { return clash_.getClashRemainingTime(); }, [this] { clash_.onRoundTimer(); });
}

void BigGuyClashThemeNode::updateBetLock(bool withoutAnimation)
{
    // Outside a running round the lock keeps its last look.
    if (clash_.isInClash()) betLock_.updateFoldBetLockNode(bgState_, withoutAnimation);
}

void BigGuyClashThemeNode::showAsResult()
{
    for (const char* name : {"expand_btn", "expand_sprite", "show_board_btn"})
        fold_.need<Button>(name).setEnabled(false);
    auto& time = fold_.need<Label>("time_node.time_lbl");
    // The clock is stopped before the zero is written, or its next tick would write over it.
    CountDownLabel::stop(time);
    time.setText(CountDownLabel::text(0));
    betLock_.hide();
    setBoardExpanded(false);
    forceExpandAreaCollapsed();
}

// --- The score ---

void BigGuyClashThemeNode::updatePlayer()
{
    // The gain is counted since the last update: going from 4 to 14 bananas brings the gorilla
    // out, but two separate updates of 5 do not.
    if (info_.updatePlayerBananaNode() >= kFeastBananas)
        playRoleAni("lan", -1, clash_.getCurrentCrownIndex());
    updateUI();
}

void BigGuyClashThemeNode::updateRobot()
{
    if (info_.updateRobotNode() >= kFeastBananas) playRoleAni("hong", 1, clash_.getRobotCrownIndex());
    updateUI();
}

void BigGuyClashThemeNode::updateUI()
{
    updateBgSpine();
    if (isBoardOpen_) refreshBoardContent();
    jars_.updateFoldJarNode();
}

void BigGuyClashThemeNode::updateBgSpine()
{
    constexpr double kUndecidedBelow = 30; // bananas
    // State 1 means undecided, 2 that the player leads and 3 everything else; a `bgState_` of 0
    // means that nothing has been drawn yet.
    int state = clash_.getCurrentState() == ClashRound::Leader::Player ? 2 : 3;
    if (std::max(clash_.getPlayerCurrentBanana(), clash_.getCurrentRobotProgress()) < kUndecidedBelow)
        state = 1;
    // Once a leader has been shown, the background does not go back to undecided.
    if (state == bgState_ || (state == 1 && bgState_ != 0)) return;

    auto& background = fold_.need<Skeleton>("bg_spine");
    std::string loop = "switch_jz" + std::to_string(state);
    int before = std::exchange(bgState_, state);
    if (before == 0) return background.play(loop, true);
    // The passage depends on both ends: 1 to 2 plays switch1, 1 to 3 switch2, 2 to 3 switch3 and 3
    // to 2 switch4. The new state's loop follows it.
    background.play("switch" + std::to_string(before == 1 ? state - 1 : before + 1), false);
    background.queue(loop, true);
}

/// `side` is -1 for the left, 1 for the right. One animation a side plays at a time.
void BigGuyClashThemeNode::playRoleAni(const std::string& skin, float side, int jar)
{
    Node& stage = fold_.need("role_node.ani_node");
    // The gorilla is named after its skin, so this finds one still on stage. A further gain within
    // its 2.5 seconds brings no second one.
    if (stage.find(skin)) return;
    Skeleton* role =
        SpineTools::addSpineAnimation(stage, {.file = "big_guy_clash/spines/role_banana/juese_xiangjiao" +
                                                      std::to_string(std::clamp(jar, 1, 3)),
                                              .pos = {280 * side, 0},
                                              .isRetain = true});
    if (!role) return;
    role->setName(skin);
    role->setSkin(skin);
    // The right side is mirrored: a `side` of 1 gives a horizontal scale of -1.
    role->setScale(-side, 1);
    role->run(sequence(delay(75.0 / 30), removeSelf()));
}

// --- The board ---

void BigGuyClashThemeNode::initFoldBoardNodeHead()
{
    constexpr float kLeader = 68, kSecond = 61;
    // Both panels get their heads once, the leader's being larger; refreshBoardContent then only
    // picks which panel to show.
    ClashLook::addPlayerHead(board_.need("blue_win.blue_head"), kLeader);
    ClashLook::addOpponentHead(board_.need("blue_win.red_head"), kSecond);
    ClashLook::addPlayerHead(board_.need("red_win.blue_head"), kSecond);
    ClashLook::addOpponentHead(board_.need("red_win.red_head"), kLeader);
}

void BigGuyClashThemeNode::setBoardExpanded(bool open)
{
    constexpr double kSeconds = 0.2;
    // Closing a closed board does nothing, so the button, the panel's callback and showAsResult
    // can each ask for it freely.
    if (std::exchange(isBoardOpen_, open) == open) return;
    fold_.need("close_board_btn").setVisible(open);
    // A closing still under way ends by hiding the board. Without this stop it would hide one that
    // was opened again within 0.2 seconds.
    board_.stopAll();
    if (!open) return board_.run(sequence(scaleTo(kSeconds, 1, 0), hide()));
    // A closed board is not kept up to date by updateUI, so it is filled before it shows.
    refreshBoardContent();
    board_.setVisible(true);
    board_.setScale(1, 0);
    board_.run(scaleTo(kSeconds, 1, 1));
}

void BigGuyClashThemeNode::refreshBoardContent()
{
    std::string name = clash_.getCurrentState() == ClashRound::Leader::Player ? "blue_win" : "red_win";
    ActionTools::showOnlyChild(board_, name);
    Node& panel = board_.need(name);
    auto [player, opponent] = clash_.getShareableCrown();
    panel.need<Label>("blue_token_lbl").setText(ClashLook::crownText(player));
    panel.need<Label>("red_token_lbl").setText(ClashLook::crownText(opponent));
    panel.need<Label>("red_name").setText(clash_.getRobotName(7, 7));
    for (const char* icons : {"big_token_node", "small_token_node"})
        ClashLook::showType(panel.need(icons), "icon_");
}

// --- The expanded view ---

void BigGuyClashThemeNode::openExpandArea()
{
    // The view stays visible until its closing slide ends, so a request to open during that slide
    // is ignored.
    if (expand_.isVisible()) return;
    Panel::open(expand_, [this] { closeExpandArea(); });
    expandView_.redraw();
    // Clears the gorillas before the fold is hidden; one left there would also hold back the next
    // of its side by its name.
    fold_.need("role_node.ani_node").removeAllChildren();
    fold_.setVisible(false);
    expand_.setVisible(true);
    expand_.run(eased(ease::sineInOut, moveTo(kExpandSeconds, {})));
}

void BigGuyClashThemeNode::closeExpandArea()
{
    if (!expand_.isVisible()) return;
    // Cuts off an opening slide, or an earlier closing one, so that two moves do not pull at the
    // view together.
    expand_.stopAll();
    expand_.run(sequence(eased(ease::sineInOut, moveTo(kExpandSeconds, kExpandAway)),
                         call([this] { forceExpandAreaCollapsed(); })));
}

void BigGuyClashThemeNode::forceExpandAreaCollapsed()
{
    // Also drops the pending end of a closing slide, which would otherwise fold a view opened
    // right afterwards.
    expand_.stopAll();
    expand_.setPosition(kExpandAway);
    expand_.setVisible(false);
    fold_.setVisible(true);
}
