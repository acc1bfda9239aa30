#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"
#include "src/UI/Popup/CreatorNode.h"

namespace LongPass {

/// Buys every level that the tokens can pay for in a row. Its result is the points gained, or null when
/// nothing was collected. Its token counter covers `data.token_align_node`.
class BaseCollectAllDialog : public CreatorNode {
public:
    BaseCollectAllDialog(BaseLongPassControl& pass, const Value& data);

    /// Does nothing between the tap and the end of the hand-out.
    void hide() override;

protected:
    void playShow() override;
    void onScreenResize() override;

private:
    void rebuildRewardGroupLayout();
    void updateTokenCountLabel();
    void placePanel();
    void alignTokenCntNode();
    void onClickCollect();
    void onCollectHolidaySale(const Prize& prize);
    void setAllowClick(bool isAllowed);

    BaseLongPassControl& ctl;
    Value tokenAlignNode_;
    bool isAllowClick_ = true;
};

} // namespace LongPass
