#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

/// A long pass's icon. Its red point counts the levels that the tokens can buy. In a theme it asks for a
/// bubble when the first tokens arrive, and when tokens have become points.
class BaseLongPassSidebarItem : public SidebarItem {
public:
    explicit BaseLongPassSidebarItem(BaseLongPassControl& pass);

    void on_enter_btn_clicked() override;

protected:
    /// Which may make a conversion due.
    void onFlyTokenEnd() override;
    void updateWithData() override;

private:
    void _addListener();
    int redPointCount() const;
    std::string firstTokenKey() const { return std::to_string(ctl.getActId()) + PassTokens::kFirstTokens; }
    void checkShowCommonPassTip();
    void onThemeSysSpinEnd();
    void showConverseSideTip(const Value& reply);

    BaseLongPassControl& ctl;
    double recordedTokens_;
    bool isFirstTokenTipDue_ = false;
};
