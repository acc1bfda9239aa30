/*
 * Reads fields out of a parsed value and checks their form on the way. Each step inwards makes a
 * new Entry that carries the path of keys from the root, so that refuse() can throw a Broken that
 * names the spot. number() and numbers() share one test, isUsable(), and color() builds on text().
 */
#include "engine/skeleton/Entry.h"

#include "engine/skeleton/Atlas.h"

#include <charconv>
#include <cmath>

namespace skeleton {
namespace {

/// Far beyond any use, and small enough to be multiplied a few times.
constexpr double kLargest = 1e6;

// NaN fails as well, because a comparison with it is false.
bool isUsable(const Value& value)
{
    return value.isNumber() && std::fabs(value.number()) <= kLargest;
}

} // namespace

// The root's path is empty, so its fields start with the bare key: "skins", then "skins /
// default".
Entry::Entry(const Entry& outer, const std::string& name, Value value)
    : value_(std::move(value)), name_(name), path_(outer.path_.empty() ? name : outer.path_ + " / " + name)
{
}

std::vector<Entry> Entry::entries() const
{
    std::vector<Entry> entries;
    for (const auto& [key, value] : value_.fields()) entries.push_back({*this, key.toText(), value});
    return entries;
}

float Entry::number(const char* key, float otherwise) const
{
    Value value = value_[key];
    if (!value.exists()) return otherwise;
    if (!isUsable(value)) (*this)[key].refuse("this is no usable number");
    return static_cast<float>(value.number());
}

std::string Entry::text(const char* key, std::string_view otherwise) const
{
    Value value = value_[key];
    if (value.exists() && !value.isText()) (*this)[key].refuse("this is no text");
    return value.text(otherwise);
}

bool Entry::flag(const char* key, bool otherwise) const
{
    return value_[key].boolean(otherwise);
}

std::vector<float> Entry::numbers(const char* key) const
{
    std::vector<float> numbers;
    for (const Value& value : value_[key].list()) {
        if (!isUsable(value)) (*this)[key].refuse("this is no list of usable numbers");
        numbers.push_back(static_cast<float>(value.number()));
    }
    return numbers;
}

std::vector<std::string> Entry::texts(const char* key) const
{
    std::vector<std::string> texts;
    for (const Value& value : value_[key].list()) texts.push_back(value.text());
    return texts;
}

Paint Entry::color(const char* key) const
{
    std::string hex = text(key, "ffffffff");
    // Six digits mean an opaque colour: "ff8000" becomes "ff8000ff", so red is 1, green 128 / 255,
    // blue 0 and alpha 1.
    if (hex.size() == 6) hex += "ff";
    uint32_t rgba = 0;
    auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), rgba, 16);
    // from_chars stops without an error at a character that is no hex digit, as in "12 45678", so
    // its end is checked too.
    if (hex.size() != 8 || error != std::errc() || end != hex.data() + 8)
        (*this)[key].refuse("this is no colour");
    auto share = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return {share(24), share(16), share(8), share(0)};
}

void Entry::refuse(std::string_view why) const
{
    throw Broken(path_ + ": " + std::string(why));
}

} // namespace skeleton
