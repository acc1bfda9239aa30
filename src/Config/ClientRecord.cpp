/*
 * Sends client records to the analytics SDK, after masking them and bringing listed fields to the
 * expected kind. The conversion works on the top level only.
 */
#include "src/Config/ClientRecord.h"

#include "engine/core/Text.h"
#include "platform/Secrets.h"
#include "platform/sdk/Sdk.h"
#include "src/Config/ClientRecordTypeConfig.h"

namespace {

/// Some fields are read as numbers and some as texts, whatever the caller has.
Value typed(const Value& fields)
{
    Value record = masked(fields);
    for (const auto& [key, value] : record.fields()) {
        auto kind = ClientRecordTypeConfig::getFieldType(key.text());
        double number;
        if (kind == Value::Kind::Text && value.isNumber()) record.set(key, value.toText());
        // A text that is no number stays as it is, so the record still goes out.
        if (kind == Value::Kind::Number && parseNumber(value.text(), number)) record.set(key, number);
    }
    return record;
}

} // namespace

void send_codeInfo_VL(Splunk_Type type, const Value& fields)
{
    // Indexed by `Splunk_Type`: the names must stay in the order of the enum, with one for each
    // value.
    static const char* const names[] = {"action", "record", "log", "error", "coin_error"};
    Sdk::of(Sdk::Kind::Analytics).call(names[static_cast<int>(type)], typed(fields));
}
