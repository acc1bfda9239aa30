#include "src/Systems/ActivitySidebar/Tips/SidebarTipsHost.h"

#include "engine/widgets/Button.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsNode.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr int REFRESH_AD_TAG = 100;

/// A reward is about to hop into its icon from the place where the panel would lie.
bool isRewardBesideColumn()
{
    auto& sidebar = ActivitySidebarController::getInstance();
    ActivitySidebarNode* view = sidebar.getSideBarNode();
    return view && (!sidebar.getSidebarActionList(SidebarAction::JumpIn).empty() ||
                    !FlyingNode::waitingIn(view->fly_target_node(), FlyingNode::Kind::JumpIn).empty());
}

} // namespace

SidebarTipsHost::SidebarTipsHost(Node& icons_node)
    : tips_node(icons_node.need("tips_clip.tips_node")), tips_btn(icons_node.need<Button>("tips_btn"))
{
    setTipsBtnState(false);
    tips_btn.onClick([this] {
        if (panel()) panel()->show();
    });
}

SidebarTipsNode* SidebarTipsHost::panel() const
{
    return tips_node.find<SidebarTipsNode>("tips_panel");
}

void SidebarTipsHost::refreshTips(bool is_delete)
{
    hasRemoval_ |= is_delete;
    tips_node.stop(REFRESH_AD_TAG);
    tips_node.run(eachFrame([this](double) {
                      if (PopupController::getInstance().getDialogCount() > 0 || isRewardBesideColumn())
                          return;
                      tips_node.stop(REFRESH_AD_TAG);
                      refreshNow();
                  }),
                  REFRESH_AD_TAG);
}

void SidebarTipsHost::refreshNow()
{
    auto queue = ActivitySidebarController::getInstance().handOverTips();
    bool is_delete = std::exchange(hasRemoval_, false);
    if (!panel() && !queue.empty())
        tips_node.add(
            std::make_shared<SidebarTipsNode>([this](bool isVisible) { setTipsBtnState(isVisible); }));
    if (panel()) panel()->setDataList(queue, is_delete);
}

void SidebarTipsHost::setTipsBtnState(bool isVisible)
{
    tips_btn.setVisible(isVisible);
}
