/*
 * A fixed table from field names to the kind of value that a record should carry, with one lookup
 * on it. A name that is missing from the table gives `Nothing`, which leaves the decision to the
 * caller.
 */
#include "src/Config/ClientRecordTypeConfig.h"

#include <map>
#include <string>

namespace {

constexpr auto kText = Value::Kind::Text, kNumber = Value::Kind::Number;

// `std::less<>` lets `find` take a `string_view` without building a string. Names match exactly,
// so "theme_id" and "themeid" need an entry each. If a name were listed twice, the map would hold
// only one of the two.
const std::map<std::string, Value::Kind, std::less<>> kFields = {
    {"pid", kNumber},       {"bid", kNumber},        {"current", kText},      {"action", kText},
    {"msg", kText},         {"event", kText},        {"from", kText},         {"tid", kNumber},
    {"btn_name", kText},    {"fid", kNumber},        {"click_from", kText},   {"click", kText},
    {"theme_id", kNumber},  {"idx", kNumber},        {"info", kText},         {"clicked_state", kNumber},
    {"product_id", kText},  {"part", kText},         {"step_index", kNumber}, {"notice_type", kText},
    {"path", kText},        {"act_type", kText},     {"state", kText},        {"key", kText},
    {"type", kText},        {"event_type", kNumber}, {"themeid", kNumber},    {"ret", kNumber},
    {"action_type", kText}, {"style", kNumber},      {"index", kNumber},      {"red", kNumber},
    {"num", kNumber},       {"storemul", kNumber},
};

} // namespace

Value::Kind ClientRecordTypeConfig::getFieldType(std::string_view name)
{
    auto found = kFields.find(name);
    return found == kFields.end() ? Value::Kind::Nothing : found->second;
}
