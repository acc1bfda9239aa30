#pragma once

#include "src/Ports/Port.h"

/// Links that open the game.
namespace Ports::DeepLink {

inline const Port<std::string()> getDeeplinkParam{};
inline const Port<void()> clearDeeplinkParam{};
inline const Port<bool()> isFromInvite{};
/// Asks the server what a waiting link brings.
inline const Port<void()> tryCheckOut{};

} // namespace Ports::DeepLink
