/*
 * Places and scales the holder for the screen, and shows or hides it when the theme's events say
 * so. The constructor subscribes to the events, and fit() runs on entering the scene and on
 * SCREEN_RESIZE. The two reasons to hide are separate flags, and setHidden() passes a change of
 * their combined state on to the node. replace() swaps the node but leaves the flags alone.
 */
#include "src/Systems/ThemeSuspensionHeader/SuspensionNode.h"

#include "engine/core/Scheduler.h"
#include "engine/scene/Screen.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/HeaderFooter.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

SuspensionNode::SuspensionNode()
{
    namespace THEME = EVENTNAMES::THEME;
    setName("suspensionNode");
    auto on = [this](const char* event, const std::function<void()>& react) {
        EventCenter::registerObjectEvent(
            event, [react](const Value&) { react(); }, *this);
    };
    on(THEME::HEADER_HIDE, [this] { setHidden(isHeaderHidden_, true); });
    on(THEME::HEADER_SHOW, [this] { setHidden(isHeaderHidden_, false); });
    on(THEME::HIDE_SUSPENSION_HEADER, [this] { setHidden(isSwitchedOff_, true); });
    on(THEME::SHOW_SUSPENSION_HEADER, [this] { setHidden(isSwitchedOff_, false); });
    on(EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this] { fit(); });
}

void SuspensionNode::fit()
{
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    // Shifts the origin from the screen's edge to its middle: top 900 on a screen 1600 high gives
    // y 100. Without a band the old position stays.
    if (band) setPosition(0, band->top - Screen::height() / 2);
    setScale(fittingScale());
}

float SuspensionNode::fittingScale()
{
    return std::min(1.f, ScreenControl::SHRINKSCALE_H());
}

void SuspensionNode::setHidden(bool& reason, bool isHiddenNow)
{
    reason = isHiddenNow;
    // Stops when the combined state is unchanged. After HEADER_HIDE and HIDE_SUSPENSION_HEADER,
    // HEADER_SHOW alone clears one flag, the holder stays hidden and the node hears nothing.
    if (isVisible() != isHidden()) return;
    setVisible(!isHidden());
    if (!node_) return;
    node_->setTouchEnabled(!isHidden());
    isHidden() ? node_->onHeaderHide() : node_->onHeaderShow();
}

void SuspensionNode::replace(std::shared_ptr<SuspensionHeaderBaseNode> next, bool withSpineLight)
{
    if (auto old = std::exchange(node_, {})) {
        // It may have asked for this itself, so it lives until the next frame.
        Scheduler::shared().after(0, [kept = old->shared_from_this()] {});
        EventCenter::removeObject(*old);
        old->removeFromParent();
    }
    if (!next) return;
    node_ = Handle<SuspensionHeaderBaseNode>(add(std::move(next)));
    // setHidden() acts on changes, so a node that arrives while the holder is hidden must lose its
    // touch here.
    if (isHidden()) node_->setTouchEnabled(false);
    if (!withSpineLight) return;
    for (float x : {-220.f, 0.f, 220.f})
        SpineTools::addSpineAnimation(*this, {.file = "commonEffect/token_fly/js",
                                              .pos = {x, -SuspensionHeaderBaseNode::kHeight / 2},
                                              .zOrder = 1});
}
