#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// The icon of an activity without art of its own: its motif on its season's colour, and the time that is
/// left. A tap does what the activity's row in the registry says. Events derive from it to add a red point,
/// fly-ins or a tap of their own.
class SidebarItem : public BaseTipItem {
public:
    explicit SidebarItem(std::string activityName);

    void on_enter_btn_clicked() override;
    bool _isUnlock() const override;

protected:
    /// In place of the countdown, or of nothing where the activity has no end.
    void setCaption(std::string_view text);

    const std::string activityName;

private:
    void showLockOrTime();
};
