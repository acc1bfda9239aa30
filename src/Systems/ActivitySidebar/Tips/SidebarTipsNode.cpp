/*
 * Runs the tips panel through its states: closed, shown, or slid out with its tips kept. New data
 * opens a closed panel with a fresh group and then shows it; hide() slides it out, and onSlidOut()
 * finishes the job. While isClosed_ is false a group exists, which is why show() and hide() use it
 * unchecked.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsNode.h"

#include "engine/scene/LateTap.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

constexpr double kTipsSlide = 0.15;
constexpr Vec2 kTipsOutside{250, 0};

} // namespace

SidebarTipsNode::SidebarTipsNode(std::function<void(bool)> setTipsBtnState)
    : setTipsBtnState_(std::move(setTipsBtnState))
{
    setName("tips_panel");
    OnScreen::on(Layer::Bubble, *this);
    CreatorUITools::getInstance().createUi("sidebar/ui/tips_parent_node", *this);
    closeBtn = need<Button>("root.front_node.close_btn_node.close_btn");
    closeBtn->onClick([this] { destroy(); });
    ring_ = need<ProgressBar>("root.front_node.close_btn_node.progress_bar");
    ring_->setRadial();
    hideCloseBtnProgress();
    setPosition(kTipsOutside);
    setOpacity(0);
    setVisible(false);
}

void SidebarTipsNode::setDataList(const SidebarTipsQueue::Records& queue, bool is_delete)
{
    if (queue.empty()) return destroy();
    // The group of the last closing may still be sliding out, so it is removed before a new one is
    // built.
    if (std::exchange(isClosed_, false)) {
        if (group) group->removeFromParent();
        group = need("root.content_node.clip_node").add(std::make_shared<SidebarTipsGroupView>(*this));
    }
    group->setDataList(queue, is_delete);
    // A single page that cannot be closed locks the button for the whole panel.
    setTouchEnabled(group->pages().getUnCollectCannotBeClosedNum() == 0);
    show();
}

void SidebarTipsNode::show()
{
    if (isClosed_ || std::exchange(isShow, true)) return;
    // Ends a slide out that is still under way; otherwise its last step would call onSlidOut() and
    // hide the panel again.
    stopAll();
    setVisible(true);
    run(sequence(together(moveTo(kTipsSlide, {0, 0}), fadeIn(kTipsSlide)),
                 call([this] { setTipsBtnState_(false); })));
    group->onEnable();
}

void SidebarTipsNode::hide(Reason reason)
{
    if (!std::exchange(isShow, false)) return;
    LateTap::onClose(need("root.content_node.bg"));
    stopAll();
    group->onDisable();
    run(sequence(together(moveTo(kTipsSlide, kTipsOutside), fadeOut(kTipsSlide)),
                 call([this, reason] { onSlidOut(reason); })));
}

void SidebarTipsNode::onSlidOut(Reason reason)
{
    setVisible(false);
    // The button appears only if a feature sent the panel out and there are still tips to come
    // back to.
    setTipsBtnState_(reason == Reason::Feature && !isClosed_);
    if (isClosed_ && group) group->removeFromParent();
}

void SidebarTipsNode::destroy()
{
    if (std::exchange(isClosed_, true)) return;
    ActivitySidebarController::getInstance().removeHandedTips();
    // A panel that is already outside has nothing to slide, so the closing is finished at once.
    isShow ? hide(Reason::Destroy) : onSlidOut(Reason::Destroy);
}

void SidebarTipsNode::startCloseBtnProgress()
{
    ring_->setVisible(true);
    ring_->setPercentage(0);
    ring_->progressTo(kRingSeconds, 100);
}

void SidebarTipsNode::hideCloseBtnProgress()
{
    ring_->setVisible(false);
}

void SidebarTipsNode::setTouchEnabled(bool canClose)
{
    closeBtn->setTouchable(canClose);
    NodeTools::tintNode(*closeBtn, canClose ? Color{255, 255, 255} : Color{123, 123, 123});
}
