#pragma once

#include "src/Model/DataCenter.h"

#include <algorithm>

/// The server's block of the collection, for the bases of CollectionControl.
namespace CollectionBlock {

inline constexpr const char* kPath = "user.card_system";

/// An empty table while there is none.
inline Value get()
{
    Value block = DataCenter::get(kPath);
    return block.isTable() ? block : Value::table();
}

/// A count from the server, in a range that arithmetic on ints cannot leave.
inline int count(const Value& number, int otherwise = 0)
{
    return static_cast<int>(std::clamp<int64_t>(number.integer(otherwise), 0, 10'000'000));
}

} // namespace CollectionBlock
