#pragma once

#include "engine/core/Value.h"

#include <algorithm>
#include <optional>
#include <string>

/// What an attribution record says of the player. A record comes from the attribution service or from the
/// server, and may have `campaign`, `adgroup`, `trackerName`, `network`, `creative` or `creative_name`,
/// `tid`.
namespace AttributionRules {

/// Acquisition classes: campaigns aimed at paying players, at non-paying players, and everything else.
namespace AD_USER_TYPE {
constexpr int HH = 1, LL = 2, OO = 3;
}
/// The finer classes of `orghlo`, the best known first.
enum Kind { kNone, kHH, kLL, kOrganic, kPromoted, kUntrusted };
enum class ATTR_SOURCE { SDK = 1, SERVER = 2 };

struct Verdict {
    Kind kind = kNone;
    const char* label = nullptr; // is reported in place of the campaign
    bool stopsRun = false;
    std::optional<bool> needSdk = {}; // whether the service is asked again; without a value, as before
    bool asksServer = false;
    int delay = 0; // an OO class counts only after so many attempts

    int usertype() const { return std::min<int>(kind, AD_USER_TYPE::OO); }
    bool isPaidCampaign() const { return kind == kHH || kind == kLL; }
};

/// For a record that has a campaign.
const Verdict& classify(const Value& record, ATTR_SOURCE source);
/// The part of the record's tracker text before the first "::".
std::string trackerOf(const Value& record);
/// The short name of the slot theme in a creative's name; empty when it names none.
std::string themeNameIn(const std::string& creative);

} // namespace AttributionRules
