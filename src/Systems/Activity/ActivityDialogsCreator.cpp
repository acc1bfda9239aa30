/*
 * Runs an activity dialog from opening to closing. A popup is checked for time left in show(), and
 * every dialog again in onEnter(), whose first call starts a tick that repeats each second,
 * updates the label and hides the dialog once the time is up. hide() and close() then take
 * different ways for a popup, a page of the events center and a page of a combo.
 */
#include "src/Systems/Activity/ActivityDialogsCreator.h"

#include "engine/text/Label.h"
#include "src/Common/ServerClock.h"
#include "src/Model/libMM.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Purchase.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

ActivityBaseDialogCreator::ActivityBaseDialogCreator(std::string name, std::string_view layout,
                                                     const Value& data)
    : CreatorNode(layout), activityName(std::move(name)),
      activityID(ActivityCenterControl::getActivityID(activityName)), from_(data["from"].text()),
      ignoresLeftTime_(data["ignore_left_time"]), isAutomatic_(data.has("process_type"))
{
    for (const char* path : {"default_close", "root.default_close"})
        onClickIfThere(path, [this] { close(); });
}

double ActivityBaseDialogCreator::leftTime() const
{
    return ActivityCenterControl::getInstance().getActivityLeftTime(activityName);
}

// --- Opening ---

void ActivityBaseDialogCreator::show(double delay_)
{
    if (!mayStay()) return hide();
    Ports::Achievements::switchToManualMode();
    if (isAutomatic_) libMM::setIntegerForKey(autoPopKey(activityID), ServerClock::getNewServerTime() / 1000);
    CreatorNode::show(delay_);
}

void ActivityBaseDialogCreator::onEnter()
{
    CreatorNode::onEnter();
    // A node can enter the scene more than once; the flag keeps a second entry from starting a
    // second countdown.
    if (std::exchange(isCounting_, true)) return;
    // Not at once, since the events center is still adding this page.
    if (!mayStay()) return run(sequence(delay(0), call([this] { hide(); })));
    onShowStart();
    launchCountDown();
    // A popup starts this wait in appear() instead.
    if (isFromActivityCenter()) awaitShown();
}

void ActivityBaseDialogCreator::appear()
{
    CreatorNode::appear();
    awaitShown();
}

void ActivityBaseDialogCreator::awaitShown()
{
    run(sequence(delay(0.5), call([this] { showAfterFunc(); })));
}

void ActivityBaseDialogCreator::launchCountDown()
{
    // The tick comes before the delay, so the label is filled at once and not after a second.
    run(forever(sequence(call([this] { tick(); }), delay(1))));
}

void ActivityBaseDialogCreator::tick()
{
    // Ticks can still arrive during the closing, and must not run onCountDownEndDo() again.
    if (isHiding()) return;
    if (!mayStay()) {
        onCountDownEndDo();
        return hide();
    }
    // With `ignore_left_time` the dialog outlives the activity, so a left time of -5 is shown as
    // 0.
    if (labelTime) labelTime->setText(preCountDownLabel + ServerClock::formatTime(std::max(0.0, leftTime())));
}

// --- Closing ---

void ActivityBaseDialogCreator::tellItIsOver() const
{
    // The name is captured by value because the dialog may be gone when the layer becomes free.
    OnScreen::await(Layer::Bubble, [name = activityName] {
        if (InboxControl::mailOfEvent(name).content.empty()) // else the inbox tells of its end
            Banner::show("This event is over. Thanks for playing!");
    });
}

void ActivityBaseDialogCreator::hide()
{
    // A page of a combo does not count here and closes below like a popup.
    if (isEventsCenterPage()) return expire();
    // show() turns a finished activity away before it switches to manual mode, so a dialog that
    // never ran has nothing to switch back.
    if (isRunning() && !isHiding() && !isFromActivityCenter())
        OnScreen::await(Layer::Win, [] {
            Ports::Achievements::switchToAutoMode({{"isShow", true}, {"place", "front"}}, {});
        });
    CreatorNode::hide();
}

void ActivityBaseDialogCreator::close(bool no_sound)
{
    if (no_sound) isPlayCommonMusicClose = false;
    // Goes past this class's hide(), which would only expire a page of the events center.
    if (isFromActivityCenter())
        CreatorNode::hide();
    else
        hide();
}

void ActivityBaseDialogCreator::delegateCallbackToPurchaseQueue()
{
    if (!Ports::Purchase::isProcessingSuccess()) return;
    // Taken only while a purchase is being processed; otherwise the callback stays with the
    // dialog.
    Once<Value> closed = takeClosed();
    if (!closed.waiting()) return;
    // A recovered purchase's popup may wait in the queue. Set aside, it would wait for itself.
    auto& popups = PopupController::getInstance();
    if (!popups.checkPopupListHasAct("purchase_success")) popups.savePopupList();
    auto goOn = [closed] {
        PopupController::getInstance().recoverSavedList();
        closed({});
    };
    Ports::Purchase::afterSuccess({goOn, goOn});
}
