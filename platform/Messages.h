#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <string>
#include <string_view>

/// The wire format: a big-endian length of four bytes, then the JSON list [command, fields].
namespace Messages {

constexpr size_t kMost = 8 << 20; // bytes of one message

/// Throws when the message is too long.
std::string write(std::string_view command, const Value& fields);

/// Cuts a stream of bytes into messages.
class Reader {
public:
    Reader() = default;
    /// A message of more bytes than `most` is malformed.
    explicit Reader(size_t most) : most_(most) {}

    void add(std::string_view bytes);
    /// Returns the next complete message, if any. After a malformed one, no more are returned.
    std::optional<Value> next();
    /// What was malformed, else "".
    const std::string& fault() const { return fault_; }

private:
    std::string bytes_;
    size_t read_ = 0, most_ = kMost;
    std::string fault_;
};

} // namespace Messages
