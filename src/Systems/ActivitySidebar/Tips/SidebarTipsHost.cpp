/*
 * Builds the tips panel, keeps it in place and decides when it takes the queue. A request for a
 * refresh is put off by an action, then waits for its turn on the Bubble layer, and only then
 * fetches the tips, so the panel gets the queue as it stands at that moment. Anything that wants
 * the panel out of the way has it slide out and asks for a refresh, which brings it back by the
 * same path.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsHost.h"

#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/TipItems/FlyingNode.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsNode.h"
#include "src/UI/Popup/OnScreen.h"

#include <algorithm>

namespace {

constexpr int REFRESH_AD_TAG = 100;

/// What flies off the reels into an icon does so with almost every spin, and passes beside the panel.
bool takesPlace(const Node* win)
{
    return !dynamic_cast<const FlyingNode*>(win);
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
    tips_node.run(eachFrame([this](double) {
        if (std::ranges::any_of(OnScreen::seenOn(Layer::Win), takesPlace)) makeWay();
    }));
    EventCenter::registerObjectEvent(
        EVENTNAMES::ABOVE_REELS::OPEN, [this](const Value&) { makeWay(); }, tips_node);
}

SidebarTipsNode* SidebarTipsHost::panel() const
{
    return tips_node.find<SidebarTipsNode>("tips_panel");
}

void SidebarTipsHost::place()
{
    Node* place = CurrentScene::inTheme() ? Stage::shared().scene()->findDeep("notice_place") : nullptr;
    // The inverse cancels the shrinking of the sidebar: at a scale of 0.8 the node gets 1.25, and
    // 0.8 * 1.25 is 1.
    if (!place) return tips_node.setScale(1 / view_.scale().x);
    if (!panel()) return;
    if (tips_node.parent() != &view_) tips_node.changeParent(view_, false);
    float scale = place->worldScale().x / view_.worldScale().x;
    tips_node.setScale(scale);
    // It is the panel's root that must land on the place, so its offset is taken off in scaled
    // units: with the root at x = 40 and a scale of 0.5, the node goes 20 further left.
    tips_node.setPosition(view_.fromWorld(place->toWorld({})) - panel()->need("root").position() * scale);
}

/// For what is shown in the same place. The panel slides out, and comes back in its turn.
void SidebarTipsHost::makeWay()
{
    if (!panel() || !panel()->fIsShow()) return;
    panel()->hide(SidebarTipsNode::Reason::Win);
    refreshTips(false);
}

void SidebarTipsHost::refreshTips(bool is_delete)
{
    // Requests are folded into one, so a removal has to outlast a later request that passes false.
    hasRemoval_ |= is_delete;
    tips_node.stop(REFRESH_AD_TAG);
    tips_node.run(sequence(delay(0), call([this] {
                               // One wait is enough, as refreshNow() reads the whole queue when it
                               // runs and only then clears the flag.
                               if (std::exchange(isRefreshDue_, true)) return;
                               Node& own = panel() ? *panel() : tips_node;
                               OnScreen::await(Layer::Bubble, own, [this] { refreshNow(); });
                           })),
                  REFRESH_AD_TAG);
}

void SidebarTipsHost::refreshNow()
{
    isRefreshDue_ = false;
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
