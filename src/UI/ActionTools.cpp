/*
 * Gives nodes motions that can be started again or turned round midway. Scaling, fading and the
 * timer that ends a shake run under a tag each, so that a new one can stop the one before it. A
 * node's marks hold what must outlast an action: the size to return to, and the flag that keeps a
 * shake going. Breathing is not an action but a component that is updated over time and stays on
 * the node, idle, once it is stopped.
 */
#include "src/UI/ActionTools.h"

#include "engine/core/Random.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

#include <cmath>
#include <numbers>

namespace {

// Tags of actions that take each other's place.
constexpr int kScaling = -7401, kFading = -7402, kShaking = -7403;

/// The size that the node has while nothing scales it.
Vec2 ownScale(Node& node)
{
    // In mid-motion the scale is only a passing value, so the size noted earlier is kept: a node
    // of 0.8 that is hidden halfway through its pop-in still has 0.8. Call this before stopping
    // `kScaling`, or the passing value is noted as the size.
    if (!node.isActing(kScaling)) node.mark("ownScale", {{"x", node.scale().x}, {"y", node.scale().y}});
    Value scale = node.marks()["ownScale"];
    return {scale["x"].number(1), scale["y"].number(1)};
}

void fade(Node& node, double wait, double duration, ActionTools::Done done, int opacity)
{
    node.stop(kFading);
    node.run(sequence(delay(wait), fadeTo(duration, opacity), call(std::move(done))), kFading);
}

/// The part of a button over which light runs. None runs over a grey one, which cannot be tapped.
class FlashArea : public ClipNode {
public:
    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override
    {
        // Asked at each drawing, so the light returns by itself when the button is no longer grey.
        if (!inherited.grey) ClipNode::visit(canvas, parent, inherited);
    }
};

/// Breathes with the looks that buttons use when pressed, so that the node's own scale stays free.
class Breath : public Component {
public:
    void start(float height)
    {
        // Starting again while it runs leaves `time_` alone, so the wave goes on from where it is.
        height_ = height;
        setUpdating(true);
    }
    void stop()
    {
        setUpdating(false);
        time_ = 0;
        // Takes back the zoom and the last lift, so the node is left where it would be without the
        // breath.
        show(1, 0);
    }
    void update(double seconds) override
    {
        time_ += seconds;
        // A breath takes 1.6 seconds. With a height of 6, the node is at zoom 1.05 and 6 up after
        // 0.4 seconds, and at 0.95 and 6 down after 1.2.
        auto wave = static_cast<float>(std::sin(time_ * std::numbers::pi / 0.8));
        show(1 + 0.05f * wave, height_ * wave);
    }

private:
    void show(float zoom, float lift)
    {
        node().setPressLook(zoom, 1);
        // Moves by the change alone, from a lift of 2 to one of 5 by 3, so that a position set
        // from elsewhere in the meantime is kept.
        node().setPosition(node().position() + Vec2{0, lift - lift_});
        lift_ = lift;
    }
    float height_ = 0, lift_ = 0;
    double time_ = 0;
};

void breathe(Node& node, float height)
{
    // One component per node: with two, the lifts would add up.
    auto* breath = node.component<Breath>();
    if (!breath) breath = &node.attach(std::make_shared<Breath>());
    breath->start(height);
}

void holdBreath(Node& node)
{
    if (auto* breath = node.component<Breath>()) breath->stop();
}

void shake(Node& layer, int64_t value, double interval)
{
    int64_t x = Random::shared().whole(-value, value);
    // A point on the upper half of a circle with radius `value`: for 14 and x = 5, y is the root
    // of 196 - 25, about 13.1. The two moves cancel out, so each round ends where it began.
    Vec2 away{x, std::sqrt(static_cast<double>(value * value - x * x))};
    Handle<Node> shaken(layer);
    layer.run(sequence(moveBy(interval, away), moveBy(interval / 2, away * -1), call([=] {
                           // The mark is read only between rounds, so that a shake is not cut off
                           // while the node is away from its place.
                           if (shaken->marks()["isShake"]) shake(*shaken, value, interval);
                       })));
}

} // namespace

// --- Come and go ---

void ActionTools::scaleShow(Node& node, double wait, double duration, Done done)
{
    Vec2 scale = ownScale(node);
    node.stop(kScaling);
    node.setVisible(true);
    node.setScale(0);
    node.run(sequence(delay(wait), eased(ease::backOut, scaleTo(duration, scale.x, scale.y)),
                      call(std::move(done))),
             kScaling);
}

void ActionTools::scaleHide(Node& node, double wait, double duration, Done done)
{
    Vec2 scale = ownScale(node);
    node.stop(kScaling);
    Handle<Node> hidden(node);
    auto end = [hidden, scale, done = std::move(done)] {
        // Hides the node before giving its size back, so that it does not flash up. Left at 0, it
        // would have 0 noted as its size next time.
        hidden->setVisible(false);
        hidden->setScale(scale.x, scale.y);
        if (done) done();
    };
    node.run(sequence(delay(wait), eased(ease::backIn, scaleTo(duration, 0)), call(end)), kScaling);
}

void ActionTools::graduallyShow(Node& node, double wait, double duration, Done done, int opacity)
{
    // A visible node with another opacity than the one asked for counts as being in mid-fade and
    // goes on from there. A hidden one, or one that has that opacity already, starts from 0.
    bool isOnItsWay = node.isVisible() && node.opacity() != opacity;
    if (!isOnItsWay) node.setOpacity(0);
    node.setVisible(true);
    fade(node, wait, duration, std::move(done), opacity);
}

void ActionTools::graduallyHide(Node& node, double wait, double duration, Done done, int opacity)
{
    // Only the opacity falls and the node stays visible, which lets `graduallyShow` pick it up
    // midway.
    fade(node, wait, duration, std::move(done), opacity);
}

void ActionTools::showOnlyChild(Node& node, std::string_view name)
{
    // Without a match, all children are hidden.
    for (const auto& child : node.children()) child->setVisible(child->name() == name);
}

void ActionTools::popupSuccessively(const std::vector<Node*>& nodes, double wait, double step)
{
    for (Node* node : nodes) {
        // Hidden first, so that `graduallyShow` starts from opacity 0. Fade and scaling have
        // different tags and run side by side.
        node->setVisible(false);
        graduallyShow(*node, wait, 0.1);
        scaleShow(*node, wait);
        wait += step;
    }
}

// --- Stay alive ---

void ActionTools::respirationNode(Node& node)
{
    breathe(node, 0);
}

void ActionTools::stopRespirationAction(Node& node)
{
    holdBreath(node);
}

void ActionTools::floatingBreathNode(Node& node)
{
    breathe(node, 6);
}

void ActionTools::stopFloatingBreathAction(Node& node)
{
    holdBreath(node);
}

void ActionTools::sidebarIconBreath(Node& icon, Node& badge)
{
    breathe(icon, 0);
    breathe(badge, 0);
}

void ActionTools::stopsidebarIconBreath(Node& icon, Node& badge)
{
    holdBreath(icon);
    holdBreath(badge);
}

// --- Call for attention ---

void ActionTools::redBlinkNode(Node& node)
{
    constexpr Color red{255, 70, 70};
    // A node that is red now is left alone, as red would be taken for the color to go back to.
    if (node.color() == red) return;
    node.run(sequence(tintTo(0.1, red), delay(0.15), tintTo(0.25, node.color())));
}

Node& ActionTools::drawLineOnNode(Label& label, const Strike& strike)
{
    Size text = label.textSize();
    // At least 2 thick: a text 12 high would give 1 and gets 2, one 48 high gives 4.
    auto& line = label.add(std::make_shared<ColorLayer>(
        label.color(), Size{text.width + strike.lineDiffLength, std::max(2.0f, text.height / 12)}));
    // Anchored at its left end, so that the line grows from left to right.
    line.setAnchor(0, 0.5f);
    // Starts where centered text begins: a text of 120 in a label of 200 starts at 40.
    line.setPosition(Vec2{(label.width() - text.width) / 2, label.height() / 2} + strike.diff_pos);
    line.setScale(0, 1);
    line.run(scaleTo(strike.runTime, 1, 1));
    return line;
}

void ActionTools::shakeScene(Node& layer, double duration, float value, double interval)
{
    // A shake in progress keeps its own strength and end; the new call has no effect.
    if (layer.marks()["isShake"]) return;
    layer.mark("isShake", true);
    shake(layer, static_cast<int64_t>(value), interval);
    Handle<Node> shaken(layer);
    if (duration > 0)
        layer.run(sequence(delay(duration), call([shaken] { stopShakeScene(*shaken); })), kShaking);
}

void ActionTools::stopShakeScene(Node& layer)
{
    // Stops the timer alone. The shake finishes its round, finds the mark gone and ends in place.
    layer.stop(kShaking);
    layer.mark("isShake", nullptr);
}

// --- Light ---

void ActionTools::patrolCircle(Node& parent, double duration, float length, std::string_view picture)
{
    auto& beam = parent.add(std::make_shared<ClipNode>());
    beam.setPosition(parent.width() / 2, parent.height() / 2);
    // The window reaches from the middle to the right edge, and `length` up and down. Turning with
    // the beam, it uncovers one side of the picture after another.
    beam.clipToPolygon(
        {{0, length}, {parent.width() / 2, length}, {parent.width() / 2, -length}, {0, -length}});
    beam.run(forever(rotateBy(duration, 360)));
    auto& light = beam.add(std::make_shared<Sprite>(picture)); // stands still while the beam turns
    light.run(forever(rotateBy(duration, -360)));
}

bool ActionTools::addBtnFlash(Node& button, const std::string& buttonPicture, const std::string& flashPicture)
{
    // Checked before anything is added, so the button is unchanged when this returns false.
    if (!Sheets::picture(buttonPicture) || !Sheets::picture(flashPicture)) return false;
    auto& shape = button.add(std::make_shared<FlashArea>());
    shape.clipToPicture(buttonPicture, 0.95f);
    shape.setPosition(button.width() / 2, button.height() / 2);
    auto& flash = shape.add(std::make_shared<Sprite>(flashPicture));
    flash.setBlend(Canvas::Blend::Add);
    // With its right edge on the left edge of the shape, the light starts out of sight.
    flash.setAnchor(1, 0.5f);
    Vec2 start{0, shape.height() / 2};
    flash.setPosition(start);
    // Sweeps for 2 seconds, rests for 4 and jumps back. The way is 1000 long whatever the button's
    // width.
    flash.run(forever(sequence(moveBy(2, {1000, 0}), delay(4), moveTo(0, start))));
    return true;
}
