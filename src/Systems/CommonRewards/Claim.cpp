#include "src/Systems/CommonRewards/Claim.h"

#include "src/Model/User.h"
#include "src/Network/ReplyOrder.h"
#include "src/UI/Banner.h"

Claim::Claim(Controller& owner, std::string command, std::function<void(const Value&)> keep)
    : command_(std::move(command)), keep_(std::move(keep))
{
    owner.on(command_, [this](const Value& reply) { onReply(reply); });
}

void Claim::send(const Value& fields, Once<Prize> answered, double seconds)
{
    if (waiting()) return;
    isAgain_ = isReplyOwed_;
    if (Socket::getInstance().isConnected()) isReplyOwed_ = true;
    auto paid = [answered, hold = Balance::getInstance().hold()](const Prize& prize) { answered(prize); };
    auto lost = [answered] {
        Banner::show("No answer yet. Your prize is safe.");
        Ports::Balance::awaitState([answered] { answered.drop(); }); // the server may have paid
    };
    request_.send(command_, fields.isTable() ? fields : Value::table(), {paid, lost}, seconds);
}

void Claim::repeat(const Value& fields)
{
    isReplyOwed_ = true;
    Socket::getInstance().send(command_, fields);
}

void Claim::onReply(const Value& reply)
{
    if (!waiting()) return onLateReply(reply);
    isReplyOwed_ = false;
    User::getInstance().serverCoins = 0; // what the latest spin has told lacks this prize
    Prize prize(reply);
    if (keep_) keep_(reply);
    if (prize.isRefused()) {
        Banner::show(isAgain_ ? "Already collected!" : "That did not work. Please try again.");
        Balance::getInstance().refresh();
    }
    request_.finish(prize);
}

/// A doubled one is owed to nobody, and one that was overtaken may be part of a balance that has come.
void Claim::onLateReply(const Value& reply)
{
    if (std::exchange(isReplyOwed_, false) && !ReplyOrder::getInstance().isOvertaken()) {
        User::getInstance().serverCoins = 0;
        Prize credited(reply);
    }
    Balance::getInstance().refresh();
}
