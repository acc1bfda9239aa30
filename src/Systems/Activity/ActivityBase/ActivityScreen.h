#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

/// An activity's dialog that fills the screen.
class ActivityScreen : public ActivityBaseDialogCreator {
protected:
    ActivityScreen(std::string activity, std::string_view layout, const Value& data);

    /// Nothing of what was shown before is left.
    virtual void onCovered() {}
    void playShow() override;
    double playHide() override;
    void onCountDownEndDo() override { tellItIsOver(); }
};
