#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

/// Base of dialogs on a tall card in the colours of their activity, which is drawn anew when its state
/// changes.
class ActivityCard : public ActivityBaseDialogCreator {
protected:
    ActivityCard(const std::string& name, std::string_view layout, const Value& data);

    virtual void refresh() = 0;
    void onShowStart() override { onScreenResize(); }
    /// It shrinks no more than it must, to keep its small numbers readable.
    void onScreenResize() override;
};
