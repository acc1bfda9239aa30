/*
 * Shortens the two sides' coin amounts for display next to each other. The robot's text borrows
 * the unit letter that ends the player's finished text, so the player's has to be made first.
 */
#include "src/Systems/BigGuyClash/MatchCoins.h"

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"

#include <cmath>

namespace {

constexpr size_t MATCH_COIN_MAX_LEN = 5;
constexpr std::string_view MATCH_UNIT_TABLE = "KMBTQSNZ"; // each a thousand of the one before

} // namespace

std::string MatchCoins::formatMatchCoinsPlayer(double coins)
{
    return FONTS::formatByExactLength(coins, MATCH_COIN_MAX_LEN, {}, true, true);
}

std::string MatchCoins::formatMatchCoinsRobot(double coins, const std::string& playerText)
{
    size_t unit = playerText.empty() ? std::string::npos : MATCH_UNIT_TABLE.find(playerText.back());
    if (unit == std::string::npos) return formatMatchCoinsPlayer(coins);
    // The table's index starts at 0, hence the + 1: K divides by 1000, so 1,099,000 becomes 1099.
    double value = FONTS::getRoundInt(coins) / std::pow(1000, unit + 1);
    if (value > 0 && value < 1) return formatMatchCoinsPlayer(coins);
    // Gives up decimals until the text fits; 1099 ends as 1,099K, which is returned although it
    // has six characters.
    for (int decimals = 2;; --decimals) {
        constexpr double kSlack = 1e-9; // 1.13 * 100 is just below 113
        double steps = std::pow(10, decimals), cut = std::floor(value * steps + kSlack) / steps;
        std::string text = FONTS::group(format("%.*f", decimals, cut)) + playerText.back();
        if (text.size() <= MATCH_COIN_MAX_LEN || decimals == 0) return text;
    }
}
