#pragma once

#include "engine/core/Value.h"

/// Whether a value is what a scenario wants: of tables, at least the entries that it names.
bool matches(const Value& found, const Value& wanted);
