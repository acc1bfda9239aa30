/*
 * Draws a wheel from any list of sectors, spins it to one of them and lights that one up. The
 * sectors hang on a disc that turns, while the rim, hub, pointer and glow are children of the
 * wheel itself and stay still. Building a sector also records the angle at which the disc rests on
 * it; spinTo looks that angle up and hands it to the spinner. The spinner was given celebrate as
 * its callback, and celebrate in turn calls what spinTo had stored.
 */
#include "src/Systems/Activity/Boards/PrizeWheel.h"

#include "engine/draw/Shape.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/BaseWheelExtend.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace {
constexpr float kWheelRadius = 286, kFaceRadius = 218;
}

PrizeWheel::Sector PrizeWheel::sectorOf(const Value& descriptor)
{
    Rewards rewards = Rewards::described(descriptor);
    // A descriptor without rewards gives a blank sector, which still takes its share of the wheel,
    // so the numbers of the others do not shift.
    return rewards.empty() ? Sector() : Sector{rewards.front().picture(), rewards.front().amountText()};
}

PrizeWheel::PrizeWheel(const std::vector<Sector>& sectors, const Value& motion)
    : disc_(add(std::make_shared<Node>()))
{
    setName("wheel");
    for (size_t index = 0; index < sectors.size(); ++index) addSector(sectors[index], index, sectors.size());
    add(std::make_shared<Sprite>("game_boards/nopack/wheel_rim.png"));
    add(std::make_shared<Sprite>("game_boards/nopack/wheel_hub.png"));
    Node& pointer = add(std::make_shared<Sprite>("game_boards/nopack/wheel_pointer.png"));
    pointer.setName("pointer");
    pointer.setAnchor(0.5f, 0.66f);
    pointer.setPosition(0, kWheelRadius + 44);

    Value usual{{"speedUpTime", 0.6}, {"rotateTime", 0.6}, {"speedDownTime", 2.6}, {"maxSpeed", 650}};
    spinner_ = &disc_.attach(std::make_shared<BaseWheelExtend>(usual, [this] { celebrate(); }));
    spinner_->updateWheelData(motion);
    tickAtSpokes();
}

void PrizeWheel::addSector(const Sector& sector, size_t index, size_t count)
{
    constexpr uint32_t kColours[] = {0xD8284A, 0x2A7BE0, 0xF08A1C, 0x7A3AD8, 0x18A858};
    constexpr int kArcSteps = 12;
    float share = 360.f / static_cast<float>(count), radians = share * std::numbers::pi_v<float> / 180;
    float turn = share * static_cast<float>(index);
    // The disc turns back by as much as the sector was turned forward. With 8 sectors the third is
    // drawn at 90 degrees and rests at -90. One angle is added per sector, in order, since spinTo
    // uses the number as an index.
    angles_.push_back(sector.angle.value_or(-turn));
    // A part is placed as if its sector were at the top, and the node around it is then turned.
    // The z order keeps wedges below spokes and spokes below faces, although later sectors are
    // added after earlier ones.
    auto addTurned = [this](float degrees, int z) -> Node& {
        Node& turned = disc_.add(std::make_shared<Node>(), z);
        turned.setRotation(degrees);
        return turned;
    };

    std::vector<Vec2> wedge{{0, 0}};
    for (int step = 0; step <= kArcSteps; ++step) {
        // The wedge is centred on the upward direction: with 8 sectors it runs from -22.5 to 22.5
        // degrees.
        float angle = radians * (static_cast<float>(step) / kArcSteps - 0.5f);
        wedge.push_back({kWheelRadius * std::sin(angle), kWheelRadius * std::cos(angle)});
    }
    size_t colours = count % 4 == 0 || count % 5 == 1 ? 4 : 5; // the last sector differs from the first
    Color colour = sector.colour.value_or(Color::hex(kColours[index % colours]));
    addTurned(turn, 0).add(std::make_shared<Shape>()).polygon(wedge, {colour});
    addTurned(turn + share / 2, 1)
        .add(std::make_shared<Sprite>("game_boards/nopack/wheel_spoke.png"))
        .setAnchor(0.5f, 0);

    Node& face = addTurned(turn, 2);
    // The picture may fill 85% of the arc at its radius: 12 sectors leave about 97 points, while 8
    // would allow 145 and are held to 104.
    float side = std::min(104.f, kFaceRadius * radians * 0.85f);
    if (!sector.picture.empty())
        BoardKit::fitInto(face.add(std::make_shared<Sprite>(sector.picture)), side)
            .setPosition(0, kFaceRadius);
    bool isNarrow = count > 10; // its text then runs along the radius
    Node& text = BoardKit::addText(face, sector.text, isNarrow ? 26 : 30, 104);
    text.setPosition(0, isNarrow ? 126 : 150);
    text.setRotation(isNarrow ? -90 : 0);
}

void PrizeWheel::tickAtSpokes()
{
    run(eachFrame([this, passed = 0L](double) mutable {
        double angle = std::remainder(disc_.rotation(), 360); // it comes to rest within one turn
        // The rounded value changes as a spoke passes the pointer: with 8 sectors, 22 degrees
        // still gives 0 and 23 gives 1.
        long now = std::lround(angle * static_cast<double>(angles_.size()) / 360);
        Node& pointer = need("pointer");
        // The new value is stored even while the pointer is still swinging back, so a fast wheel
        // skips ticks and does not catch up on them later.
        if (std::exchange(passed, now) == now || pointer.isActing()) return;
        BoardKit::playSound("pick");
        pointer.setRotation(-22);
        pointer.run(rotateTo(0.1, 0));
    }));
}

void PrizeWheel::spinTo(int64_t sector, std::function<void()> stopped)
{
    stopped_ = std::move(stopped);
    if (sector < 1 || sector > std::ssize(angles_)) return run(call(std::exchange(stopped_, {})));
    spinner_->updateWheelData({{"endAngle", angles_[static_cast<size_t>(sector - 1)]}});
    spinner_->start();
}

void PrizeWheel::celebrate()
{
    BoardKit::playSound(isBrief ? "hit" : "win");
    auto& glow = add(std::make_shared<Sprite>("game_boards/nopack/glow.png"));
    glow.setBlend(Canvas::Blend::Add);
    glow.setPosition(0, kFaceRadius - 15);
    glow.run(sequence(repeat(isBrief ? 1 : 3, sequence(fadeTo(0.18, 40), fadeTo(0.18, 220))), removeSelf()));
    // The callback leaves stopped_ before the delay, so a later spinTo cannot replace it. A brief
    // glow lasts 0.36 s, so the callback comes at 0.2 s while it still shows; the long one ends at
    // 1.08 s, just before 1.1.
    run(sequence(delay(isBrief ? 0.2 : 1.1), call(std::exchange(stopped_, {}))));
}
