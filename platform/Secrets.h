#pragma once

#include "engine/core/Value.h"

/// Fields that logs and records never tell: "credential", "password" and "..._token".
bool isSecret(const Value& key);
/// A copy in which they read "***" at any depth.
Value masked(const Value& value);
