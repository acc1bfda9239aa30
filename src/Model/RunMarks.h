#pragma once

#include <cstdint>
#include <string>

/// Marks of the signed-in player in `libMM` whose keys contain the end of an event's run.
namespace RunMarks {

/// Sets one. The first mark of a group in another run removes those of the run before, which would pile up.
void set(const std::string& group, int64_t runEnd, const std::string& key, int value);

} // namespace RunMarks
