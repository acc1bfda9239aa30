#pragma once

#include <string>

/// The kind of a purchase, as records and the server are told. A feature may name its own:
/// `{"holiday_pass"}`.
struct Commodity {
    std::string TAG_BUY;
};

namespace Commodity_Config {
inline const Commodity STORE_COINS{"store_coins"}, DEAL{"deal"}, DOUBLE_AD_REWARDS{"double_ad_rewards"},
    PICK_ONE_BRIEFCASE{"pick_one_briefcase"};
} // namespace Commodity_Config
