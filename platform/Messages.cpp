#include "platform/Messages.h"

#include "engine/core/Json.h"

#include <stdexcept>

std::string Messages::write(std::string_view command, const Value& fields)
{
    std::string text = json::write(Value::list({command, fields}));
    if (text.size() > kMost) throw std::length_error("a message is too long: " + std::string(command));
    std::string bytes;
    bytes.reserve(4 + text.size());
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(text.size() >> shift & 0xff);
    return bytes += text;
}

void Messages::Reader::add(std::string_view bytes)
{
    if (!fault_.empty()) return;
    bytes_.erase(0, read_);
    read_ = 0;
    bytes_ += bytes;
}

std::optional<Value> Messages::Reader::next()
{
    if (!fault_.empty() || bytes_.size() - read_ < 4) return {};
    size_t length = 0;
    for (size_t i = 0; i < 4; ++i) length = length << 8 | static_cast<unsigned char>(bytes_[read_ + i]);
    if (length > most_) {
        fault_ = "a message is too long";
        return {};
    }
    if (bytes_.size() - read_ - 4 < length) return {};
    auto [message, error] = json::parse(std::string_view(bytes_).substr(read_ + 4, length));
    read_ += 4 + length;
    if (!error.empty())
        fault_ = "a message is no JSON";
    else if (!message[1].isText() || message.length() > 2)
        fault_ = "a message is no command with fields";
    else
        return message;
    return {};
}
