#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// The icon of an activity without art of its own: its motif on its season's colour, and the time that is
/// left. A tap does what the activity's row in the registry says, and it plays all that was prepared for it.
/// Events derive from it to add a red point, numbers or a tap of their own.
class SidebarItem : public BaseTipItem {
public:
    explicit SidebarItem(std::string activityName);

    void on_enter_btn_clicked() override;
    bool _isUnlock() const override;

    /// The token from the reels, then the challenge's; a jump-in plays beside them.
    void onSidebarAction(Once<> callback) override;
    void stopSidebarAction() override;
    /// Lets the tokens jump in now, from beside the icon.
    void flyToken(const FlyItem& prize, const Once<>& callback);
    /// A second call before the action replaces the first.
    void prepareReelToken(double tokens) override { reelTokens_ = tokens; }
    void prepareFlyItem(double tokens) override { jumpTokens_ = tokens; }
    void challengeFlyCallback(const ChallengeFlight& landed) override;

protected:
    /// Shows the event's numbers again: something has flown in, or its flight was stopped.
    virtual void updateWithData() { updateBaseRedPoint(); }
    /// Tokens have reached the icon.
    virtual void onFlyTokenEnd() { updateWithData(); }
    /// Rises from the icon as tokens that bore no number land: "+25".
    virtual std::string gainText(double tokens);
    /// In place of the countdown, or of nothing where the activity has no end.
    void setCaption(std::string_view text);

    const std::string activityName;

private:
    void showLockOrTime();
    void showGain(double tokens);

    double reelTokens_ = 0, jumpTokens_ = 0; // for the next action
};
