/*
 * Holds the figures of the coins and the outlines of areas on the board, and tells whether a point
 * lies within such an outline.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineTables.h"

namespace MachineTables {

const CoinKind& coinKind(int type)
{
    static const CoinKind kinds[PusherCoins::kTypes]{
        {16.9f, 3.06f},
        {16.9f, 3.06f},
        {33.4f, 4.61f, false, 75},
        {22.8f, 3.74f, true},
        {22.8f, 3.74f, true},
        {22.8f, 3.74f, true},
        {22.8f, 3.74f, true},
        {20.2f, 3.86f},
        {22.8f, 3.74f, true},
        {16.9f, 30.6f, false, 150},
    };
    // The rows stand in the order of the types, so type 1 takes row 0. The type has to be from 1
    // to kTypes.
    return kinds[type - 1];
}

const std::vector<Polygon> LOST_AREA{{{-55, 178}, {-70, 178}, {-70, 22}, {-47, 22}, {-47, 136}},
                                     {{55, 178}, {70, 178}, {70, 22}, {47, 22}, {47, 136}}};
const Polygon AVAILABLE_AREA{{-70, 160}, {-70, -120}, {70, -120}, {70, 160}};
const Polygon HOLE_AREA{{24, 89}, {0, 65}, {-24, 89}, {0, 113}};

/// Even-odd rule, seen from above.
bool contains(const Polygon& area, Vec3 point)
{
    bool isInside = false;
    for (size_t i = 0, j = area.size() - 1; i < area.size(); j = i++) {
        auto [x, z] = area[i];
        auto [nextX, nextZ] = area[j];
        // An edge counts if its ends lie on different sides of the point's z, which also keeps
        // level edges out of the division. For (0, 0) in AVAILABLE_AREA one edge lies to the
        // right, at 70, so the point is inside.
        if ((z > point.z) != (nextZ > point.z) && point.x < (nextX - x) * (point.z - z) / (nextZ - z) + x)
            isInside = !isInside;
    }
    return isInside;
}

} // namespace MachineTables
