/*
 * Animates a row of panels with four counters: fires that flicker, symbols that fly in, a dimmer,
 * and the way out and back for free games. The constructor gathers the nodes and starts the fires,
 * which keep going because moveFire() schedules itself again. For a collected symbol, the flight,
 * the dimmer and a timer on the row start together, and that timer, not the flight, calls the
 * caller back. counts_ and fires_ begin with counter 1, so they are read at index - 1, while
 * panels_ begins with panel 0.
 */
#include "src/Themes/GrimvaleScenery/CounterPanels.h"

#include "engine/core/Random.h"
#include "src/Common/FONTS.h"

#include <cmath>

namespace grimvale {

namespace {

constexpr int kFireTag = 1;
// One line per counter, with three places for its fire in rising order of y.
constexpr float kFireHeights[4][3] = {{-32, -22, -12}, {-49, -39, -26}, {-47, -37, -27}, {-45, -36, -28}};
constexpr float kWayOut = 937;
// A symbol lands after 0.2 + 1.2 = 1.4 seconds. The callbacks of showCollectSpecialScatter() wait
// for the same sum, so `arrived` comes with the landing and `ended` half a second later.
constexpr double kFlight = 1.2, kLead = 0.2;

double randomSeconds(int first, int last)
{
    return static_cast<double>(Random::shared().whole(first, last));
}

} // namespace

CounterPanels::CounterPanels(const SceneryHost& host)
    : SceneryPart(host), row_(host.part("bonus_node")), dimmer_(row_.need("dimmer")),
      flying_(host.part("node_board_root2.bonus_fly")), panels_{&row_.need("node0")}
{
    dimmer_.setOpacity(0);
    for (int index = 1; index <= kCounters; ++index) {
        std::string name = "node" + std::to_string(index);
        Node &panel = row_.need(name), &back = host.part("bonus_base.mask." + name);
        panels_.push_back(&panel);
        counts_.push_back(&panel.need<Label>("free_node.count_node.count"));
        counts_.back()->shrinkToWidth(counts_.back()->width());
        fires_.push_back(&panel.need("free_node.effect_idle"));
        // Resting places are noted once, before anything moves, so the panels come back to them
        // exactly however often they leave. Panel 0 is not in this list and stays.
        for (Node* node : {&panel, &back}) moving_.push_back({*node, node->position()});
        startFire(index);
    }
}

void CounterPanels::setFreeBonusCount(int index, double count)
{
    counts_.at(static_cast<size_t>(index) - 1)->setText(FONTS::int2String(std::floor(count)));
}

// --- The fires of the counters flicker at three heights ---

void CounterPanels::startFire(int index)
{
    Node& fire = *fires_[static_cast<size_t>(index) - 1];
    host_.playLoop("jp_fire", "huo_mega", fire);
    fire.setPosition(0, kFireHeights[index - 1][Random::shared().whole(0, 2)]);
    moveFire(index, 2 + randomSeconds(1, 3));
}

void CounterPanels::moveFire(int index, double wait)
{
    int height = static_cast<int>(Random::shared().whole(1, 3));
    // The fire rests longer the higher it has gone: 3 to 6 seconds at height 1, but 7 to 10 at
    // height 3.
    auto next = [this, index, height] { moveFire(index, height * 2 + randomSeconds(1, 4)); };
    Node& fire = *fires_[static_cast<size_t>(index) - 1];
    fire.stop(kFireTag);
    fire.run(sequence(delay(wait), moveTo(1, {0, kFireHeights[index - 1][height - 1]}), call(next)),
             kFireTag);
}

// --- A symbol flies into its counter ---

void CounterPanels::showCollectSpecialScatter(Vec2 world_pos, int key, int index,
                                              std::function<void()> arrived, std::function<void()> ended)
{
    fly(world_pos, key, index);
    showDimmer(index);
    host_.playSound("FGL" + std::to_string(index - 1));
    host_.playSound("MeterIncrement");
    row_.run(sequence(delay(kLead + kFlight), call(std::move(arrived)), call([this] { hideDimmer(); }),
                      delay(0.5), call(std::move(ended))));
}

void CounterPanels::fly(Vec2 from, int key, int index)
{
    constexpr float kHalf = 0.5f;
    const Label& count = *counts_.at(static_cast<size_t>(index) - 1);
    const Node& space = *flying_.parent();
    // There is one flying node, so a new flight cuts off the one before it. The earlier callbacks
    // still come, as their timer runs on the row.
    flying_.stopAll();
    flying_.removeAllChildren();
    Handle<Node> picture;
    if (Sprite* symbol = host_.art().addSymbolSprite(key, flying_, {.scale = kHalf, .zOrder = 10}))
        picture = *symbol;
    Handle<Particles> trail = host_.art().addParticle("particle_fly" + std::to_string(key), flying_,
                                                      {.scale = kHalf, .zOrder = 15});
    flying_.setPosition(space.fromWorld(from));
    flying_.setScale(1);
    flying_.setVisible(true);
    auto landed = [picture, trail] {
        if (trail) {
            // Particles already in the air may fade out before the trail goes; the picture
            // disappears at once.
            trail->stopEmitting();
            trail->removeWhenFinished = true;
        }
        if (picture) picture->removeFromParent();
    };
    // 17/30 + 0.1 + 22/30 makes 1.4 seconds, so the symbol has its final size just as it lands.
    flying_.run(sequence(scaleTo(17 / 30.0, 1.2f), delay(0.1), scaleTo(22 / 30.0, kHalf)));
    flying_.run(sequence(delay(kLead), moveTo(kFlight, space.fromWorld(count.worldCenter())), call(landed)));
}

void CounterPanels::showDimmer(int index)
{
    dimmer_.run(fadeTo(0.2, 128));
    dimmer_.setZ(100);
    // The chosen panel rises above the dimmer's 100, and the others lie below it at 0 to 40.
    // hideDimmer() leaves this order as it is.
    for (int i = 0; i < static_cast<int>(panels_.size()); ++i)
        panels_[static_cast<size_t>(i)]->setZ(i == index ? 120 : i * 10);
}

void CounterPanels::hideDimmer()
{
    dimmer_.run(fadeTo(0.2, 0));
}

// --- Out for free games, and back ---

void CounterPanels::setFreeSceneShowState(bool animated)
{
    for (const Resting& panel : moving_) {
        Vec2 out = panel.place - Vec2(kWayOut, 0);
        if (animated) {
            panel.node.run(sequence(moveTo(1.67, out), hide()));
        } else {
            panel.node.setPosition(out);
            panel.node.setVisible(false);
        }
    }
}

void CounterPanels::setFreeSceneHideState()
{
    for (const Resting& panel : moving_)
        panel.node.run(sequence(delay(1.5), show(), moveTo(1.67, panel.place)));
}

} // namespace grimvale
