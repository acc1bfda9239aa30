#include "src/Network/ReplyOrder.h"

namespace {

constexpr double kLongestDelay = 1000; // in numbers; one further back begins a new count

} // namespace

/// A doubled reply has the number of the first.
void ReplyOrder::take(const std::string& command, const Value& reply)
{
    Value number = reply["reply_no"];
    double behind = latest_ - number.number();
    isOvertaken_ = number.isNumber() && command != "login" && behind >= 0 && behind < kLongestDelay;
    if (number.isNumber() && !isOvertaken_) latest_ = number.number();
}

bool ReplyOrder::isOlder(const Value& told, const Value& stored)
{
    double behind = stored["reply_no"].number() - told["reply_no"].number();
    return told["reply_no"].isNumber() && behind > 0 && behind < kLongestDelay;
}
