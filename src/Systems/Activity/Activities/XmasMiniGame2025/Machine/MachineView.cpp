/*
 * Paints the coin pusher anew in each draw, from the bottom of the shafts up to the coins on the
 * board. There is no test of depth: what is painted later covers what was painted before, so the
 * order of the calls in draw() decides what hides what. The coins are therefore painted in three
 * passes between the parts of the cabinet. The machine is only read here, for its coins, the
 * pusher's front, the walls and the tower, while the camera that places the pieces also turns
 * touches back into points of the machine.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"

#include <cmath>

using namespace MachineTables;

namespace {

constexpr float kRail = 46, kRailWidth = 9, kCrown = 66, kPit = -34, kLip = 188, kLipTop = 4,
                kPusherTop = kPusherOffset.y + kPusherHalf.y;
constexpr Color kGoldLight = Color::hex(0xFFE79A), kGold = Color::hex(0xF5B93C),
                kGoldDark = Color::hex(0x8A4E12);

} // namespace

MachineView::MachineView(const CoinMachine& machine) : machine_(machine)
{
    const std::string pack = "activities/xmas_mini_game_2025/";
    board_ = Sheets::picture(pack + "nopack/board.png");
    pusher_ = Sheets::picture(pack + "nopack/pusher.png");
    back_ = Sheets::picture(pack + "nopack/back.png");
    side_ = Sheets::picture(pack + "nopack/side.png");
    front_ = Sheets::picture(pack + "nopack/front.png");
    auto decal = [&pack](const char* name) {
        return SpacePainter::Decal(Sheets::picture("#" + pack + "textures/pusher/" + name + ".png"));
    };
    shade_ = decal("shade");
    glow_ = decal("glow");
    bulb_ = decal("bulb");
    setUpdating(true);
    // Gives the camera a valid view from the start, until the owner calls fit() with its own box.
    fit({720, 980});
}

void MachineView::fit(Size room)
{
    constexpr float kFoot = -14;
    // These points mark the outline that has to stay visible: the top of the back wall, the ends
    // of the rails and the foot below the front lip. The eye is at x = 0, so one corner at the
    // back is enough to find the top.
    camera_.fit(
        {{-kSide, kCrown, kBack}, {-kSide - 3, kRail, kFront}, {kSide + 3, kRail, kFront}, {0, kFoot, kLip}},
        room);
}

void MachineView::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    // The three passes below share this one arrangement, so it has to be made before the first of
    // them.
    pile_.arrange(machine_);
    painter_.begin(canvas, world, paint);
    drawShafts();
    pile_.draw(painter_, camera_.eye(), CoinPile::Sunk);
    drawCabinet();
    drawBoard();
    // These coins have passed the board's edge, so they are painted over it, but before the front,
    // which then hides them as they sink.
    pile_.draw(painter_, camera_.eye(), CoinPile::Falling);
    drawFront();
    // The hole lies level with the board and is simply painted onto it, so it has to follow
    // drawBoard() and precede the coins.
    if (machine_.isTowerRising()) drawHole();
    drawWalls();
    drawPusher();
    pile_.draw(painter_, camera_.eye(), CoinPile::Lying);
    painter_.end();
}

/// What falls into those at the sides is lost, and what falls into the one in front is won.
void MachineView::drawShafts()
{
    constexpr Color kDark = Color::hex(0x0A0318), kLost = Color::hex(0x3B1470), kWon = Color::hex(0xFFB52E),
                    kWonFar = Color::hex(0x5A2408);
    constexpr float kUnder = 90; // one looks below the board's front edge
    painter_.face(
        {Vec3{-kSide, kPit, kBack}, {kSide, kPit, kBack}, {kSide, kPit, kLip}, {-kSide, kPit, kLip}}, kDark,
        kLost);
    // The lit part ends 35 short of the lip, at z = 153, and the darker floor painted before stays
    // visible around it.
    painter_.face(
        {Vec3{-50, kPit, kUnder}, {50, kPit, kUnder}, {50, kPit, kLip - 35}, {-50, kPit, kLip - 35}}, kWonFar,
        kWon);
}

void MachineView::drawCabinet()
{
    float outside = kSide + kRailWidth;
    // The wall is painted from 66 down to the pusher's top at 22.5 + 7 = 29.5. Nothing of it shows
    // below that.
    painter_.carpet(back_, {-outside, kCrown, kBack}, {2 * outside, 0, 0}, {0, kPusherTop - kCrown, 0});
    drawLights({-outside + 5, kCrown - 3, kBack}, {outside - 5, kCrown - 3, kBack}, 13);
    for (float side : {-1.f, 1.f}) {
        // Multiplying by the side mirrors each x, so that one set of figures serves both halves.
        float in = side * kSide, out = side * (kSide + kRailWidth);
        painter_.carpet(side_, {in, kRail, kBack}, {0, kPit - kRail, 0}, {0, 0, kLip - kBack});
        painter_.face(
            {Vec3{in, kRail, kBack}, {out, kRail, kBack}, {out, kRail, kLip + 60}, {in, kRail, kLip + 60}},
            kGold, kGoldLight);
        drawLights({side * (kSide + kRailWidth / 2), kRail, kBack + 12},
                   {side * (kSide + kRailWidth / 2), kRail, kLip}, 15);
    }
}

void MachineView::drawBoard()
{
    constexpr float kTongue = 47;
    // The board is 140 wide as far as z = 22 and 94 wide from there to 160. This leaves a gap of
    // 23 at each side, through which the shafts and the sunken coins remain visible.
    painter_.carpet(board_, {-kSide, kBoardTop, kBack}, {2 * kSide, 0, 0}, {0, 0, kOpen - kBack});
    painter_.carpet(board_, {-kTongue, kBoardTop, kOpen}, {2 * kTongue, 0, 0}, {0, 0, kFront - kOpen});
    for (float side : {-1.f, 1.f})
        painter_.face({Vec3{side * kTongue, kBoardTop, kOpen},
                       {side * (kTongue + 1.5f), kBoardTop, kOpen},
                       {side * (kTongue + 1.5f), kBoardTop, kFront},
                       {side * kTongue, kBoardTop, kFront}},
                      kGold, kGoldLight);
    painter_.face({Vec3{-kTongue, kBoardTop, kFront},
                   {kTongue, kBoardTop, kFront},
                   {kTongue, 6, kFront},
                   {-kTongue, 6, kFront}},
                  kGoldLight, kGoldDark);
}

/// Behind it the coins disappear that are won.
void MachineView::drawFront()
{
    float out = kSide + kRailWidth;
    painter_.face({Vec3{-out, kLipTop, kLip},
                   {out, kLipTop, kLip},
                   {out, kLipTop, kLip + 7},
                   {-out, kLipTop, kLip + 7}},
                  kGold, kGoldLight);
    painter_.carpet(front_, {-out, kLipTop, kLip + 7}, {2 * out, 0, 0}, {0, -60, 0});
    drawLights({-out + 4, kLipTop, kLip + 3.5f}, {out - 4, kLipTop, kLip + 3.5f}, 17);
}

void MachineView::drawPusher()
{
    float front = machine_.pusherFront(), half = kPusherHalf.x;
    // The shadow reaches 20 to both sides of the front edge. It is painted before the pusher,
    // which covers the part behind the edge.
    shade({0, kBoardTop + 0.1f, front}, half * 1.1f, 20, 0.8f);
    // The whole picture is fitted between the back wall and the front edge, so it stretches and
    // shrinks with the stroke. With the front at 67 it is 187 long.
    painter_.carpet(pusher_, {-half, kPusherTop, kBack}, {2 * half, 0, 0}, {0, 0, front - kBack});
    shade({0, kPusherTop + 0.1f, kBack}, half * 1.3f, 46, 1);
    painter_.face({Vec3{-half, kPusherTop, front},
                   {half, kPusherTop, front},
                   {half, kBoardTop, front},
                   {-half, kBoardTop, front}},
                  kGoldLight, kGoldDark);
}

/// Its lid has opened for a tower.
void MachineView::drawHole()
{
    constexpr Color kDeep = Color::hex(0x05010F);
    // The full outline is painted in gold and a smaller one in the dark colour over it, which
    // leaves a rim. Scaling is done around the tower's middle: the corner at z = 65 moves to 89 -
    // 24 * 0.87 = 68.12.
    for (float reach : {1.f, 0.87f}) {
        std::array<Vec3, 4> corners;
        for (size_t i = 0; i < corners.size(); ++i)
            corners[i] = {HOLE_AREA[i].first * reach, kBoardTop,
                          kTowerPlace.z + (HOLE_AREA[i].second - kTowerPlace.z) * reach};
        painter_.face(corners, reach == 1 ? kGold : kDeep, reach == 1 ? kGold : kDeep);
    }
}

/// Striped like candy canes.
void MachineView::drawWalls()
{
    constexpr int kStripes = 12;
    constexpr float kThick = 3, kLength = (kFront - kOpen) / kStripes;
    constexpr Color kColors[][2]{{Color::hex(0xFFFFFF), Color::hex(0xC9B8C4)},
                                 {Color::hex(0xF0384A), Color::hex(0x8E1226)}};
    // The walls grow out of the board: a height of 0.5 puts their top at 15.5 + 8 = 23.5. At zero
    // nothing is painted.
    float low = kBoardTop, high = kBoardTop + machine_.wallHeight() * kWallHeight;
    if (high <= low) return;
    for (float side : {-1.f, 1.f})
        for (int stripe = 0; stripe < kStripes; ++stripe) {
            auto [light, dark] = kColors[stripe % 2];
            // Each stripe is 138 / 12 = 11.5 long. They run from the back to the front, so a
            // nearer one is painted over those behind it.
            float in = side * (kWallX - kThick / 2), out = side * (kWallX + kThick / 2),
                  far = kOpen + kLength * static_cast<float>(stripe), near = far + kLength;
            // The inner side, then the top. The outer side is left out, since the eye in the
            // middle cannot see it.
            painter_.face({Vec3{in, high, far}, {in, high, near}, {in, low, near}, {in, low, far}}, light,
                          dark);
            painter_.face({Vec3{in, high, far}, {out, high, far}, {out, high, near}, {in, high, near}}, light,
                          light);
            // The end that faces the player belongs to the last stripe alone; the other ends touch
            // their neighbours.
            if (stripe == kStripes - 1)
                painter_.face({Vec3{in, high, near}, {out, high, near}, {out, low, near}, {in, low, near}},
                              light, dark);
        }
}

/// A row of bulbs. Every third is bright, and the next one follows.
void MachineView::drawLights(Vec3 first, Vec3 last, int count)
{
    constexpr float kBulb = 3.2f, kHalo = 13;
    constexpr double kPerSecond = 4;
    Vec3 right{1, 0, 0}, up = Vec3{0, 0.7f, -0.7f};
    // The bright place moves on by one four times a second. At 0.6 seconds it is 2, so bulbs 2, 5,
    // 8 and so on are lit; at 0.75 it is 0 again.
    auto lit = static_cast<int>(time_ * kPerSecond) % 3;
    for (int i = 0; i < count; ++i) {
        // Both ends get a bulb, hence the division by count - 1. A row needs at least two.
        Vec3 place = first + (last - first) * (static_cast<float>(i) / static_cast<float>(count - 1));
        bool isBright = i % 3 == lit;
        float light = isBright ? 1 : 0.78f;
        painter_.decal(bulb_, place, right * kBulb, up * kBulb, {light, light});
        if (isBright)
            painter_.decal(glow_, place, right * kHalo, up * kHalo,
                           {.alpha = 0.55f, .blend = Canvas::Blend::Add});
    }
}

void MachineView::shade(Vec3 middle, float x, float z, float alpha)
{
    // The picture lies flat, with its upper edge towards the back. x and z are half its size, as
    // decal() measures from the middle.
    painter_.decal(shade_, middle, {x, 0, 0}, {0, 0, -z}, {.alpha = alpha});
}
