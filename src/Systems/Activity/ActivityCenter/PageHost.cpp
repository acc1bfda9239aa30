/*
 * Keeps pages stacked around one middle and has at most one on show. addPage() measures, scales
 * and hides a page; showPage() swaps it with the one before and tells both through their
 * ActivityCenterPage hooks. shown_ is the state that showPage(), leave() and removePages() share,
 * and it is emptied before a page is told to hide, so that no page hears it twice. Swipes are only
 * reported, and the owner picks the page.
 */
#include "src/Systems/Activity/ActivityCenter/PageHost.h"

#include "engine/draw/ClipNode.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Rehearsal.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/CreatorNode.h"

#include <cmath>

namespace {

constexpr double kPageFadeTime = 0.3;

void tellPage(const Node& page, void (ActivityCenterPage::*hook)())
{
    // Looks at the page's children and their children, no deeper. The lists are copied, so a hook
    // may add or remove nodes while the loop runs.
    for (const auto& content : std::vector(page.children())) {
        if (auto* listener = dynamic_cast<ActivityCenterPage*>(content.get())) (listener->*hook)();
        for (const auto& inside : std::vector(content->children()))
            if (auto* listener = dynamic_cast<ActivityCenterPage*>(inside.get())) (listener->*hook)();
    }
}

/// How far the pictures, skeletons, buttons and windows below the node reach up or down from the page's
/// middle.
float reachOf(const Node& node, const Transform& toPage)
{
    float reach = 0;
    for (const auto& child : node.children()) {
        if (!child->isVisible()) continue;
        // A window counts with its own box, but what lies inside it is clipped and is not looked
        // at.
        bool isWindow = dynamic_cast<ClipNode*>(child.get());
        if (isWindow || dynamic_cast<Sprite*>(child.get()) || dynamic_cast<Skeleton*>(child.get()) ||
            dynamic_cast<Button*>(child.get())) {
            Rect box = toPage.bounds(child->box());
            // A box from -300 to 200 reaches 300.
            reach = std::max({reach, -box.y, box.y + box.height});
        }
        if (!isWindow) reach = std::max(reach, reachOf(*child, toPage * child->local()));
    }
    return reach;
}

} // namespace

PageHost::PageHost(std::function<void(int step)> swiped)
    : pages_(add(std::make_shared<Node>())),
      loading_(add(CreatorUITools::getInstance().createUi("activity_center/ui/loading_node")))
{
    setName("activities_list");
    pages_.setName("content_node");
    loading_.setVisible(false);
    auto ended = [this, swiped = std::move(swiped)](const Touch& touch) {
        constexpr float kLeast = 50, kMostAside = 100;
        Vec2 way = touch.moved();
        bool isSwipe = std::abs(way.x) >= kLeast && std::abs(way.y) <= kMostAside;
        // The exchange comes first, so every touch that ends arms the next one, whether or not it
        // was a swipe.
        if (!std::exchange(isArmed_, true) || !isSwipe) return;
        Stage::shared().touches().cancelInside(touch.id, *this);
        swiped(way.x < 0 ? 1 : -1);
    };
    setTouch({.began = [this](const Touch& touch) { return containsWorld(touch.position); },
              .ended = ended,
              .cancelled = [this](const Touch&) { isArmed_ = true; },
              .watchesInside = true});
}

void PageHost::setSize(Size size)
{
    Node::setSize(size);
    for (Node* middle : {&pages_, &loading_}) middle->setPosition(size.width / 2, size.height / 2);
    for (const auto& page : pages_.children()) fit(*page);
}

void PageHost::fit(Node& page) const
{
    constexpr float kTallestPage = 1200; // what reaches further is light around it
    // The reach goes one way from the middle, so the page is twice as tall. A reach of 500 in a
    // host 800 high gives 800 / 1000 = 0.8.
    float tall = std::min(kTallestPage, 2 * static_cast<float>(page.marks()["reach"].number()));
    page.setScale(tall > height() ? height() / tall : 1);
}

Node& PageHost::addPage(const std::shared_ptr<Node>& content)
{
    Node& page = pages_.add(std::make_shared<Node>());
    page.setName("page");
    if (auto* dialog = dynamic_cast<CreatorNode*>(content.get()))
        dialog->showInActivityCenter(page);
    else
        page.add(content);
    // Measured once and kept as a mark, so that setSize() can fit the page again. Content that is
    // added later does not count.
    page.mark("reach", reachOf(page, {}));
    fit(page);
    page.setOpacity(0);
    page.setVisible(false);
    return page;
}

void PageHost::showPage(Node* page)
{
    // A page that is shown again while on show is told to hide and then to show, and its fade out
    // is stopped below.
    if (Node* old = std::exchange(shown_, nullptr).get()) {
        old->setZ(1);
        old->stopAll();
        old->run(sequence(fadeOut(kPageFadeTime), ::hide()));
        tellPage(*old, &ActivityCenterPage::onActivityCenterHide);
    }
    loading_.setVisible(!page);
    if (!page) return;
    shown_ = *page;
    page->setZ(2);
    page->stopAll();
    page->setVisible(true);
    Rehearsal::of(*page, [this, page] {
        // By the time this runs, another page may be on show or the pages may be gone; then the
        // fade is left out.
        if (shown_.get() == page) page->run(fadeIn(kPageFadeTime));
    });
    tellPage(*page, &ActivityCenterPage::onActivityCenterShow);
}

void PageHost::leave()
{
    if (Node* page = std::exchange(shown_, nullptr).get())
        tellPage(*page, &ActivityCenterPage::onActivityCenterHide);
}

void PageHost::removePages()
{
    // No hook is called here. A page that must hear of its end needs leave() or showPage() first.
    shown_ = nullptr;
    pages_.removeAllChildren();
}
