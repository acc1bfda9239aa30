/*
 * Paints the machine's coins as flat pictures, one over the other, so that a pile looks solid.
 * arrange() takes a snapshot, finds out for each pair that meets which coin lies on which, and
 * fills order_ from the bottom up; draw() then paints one level in that order. order_ and the
 * below lists hold positions in coins_, so coins_ must not be sorted again once the pairs are
 * compared. Until the next arrange(), draw() goes on showing the old snapshot.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinPile.h"

#include <algorithm>
#include <utility>

using namespace MachineTables;

namespace {

constexpr Vec3 kLamp{0, 420, -420}; // above the back wall

Vec3 unit(Vec3 v)
{
    return v * (1 / v.length());
}

Vec3 upper(const Pose& pose)
{
    return pose.axes[1].y < 0 ? pose.axes[1] * -1 : pose.axes[1];
}

/// The height of a coin's middle plane at a point, seen from above.
float heightAt(const Pose& coin, float x, float z)
{
    constexpr float kSteep = 0.3f;
    Vec3 up = upper(coin);
    // For a coin that is nearly upright, dividing by up.y would throw the height far off, so its
    // middle counts. Otherwise an up of (0.6, 0.8, 0) lowers the plane by 0.6 * 4 / 0.8 = 3 at 4
    // units along x.
    if (up.y < kSteep) return coin.position.y;
    return coin.position.y - (up.x * (x - coin.position.x) + up.z * (z - coin.position.z)) / up.y;
}

} // namespace

CoinPile::CoinPile()
{
    const std::string sheet = "activities/xmas_mini_game_2025/textures/pusher";
    Sheets::load(sheet + ".plist");
    auto decal = [&sheet](std::string_view name) {
        return SpacePainter::Decal(Sheets::picture("#" + sheet + "/" + std::string(name) + ".png"));
    };
    // drawCoin reads entry type - 1, so the tower keeps a place in the list, though addTower turns
    // it into STAR coins.
    for (int type = 1; type <= PusherCoins::kTypes; ++type)
        faces_.push_back(decal(PusherCoins::E_COIN_NAME[type == COIN_TOWER ? STAR : type]));
    edge_ = decal("edge");
    edge6_ = decal("edge_6");
    gloss_ = decal("gloss");
    glow_ = decal("glow");
    shade_ = decal("shade");
}

// --- Order and light ---

void CoinPile::arrange(const CoinMachine& machine)
{
    coins_.clear();
    order_.clear();
    for (const auto& [id, coin] : machine.coins()) {
        bool isOnPusher = coin.pose.position.z < machine.pusherFront();
        coin.type == COIN_TOWER
            ? addTower(coin)
            : add(coin.type, coin.pose, isOnPusher ? kPusherOffset.y + kPusherHalf.y : kBoardTop);
    }
    std::ranges::sort(coins_, {}, [](const Coin& coin) { return coin.pose.position.y; });
    for (size_t one = 0; one < coins_.size(); ++one)
        for (size_t other = one + 1; other < coins_.size(); ++other) compare(one, other);
    for (size_t coin = 0; coin < coins_.size(); ++coin) place(coin);
}

void CoinPile::add(int type, const Pose& pose, float floor)
{
    constexpr float kSunk = kBoardTop - 7;
    Level level = pose.position.y > kSunk ? Lying : pose.position.z > kFront - 2 ? Falling : Sunk;
    coins_.push_back({type, pose, level, level == Lying ? floor : KILL_Y, 0, {}});
}

/// It is a stack of coins, none quite above the other.
void CoinPile::addTower(const CoinMachine::Coin& tower)
{
    constexpr int kCoins = 10;
    float thick = coinKind(COIN_TOWER).height / kCoins;
    for (int i = 0; i < kCoins; ++i) {
        auto place = static_cast<float>(i);
        Pose pose = tower.pose;
        // Each coin sits 1 unit off the tower's axis, 2.4 radians further round than the one
        // below. The heights run from -4.5 to 4.5 thicknesses about the middle.
        pose.position = tower.pose * Vec3{std::sin(place * 2.4f), (place - (kCoins - 1) / 2.f) * thick,
                                          std::cos(place * 2.4f)};
        if (!tower.isRising || pose.position.y > kBoardTop) add(STAR, pose, kBoardTop);
    }
}

/// Finds out which of two coins lies on the other, where they meet.
void CoinPile::compare(size_t one, size_t other)
{
    constexpr float kDarkest = 0.12f;
    const Pose &pose = coins_[one].pose, &otherPose = coins_[other].pose;
    float radius = coinKind(coins_[one].type).radius, otherRadius = coinKind(coins_[other].type).radius;
    float x = otherPose.position.x - pose.position.x, z = otherPose.position.z - pose.position.z;
    float distance = std::hypot(x, z), reach = radius + otherRadius;
    if (distance >= reach) return;
    // The way between the middles is split by radius: with 10 and 30, they meet a quarter of the
    // way along.
    float share = radius / reach, meetX = pose.position.x + x * share, meetZ = pose.position.z + z * share;
    // Compared at that point and not at the middles, since a tilted coin can have the lower middle
    // and still lie on top.
    bool isOtherAbove = heightAt(otherPose, meetX, meetZ) >= heightAt(pose, meetX, meetZ);
    Coin &high = coins_[isOtherAbove ? other : one], &low = coins_[isOtherAbove ? one : other];
    high.below.push_back(isOtherAbove ? one : other);
    float gap = high.pose.position.y - low.pose.position.y;
    // Equal coins that are half the reach apart, with a gap of 10, add 0.12 * 0.5 * 0.8 = 0.048.
    // From a gap of 50 on, nothing is added.
    low.cover += kDarkest * (1 - distance / reach) * std::clamp(1 - gap / 50, 0.f, 1.f);
    if (distance < coinKind(low.type).radius)
        high.floor = std::max(high.floor, std::min(high.pose.position.y, low.pose.position.y) + 1.5f);
}

/// After all coins that it lies on. Where three lie on each other in a circle, one of them comes too early.
void CoinPile::place(size_t coin)
{
    // Marked before the coins below are visited, so that a circle comes to an end.
    if (std::exchange(coins_[coin].isPlaced, true)) return;
    for (size_t low : coins_[coin].below) place(low);
    order_.push_back(coin);
}

// --- Drawing ---

void CoinPile::draw(SpacePainter& painter, Vec3 eye, Level level) const
{
    for (size_t coin : order_)
        if (coins_[coin].level == level) drawCoin(painter, eye, coins_[coin]);
}

void CoinPile::drawCoin(SpacePainter& painter, Vec3 eye, const Coin& coin) const
{
    constexpr int kSlices = 4; // the side of a coin is a stack of thin discs
    const CoinKind& kind = coinKind(coin.type);
    auto [middle, axes] = coin.pose;
    Vec3 toEye = unit(eye - middle);
    // A half turn about the third axis: up now points to the side that the eye sees, and the axes
    // keep their handedness.
    if (axes[1].dot(toEye) < 0) axes = {axes[0] * -1, axes[1] * -1, axes[2]};
    Vec3 up = axes[1], right = axes[0] * kind.radius, back = axes[2] * -kind.radius;

    if (coin.level == Lying) {
        // The higher the coin, the wider, paler and further off its shadow: alpha is 0.8 on the
        // floor, 0.3 at a height of 35, and at least 0.25.
        float height = std::max(0.f, middle.y - kind.height / 2 - coin.floor),
              reach = kind.radius * 1.35f + height / 5;
        painter.decal(shade_, {middle.x + height / 12, coin.floor + 0.1f, middle.z + 2.5f + height / 6},
                      {reach, 0, 0}, {0, 0, -reach}, {.alpha = std::clamp(0.8f - height / 70, 0.25f, 0.8f)});
    }
    Vec3 toLamp = unit(kLamp - middle);
    float light = (0.84f + 0.24f * std::max(0.f, up.dot(toLamp))) * (1 - std::min(0.3f, coin.cover));
    // From the lower face upwards, as later discs cover earlier ones. They brighten from 0.55 to
    // 0.85 of the light, and the face closes the stack.
    for (int slice = 0; slice < kSlices; ++slice) {
        float place = static_cast<float>(slice) / kSlices, shine = light * (0.55f + 0.4f * place);
        painter.decal(kind.isHexagon ? edge6_ : edge_, middle + up * (kind.height * (place - 0.5f)), right,
                      back, {shine, shine});
    }
    Vec3 top = middle + up * (kind.height / 2);
    painter.decal(faces_[static_cast<size_t>(coin.type - 1)], top, right, back, {light, light});

    // The rim's bright side is always that towards the lamp.
    Vec3 sideways = Vec3{1, 0, 0} - up * up.x;
    // When the coin's axis points along x, nothing is left of sideways, and unit() would divide by
    // 0.
    Vec3 across = sideways.length() > 0.01f ? unit(sideways) : axes[0], away = up.cross(across);
    if (!kind.isHexagon) painter.decal(gloss_, top, across * kind.radius, away * kind.radius, {light, light});

    // A coin is a little domed, so it mirrors the lamp in one spot.
    constexpr float kDome = 0.35f;
    // The length of aside is the spot's distance from the middle in radii: a part of 0.14 along
    // the face puts it at 0.4. From 1 on it would be off the coin, and shine is no longer above 0.
    Vec3 halfway = unit(toLamp + toEye), aside = (halfway - up * halfway.dot(up)) * (1 / kDome);
    float shine = (1 - aside.length()) * light;
    if (shine > 0.05f)
        painter.decal(glow_, top + aside * kind.radius, across * (kind.radius * 0.9f),
                      away * (kind.radius * 0.9f), {.alpha = shine * 0.65f, .blend = Canvas::Blend::Add});
}
