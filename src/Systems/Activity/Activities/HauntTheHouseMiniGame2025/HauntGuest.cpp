/*
 * Moves one guest through the house in a loop of chained actions. He strolls to a random spot,
 * rests and strolls again, or leaves by a way to another room and goes on there. A scare breaks
 * the chain, makes him run and then leads back into the loop. His state picks both picture and
 * speed, so it is set before each walk.
 */
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntGuest.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"

#include <cmath>

namespace House = HauntedHouse;

namespace {
constexpr int kGuestLooks = 6;
constexpr float kGuestHeight = 150, kStrollSpeed = 85, kRunSpeed = 460;
} // namespace

// The count of open floors is kept as a reference, so floors that open later count at once; the
// caller's variable must outlive the guest.
HauntGuest::HauntGuest(const HauntTheHouseController& game, int number, int room, float x,
                       const int& openFloors)
    : game_(game), openFloors_(openFloors), number_(number), room_(room),
      figure_(add(std::make_shared<Sprite>()))
{
    setName(format("guest_%d", number));
    setPosition(x, House::floorConfig[place().floor - 1].pos_y);
    figure_.setAnchor(0.5f, 0);
    look(State::Idle);
    double sway = Random::shared().between(0.2, 0.3);
    figure_.run(forever(sequence(rotateTo(sway, 5), rotateTo(sway, -5))));
    // The random delay keeps the guests from all setting off together.
    run(sequence(delay(Random::shared().between(0, 2)), call([this] { stroll(); })));
}

void HauntGuest::look(State state)
{
    bool isCalm = state == State::Idle || state == State::OnStairs;
    state_ = state;
    figure_.setPicture(
        game_.getPicturePath(format(isCalm ? "guest_%d.png" : "scared_%d.png", number_ % kGuestLooks + 1)));
    // Brings pictures of different sizes to one height: 300 high gives a scale of 0.5. The lower
    // bound of 1 avoids a division by zero.
    figure_.setScale(kGuestHeight / std::max(1.f, figure_.height()));
}

// --- Walking ---

void HauntGuest::walkTo(Vec2 target, std::function<void()> arrived)
{
    Vec2 way = target - position();
    // A nearly vertical way leaves him facing as before.
    if (std::fabs(way.x) > 1) setScale(way.x < 0 ? -1 : 1, 1);
    // Only an idle guest strolls: 170 units take 2 seconds at 85, and any other state runs at 460.
    run(sequence(moveTo(way.length() / (state_ == State::Idle ? kStrollSpeed : kRunSpeed), target),
                 call(std::move(arrived))));
}

void HauntGuest::stroll()
{
    constexpr double kLeaves = 0.2;
    Random& random = Random::shared();
    look(State::Idle);
    const auto& ways = place().near_room;
    // Each room needs at least one way, or there is no index to draw.
    const House::Way& way = ways[random.whole(0, std::ssize(ways) - 1)];
    if (House::findRoom(way.room)->floor <= openFloors_ && random.chance(kLeaves)) return leave(way);
    auto [left, right] = place().start_range_x();
    walkTo({random.between(left, right), y()},
           [this] { run(sequence(delay(Random::shared().between(0.5, 2.5)), call([this] { stroll(); }))); });
}

void HauntGuest::leave(const House::Way& way)
{
    // The way is held by reference until he arrives, so it must outlive the walk.
    walkTo(way.points.front(), [this, &way] { way.isStairs() ? climb(way) : enterRoom(way.room); });
}

/// He vanishes in the stairwell on the way to the landing, and comes out of it on the other floor.
void HauntGuest::climb(const House::Way& way)
{
    constexpr double kFade = 0.5;
    constexpr float kSeenShare = 0.25;
    Vec2 landing = way.points[1], end = way.points[2];
    // The whole path sets the time he is out of sight: 920 units take 2 seconds.
    double between = (landing - position()).length() + (end - landing).length();
    look(State::OnStairs);
    run(sequence(together(moveTo(kFade, position() + (landing - position()) * kSeenShare), fadeOut(kFade)),
                 delay(between / kRunSpeed),
                 call([this, landing, end] { setPosition(end + (landing - end) * kSeenShare); }),
                 together(moveTo(kFade, end), fadeIn(kFade)), call([this, &way] { enterRoom(way.room); })));
}

void HauntGuest::enterRoom(int room)
{
    room_ = room;
    stroll();
}

// --- Fright ---

void HauntGuest::scare(float from)
{
    constexpr double kJump = 0.25, kRest = 0.8;
    const House::Room& room = place();
    auto [shortest, longest] = room.afraid1_range;
    float way = static_cast<float>(Random::shared().between(shortest, longest)) * (x() < from ? -1 : 1);
    float end = room.start_range_x().clamp(x() + way);
    // Ends the stroll with its pending steps, which would otherwise move him against the flight.
    stopAll();
    look(State::Afraid1);
    const House::Way* out = nullptr;
    // Clamping has cut the run short. If the shortest run is 200 and the wall 50 away, 50 is below
    // 100, so he leaves by an open way on that side or else runs back past the fright.
    if (std::fabs(end - x()) < shortest / 2) { // he stands with his back to the wall
        out = wayOut(way > 0);
        end = room.start_range_x().clamp(x() - way);
    }
    run(sequence(jumpBy(kJump, {}, 60, 1), call([this, end, out] {
                     if (out) {
                         look(State::Afraid2);
                         return leave(*out);
                     }
                     walkTo({end, y()}, [this] { run(sequence(delay(kRest), call([this] { stroll(); }))); });
                 })));
}

/// Null when no open way leads to this side.
const House::Way* HauntGuest::wayOut(bool isRight) const
{
    // The first match in the room's list wins; a way exactly at his x counts as left.
    for (const House::Way& way : place().near_room)
        if (House::findRoom(way.room)->floor <= openFloors_ && (way.points.front().x > x()) == isRight)
            return &way;
    return nullptr;
}
