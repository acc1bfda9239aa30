#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "rules/MiniGame/GameLevels.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <vector>

/// The haunted house: its rooms with their ways and furniture, and the places of its pumpkins, which hold
/// candies. Numbers count from 1, and points are in units of the house, y upwards.
namespace HauntedHouse {

struct Range {
    float min, max;

    float clamp(float x) const { return std::clamp(x, min, max); }
};

/// A way out of a room. A door is a point on the walking line; stairs lead from there over a landing to the
/// walking line of the other floor.
struct Way {
    int room;
    std::vector<Vec2> points;

    bool isStairs() const { return points.size() > 1; }
};

struct Room {
    int npc_num; // guests who start here
    int floor;
    Range room_range;
    Range afraid1_range; // how far a guest runs who is scared
    std::vector<Way> near_room;
    std::vector<Rect> items;

    /// Where guests appear, clear of walls and doors.
    Range start_range_x() const { return {room_range.min + 150, room_range.max - 150}; }
};

struct Floor {
    float pos_y; // the line on which guests walk
    float bottom, height;
};

/// The guests whom one haunt can scare: the first whom it names.
inline constexpr size_t kMaxScareNum = 5;
/// How far the house's two buffs grow.
inline constexpr int kMaxBuffExp = 2, kMaxBuffScope = 5;

inline constexpr Floor floorConfig[] = {{469, 428, 587}, {1057, 1015, 583}, {1642, 1598, 556}};
inline constexpr int kFloors = std::size(floorConfig);
/// A level of the challenge opens the floor of its number, and the last floor stays open.
constexpr int floorsAt(int level)
{
    return std::clamp(level, 1, kFloors);
}

inline const std::vector<Room> roomConfig = {
    {8,
     1,
     {311, 1450},
     {500, 700},
     {{2, {{1450, 469}}}, {4, {{433, 469}, {1106, 627}, {433, 1057}}}},
     {{502.448f, 472.07f, 130, 250},
      {638.027f, 684.365f, 150, 110},
      {602.422f, 473.83f, 203, 162},
      {1129.003f, 460.69f, 170, 150},
      {1132.524f, 673.528f, 140, 140},
      {830.622f, 778.558f, 240, 200},
      {798.364f, 472.739f, 309, 214}}},
    {6,
     1,
     {1450, 2255},
     {300, 500},
     {{1, {{1450, 469}}}, {3, {{2146, 469}, {1906, 627}, {2146, 1057}}}},
     {{2069.312f, 795.053f, 130, 140},
      {1482.581f, 476.891f, 150, 170},
      {1961.691f, 479.859f, 100, 180},
      {1637.177f, 479.497f, 310, 160},
      {1709.68f, 706.084f, 300, 220}}},
    {5,
     2,
     {1286, 2255},
     {400, 600},
     {{4, {{1286, 1057}}},
      {7, {{2140, 1057}, {1900, 1215}, {2140, 1642}}},
      {2, {{2140, 1057}, {1900, 899}, {2140, 469}}}},
     {{2018.994f, 1322.946f, 100, 160}, {1477.052f, 1060.798f, 580, 200}, {1569.366f, 1302.619f, 410, 200}}},
    {5,
     2,
     {311, 1286},
     {400, 600},
     {{3, {{1286, 1057}}},
      {1, {{433, 1057}, {673, 899}, {433, 469}}},
      {5, {{433, 1057}, {673, 1215}, {433, 1642}}}},
     {{422.891f, 1366.21f, 100, 170},
      {536.728f, 1061.577f, 100, 200},
      {722.337f, 1059.209f, 100, 210},
      {819.973f, 1058.613f, 300, 220},
      {610.667f, 1061.353f, 540, 500}}},
    {2,
     3,
     {311, 995},
     {300, 350},
     {{6, {{995, 1642}}}, {4, {{433, 1642}, {673, 1484}, {433, 1057}}}},
     {{504.226f, 1651.136f, 140, 250},
      {442.286f, 1976.585f, 170, 170},
      {644.896f, 1648.536f, 300, 190},
      {641.946f, 1833.162f, 220, 260}}},
    {2,
     3,
     {995, 1558},
     {300, 350},
     {{5, {{995, 1642}}}, {7, {{1558, 1642}}}},
     {{1131.849f, 1658.449f, 120, 130},
      {1100.08f, 1847.513f, 130, 170},
      {1305.203f, 1895.676f, 140, 140},
      {1277.99f, 1653.399f, 240, 130}}},
    {3,
     3,
     {1558, 2255},
     {300, 350},
     {{6, {{1558, 1642}}}, {3, {{2140, 1642}, {1900, 1484}, {2140, 1057}}}},
     {{2026.508f, 1929.335f, 150, 120},
      {1637.804f, 1961.515f, 140, 140},
      {1881.665f, 1649.417f, 170, 250},
      {1831.725f, 1941.55f, 150, 180},
      {1679.555f, 1649.326f, 180, 270}}},
};

/// Null for a room that the house does not have.
inline const Room* findRoom(int64_t room)
{
    return room >= 1 && room <= std::ssize(roomConfig) ? &roomConfig[room - 1] : nullptr;
}

/// The guests of each floor, from the lowest. They are numbered in this order.
inline std::vector<int> getNpcNumConfig()
{
    std::vector<int> guests(kFloors);
    for (const Room& room : roomConfig) guests[room.floor - 1] += room.npc_num;
    return guests;
}

/// The guests of the lowest floors.
inline int guestsUpTo(int floor)
{
    std::vector<int> guests = getNpcNumConfig();
    return std::accumulate(guests.begin(), guests.begin() + floor, 0);
}

/// The last level of the challenge whose target the experience has reached.
inline int reachedLevels(const Value& state)
{
    return GameLevels::reached(state, "exp");
}

// --- Pumpkins: 1 to 38 are hidden in the rooms. 101 to 317 lie on the floors that their hundreds name ---

inline constexpr Vec2 hiddenPumpkins[] = {
    {512, 794},   {1029, 711},  {800, 511},   {1095, 511},  {1273, 595},  {1164, 831},  {1493, 511},
    {1573, 905},  {1775, 635},  {2005, 745},  {2029, 691},  {2138, 921},  {1434, 1455}, {1414, 1172},
    {1861, 1204}, {1991, 1154}, {2067, 1487}, {1917, 1477}, {1117, 1097}, {997, 1212},  {915, 1095},
    {475, 1425},  {715, 1095},  {618, 1192},  {618, 1685},  {556, 2106},  {917, 1857},  {916, 2048},
    {1116, 2018}, {1130, 1688}, {1498, 1688}, {1414, 2063}, {1732, 2109}, {1981, 1989}, {1863, 1686},
    {1963, 1776}, {1983, 1906}, {2093, 2045}};

/// A floor's row has gaps at the doors, and is measured from the house's left wall and its lowest floor.
inline constexpr int kPumpkinsInRow = 17;
struct PumpkinRow {
    float y;
    int columns[kPumpkinsInRow];
};
inline constexpr PumpkinRow pumpkinRows[kFloors] = {
    {0, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 14, 15, 16, 17, 18, 19}},
    {583, {0, 1, 2, 3, 4, 5, 6, 7, 8, 11, 12, 14, 15, 16, 17, 18, 19}},
    {1174, {0, 1, 2, 3, 4, 5, 9, 10, 11, 12, 13, 16, 17, 18, 19, 20, 21}}};

/// Empty for a number without a place.
inline std::optional<Vec2> pumpkinAt(int64_t pumpkin)
{
    constexpr float kFirst = 216, kPitch = 72;
    if (pumpkin >= 1 && pumpkin <= std::ssize(hiddenPumpkins)) return hiddenPumpkins[pumpkin - 1];
    int64_t row = pumpkin / 100, place = pumpkin % 100;
    if (row < 1 || row > kFloors || place < 1 || place > kPumpkinsInRow) return {};
    const auto& [y, columns] = pumpkinRows[row - 1];
    return Vec2{roomConfig.front().room_range.min + kFirst + kPitch * static_cast<float>(columns[place - 1]),
                floorConfig[0].pos_y + y};
}

inline const std::vector<int> kCandiesInSet = {9, 6, 4, 4};

} // namespace HauntedHouse
