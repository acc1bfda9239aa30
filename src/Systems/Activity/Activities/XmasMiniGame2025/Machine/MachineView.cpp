#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"

#include <algorithm>
#include <numbers>

using namespace MachineTables;

namespace {

constexpr Vec3 kEye{0, 540, 640}, kTarget{0, 10, 30};
constexpr float kZoom = 3500;
constexpr int kEdges = 18;
const Vec3 kLight = Vec3{-0.35f, 1, 0.45f} * (1 / std::sqrt(0.35f * 0.35f + 1 + 0.45f * 0.45f));

Vec3 unit(Vec3 v)
{
    return v * (1 / v.length());
}

const Vec3 kForward = unit(kTarget - kEye), kRight{1, 0, 0}, kUp = kRight.cross(kForward);

float lightOn(Vec3 normal)
{
    return 0.62f + 0.42f * std::max(0.f, normal.dot(kLight));
}

} // namespace

MachineView::MachineView(const CoinMachine& machine) : machine_(machine)
{
    const std::string pack = "activities/xmas_mini_game_2025/";
    board_ = Sheets::picture(pack + "nopack/board.png");
    pusher_ = Sheets::picture(pack + "nopack/pusher.png");
    back_ = Sheets::picture(pack + "nopack/back.png");
    Sheets::load(pack + "textures/pusher.plist");
    shade_ = Sheets::picture("#" + pack + "textures/pusher/shade.png");
    for (int type = 1; type <= PusherCoins::kTypes; ++type) {
        std::string name(type == COIN_TOWER ? "star_coin" : PusherCoins::E_COIN_NAME[type]);
        faces_.push_back(Sheets::picture("#" + pack + "textures/pusher/" + name + ".png"));
    }
}

Vec2 MachineView::project(Vec3 point) const
{
    Vec3 seen = point - kEye;
    float scale = kZoom / seen.dot(kForward);
    return {seen.dot(kRight) * scale, seen.dot(kUp) * scale};
}

Vec3 MachineView::fieldAt(Vec2 place) const
{
    Vec3 ray = kForward * kZoom + kRight * place.x + kUp * place.y;
    return kEye + ray * ((kBoardTop - kEye.y) / ray.y);
}

// --- Triangles ---

void MachineView::add(Vec3 point, Vec2 uv, float light, float alpha)
{
    vertices_.push_back({world_ * project(point),
                         uv,
                         {std::min(1.f, paint_.r * light), std::min(1.f, paint_.g * light),
                          std::min(1.f, paint_.b * light), paint_.alpha * alpha, paint_.grey}});
}

void MachineView::flush(Texture* texture)
{
    canvas_->triangles(texture, vertices_.data(), vertices_.size(), corners_.data(), corners_.size());
    vertices_.clear();
    corners_.clear();
}

/// A plain side of the machine; the first two corners have the first colour.
void MachineView::face(std::initializer_list<Vec3> corners, Color top, Color bottom)
{
    for (size_t i = 0; i < corners.size(); ++i) {
        Color color = i < 2 ? top : bottom;
        add(corners.begin()[i], {}, 1);
        Paint& paint = vertices_.back().paint;
        paint.r *= color.r / 255.f, paint.g *= color.g / 255.f, paint.b *= color.b / 255.f;
        if (i >= 2)
            for (size_t corner : {size_t{0}, i - 1, i}) corners_.push_back(static_cast<uint16_t>(corner));
    }
    flush(nullptr);
}

/// A picture that lies in the machine, in stripes, since a single rectangle would bend it in perspective.
void MachineView::carpet(const Frame& picture, Vec3 corner, Vec3 right, Vec3 down, float light)
{
    constexpr int kStripes = 12;
    if (!picture) return;
    for (int row = 0; row <= kStripes; ++row) {
        float share = static_cast<float>(row) / kStripes;
        for (int side : {0, 1}) {
            add(corner + right * static_cast<float>(side) + down * share,
                picture.uv({picture.size.width * static_cast<float>(side), picture.size.height * share}),
                light);
            auto last = static_cast<uint16_t>(vertices_.size() - 1);
            if (row)
                for (int back : {0, 1, 2}) corners_.push_back(static_cast<uint16_t>(last - back));
        }
    }
    flush(picture.texture.get());
}

// --- The machine ---

void MachineView::drawMachine()
{
    constexpr Color kPit = Color::hex(0x05010F), kWall = Color::hex(0x5A1830),
                    kWallLow = Color::hex(0x1B0616), kGold = Color::hex(0xF5C04A),
                    kGoldLow = Color::hex(0x8A4E12);
    face({{-70, 0, -120}, {70, 0, -120}, {70, 0, 250}, {-70, 0, 250}}, kPit, kPit);
    carpet(back_, {-70, 58, -120}, {140, 0, 0}, {0, -43, 0});
    for (float side : {-70.f, 70.f})
        face({{side, 46, -120}, {side, 46, 250}, {side, -30, 250}, {side, -30, -120}}, kWall, kWallLow);
    carpet(board_, {-70, kBoardTop, -120}, {140, 0, 0}, {0, 0, 142});
    carpet(board_, {-47, kBoardTop, 22}, {94, 0, 0}, {0, 0, 138});
    face({{-47, kBoardTop, 160}, {47, kBoardTop, 160}, {47, 3, 160}, {-47, 3, 160}}, kGold, kGoldLow);
}

void MachineView::drawPusher()
{
    float front = machine_.pusherFront(), top = kPusherOffset.y + kPusherHalf.y, half = kPusherHalf.x;
    carpet(pusher_, {-half, top, -120}, {2 * half, 0, 0}, {0, 0, front + 120});
    face({{-half, top, front}, {half, top, front}, {half, kBoardTop, front}, {-half, kBoardTop, front}},
         Color::hex(0xFFE08A), Color::hex(0x9A5A14));
}

/// Its lid has opened for a tower.
void MachineView::drawHole()
{
    constexpr Color kDeep = Color::hex(0x05010F), kGold = Color::hex(0xF5C04A);
    for (float reach : {24.f, 21.f}) {
        std::vector<Vec3> corners;
        for (auto [x, z] : HOLE_AREA)
            corners.push_back({x * reach / 24, kBoardTop, kTowerPlace.z + (z - kTowerPlace.z) * reach / 24});
        Color color = reach == 24 ? kGold : kDeep;
        face({corners[0], corners[1], corners[2], corners[3]}, color, color);
    }
}

/// Striped like candy canes.
void MachineView::drawWalls()
{
    constexpr int kStripes = 12;
    constexpr float kThick = 3, kLength = (kFront - kOpen) / kStripes;
    constexpr Color kColors[][2]{{Color::hex(0xFFFFFF), Color::hex(0xC9B8C4)},
                                 {Color::hex(0xF0384A), Color::hex(0x8E1226)}};
    float low = kBoardTop, high = kBoardTop + machine_.wallHeight() * kWallHeight;
    if (high <= low) return;
    for (float side : {-1.f, 1.f})
        for (int stripe = 0; stripe < kStripes; ++stripe) {
            auto [light, dark] = kColors[stripe % 2];
            float in = side * (kWallX - kThick / 2), out = side * (kWallX + kThick / 2),
                  far = kOpen + kLength * static_cast<float>(stripe), near = far + kLength;
            face({{in, high, far}, {in, high, near}, {in, low, near}, {in, low, far}}, light, dark);
            face({{in, high, far}, {out, high, far}, {out, high, near}, {in, high, near}}, light, light);
            if (stripe == kStripes - 1)
                face({{in, high, near}, {out, high, near}, {out, low, near}, {in, low, near}}, light, dark);
        }
}

// --- The coins ---

std::vector<MachineView::Item> MachineView::sorted() const
{
    std::vector<Item> items;
    auto coins = machine_.coins();
    for (const auto& [id, coin] : coins) {
        Vec3 at = coin.pose.position;
        coin.type == COIN_TOWER ? addTower(items, coin) : items.push_back({at.y, coin.type, coin.pose, 0});
        if (coin.isRising) continue;
        // The shadow lies on the highest thing below the coin.
        float floor = at.z < machine_.pusherFront() ? kPusherOffset.y + kPusherHalf.y : kBoardTop;
        for (const auto& [otherId, other] : coins) {
            Vec3 way = other.pose.position - at;
            float reach = coinKind(other.type).radius;
            if (way.y < -1 && way.x * way.x + way.z * way.z < reach * reach)
                floor = std::max(floor, other.pose.position.y + coinKind(other.type).height / 2);
        }
        floor = std::min(floor, at.y - 0.2f); // of coins that lean on each other
        Pose shadow{{at.x, floor + 0.1f, at.z}};
        items.push_back({floor + 0.1f, coin.type, shadow, std::clamp(1 - (at.y - floor) / 60, 0.2f, 1.f)});
    }
    std::ranges::sort(items, {}, &Item::height);
    return items;
}

/// It is a stack of coins, none quite above the other.
void MachineView::addTower(std::vector<Item>& items, const CoinMachine::Coin& tower)
{
    constexpr int kCoins = 10;
    float thick = coinKind(COIN_TOWER).height / kCoins;
    for (int i = 0; i < kCoins; ++i) {
        auto place = static_cast<float>(i);
        Pose pose = tower.pose;
        pose.position = tower.pose * Vec3{std::sin(place * 2.4f), (place - (kCoins - 1) / 2.f) * thick,
                                          std::cos(place * 2.4f)};
        if (!tower.isRising || pose.position.y > kBoardTop) items.push_back({pose.position.y, STAR, pose, 0});
    }
}

void MachineView::drawCoin(const Item& item)
{
    const CoinKind& kind = coinKind(item.type);
    const Frame& face = faces_[static_cast<size_t>(item.type - 1)];
    if (item.shade > 0) {
        float reach = kind.radius * 1.3f;
        for (auto [x, z] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {1.f, 1.f}, {-1.f, 1.f}})
            add(item.pose * Vec3{x * reach + 2, 0, z * reach + 1},
                shade_.uv({(x + 1) / 2 * shade_.size.width, (z + 1) / 2 * shade_.size.height}), 1,
                item.shade);
        auto first = static_cast<uint16_t>(vertices_.size() - 4);
        for (int corner : {0, 1, 2, 0, 2, 3}) corners_.push_back(static_cast<uint16_t>(first + corner));
        return;
    }
    Vec3 up = item.pose.axes[1];
    if (up.dot(kEye - item.pose.position) < 0) up = up * -1;
    drawRim(item, up);
    int edges = kind.isHexagon ? 6 : kEdges;
    float light = lightOn(up);
    Vec3 middle = item.pose.position + up * (kind.height / 2);
    auto first = static_cast<int>(vertices_.size());
    add(middle, face.uv({face.size.width / 2, face.size.height / 2}), light);
    for (int edge = 0; edge < edges; ++edge) {
        float angle = static_cast<float>(edge) / static_cast<float>(edges) * 2 * std::numbers::pi_v<float>;
        Vec2 way{std::cos(angle), std::sin(angle)};
        add(middle + (item.pose.axes[0] * way.x + item.pose.axes[2] * way.y) * kind.radius,
            face.uv({(1 + way.x * 0.97f) / 2 * face.size.width, (1 + way.y * 0.97f) / 2 * face.size.height}),
            light);
        for (int corner : {0, 1 + edge, 1 + (edge + 1) % edges})
            corners_.push_back(static_cast<uint16_t>(first + corner));
    }
}

/// The side of the coin that faces the player.
void MachineView::drawRim(const Item& item, Vec3 up)
{
    const CoinKind& kind = coinKind(item.type);
    const Frame& face = faces_[static_cast<size_t>(item.type - 1)];
    int edges = kind.isHexagon ? 6 : kEdges;
    Vec2 gold = face.uv({face.size.width * 0.5f, face.size.height * 0.89f});
    auto corner = [&](int edge) {
        float angle = static_cast<float>(edge) / static_cast<float>(edges) * 2 * std::numbers::pi_v<float>;
        return item.pose.axes[0] * std::cos(angle) + item.pose.axes[2] * std::sin(angle);
    };
    Vec3 thick = up * (kind.height / 2);
    for (int edge = 0; edge < edges; ++edge) {
        Vec3 left = corner(edge), right = corner(edge + 1), out = unit(left + right);
        if (out.dot(kEye - item.pose.position) <= 0) continue;
        auto first = static_cast<int>(vertices_.size());
        float light = lightOn(out) * 0.85f;
        add(item.pose.position + left * kind.radius + thick, gold, light);
        add(item.pose.position + right * kind.radius + thick, gold, light);
        add(item.pose.position + right * kind.radius - thick, gold, light * 0.6f);
        add(item.pose.position + left * kind.radius - thick, gold, light * 0.6f);
        for (int i : {0, 1, 2, 0, 2, 3}) corners_.push_back(static_cast<uint16_t>(first + i));
    }
}

void MachineView::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    canvas_ = &canvas;
    world_ = world;
    paint_ = paint;
    drawMachine();
    if (machine_.isTowerRising()) drawHole();
    drawWalls();
    drawPusher();
    for (const Item& item : sorted()) drawCoin(item);
    flush(faces_.front().texture.get());
}
