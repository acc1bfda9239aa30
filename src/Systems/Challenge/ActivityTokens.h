#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <vector>

/// Recognises the tokens of any event in a prize; a base of ChallengeControl. An `act_id` is an activity's
/// number, or the text "user_back_4".
class ActivityTokens {
public:
    struct Tokens {
        Value act_id;
        double token_num = 0;
    };
    /// The first tokens in a reward descriptor.
    static std::optional<Tokens> getBTokenInfo(const Value& prize);
    /// All whose event can be played now: numbers in rising order, then texts.
    static std::vector<Tokens> getBTokenInfoList(const Value& prize);
};
