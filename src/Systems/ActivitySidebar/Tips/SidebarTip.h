#pragma once

#include "src/Systems/ActivitySidebar/Tips/BaseSidebarTip.h"

/// The bubble of an activity without one of its own: its motif, its title and one sentence. Passes and games
/// derive from it to say more.
class SidebarTip : public BaseSidebarTip {
public:
    /// `data` may have a `title` and a `line` in place of the activity's, and `progress` and `target` for a
    /// bar.
    explicit SidebarTip(std::string_view activityName, const Value& data = {});

protected:
    /// Three lines of about 24 letters fit, or two above a bar; a longer text is drawn smaller.
    void setLine(std::string_view text);
    /// A target of 0 or less hides the bar.
    void setProgress(double progress, double target);

private:
    void fitLine();
};
