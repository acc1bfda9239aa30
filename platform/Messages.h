#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <string>
#include <string_view>

/// How messages travel: four bytes of length, the highest first, then the JSON list [command, fields].
namespace Messages {

constexpr size_t kMost = 8 << 20; // bytes of one message

/// Throws when the message is too long.
std::string write(std::string_view command, const Value& fields);

/// Cuts a stream of bytes into messages.
class Reader {
public:
    void add(std::string_view bytes);
    /// The next whole one, if there is any. After a malformed one nothing comes any more.
    std::optional<Value> next();
    /// What was malformed, else "".
    const std::string& fault() const { return fault_; }

private:
    std::string bytes_;
    size_t read_ = 0;
    std::string fault_;
};

} // namespace Messages
