/*
 * Sends client records to the analytics SDK, masked; the names follow the numeric order of
 * Splunk_Type.
 */
#include "src/Common/ClientRecord.h"

#include "platform/Secrets.h"
#include "platform/sdk/Sdk.h"

void send_codeInfo_VL(Splunk_Type type, const Value& fields)
{
    static const char* const names[] = {"action", "record", "log", "error"};
    Sdk::of(Sdk::Kind::Analytics).call(names[static_cast<int>(type)], masked(fields));
}
