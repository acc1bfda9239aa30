#pragma once

#include "src/Ports/Port.h"

class Node;

/// The web store's cashback promotion, "buckback_bonanza".
namespace Ports::Cashback {

inline const Port<bool()> isAvailable{};
/// Its icon for the sidebar, a BaseTipItem. Asked once its package is on the device.
inline const Port<std::shared_ptr<Node>()> createSideBar{};

} // namespace Ports::Cashback
