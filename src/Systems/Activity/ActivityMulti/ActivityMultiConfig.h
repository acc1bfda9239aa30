#pragma once

#include <string_view>
#include <vector>

/// Combos: activities that are promoted together, by one advert and one dialog with a tab for each.
namespace ActivityMultiConfig {

struct Entry {
    const char* act; // its name in the registry
    const char* popupCfg_key;
};
struct Combo {
    std::string_view name; // gives the advert its title and look
    std::vector<Entry> entries;
};

inline const std::vector<Combo> combo_list = {
    {"summer_offers",
     {{"summer_offer_2026", "summer_offer_2026_popup"},
      {"maritime_day_all_2026", "maritime_day_all_2026_popup"},
      {"pick_one_ice_cream", "pick_one_ice_cream_popup"}}},
};

} // namespace ActivityMultiConfig
