/*
 * Derives the place and size of every page from a single offset, so that drags, slides and jumps
 * agree. A drag moves the offset by at most one page around the current one, and the release picks
 * the nearest page. switchToPage() settles the new index first and only then plays the slide
 * towards it.
 */
#include "src/Systems/Achievement/Finish/FinishPager.h"

#include "src/HControllers/Jukebox.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float kPagePitch = 520;

float offsetOfPage(int index)
{
    return static_cast<float>(index) * kPagePitch;
}

} // namespace

FinishPager::FinishPager(Button& swipeArea) : swipeArea_(swipeArea)
{
    swipeArea.setSwallows(false);
    swipeArea.onTouch([this](Button::Phase phase, const Touch& touch) { onSwipe(phase, touch); });
}

void FinishPager::setCurrentPage(int index)
{
    // Stopping a slide also drops its last call, the one that turns the swipe area on again, so
    // that is done here.
    node().stopAll();
    swipeArea_.setTouchable(true);
    currentPageIndex_ = index >= 0 && index < totalPages() ? index : 0;
    updatePagePositions(offsetOfPage(currentPageIndex_));
}

void FinishPager::switchToPage(int index, bool noAnimation)
{
    if (index < 0 || index >= totalPages()) return;
    // setCurrentPage() overwrites the offset. The old one is kept so that the slide starts where
    // the finger left the pages.
    float from = currentOffset_;
    setCurrentPage(index);
    if (onSwitched) onSwitched();
    if (noAnimation) return;
    updatePagePositions(from);
    swipeArea_.setTouchable(false);
    auto move = [this](double offset) { updatePagePositions(static_cast<float>(offset)); };
    node().run(sequence(eased(ease::out(2), progress(0.4, from, offsetOfPage(index), move)),
                        call([this] { swipeArea_.setTouchable(true); })));
}

void FinishPager::updatePagePositions(float offset)
{
    currentOffset_ = offset;
    for (int index = 0; const auto& page : node().children()) {
        page->setPosition(offsetOfPage(index++) - offset, page->y());
        // The current page has scale 1, one that is 260 away 0.9, and one that is 520 or more away
        // 0.8.
        page->setScale(std::max(0.8f, 1 - std::abs(page->x()) / kPagePitch * 0.2f));
    }
}

void FinishPager::onSwipe(Button::Phase phase, const Touch& touch)
{
    if (!isSwipeOn) return;
    if (phase == Button::Phase::Began) {
        isDragging_ = true;
        lastDrag_ = 0;
    } else if (phase == Button::Phase::Moved) {
        // The pages move 1.5 times as far as the finger. From page 0, a finger that goes 200 to
        // the left gives an offset of 300, and the release rounds 300 / 520 to page 1.
        if (isDragging_) drag(touch.moved().x * 1.5f);
    } else {
        if (onReleased) onReleased();
        // Half-way between two pages, the lower one wins.
        if (std::exchange(isDragging_, false))
            switchToPage(static_cast<int>(std::ceil(currentOffset_ / kPagePitch - 0.5f)));
    }
}

void FinishPager::drag(float distance)
{
    constexpr float kHeardFrom = 70;
    // The sound plays when the drag crosses the limit, not at each move beyond it.
    if (std::abs(distance) > kHeardFrom && lastDrag_ <= kHeardFrom)
        Jukebox::playMusic("Tasks_view", {.resPath = "achievement_packs/achievement_achieved_pop/sounds/"});
    lastDrag_ = std::abs(distance);
    float offset = offsetOfPage(currentPageIndex_) - std::clamp(distance, -kPagePitch, kPagePitch);
    // With no pages the upper bound is 0 and not negative, which std::clamp needs.
    updatePagePositions(std::clamp(offset, 0.0f, offsetOfPage(std::max(0, totalPages() - 1))));
}
