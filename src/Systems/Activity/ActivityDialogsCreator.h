#pragma once

#include "src/UI/Popup/CreatorNode.h"

class Label;

/// Base of an activity's dialogs. It opens only while the activity has time left, counts that time down in
/// `labelTime`, and closes when it has run out. It reads of its data:
/// - `from`: where it was opened, for getFromTag();
/// - `ignore_left_time`: it opens and stays also after the activity's end;
/// - `process_type`: it opened by itself, which is remembered under "login_handle_<id>".
///
/// As a page of the events center it never closes alone: close() closes the center. hide() refreshes it,
/// which at the activity's end takes the page's tab away. As a page of a combo, both close the combo.
class ActivityBaseDialogCreator : public CreatorNode {
public:
    /// The `from` of a combo's pages.
    static constexpr const char* kFromCombo = "activity_multi";

    ActivityBaseDialogCreator(std::string activityName, std::string_view layout, const Value& data);

    std::string getFromTag() const { return from_; }
    void show(double delay = 0) override;
    void hide() override;
    /// What the close button does.
    void close(bool no_sound = false);

    /// The account's key for the time at which the activity last popped up by itself.
    static std::string autoPopKey(int activityId) { return "login_handle_" + std::to_string(activityId); }

protected:
    /// It is in the scene, but not visible yet.
    virtual void onShowStart() {}
    /// It has been visible for half a second.
    virtual void showAfterFunc() {}
    /// A dialog without a countdown overrides this with nothing.
    virtual void launchCountDown();
    /// The time has run out, and the dialog is about to close.
    virtual void onCountDownEndDo() {}
    /// Tells a player why he is back in the lobby or his slot. For the main dialog of an event, which may go
    /// in the middle of a game.
    void tellItIsOver() const;
    /// Of the activity, in seconds. Not above 0 once it is over.
    double leftTime() const;
    /// For offers, after a purchase and before they close: the owner's callback and the waiting popups go on
    /// only when the purchase's rewards have been shown.
    void delegateCallbackToPurchaseQueue();
    /// A combo embeds its pages as the events center does, but they end as popups do.
    bool isEventsCenterPage() const { return isFromActivityCenter() && from_ != kFromCombo; }
    void onEnter() override;
    void appear() override;

    const std::string activityName;
    const int activityID;
    Handle<Label> labelTime;
    std::string preCountDownLabel;

private:
    bool mayStay() const { return ignoresLeftTime_ || leftTime() > 0; }
    void tick();
    void awaitShown();

    std::string from_;
    bool ignoresLeftTime_, isAutomatic_;
    bool isCounting_ = false;
};
