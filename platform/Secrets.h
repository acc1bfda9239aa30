#pragma once

#include "engine/Value.h"

/// A copy for logs and records: fields named "credential", "password" or "..._token" at any depth read "***".
Value masked(const Value& value);
