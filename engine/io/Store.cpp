/*
 * Serves small values from memory and passes changes on to the key file as JSON. read() brings a
 * key from the file at its first use, and the typed getters convert what it returns. set()
 * compares with it too, so an unchanged value costs no write.
 */
#include "engine/io/Store.h"

#include "engine/core/Json.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"

#include <stdexcept>

Store& Store::shared()
{
    return Singles::get<Store>();
}

Store::Store() : file_(Files::inHome("store.db")) {}

const Value& Store::read(const std::string& key)
{
    // A missing key is remembered too, as a null value, so the file is asked once for it and not
    // at each call.
    auto [place, isNew] = known_.try_emplace(key);
    if (!isNew) return place->second;
    auto text = file_.get(key);
    if (text) place->second = json::parse(*text).value;
    return place->second;
}

int64_t Store::integer(const std::string& key, int64_t otherwise)
{
    const Value& value = read(key);
    if (value.isBoolean()) return value.boolean();
    return Value(value.toNumber(static_cast<double>(otherwise))).integer();
}

double Store::number(const std::string& key, double otherwise)
{
    const Value& value = read(key);
    return value.isBoolean() ? value.boolean() : value.toNumber(otherwise);
}

std::string Store::text(const std::string& key, std::string_view otherwise)
{
    return read(key).toText(otherwise);
}

bool Store::boolean(const std::string& key, bool otherwise)
{
    const Value& value = read(key);
    return value.isBoolean() ? value.boolean() : value.toNumber(otherwise) != 0;
}

void Store::set(const std::string& key, const Value& value)
{
    if (value.isTable() || value.isFunction() || value.isObject())
        throw std::invalid_argument("the device's store takes no table: " + key);
    // Removing a key that is absent ends here as well.
    if (read(key) == value) return;
    known_[key] = value;
    if (value.exists())
        file_.set(key, json::write(value));
    else
        file_.remove(key);
}
