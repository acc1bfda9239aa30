/*
 * Shows the queued tips as pages that turn by themselves, by a swipe, or lead to their icon on a
 * tap. setDataList brings the tips in, turnTo swaps two nodes for the cross-fade, and
 * updateActivityNode builds the bubble in the front one. Once all pages have been shown, a ring
 * runs on the close button and the panel is then destroyed. Touches, collecting and features stop
 * the timers; dailyShowNext starts them again, from the full wait.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsGroupView.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/Tips/BaseSidebarTip.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsNode.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsPageIndexView.h"
#include "src/UI/CreatorUI/CreatorLayout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kPageSeconds = 3, kCrossFade = 0.3, kBeforeRing = 2, kFeatureNotice = 2;
constexpr float kSwipe = 30;

Node& buildTipsGroupLayout(Node& group)
{
    CreatorUITools::getInstance().createUi("sidebar/ui/sidebar_tips_ui", group);
    return group.need("root");
}

/// Starts the download where one is needed.
bool isTipPackageMissing(const std::string& package)
{
    auto& downloads = DownloadController::getInstance();
    if (package.empty()) return false;
    // That no new download is needed does not mean the files are here: one may still be running,
    // and the package counts as missing until it ends.
    if (!downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, package))
        return !downloads.checkFileDownloadEnd(DOWNLOAD_TYPE::SYSTEM, package);
    downloads.download(DOWNLOAD_TYPE::SYSTEM, package);
    return true;
}

void addTipLoadingMark(Node& host)
{
    auto& mark = host.add(std::make_shared<Sprite>("#sidebar/textures/sidebar/tips_loading.png"));
    mark.setName("loading_bg");
    mark.setPosition(0, 10);
    mark.run(forever(rotateBy(1, 360)));
}

} // namespace

SidebarTipsGroupView::SidebarTipsGroupView(SidebarTipsNode& panel)
    : panel_(panel), root_(buildTipsGroupLayout(*this)), showNode(&root_.need("ad_nodes.ad_2")),
      hiddenNode_(&root_.need("ad_nodes.ad_1"))
{
    setName("tips_group");
    Node& area = root_.need("slider_btn");
    // A touch that is taken stops the timers, so the page does not turn under the finger; its end
    // or cancellation starts them again.
    auto began = [this, &area](const Touch& touch) {
        if (!isTouchEnabled_ || !area.containsWorld(touch.position)) return false;
        stopDailyShow();
        return true;
    };
    auto ended = [this](const Touch& touch) { onTouchEnded(touch); };
    // In the lobby a theme's poster lies below, which the same tap must not open.
    area.setTouch({.began = began,
                   .ended = ended,
                   .cancelled =
                       [this](const Touch&) {
                           // The panel may have been disabled during the touch, and then the
                           // timers must stay off.
                           if (isTouchEnabled_) dailyShowNext();
                       },
                   .swallows = !CurrentScene::inTheme()});
    root_.need<Button>("feature_tips_node.btn").onClick([this] { onEnable(); });
    listen();
}

void SidebarTipsGroupView::listen()
{
    auto on = [this](const char* event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    on(EVENTNAMES::SIDEBAR::TIPS_COLLECT, [this](const Value&) { onDisable(); });
    on(EVENTNAMES::THEME::START_FEATURE, [this](const Value&) { onStartFeature(); });
    on(EVENTNAMES::THEME::SPIN_OR_FEATURE, [this](const Value& data) {
        if (data["spin_or_feature"] == false) panel_.show();
    });
    on(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& package) {
        // Only the package that the current page waits for matters; other pages check theirs when
        // they are turned to.
        if (package["down_key"] != awaitedPackage_) return;
        updateActivityNode();
        if (isTouchEnabled_) dailyShowNext();
    });
}

void SidebarTipsGroupView::setDataList(const SidebarTipsQueue::Records& queue, bool is_delete)
{
    bool hasNew = std::ranges::any_of(queue, &SidebarTipRecord::is_new);
    // A new tip during the ring starts the pages afresh, so that the old ones are not shown again.
    if (count_down_time && !is_delete && hasNew) pages_ = {}; // all others have been seen
    if (is_delete)
        pages_.replace(queue);
    else if (pages_.merge(queue))
        updateActivityNode();
    // There is no current page at first or after the pages were cleared. At least one tip must be
    // present here, because updateActivityNode dereferences the current page.
    if (!pages_.current()) turnTo(1);
    refreshPageIndexView();
    onEnable();
}

void SidebarTipsGroupView::onEnable()
{
    isTouchEnabled_ = true;
    root_.need("feature_tips_node").setVisible(false);
    // This also cancels the hiding that onStartFeature has scheduled, so a tap on the notice's
    // button keeps the panel open.
    dailyShowNext();
}

void SidebarTipsGroupView::onDisable()
{
    isTouchEnabled_ = false;
    stopDailyShow();
}

void SidebarTipsGroupView::onStartFeature()
{
    if (!panel_.fIsShow()) return;
    root_.need("feature_tips_node").setVisible(true);
    // Must come before run(), since it stops all actions of this node and would cancel the hiding
    // as well.
    onDisable();
    run(sequence(delay(kFeatureNotice), call([this] { panel_.hide(SidebarTipsNode::Reason::Feature); })));
}

// --- Touches ---

void SidebarTipsGroupView::onTouchEnded(const Touch& touch)
{
    // Collecting or a feature may have begun while the finger was down.
    if (!isTouchEnabled_) return;
    Vec2 moved = touch.moved();
    // More than 30 sideways is a swipe, and to the left means the next page: -40 gives step 1. A
    // mainly vertical drag of 30 or more neither turns the page nor opens anything.
    if (std::abs(moved.x) > kSwipe) return onChangeAdView(moved.x < 0 ? 1 : -1);
    dailyShowNext();
    if (std::abs(moved.y) < kSwipe) openFeature();
}

void SidebarTipsGroupView::openFeature()
{
    const SidebarTipRecord& tip = pages_.current()->tip;
    BaseTipItem* icon = ActivitySidebarController::getInstance().getSideBarItemNode(tip.sidebar_key);
    if (icon && !tip.disable_enter_btn) icon->onEnterBtnClick("tips");
}

// --- Pages ---

void SidebarTipsGroupView::onChangeAdView(int step)
{
    // Going back from page 1 is refused, while going forward from the last page wraps round.
    bool canTurn = pages_.count() > 1 && pages_.pageIndex + step > 0;
    // The timers stay stopped after this, so the page holds still while its reward is collected.
    if (canTurn && collectInstead()) return;
    // Pages count from 1. With three of them, page 3 and step 1 give 3 % 3 + 1 = 1; page 2 and
    // step -1 give 0 % 3 + 1 = 1.
    if (canTurn) turnTo((pages_.pageIndex + step - 1) % pages_.count() + 1);
    dailyShowNext();
}

void SidebarTipsGroupView::turnTo(int page)
{
    pages_.pageIndex = page;
    // The old page fades out on top while the new one brightens beneath it. Swapping comes before
    // updateActivityNode, which fills showNode.
    std::swap(showNode, hiddenNode_);
    hiddenNode_->stopAll();
    hiddenNode_->setZ(2);
    hiddenNode_->run(sequence(fadeOut(kCrossFade), hide()));
    // A quick second turn can find this node still fading out, and the hide() at the end of that
    // fade would make the new page vanish.
    showNode->stopAll();
    showNode->setZ(1);
    showNode->setVisible(true);
    showNode->setOpacity(180);
    showNode->run(fadeIn(kCrossFade));
    updateActivityNode();
    refreshPageIndexView();
}

void SidebarTipsGroupView::updateActivityNode()
{
    auto& ctl = ActivitySidebarController::getInstance();
    SidebarTipsPages::Page& page = *pages_.current();
    // The tip's key must have a row in the configuration, as the result is dereferenced unchecked.
    const SidebarTipsRow& row = *ctl.getTipsConfig(page.tip.key);
    showNode->removeAllChildren();
    // Set before the download is asked for, so the success event can be matched to this page; it
    // is cleared again once the package is here.
    awaitedPackage_ = row.downloaded_key();
    if (isTipPackageMissing(awaitedPackage_)) return addTipLoadingMark(*showNode);
    awaitedPackage_.clear();

    std::string icon = row.sidebar_key();
    // A tip whose icon is absent would have nothing to open, so it is removed from the queue
    // instead of shown.
    if (!ctl.getSideBarItemNode(icon)) {
        logs::debug("SidebarTipsGroupView: updateActivityNode skip: sidebar not exist, tip_key = " + row.key +
                    " sidebar_key = " + icon);
        return ctl.removeTipWithKey(row.key);
    }
    errors::guard("sidebar tip", [&] {
        if (auto bubble = row.show_func ? row.show_func(page.tip.data) : nullptr)
            showNode->add(bubble).setName("show_node");
    });
    // Reached only with the package and the icon present, so a page with the loading mark is not
    // marked as shown. A row without a show_func still is, though its page is empty.
    page.isShow = true;
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::sidebar_common},
                                           {"bid", 4},
                                           {"aid", 104},
                                           {"tip_key", row.key},
                                           {"sidebar_type", row.type.empty() ? "unknown" : row.type},
                                           {"sidebar_key", icon}});
}

void SidebarTipsGroupView::refreshPageIndexView()
{
    Node& dots = root_.need("page_btn");
    // Dots are added but not removed; with five dots and three pages, the last two are hidden. The
    // cast below needs every child of `page_btn` to be of this type.
    while (std::ssize(dots.children()) < pages_.count())
        dots.add(std::make_shared<SidebarTipsPageIndexView>());
    int number = 0;
    for (const auto& dot : dots.children()) {
        dot->setVisible(++number <= pages_.count());
        static_cast<SidebarTipsPageIndexView&>(*dot).setCheck(number == pages_.pageIndex);
    }
    dots.setVisible(pages_.count() > 1);
    CreatorLayout::on(dots).updateLayout();
}

/// Asks a tip that cannot be closed to collect. False when the page may be left.
bool SidebarTipsGroupView::collectInstead()
{
    auto* bubble = showNode->find<BaseSidebarTip>("show_node");
    if (!pages_.current()->tip.cannot_be_closed || !bubble || !bubble->collect_func) return false;
    // The timers stop before the tip collects, so neither a page turn nor the ring can cut in.
    stopDailyShow();
    bubble->collect_func();
    return true;
}

// --- Timers. They are the only actions of this node, and one runs at a time ---

void SidebarTipsGroupView::dailyShowNext()
{
    stopDailyShow();
    // While some page is still to be shown, each turn comes back here and sets the next wait.
    if (pages_.getIsAllShow()) return startCountDownTimer();
    run(sequence(delay(kPageSeconds), call([this] { onChangeAdView(1); })));
}

void SidebarTipsGroupView::stopDailyShow()
{
    // This stops every action of the node, the hiding after a feature's notice included. The ring
    // is taken off only if it was running.
    stopAll();
    if (std::exchange(count_down_time, false)) panel_.hideCloseBtnProgress();
}

void SidebarTipsGroupView::startCountDownTimer()
{
    auto startRing = [this] {
        // Asked before the ring starts, so the panel does not close over a reward that is still to
        // be collected.
        if (collectInstead()) return;
        count_down_time = true;
        panel_.startCloseBtnProgress();
        run(sequence(delay(SidebarTipsNode::kRingSeconds), call([this] { panel_.destroy(); })));
    };
    // count_down_time stays false during this first wait and is true only while the ring runs,
    // which is what setDataList tests.
    run(sequence(delay(kBeforeRing), call(startRing)));
}
