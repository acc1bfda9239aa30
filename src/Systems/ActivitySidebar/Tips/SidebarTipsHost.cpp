#include "src/Systems/ActivitySidebar/Tips/SidebarTipsHost.h"

#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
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

/// A theme's header tells of a level-up where the panel may lie, and the challenge of its prizes.
bool isPlaceTaken()
{
    if (!CurrentScene::inTheme()) return false;
    Node* prizes = Stage::shared().scene()->findDeep("prize_bar");
    return (prizes && prizes->isVisible()) || Stage::shared().scene()->findDeep("levelUpTip");
}

} // namespace

SidebarTipsHost::SidebarTipsHost(Node& view, Node& icons_node)
    : view_(view), tips_node(icons_node.need("tips_clip.tips_node")),
      tips_btn(icons_node.need<Button>("tips_btn"))
{
    setTipsBtnState(false);
    tips_btn.onClick([this] {
        if (panel()) panel()->show();
    });
    auto atBoard = [this, &view](const char* event, bool isOpen) {
        EventCenter::registerObjectEvent(
            event, [this, isOpen](const Value&) { isBehindBetBoard_ = isOpen; }, view);
    };
    atBoard(EVENTNAMES::THEME_FOOTER::OPEN_BOARD, true);
    atBoard(EVENTNAMES::THEME_FOOTER::CLOSE_BOARD, false);
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::LEVEL,
        [this](const Value&) {
            if (CurrentScene::inTheme()) makeWay();
        },
        tips_node); // the view has a listener of its own
}

SidebarTipsNode* SidebarTipsHost::panel() const
{
    return tips_node.find<SidebarTipsNode>("tips_panel");
}

void SidebarTipsHost::place()
{
    Node* place = CurrentScene::inTheme() ? Stage::shared().scene()->findDeep("notice_place") : nullptr;
    if (!place) return tips_node.setScale(1 / view_.scale().x);
    if (!panel()) return;
    if (tips_node.parent() != &view_) tips_node.changeParent(view_, false);
    float scale = place->worldScale().x / view_.worldScale().x;
    tips_node.setScale(scale);
    tips_node.setPosition(view_.fromWorld(place->toWorld({})) - panel()->need("root").position() * scale);
}

void SidebarTipsHost::makeWay()
{
    if (!panel() || !panel()->fIsShow()) return;
    panel()->hide(SidebarTipsNode::Reason::Reward);
    refreshTips(false);
}

void SidebarTipsHost::refreshTips(bool is_delete)
{
    hasRemoval_ |= is_delete;
    tips_node.stop(REFRESH_AD_TAG);
    tips_node.run(eachFrame([this](double) {
                      if (PopupController::getInstance().getDialogCount() > 0 || isBehindBetBoard_ ||
                          isRewardBesideColumn() || isPlaceTaken())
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
    place();
    if (panel()) panel()->setDataList(queue, is_delete);
}

void SidebarTipsHost::setTipsBtnState(bool isVisible)
{
    tips_btn.setVisible(isVisible);
}
