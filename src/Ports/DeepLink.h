#pragma once

#include "src/Ports/Port.h"

/// Links that open the game.
namespace Ports::DeepLink {

inline const Port<std::string()> getDeeplinkParam{};
/// Whether the game was opened by a payment page's link, which is then forgotten.
inline const Port<bool()> takePaymentLink{};
inline const Port<bool()> isFromInvite{};
/// Asks the server what a waiting link brings.
inline const Port<void()> tryCheckOut{};

} // namespace Ports::DeepLink
