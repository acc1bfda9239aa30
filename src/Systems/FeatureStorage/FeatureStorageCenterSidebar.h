#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// The sidebar's icon that counts the stored features, reminds of them in the lobby, and opens their center.
class FeatureStorageCenterSidebar : public BaseTipItem {
public:
    FeatureStorageCenterSidebar();

    void onSidebarShowed() override { refresh(); }
    void on_enter_btn_clicked() override;
    /// Dims and disables the icon for the length of a spin or a feature.
    void setBoxBtnEnable(bool spin_or_feature);
    void setEnterBtnEnable(bool able);

private:
    void refresh();
    void updateWithData();
    void showTip();

    Handle<Node> tip_; // lies on the sidebar's bubble layer once it was shown
    bool disable = false;
};
