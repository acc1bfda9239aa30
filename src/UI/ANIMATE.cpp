/*
 * Flies small pictures between two points by giving each piece a chain of actions that waits,
 * travels and removes the piece. `bezier` and `bezier_back` create their pieces at once and keep
 * them unseen until their turn, while the two flights for new coins go through `launch`, which
 * creates a piece only when its wait is over. No call blocks: the seconds returned are worked out
 * from the same waits, so that a caller can time what comes next. `bezierAction` and `moveAction`
 * share `take` and move a node that exists already.
 */
#include "src/UI/ANIMATE.h"

#include "engine/core/Random.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Ports/HeaderFooter.h"
#include "src/UI/FlightPath.h"

#include <cmath>

namespace {

constexpr std::string_view kCoin = "commonImages/coin.png";
constexpr float kRightSide = 540; // of the screen: from here on arcs stay narrow
constexpr FlightPath::Model kHighArc = {{}, {-6, 300}, {-60, 600}, {-300, 800}};
constexpr FlightPath::Model kNarrowArc = {{}, {-59, 343}, {-123, 581}, {-200, 800}};

/// A whole number of tenths.
float tenths(int low, int high)
{
    return static_cast<float>(Random::shared().whole(low, high)) / 10;
}

/// How the pieces of a flight differ: from -1 to 1, spread evenly, so that no neighbours are alike.
float varied(int index, double step = 0.618)
{
    // The same index gives the same value again. Index 1 gives 2 * 0.618 - 1 = 0.236, index 2
    // gives 2 * 0.236 - 1 = -0.528 and index 3 gives 2 * 0.854 - 1 = 0.708.
    return static_cast<float>(2 * std::fmod(index * step, 1) - 1);
}

/// A coin turns about its upright axis. It is never seen thinner than its edge.
void turn(Node& coin, int index)
{
    // A full turn in radians: a round ends on the cosine it began with, so the loop shows no jump.
    constexpr double kWhole = 6.2832;
    // Angle and speed depend on the index, so that coins do not turn in step. A round takes
    // between 0.38 and 0.62 seconds.
    double start = 3 * varied(index), seconds = 0.5 + 0.12 * varied(index, 0.755);
    coin.run(forever(progress(seconds, start, start + kWhole, [&coin](double angle) {
        constexpr double kEdge = 0.2;
        double width = std::cos(angle);
        // A negative cosine mirrors the picture. `copysign` keeps that sign while the width is
        // held at 0.2 or more: a cosine of -0.05 gives -0.2.
        coin.setScale(static_cast<float>(std::copysign(std::max(kEdge, std::abs(width)), width)), 1);
    })));
}

void pulse(const Handle<Node>& target)
{
    constexpr int kPulse = 7001;
    if (!target) return;
    // An arrival during the last pulse replaces it, so that two scalings never work against each
    // other.
    target->stop(kPulse);
    target->setScale(1.25f);
    target->run(scaleTo(0.12, 1), kPulse);
}

double intervalOf(const ANIMATE::Flight& flight)
{
    // The defaults give 1 / 10 = 0.1 seconds. The `max` keeps a count of 0 from dividing by zero.
    return flight.interval.value_or(flight.duration / std::max(1, flight.count));
}

/// A piece that shows a picture or plays an animation from a random frame on.
std::shared_ptr<Node> makePiece(const ANIMATE::Flight& flight, int index, Vec2 place)
{
    auto piece = std::make_shared<Node>();
    piece->setPosition(place);
    piece->setScale(0.3f);
    piece->setCascade(true, true);
    auto& picture = piece->add(std::make_shared<Sprite>());
    if (flight.addTextureSpine) flight.addTextureSpine(*piece, index);
    if (flight.textureName.find('%') == std::string::npos) {
        picture.setPicture(flight.textureName);
        // The turn scales the picture inside the piece, not the piece itself, whose scale belongs
        // to the flight.
        if (flight.textureName == kCoin) turn(picture, index);
        return piece;
    }
    auto frames = framesOf(flight.textureName, 1);
    // Without frames the piece still flies, with whatever `addTextureSpine` has put on it.
    if (frames.empty()) return piece;
    // Starts somewhere in the first 15 frames at most, so that pieces do not animate in step. The
    // rotation keeps the order: five frames begun at index 2 play as 2, 3, 4, 0, 1.
    auto first = Random::shared().whole(0, std::min<int64_t>(14, static_cast<int64_t>(frames.size()) - 1));
    std::rotate(frames.begin(), frames.begin() + first, frames.end());
    picture.run(frameAnimation(std::move(frames), 1 / 36.0, 0));
    return piece;
}

/// Sends the pieces off one by one, in no strict beat; `fly` says what each does.
double launch(Node& parent, const ANIMATE::Flight& flight, Vec2 from,
              const std::function<void(Node& piece, int index)>& fly)
{
    Handle<Node> place(parent);
    for (int i = 1; i <= flight.count; ++i) {
        // The last piece keeps its exact beat, because the time returned below is counted from it.
        // The others stray by up to 0.4 of an interval, which is less than half, so they still set
        // off in order.
        double beat = i == flight.count ? i : i + 0.4 * varied(i);
        // The lambda copies the flight and `fly`, as it runs after this function has returned.
        parent.run(sequence(delay(beat * intervalOf(flight)), call([=] {
                                auto piece = makePiece(flight, i, from);
                                place->add(piece);
                                fly(*piece, i);
                            })));
    }
    // The first piece waits about one interval too: 10 pieces, 0.1 seconds apart and 1 second in
    // the air, take 2 seconds.
    return flight.count * intervalOf(flight) + flight.duration;
}

/// The glow that coins come out of.
void burst(Node& parent, Vec2 place, const std::string& skeleton, float scale, double seconds)
{
    auto glow = std::make_shared<Node>();
    glow->setPosition(place);
    glow->setScale(0.2f);
    glow->setOpacity(0);
    glow->add(std::make_shared<Skeleton>(skeleton)).play("animation", true);
    // The glow lasts 0.6 seconds longer than `seconds`, for opening and closing.
    glow->run(sequence(together(scaleTo(0.3, 0.6f * scale), fadeTo(0.3, 150)), delay(seconds),
                       together(scaleTo(0.3, 0.2f), fadeOut(0.3)), removeSelf()));
    parent.add(glow);
}

double take(Node& node, Vec2 from, const ANIMATE::Move& move, Action way)
{
    // The node jumps to its start at once, so with `initVisible` it is seen there during the wait.
    node.setPosition(from);
    node.setVisible(move.initVisible);
    node.run(sequence(delay(move.beginInterval), move.showAction.value_or(show()), std::move(way),
                      call(move.callFunc)));
    return move.beginInterval + move.duration;
}

} // namespace

double ANIMATE::bezier(Node& parent, Vec2 from, Vec2 to, const Flight& flight)
{
    double wait = 0;
    for (int i = 1; i <= flight.count; ++i) {
        auto& piece = parent.add(std::make_shared<Sprite>(flight.textureName));
        piece.setPosition(from);
        piece.setScale(tenths(4, 7) * flight.scale);
        piece.setVisible(false);
        // Each gap is 0.3 to 1 of an interval and is added to the wait so far. Without an
        // `interval` of its own, the last piece therefore sets off within the duration.
        wait += intervalOf(flight) * tenths(3, 10);
        double arrival = wait + flight.duration;
        piece.run(sequence(delay(wait), show(), FlightPath::coinArc(from, to).move(flight.duration),
                           call([target = flight.target] { pulse(target); }), removeSelf()));
        // Runs beside the flight. A custom action has to fit into the last 0.4 seconds, since the
        // piece removes itself on arrival.
        piece.run(sequence(delay(arrival - 0.4), flight.customAction.value_or(scaleBy(0.2, 1.2f))));
    }
    return wait + flight.duration;
}

void ANIMATE::bezier_back(Node& parent, Vec2 from, Vec2 to, int count, double duration)
{
    float wide = std::abs(to.x - from.x), high = std::abs(to.y - from.y);
    for (int i = 1; i <= count; ++i) {
        auto& piece = parent.add(std::make_shared<Sprite>("commonImages/coin.png"));
        piece.setPosition(from.x, from.y + 20);
        piece.setScale(tenths(5, 6));
        piece.setOpacity(0);
        // Each coin fades in on the spot before it moves. With 10 coins, the last arrives 10 * 0.1
        // + 0.2 = 1.2 seconds plus `duration` after the call.
        piece.run(
            sequence(delay(0.1 * i), fadeIn(0.2),
                     bezierTo(duration, {wide / 2, (high + 80) * tenths(7, 11)}, {wide * 1.2f, -80}, to),
                     removeSelf()));
    }
}

double ANIMATE::bezierForNewCoins(Node& parent, Vec2 from, Vec2 to, const Flight& flight)
{
    return launch(parent, flight, from, [=](Node& piece, int) {
        // The fading starts on arrival, so the piece is seen for 0.2 seconds beyond the time
        // returned.
        piece.run(sequence(
            together(FlightPath::flatArc(from, to).move(flight.duration), scaleTo(0.1, flight.scale)),
            together(fadeOut(0.2), scaleTo(0.2, 0.2f)), removeSelf()));
        if (flight.customAction) piece.run(sequence(delay(flight.duration - 0.4), *flight.customAction));
    });
}

double ANIMATE::bezierForNewCoins2(Node& parent, Vec2 from, Vec2 to, const Flight& flight,
                                   std::string baseSpine, bool flipHorizontal)
{
    bool isRight = parent.toWorld(from).x > kRightSide && parent.toWorld(to).x > kRightSide;
    FlightPath::Model model = isRight ? kNarrowArc : kHighArc;
    // `model` is a copy, so the constants stay as they are. Its first point is zero and needs no
    // mirroring.
    if (flipHorizontal)
        for (Vec2* point : {&model.p1, &model.p2, &model.p3}) point->x = -point->x;
    auto way = FlightPath::getBezierControlPoints(from, to, model);

    // A skeleton from the caller goes first, then the header's. If neither names one, the coins
    // fly without a glow.
    if (baseSpine.empty()) baseSpine = Ports::HeaderFooter::getSpinePath("coins_fly_start");
    if (!baseSpine.empty()) burst(parent, from, baseSpine, flight.scale, flight.count * intervalOf(flight));
    // A short flight scatters less: a distance of 240 gives 80, one of 600 gives 110.
    float reach = std::min(110.0f, (to - from).length() / 3);
    return 0.1 + launch(parent, flight, from, [=](Node& piece, int index) {
               double angle = 2.4 * index; // so each sets off into the largest gap
               Vec2 aside = Vec2{std::cos(angle), std::sin(angle)} * (reach * (1 + 0.4f * varied(index)));
               // The first control point takes the whole offset, the second half of it and the end
               // none, so the ways spread out early and meet at the target.
               FlightPath::Curve own = {way.control1 + aside, way.control2 + aside * 0.5f, way.end};
               float scale = flight.scale * (1 + 0.25f * varied(index, 0.755));
               piece.setPosition(from + aside * 0.25f);
               // The scale steps add up to the flight time: 0.1 to grow, `duration` - 0.2 to hold
               // and 0.1 to shrink. This needs a duration of at least 0.2.
               piece.run(sequence(together(eased(ease::in(1.5), own.move(flight.duration)),
                                           sequence(scaleTo(0.1, scale), delay(flight.duration - 0.2),
                                                    scaleTo(0.1, 0.6f * scale))),
                                  call([target = flight.target] { pulse(target); }), removeSelf()));
               if (flight.customAction)
                   piece.run(sequence(delay(flight.duration - 0.1), *flight.customAction));
           });
}

double ANIMATE::bezierAction(Node& node, Vec2 from, Vec2 to, const Move& move)
{
    return take(node, from, move, FlightPath::coinArc(from, to).move(move.duration));
}

double ANIMATE::moveAction(Node& node, Vec2 from, Vec2 to, const Move& move)
{
    return take(node, from, move, moveTo(move.duration, to));
}
