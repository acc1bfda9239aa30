#pragma once

#include "src/SlotGameTheme/core/SlotTheme.h"

/// The framework's own modules, which every theme has. Of listeners with equal priority, those of earlier
/// modules hear first.
std::vector<ThemeModuleEntry> slotModuleConfig();
