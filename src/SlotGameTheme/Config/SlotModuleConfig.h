#pragma once

#include "src/SlotGameTheme/core/SlotTheme.h"

/// The framework's own modules, which every theme has. At equal priority, listeners of earlier modules run
/// first.
std::vector<ThemeModuleEntry> slotModuleConfig();
