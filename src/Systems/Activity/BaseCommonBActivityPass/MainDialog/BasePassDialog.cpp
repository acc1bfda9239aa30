/*
 * Builds the main dialog of a holiday pass and plays what has changed since the player last
 * looked. Two snapshots drive it: state_, the current data, which header, track and box read by
 * reference, and shown_, the progress already on the screen. The constructor draws shown_ behind a
 * mask; onShow() starts slideShow(), which animates from shown_ to state_ and lifts the mask.
 * Later events join the same path through catchUp() or slideUnlockPass().
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/BasePassDialog.h"

#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/UICommonButton.h"

namespace {

const PassPopup passMainPopup("", PassPopup::construct<BasePassDialog>);

/// Until the passes' package has come, the page is the generic one, whose button waits for it.
std::shared_ptr<Node> makePassCenterPage(BasePassControl& ctl, const Value& data)
{
    if (HolidayPasses::getInstance().hasPackage()) return std::make_shared<BasePassDialog>(ctl, data);
    return std::dynamic_pointer_cast<Node>(
        ClassRegistry::create("Systems/Activity/Generic/ActivityCenterDialog",
                              {{"activity_name", ctl.getActivityName()}, {"data", data}}, {}));
}

const PassClass passCenterPage("ActivityCenterDialog", makePassCenterPage);

// Hands on just these two fields and adds the flag, so nothing else in `data` reaches the base
// class.
Value withoutTimeLimit(const Value& data)
{
    return {{"from", data["from"]}, {"process_type", data["process_type"]}, {"ignore_left_time", true}};
}

} // namespace

// Members are built in the order of their declaration: state_ must exist before the parts that
// keep a reference to it, and track_ before box_, which is placed inside its content.
BasePassDialog::BasePassDialog(BasePassControl& ctl, const Value& data)
    : ActivityBaseDialogCreator(ctl.getActivityName(), "holiday_pass/ui/main", withoutTimeLimit(data)),
      pCtl(ctl), state_(ctl.getData()), shown_(PassProgress::of(ctl.getOldData())),
      mask_btn(root().need("mask_btn")), header_(root().need("mp_node"), state_),
      track_(root().need<ScrollView>("ScrollView"), ctl, state_, [this] { refreshRewards(); }),
      box_(track_.content(), ctl, state_),
      rank_(root(), ctl, [this](bool isBusy) { setAllBtnEnable(!isBusy); })
{
    PopupMusic::playInTheme(*this);
    isPlayCommonMusicShow = getFromTag() != "sidebar";
    dress();
    initButtons();
    header_.refreshTokenProgress(shown_);
    track_.initPassListItem(shown_);
    track_.refreshPassProgress(shown_);
    track_.refreshViewPosY(shown_.level);
    box_.refreshBox(shown_);
    rank_.showLevel(PassProgress::of(state_).level);
    // The mask stays up until the first slideShow(), which lifts it at once if nothing has grown,
    // or else when the header has finished.
    setAllBtnEnable(false);
    addListener();
}

void BasePassDialog::dress()
{
    ActivityLook look = ActivityLook::of(activityName);
    Node& dress = root().need("dress");
    ActivityDress::addBackdrop(dress, look, {672, 1332}, {0, 500}, 640);
    ActivityDress::addHead(dress, look, 562, 212); // the trophy stands beside it
    root()
        .need("mp_node.token")
        .add(std::make_shared<Sprite>(ActivityLook::pictureOf(look.motif)))
        .setSize({66, 66});
    // Capturing this reference by reference binds the node itself, not the local name, so the
    // callback may outlive dress(). The activity's name is copied, so the other callback does not
    // depend on the dialog.
    auto& countdown = root().need("time_node").add(std::make_shared<CommonCountDownNode>());
    countdown.updateWithTime(
        [name = activityName] { return ActivityCenterControl::getInstance().getActivityLeftTime(name); },
        [&countdown] { countdown.time_label().setText("Finished"); });
}

void BasePassDialog::initButtons()
{
    for (const char* path : {"root.btn_info", "root.mp_node.btn"})
        onClick(path, [this] { pCtl.openPopup("_rules"); });
    for (const char* name : {"pro_pass_node.btn", "deluxe_pass_node.btn", "kong_btn1", "kong_btn2"})
        onClick(std::string("root.pass_coupons_node.") + name, [this] {
            if (!tellIfPassHasEnded(pCtl)) pCtl.openPopup("_sale");
        });
    auto collectAll = [this] {
        if (tellIfPassHasEnded(pCtl)) return;
        // The reply may come after the dialog is gone, hence the handle, which is tested before
        // use.
        pCtl.passDayMainCollectAll([dialog = Handle<BasePassDialog>(*this)](const Value&) {
            if (dialog) dialog->refreshRewards(); // a purchase made there unlocks its track later
        });
    };
    UICommonButton::create(root().need("btn_collect"),
                           {.label_str = "COLLECT ALL", .touchFunc = collectAll, .btn_size = 0.85});
    refreshActivateBtn();
    refreshCollectAllBtn();
}

void BasePassDialog::addListener()
{
    using namespace EVENTNAMES;
    auto on = [this](const char* event, std::function<void(const Value&)> listener) {
        EventCenter::registerObjectEvent(event, std::move(listener), *this);
    };
    on(LOBBY::REFRESH_DAY, [this](const Value&) { hide(); });
    on(STORE::UNLOCK_PASS, [this](const Value& told) {
        // The event may concern another pass or come without a callback; then nothing is played
        // here.
        if (told["type"] == "holiday_pass" && pCtl.isMeant(told) && told["callback"])
            slideUnlockPass(told["callback"]);
    });
    // A collect whose reply was lost, and a purchase that was delivered late.
    for (const char* event : {USER::BLOCKS_REFRESHED, STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
        on(event, [this](const Value&) { catchUp(); });
}

// --- Showing the state ---

void BasePassDialog::initData()
{
    // Assigns into the same object, so the parts that refer to state_ see the new values at their
    // next refresh. Once the pass has ended its data is empty, and the last copy stays on display.
    if (!pCtl.isEmptyData()) state_ = pCtl.getData();
}

// Index 1 is the Pro Pass and index 2 the Deluxe Pass, and 0 means not bought. With flags 1 and 0
// at these places, pro_pass_node and kong_btn1 vanish while the deluxe pair stays.
void BasePassDialog::refreshActivateBtn()
{
    Node& coupons = root().need("pass_coupons_node");
    for (const char* name : {"pro_pass_node", "kong_btn1"})
        coupons.need(name).setVisible(state_["purchase_flag"][1].number() == 0);
    for (const char* name : {"deluxe_pass_node", "kong_btn2"})
        coupons.need(name).setVisible(state_["purchase_flag"][2].number() == 0);
}

void BasePassDialog::refreshCollectAllBtn()
{
    // A single waiting reward is left to a tap on its own cell; from two on, the button replaces
    // the hint.
    bool isOffered = pCtl.getCanCollectNum() >= 2;
    root().need("btn_collect").setVisible(isOffered);
    root().need("hint").setVisible(!isOffered);
}

void BasePassDialog::refreshRewards()
{
    initData();
    track_.refreshRewardsNode();
    refreshCollectAllBtn();
}

/// Shows whatever has changed behind the dialog's back.
void BasePassDialog::catchUp()
{
    refreshRewards();
    // A visible mask means that something still plays or waits, and a second growth must not start
    // on top of it. The rewards above are brought up to date all the same.
    if (mask_btn.isVisible()) return;
    refreshActivateBtn();
    // isUnlocked() is what the box shows and getIsBuyPass() what is owned, so the animation plays
    // just when the two differ and not again at the next event.
    if (pCtl.getIsBuyPass() && !box_.isUnlocked()) box_.playBoxUnlockAni();
    track_.refreshLocks();
    slideShow();
}

// --- Growth and purchase ---

void BasePassDialog::slideShow()
{
    initData();
    PassProgress before = shown_, now = PassProgress::of(state_);
    setAllBtnEnable(!now.isBeyond(before));
    if (!now.isBeyond(before)) return;
    // Moves on before anything has played, so a later call compares with this state and does not
    // repeat the growth. The parts below therefore get the copy `before` as their starting point.
    shown_ = now;
    pCtl.updateOldData();
    header_.grow(
        before, [this] { box_.createFlyLizi(header_.rewardMarker(), root().need("fly_node")); },
        [this] { setAllBtnEnable(true); });
    // The track tells how long its run takes, and what belongs to its end is timed by that. Two
    // levels gained take 2 * kPassStepSeconds, and the footer follows a third of a second later.
    double seconds = track_.grow(before);
    if (now.isAtLastLevel() && !before.isAtLastLevel())
        run(sequence(delay(seconds + 10 / 30.0), call([this] { box_.showFooter(); })));
    // True just for the growth that crosses the rank level, so the guide does not start again at
    // higher levels.
    if (before.level < HolidayPassRows::kRankLevel && now.level >= HolidayPassRows::kRankLevel)
        run(sequence(delay(seconds), call([this] { rank_.showLevel(shown_.level); }), delay(20 / 30.0),
                     call([this] { rank_.startGuide(); })));
}

/// `callback` lets the purchase go on to its rewards.
void BasePassDialog::slideUnlockPass(const Value& callback)
{
    setAllBtnEnable(false);
    refreshRewards();
    refreshActivateBtn();
    // `callback` is copied into the closure because the reference belongs to the event, while the
    // slide ends seconds later.
    track_.slideUnlock(pCtl.getCurBuyPass(), [this, callback] { endUnlockSlide(callback); });
}

void BasePassDialog::endUnlockSlide(const Value& callback)
{
    // Read before goOn runs, since playBoxUnlockAni() marks the box as unlocked.
    bool wasLocked = !box_.isUnlocked() && pCtl.getIsBuyPass(); // the purchase may be another pass's
    // This runs side by side with the sequence below. If the box opens, that happens at 0.5 s, the
    // track returns from its lower end to the shown level at 2.5 s, and the growth starts at 2.8
    // s. Otherwise the purchase goes on at once and the growth starts at 1.3 s.
    if (PassProgress::of(state_).isBeyond(shown_))
        run(sequence(delay(wasLocked ? 2.5 : 1), call([this] { track_.refreshViewPosY(shown_.level); }),
                     delay(0.3), call([this] { slideShow(); })));
    else
        setAllBtnEnable(true);
    auto goOn = [this, wasLocked, callback] {
        if (wasLocked) box_.playBoxUnlockAni();
        callback();
    };
    run(sequence(delay(wasLocked ? 0.5 : 0), call(goOn)));
}

// --- Opening and closing ---

void BasePassDialog::onShow()
{
    constexpr float kPageScale = 1200 / 1380.f; // a page is lower than the dialog
    if (isFromActivityCenter()) node().setScale(kPageScale);
    // An automatic popup outside the activity center is the one case that is not reported to the
    // sidebar.
    if (getFromTag() != "auto_pop" || isFromActivityCenter())
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
    run(sequence(delay(10 / 30.0), call([this] {
                     slideShow();
                     if (getFromTag() == "notify") pCtl.openPopup("_sale");
                 })));
}

void BasePassDialog::hide()
{
    // Inside the activity center the dialog is a page, so the hide of ActivityBaseDialogCreator is
    // passed over.
    if (isFromActivityCenter()) return CreatorNode::hide();
    ActivityBaseDialogCreator::hide();
}

void BasePassDialog::onClose()
{
    rank_.stopWaiting();
    // A dialog opened by a notification or by the automatic popup does not lead to another
    // notification when it closes.
    if (getFromTag() == "notify" || getFromTag() == BasePassControl::kAutoPop) return;
    // Captures the controller and not the dialog, which may be gone when the callback runs. The
    // check is made at that time, not at closing.
    OnScreen::await(Layer::Win, [&ctl = pCtl] {
        if (ctl.checkShowNotifyDialog(BasePassControl::kManualPop))
            ctl.showPassNotifyDialog({{"from", BasePassControl::kManualPop}});
    });
}

void BasePassDialog::onExit()
{
    // The rank entry's callback captures this dialog, so its waiting is ended before the base
    // class handles the exit.
    rank_.stopWaiting();
    ActivityBaseDialogCreator::onExit();
}
