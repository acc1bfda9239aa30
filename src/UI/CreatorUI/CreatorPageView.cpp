/*
 * Keeps a page view, its two arrows and its page dots in step. The page view itself holds the
 * current page; arrows change it through turn(), and its page callback runs showPage(), which sets
 * dots and arrows. reload() rebuilds the dots and returns to the default page. Pages count from 1,
 * but `first_` and the dots from 0.
 */
#include "src/UI/CreatorUI/CreatorPageView.h"

#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"

static const auto creatorPageViewEntry =
    ClassRegistry::entryOf<CreatorPageView>("UI/CreatorUI/CreatorPageView");

// Looks among the direct children at each call and throws if there is no page view, so the
// controller cannot work without one.
PageView& CreatorPageView::pages() const
{
    for (const auto& child : node().children())
        if (auto* view = dynamic_cast<PageView*>(child.get())) return *view;
    throw std::runtime_error("there is no page view in " + node().path());
}

void CreatorPageView::initUI()
{
    // The widgets keep these callbacks, so they test the handle before they use the controller.
    Handle<CreatorPageView> self(*this);
    pages().onPage([self](int) {
        if (self) self->showPage();
    });
    const struct {
        const char* button;
        int by;
    } arrows[] = {{"left_btn_node.btn_left", -1}, {"right_btn_node.btn_right", 1}};
    for (const auto& arrow : arrows)
        if (auto* button = node().find<Button>(arrow.button))
            button->onClick([self, by = arrow.by] {
                if (self) self->turn(by);
            });
    reload();
}

void CreatorPageView::turn(int by)
{
    int page = pages().page() + by;
    // A step past either end is ignored; the pages do not wrap around.
    if (page >= 1 && page <= pages().pageCount()) pages().setPage(page);
}

void CreatorPageView::reload()
{
    // Old dots go first, or each reload would add another set.
    for (auto& dot : dots_)
        if (dot) dot->removeFromParent();
    dots_.clear();
    Node* holder = node().find("page_number");
    Node* sample = holder ? holder->find("sample") : nullptr;
    int count = pages().pageCount();
    for (int i = 0; sample && i < count; ++i) {
        Node& dot = holder->add(std::make_shared<Node>());
        for (const char* part : {"bg", "point"}) {
            auto* pattern = sample->find<Sprite>(part);
            if (!pattern) continue;
            auto& copy = dot.add(std::make_shared<Sprite>());
            copy.setName(part);
            copy.setFrame(pattern->frame());
            copy.setSize(pattern->size());
            copy.setPosition(pattern->position());
        }
        // Centres the dots on the holder's origin: three with spacing 40 stand at -40, 0 and 40.
        dot.setPosition(spacing_ * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0);
        dots_.push_back(Handle<Node>(dot));
    }
    if (sample) sample->setVisible(false);
    // An index beyond the end opens the last page: 5 with three pages gives page 3. Without pages
    // the clamp would have its bounds reversed, hence the test.
    if (count > 0) pages().setPage(std::clamp(first_ + 1, 1, count), false);
    showPage();
}

void CreatorPageView::showPage()
{
    int page = pages().page();
    for (size_t i = 0; i < dots_.size(); ++i)
        if (Node* point = dots_[i] ? dots_[i]->find("point") : nullptr)
            point->setVisible(static_cast<int>(i) + 1 == page);
    if (Node* left = node().find("left_btn_node")) left->setVisible(page > 1);
    if (Node* right = node().find("right_btn_node")) right->setVisible(page < pages().pageCount());
}
