#pragma once

#include "src/Ports/Port.h"

#include <optional>

class PlayScene;

/// The header above lobby and themes, and the footer below the reels.
namespace Ports::HeaderFooter {

/// The band of the screen that header and footer leave free, in world points.
struct FreeBand {
    float bottom, top;
};

/// Gives the scene's theme its header and footer.
inline const Port<void(PlayScene& scene)> enterTheme{};
inline const Port<std::optional<FreeBand>()> getThemeAdaptInfo{};
inline const Port<void(bool isLoading)> setEnterThemeLoading{};
inline const Port<bool()> isEnterThemeLoading{};
inline const Port<bool()> isInFG{};
/// The bet as the footer writes it; empty outside of themes.
inline const Port<std::string()> betText{};
/// Coins of level-ups that the server has booked and the player has not been shown yet.
inline const Port<double()> unshownCoins{};
/// Adds those coins to the balance now.
inline const Port<void()> payUnshownCoins{};
/// The path of one of the header's skeletons.
inline const Port<std::string(const std::string& name)> getSpinePath{};

} // namespace Ports::HeaderFooter
