/*
 * Looks up the look of the album for a season's skin in a fixed table.
 */
#include "src/Systems/Collection/CollectionSeasonConfig.h"

#include <map>

// Each row names just the fields in which its skin differs, and the others keep the defaults from
// the header. A new row must list its fields in the order of their declaration, as designated
// initializers require. The table is built on the first call and then reused.
CollectionSeasonConfig CollectionSeasonConfig::of(int skinID)
{
    constexpr const char* kVioletClose = "commonImages/btn_close03.png"; // for red boards
    constexpr Color kGold{255, 224, 138}, kIce{214, 240, 255}, kRose{255, 214, 232}, kLime{226, 255, 190};
    constexpr Color kNight{20, 11, 46};
    // clang-format off
    static const std::map<int, CollectionSeasonConfig> skins = {
        {1, {.color = kGold, .outLine = kNight}},
        {2, {.color = kLime, .outLine = kNight}},
        {3, {.color = kIce, .outLine = kNight}},
        {4, {.btnClosePath = kVioletClose, .color = kGold, .outLine = kNight}},
        {5, {.taskOffset = {0, -10}, .color = kLime, .outLine = kNight}},
        {6, {.btnClosePath = kVioletClose, .color = kRose, .outLine = kNight}},
        {7, {.color = kIce, .outLine = kNight}},
        {8, {.color = kGold, .outLine = kNight}},
        {9, {.color = kGold, .outLine = kNight}},
        {10, {.color = kIce, .outLine = kNight}},
        {11, {.btnClosePath = kVioletClose, .color = kRose, .outLine = kNight}},
        {12, {.color = kLime, .outLine = kNight}},
        {13, {.color = kIce, .outLine = kNight}},
        {14, {.color = kGold, .outLine = kNight}},
    };
    // clang-format on
    auto skin = skins.find(skinID);
    // A skin without a row thus also gets no outline, which all the listed skins have.
    return skin == skins.end() ? CollectionSeasonConfig() : skin->second;
}
