#pragma once

#include "engine/core/Value.h"

/// Operations on tables that `Value` itself lacks. Not used yet; see docs/waiting.md.
namespace Tables {

/// A deep copy with numbers in place of texts. A text that is no number is left out.
Value cp(const Value& table);
/// Removes from the list the first item that equals each value of `taken`.
void minus(const Value& list, const Value& taken);
/// Appends the other lists to the first one that exists, and returns it; null when none exists.
Value mergeArr(std::initializer_list<Value> lists);
/// Removes and returns a random item; null for an empty list.
Value randomPop(const Value& list);

} // namespace Tables
