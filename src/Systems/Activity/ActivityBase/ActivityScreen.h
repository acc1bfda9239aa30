#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

/// An activity's dialog that covers the whole screen. It fades in and out, and what lies behind it is not
/// drawn while it is there.
class ActivityScreen : public ActivityBaseDialogCreator {
protected:
    using ActivityBaseDialogCreator::ActivityBaseDialogCreator;

    /// It has faded in.
    virtual void onCovered() {}
    void playShow() override;
    double playHide() override;
    /// Tells a player why he is back in the lobby or his slot.
    void onCountDownEndDo() override;
    void onExit() override;

private:
    void uncoverScene();

    bool isCovering_ = false;
};
