#pragma once

#include "engine/core/Value.h"

/// True for fields that logs and records must hide: "credential", "password" and "..._token".
bool isSecret(const Value& key);
/// Returns a copy with the secret fields replaced by "***", at any depth.
Value masked(const Value& value);
