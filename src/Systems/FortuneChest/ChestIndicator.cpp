/*
 * Builds the tappable chest display from a layout, keeps it near the upper left corner, and turns
 * a quality and a percentage into a bar, a chest and a lamp. New data comes in through
 * showState(), which calls showChest() when the quality changes, and that passes the lamp on to
 * light(). While no chest waits, turn() moves the same lamp, so both paths share lit_. What a tap
 * does is left to the owner, who sets onClick.
 */
#include "src/Systems/FortuneChest/ChestIndicator.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Gauge.h"
#include "rules/FortuneChest/ChestRules.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/UI/ANIMATE.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"

namespace {

constexpr Size kIndicatorSize{256, 92};

Node& buildIndicator(Node& owner)
{
    CreatorUITools::getInstance().createUi("fortune_chest/ui/theme_progress", owner);
    return owner.need("root");
}

} // namespace

// progress_ is declared before marquee_, and its initializer loads the whole layout into this
// node. The lookup for marquee_ depends on that order.
ChestIndicator::ChestIndicator()
    : progress_(buildIndicator(*this).need("progress_node")),
      marquee_(need("root.chest_horse_race_lamp_node"))
{
    setName("chest_indicator");
    setSize(kIndicatorSize);
    setPressedScale(1.04f);
    progress_.setScale(0.42f);
    progress_.setPosition(120, 66);
    for (const char* holder : {"piggy_bg1", "piggy_bg2", "piggy_clip"})
        progress_.need(holder).setScale(1.35f);
    marquee_.setScale(0.33f);
    marquee_.setPosition(kIndicatorSize.width / 2, 20);
    for (const char* event :
         {EVENTNAMES::SYSTEM::SCREEN_RESIZE, EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { place(); }, *this);
}

void ChestIndicator::onEnter()
{
    Button::onEnter();
    place();
}

/// The origin of a theme's layers is the middle of the screen.
void ChestIndicator::place()
{
    constexpr float kMargin = 6;
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    float top = (band ? band->top : Screen::height()) - Ports::SuspensionHeader::getHeight();
    float scale = std::max(0.8f, ScreenControl::SHRINKSCALE_H());
    setScale(scale);
    // The position is that of the middle, so half of the scaled size is added to the margin. At
    // scale 1 the middle lies at x = 6 + 128 = 134 and 6 + 46 = 52 below `top`, before the
    // screen's center is subtracted.
    setPosition(Vec2{kMargin + scale * width() / 2, top - kMargin - scale * height() / 2} - Screen::center());
}

void ChestIndicator::showState(int quality, double percent)
{
    progress_.need<Gauge>("progress_bar_node.progress_bar").progressTo(0.4, quality > 0 ? 100 : percent);
    // The chest is rebuilt only when the quality differs from the last one shown, so a refresh
    // with the same chest moves just the bar.
    if (std::exchange(quality_, quality) != quality) showChest();
}

void ChestIndicator::showChest()
{
    Node& holder = progress_.need("piggy_clip.piggy_node");
    holder.need("default_list").setVisible(!hasChest());
    Node& look = holder.need("activity_list");
    look.removeAllChildren();
    if (!hasChest()) return;
    Sprite& chest = look.add(std::make_shared<Sprite>(FortuneChestController::picture(quality_)));
    chest.setName("waiting_chest");
    chest.setScale(0.36f);
    ActionTools::respirationNode(chest);
    Node& badge = look.add(std::make_shared<Node>());
    badge.setPosition(48, 24);
    RedPointTools::updateCommonRedCount(badge, RedPointTools::kExclamation, 1.2f);
    light(quality_);
}

void ChestIndicator::turn()
{
    // The lamp counts from 1: at kBestQuality the remainder is 0, so box 1 comes next.
    if (!hasChest()) light(lit_ % ChestRules::kBestQuality + 1);
}

void ChestIndicator::light(int quality)
{
    lit_ = quality;
    Node& lamp = marquee_.need("light_spine_node");
    // A move that is still under way is stopped first, or two moves would pull at the lamp.
    lamp.stopAll();
    lamp.run(moveTo(0.25, marquee_.need("boxs_node.box_item" + std::to_string(quality)).position()));
}

void ChestIndicator::playKeep()
{
    constexpr double kFlight = 0.6, kAfterglow = 0.4;
    Node& trail = add(CreatorUITools::getInstance().createUi("fortune_chest/ui/lizi"));
    // The trail is a child of this node, so both ends of the flight are converted to this node's
    // coordinates.
    Vec2 from = fromWorld(Screen::center()), to = fromWorld(progress_.need("piggy_clip").worldCenter());
    for (const auto& part : trail.children()) ANIMATE::bezierAction(*part, from, to, {.duration = kFlight});
    trail.run(sequence(delay(kFlight), fadeOut(kAfterglow), removeSelf()));
}
