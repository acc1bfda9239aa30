#pragma once

#include "engine/core/Value.h"

/// True for fields that logs and records must hide: "credential", "password" and "..._token".
bool isSecret(const Value& key);
/// Returns a copy with the secret fields replaced by "***", at any depth.
Value masked(const Value& value);

/// The key that lets the developer build buy without paying, from the environment variable
/// VEXA_TEST_PURCHASE_KEY of client and server. Empty when it is not set: then no test purchase works.
std::string testPurchaseKey();
