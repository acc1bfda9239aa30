/*
 * Walks reels 2 to 4 from left to right and top to bottom with a running count of moons, on which
 * the rest depends.
 */
#include "src/Themes/GrimvaleScenery/MoonLandings.h"

#include "src/Themes/GrimvaleScenery/SymbolKeys.h"

namespace grimvale {

MoonLandings::MoonLandings(const Value& item_list, bool isFree)
{
    constexpr int kRows = 4;
    int count = 0;
    for (int col = 2; col <= 4; ++col)
        for (int row = 1; row <= kRows; ++row) {
            auto key = static_cast<int>(item_list[col][row].integer());
            if (key < SymbolKeys::FirstMoon) continue;
            ++count;
            if (count >= 2 && col == 3) anticipates = true;
            // In the base game reel 3 sounds for the second moon and reel 4 for the third. With
            // moons on reels 2 and 4 alone, the fourth stays silent there but sounds in free
            // games.
            bool sounds = isFree ? col < 4 || count >= 2 : col == 2 || count == col - 1;
            if (sounds) {
                Landing& landing = landings[col];
                landing.count = count;
                landing.isWheel = key == SymbolKeys::Wheel;
                landing.rows.push_back(row);
            }
            if (!isFree && col == 4 && SymbolKeys::isCollected(key)) collected.push_back({{col, row}, key});
        }
}

} // namespace grimvale
