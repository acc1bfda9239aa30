#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// The sidebar's icon of the tickets: how many serve and for how long, and in its red point how many have
/// expired.
class JackpotBoostIcon : public BaseTipItem {
public:
    /// A temporary icon takes no touches.
    explicit JackpotBoostIcon(bool is_temp);

    void on_enter_btn_clicked() override;
    /// Dims and disables the icon for the length of a spin or a feature.
    void setBoxBtnEnable(bool spin_or_feature);

private:
    void updateWithData();

    const bool isInert_;
};
