/*
 * Sorts players by the origin that an attribution record gives, and reads names out of attribution
 * texts. classify goes through a fixed table from the top, so a mark in the campaign outranks the
 * network, and the network outranks the tracker text. The rows without a text catch what the named
 * rows above them leave over, which makes the order of the table part of its meaning.
 */
#include "src/Systems/Advantisement/AttributionRules.h"

#include <algorithm>
#include <cctype>

namespace AttributionRules {
namespace {

/// What a row compares: a part of the campaign, the service's network, or the server's tracker text.
enum Test { CampaignHas, NetworkIs, AnyNetwork, TrackerHas, TrackerIs, AnyTracker };

struct ClassRow {
    Test test;
    const char* text;
    Verdict verdict;
};

/// The first row that fits counts.
// clang-format off
const ClassRow kClasses[] = {
    //                                       kind        label                       stop   SDK    server delay
    {CampaignHas, "HH",                     {kHH}},
    {CampaignHas, "LL-",                    {kLL}},
    {NetworkIs,   "Google Organic Search",  {kOrganic,   "OO-google_organic_serach", true,  false}},
    {NetworkIs,   "Organic",                {kOrganic,   "OO-organic",               false, true,  true, 1}},
    {NetworkIs,   "No User Consent",        {kOrganic,   "OO-no_user_consent",       false, true,  true, 3}},
    {NetworkIs,   "Unattributed",           {kNone,      nullptr,                    false, false, true}},
    {NetworkIs,   "Untrusted Devices",      {kUntrusted, "OO-untrusted_devices",     true,  false}},
    {NetworkIs,   "unknow",                 {kUntrusted, "OO-unknow",                false, true,  true, 3}},
    {AnyNetwork,  "",                       {kPromoted,  "OO-tarquel-vl",            true,  false}},
    {TrackerHas,  "Google Organic",         {kOrganic,   "OO-google_organic_serach", true,  false}},
    {TrackerHas,  "Untrusted Device",       {kUntrusted, "OO-untrusted_devices",     true,  false}},
    {TrackerIs,   "exceed_time",            {kUntrusted, nullptr,                    true,  false}},
    {TrackerIs,   "server_unknow",          {kNone}},
    {AnyTracker,  "",                       {kPromoted,  "OO-tarquel-vl",            true,  false}},
};
// clang-format on

bool fits(const ClassRow& row, const Value& record, bool fromSdk)
{
    // A record without a tracker reads as server_unknow and ends at kNone, instead of falling
    // through to the promoted row.
    std::string tracker = record["trackerName"].text("server_unknow");
    switch (row.test) {
    case CampaignHas:
        return record["campaign"].text().find(row.text) != std::string::npos;
    case NetworkIs:
        return fromSdk && record["network"].text("unknow") == row.text;
    case AnyNetwork:
        // Fits each record of the SDK, so the tracker rows below are reached only by records from
        // the server.
        return fromSdk;
    case TrackerHas:
        return tracker.find(row.text) != std::string::npos;
    case TrackerIs:
        return tracker == row.text;
    case AnyTracker:
        break;
    }
    return true;
}

} // namespace

const Verdict& classify(const Value& record, ATTR_SOURCE source)
{
    auto isMatch = [&](const ClassRow& row) { return fits(row, record, source == ATTR_SOURCE::SDK); };
    // The dereference relies on the table's last row, AnyTracker, which fits every record; it must
    // stay, and stay last.
    return std::ranges::find_if(kClasses, isMatch)->verdict;
}

std::string trackerOf(const Value& record)
{
    std::string text = record["trackerName"].text();
    size_t end = text.find("::");
    // "Organic::x" gives "Organic". A text without "::" gives "unknow", whatever it says.
    return end == std::string::npos ? "unknow" : text.substr(0, end);
}

// Takes the letters and digits that follow a code: "ad-VL_Zeus-01" gives "Zeus". The order of the
// codes outranks their position, so "x-P2_A-VL_B" gives "B".
std::string themeNameIn(const std::string& creative)
{
    // The parameter is unsigned because std::isalnum is undefined for negative char values.
    auto isOfName = [](unsigned char letter) { return std::isalnum(letter) != 0; };
    for (std::string_view code : {"-VL_", "-P2_", "-P3_", "-P4_", "-P5_", "-P6_", "-P7_", "-P8_", "-P9_"})
        for (size_t at = creative.find(code); at != std::string::npos; at = creative.find(code, at + 1)) {
            auto begin = creative.begin() + static_cast<std::ptrdiff_t>(at + code.size());
            std::string name(begin, std::find_if_not(begin, creative.end(), isOfName));
            // A code with no name behind it is passed over: "-VL_-P2_Zeus" still gives "Zeus".
            if (!name.empty()) return name;
        }
    return "";
}

} // namespace AttributionRules
