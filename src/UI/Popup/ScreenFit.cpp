#include "src/UI/Popup/ScreenFit.h"

#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Common/ScreenControl.h"
#include "src/UI/UsedParts.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double kBetweenLooks = 0.25, kShrinking = 0.25;
constexpr int kScaling = 7301, kReturning = 7303;

/// The node's box. That of a skeleton has room for all that it ever does, so its pictures count instead, with
/// room to hop and without confetti.
std::vector<Rect> boxesOf(const Node& node)
{
    constexpr float kConfetti = 50, kHop = 16;
    auto* skeleton = dynamic_cast<const Skeleton*>(&node);
    if (!skeleton) return {{0, 0, node.width(), node.height()}};
    std::vector<Rect> pictures = skeleton->pictureBoxes();
    std::erase_if(pictures, [](const Rect& box) { return std::max(box.width, box.height) < kConfetti; });
    for (Rect& picture : pictures)
        picture = {picture.x, picture.y - kHop, picture.width, picture.height + 2 * kHop};
    return pictures;
}

/// The node's space within its parent's. What will pop in has its full size.
Transform fullSizeOf(Node& node)
{
    Vec2 scale = node.scale();
    if (scale.x == 0 || scale.y == 0) node.setScale(1);
    Transform local = node.local();
    node.setScale(scale.x, scale.y);
    return local;
}

struct Reach {
    float below = 0, above = 0;

    void add(const Reach& other)
    {
        below = std::max(below, other.below);
        above = std::max(above, other.above);
    }
    float longer() const { return std::max(below, above); }
};

/// How far the node's parts reach below and above its origin. What is as wide as the screen is background or
/// light, and may be cut off.
Reach reachOf(const Node& node, const Transform& place = {})
{
    Reach reach;
    for (const auto& child : node.children()) {
        Transform within = place * fullSizeOf(*child);
        for (const Rect& part : boxesOf(*child)) {
            Rect box = within.bounds(part);
            if (box.width > 0 && box.width < Screen::kDesignWidth) reach.add({-box.y, box.top()});
        }
        if (!child->clipsTouches()) reach.add(reachOf(*child, within));
    }
    return reach;
}

/// The same of what is used. Coins, light and confetti may fly anywhere.
float reachOfUsed(const Node& node)
{
    float reach = 0;
    eachUsedPart(node, [&reach](const Node&, const Rect& box) {
        reach = std::max({reach, -box.y, box.top()});
    });
    return reach;
}

} // namespace

void ScreenFit::fit()
{
    if (reach_ == 0) reach_ = reachOf(content_).longer(); // later, the dialog may hold parts of the scene
    top_ = 0;
    node().stop(kScaling);
    node().setScale(scale());
}

void ScreenFit::leaveTop(float height, double seconds)
{
    float above = std::min(reach_, reachOf(content_).above); // a dialog may reach further down than up
    if (height > top_ && above * node().scale().y > Screen::height() / 2 - height) {
        top_ = height;
        move();
    }
    if (top_ == 0) return;
    node().stop(kReturning);
    node().run(sequence(delay(seconds), call([this] {
                            if (node().marks()["isHiding"]) return;
                            top_ = 0;
                            move();
                        })),
               kReturning);
}

void ScreenFit::move()
{
    Vec2 place = Screen::center() - Vec2{0, top_ / 2};
    node().stop(kScaling);
    node().run(eased(ease::sineInOut, together(scaleTo(kShrinking, scale()), moveTo(kShrinking, place))),
               kScaling);
}

float ScreenFit::scale() const
{
    float fitting = (Screen::height() - top_) / 2 / reach_;
    return std::min(1.f, std::max(fitting, ScreenControl::SHRINKSCALE_H()));
}

void ScreenFit::update(double seconds)
{
    constexpr float kStill = 8, kMargin = 12;
    constexpr float kEmpty = 4; // above and below the letters of a text
    untilLook_ -= seconds;
    if (untilLook_ > 0 || top_ > 0 || node().marks()["isHiding"]) return;
    untilLook_ = kBetweenLooks;
    float reach = reachOfUsed(content_), before = std::exchange(lastReach_, reach);
    bool isStill = std::abs(reach - before) < kStill; // it neither flies past nor is popping in
    if (!isStill || reach * node().scale().y <= Screen::height() / 2 + kEmpty) return;
    reach_ = std::max(reach_, reach + kMargin);
    if (scale() >= node().scale().y) return;
    move();
}
