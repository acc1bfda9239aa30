#pragma once

#include "src/Systems/CommonRewards/Prize.h"

/// The crowns that one spin or clash has earned, and what the levels completed by them have paid.
struct TokenRecord {
    /// The reply's `challenge_res`: `delta_token`, and the `level`, `exp` and `target` reached. With
    /// completed levels also `target_complete`, `extra_prize_list`, `extra_ts_list`, `is_cur_extra` and the
    /// paid fields.
    Value fields;
    /// Empty without a completed level. It is credited when it flies, or when the record is dropped.
    Prize prize;

    bool empty() const { return fields.empty(); }
};
