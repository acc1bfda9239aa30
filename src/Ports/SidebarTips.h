#pragma once

#include "src/Ports/Port.h"

/// The tips beside the sidebar.
namespace Ports::Sidebar {

inline const Port<void(const std::string& key)> addTips{};
inline const Port<void(const std::string& key)> removeTipWithKey{};

} // namespace Ports::Sidebar
