/*
 * Shows rules page by page in nodes that the layout already has. The constructor dresses the frame
 * and connects arrows and swipes, all of which lead to turnTo(), and that refills the title, the
 * page number and the three lines.
 */
#include "src/Systems/CommonUI/RulesDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"

#include <cmath>

namespace {

/// A frame lies in the sheet that is named like its folder.
std::string rulePicture(const std::string& picture)
{
    // A name without a slash is a motif of the adverts.
    if (picture.find('/') == std::string::npos) return ActivityLook::pictureOf(picture);
    // "#a/b/c.png" loads the sheet "a/b.plist", so that its frame can be found.
    if (picture.starts_with('#')) Sheets::load(picture.substr(1, picture.rfind('/') - 1) + ".plist");
    return picture;
}

} // namespace

RulesPages::RulesPages(Node& root, std::string_view activity, std::vector<Page> pages, int64_t first)
    : root_(root), pages_(std::move(pages))
{
    constexpr float kRim = 24, kArrows = 66;
    Size frame = root.need("frame").size();
    ActivityDress::addBackdrop(root.need("dress"), ActivityLook::of(activity),
                               {frame.width - kRim, frame.height - kRim}, {0, frame.height / 6},
                               frame.width / 2);
    // The handlers keep `this`, so the pages must stay alive as long as these nodes can be
    // touched.
    root.need<Button>("btn_previous").onClick([this] { turnTo(page_ - 1); });
    root.need<Button>("btn_next").onClick([this] { turnTo(page_ + 1); });
    auto swiped = [this](const Touch& touch) {
        constexpr float kLeast = 50;
        // A swipe to the left goes on and one to the right goes back; below 50 it does nothing.
        if (float way = touch.moved().x; std::abs(way) >= kLeast) turnTo(page_ + (way < 0 ? 1 : -1));
    };
    Node& area = root.need("frame");
    area.setTouch({.began = [&area](const Touch& touch) { return area.containsWorld(touch.position); },
                   .ended = swiped,
                   .cancelled = swiped});
    // A single page shows no arrows, so its lines move down by their height. Done once here, since
    // turnTo() doesn't place the lines.
    if (pages_.size() == 1) // it stands in the frame's middle
        for (const char* line : {"line_1", "line_2", "line_3"})
            root.need(line).setPosition(root.need(line).position() - Vec2{0, kArrows});
    turnTo(first);
}

void RulesPages::turnTo(int64_t page)
{
    constexpr float kPicture = 130;
    int64_t count = std::ssize(pages_);
    // Callers may ask for a page beyond either end and get the nearest one. There must be at least
    // one page.
    page_ = std::clamp<int64_t>(page, 1, count);
    const auto& [title, lines] = pages_[static_cast<size_t>(page_ - 1)];
    root_.need<Label>("title").setText(title);
    root_.need<Label>("page").setText(count > 1 ? std::to_string(page_) + " / " + std::to_string(count)
                                                : std::string());
    root_.need("btn_previous").setVisible(page_ > 1);
    root_.need("btn_next").setVisible(page_ < count);
    for (size_t i = 0; i < 3; ++i) {
        Node& line = root_.need("line_" + std::to_string(i + 1));
        line.setVisible(i < lines.size());
        // Lines that the page lacks stay hidden, and a fourth one would not show.
        if (i >= lines.size()) continue;
        auto& picture = line.need<Sprite>("picture");
        picture.setPicture(rulePicture(lines[i].picture));
        // Fits the longer side to 130: a picture of 260 by 100 is scaled by 0.5. The 1 prevents a
        // division by zero for an empty picture.
        picture.setScale(kPicture / std::max({picture.width(), picture.height(), 1.f}));
        line.need<Label>("text").setText(lines[i].text);
    }
}
