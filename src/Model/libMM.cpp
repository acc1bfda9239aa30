/*
 * Gives each account its own small entries in the device's store by adding the user's id to the
 * key. The key does not tell the kind of value, so a number, a text and a table under one key
 * overwrite each other. Tables are kept as JSON text through the string functions.
 */
#include "src/Model/libMM.h"

#include "engine/core/Json.h"
#include "engine/core/StoredTime.h"
#include "engine/io/Store.h"
#include "src/Common/ServerClock.h"
#include "src/Model/User.h"

namespace {

std::string accountKey(std::string_view key)
{
    // The id is read at each call, so the key "gift" is "gift_42" for user 42 and changes with the
    // account.
    return std::string(key) + "_" + std::to_string(User::getInstance().getUserID());
}

} // namespace

int64_t libMM::getIntegerForKey(std::string_view key, int64_t otherwise)
{
    return Store::shared().integer(accountKey(key), otherwise);
}

void libMM::setIntegerForKey(std::string_view key, double value)
{
    Store::shared().set(accountKey(key), Value(value).integer());
}

double libMM::getTimeForKey(std::string_view key, int64_t longest)
{
    // From milliseconds to the seconds in which the moments are kept.
    auto now = static_cast<int64_t>(ServerClock::getNewServerTime() / 1000);
    return static_cast<double>(storedTime(getIntegerForKey(key), now, longest));
}

bool libMM::isOtherRun(std::string_view key, double end)
{
    auto known = static_cast<double>(getIntegerForKey(key));
    // With 1,000,000 kept, an end of 1,600,000 is another run. An end of 950,000 is the same one,
    // as it lies less than a day earlier, but 900,000 is another again. An end of 0 never matches
    // a positive mark as a new run.
    return end > known || (end > 0 && known > end + kDay); // then the clock was ahead
}

double libMM::getFloatForKey(std::string_view key, double otherwise)
{
    return Store::shared().number(accountKey(key), otherwise);
}

void libMM::setFloatForKey(std::string_view key, double value)
{
    Store::shared().set(accountKey(key), value);
}

std::string libMM::getStringForKey(std::string_view key, std::string_view otherwise)
{
    return Store::shared().text(accountKey(key), otherwise);
}

void libMM::setStringForKey(std::string_view key, std::string_view value)
{
    Store::shared().set(accountKey(key), value);
}

Value libMM::getTableForKey(std::string_view key, Value otherwise)
{
    // Text that does not parse to a table gives the fallback, so callers can index the result
    // without a check of their own.
    Value table = json::parse(getStringForKey(key)).value;
    return table.isTable() ? table : otherwise;
}

void libMM::setTableForKey(std::string_view key, const Value& table)
{
    setStringForKey(key, json::write(table));
}
