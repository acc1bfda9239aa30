#include "src/Systems/CommonRewards/Claim.h"

#include "engine/core/Clock.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/ReplyOrder.h"
#include "src/UI/Banner.h"

Claim::Claim(Controller& owner, std::string command, std::function<void(const Value&)> told,
             Refusal::Test refusal, Reader read)
    : command_(std::move(command)), told_(std::move(told)), refuses_(refusal), read_(read)
{
    owner.on(command_, [this](const Value& reply) { onReply(reply); });
    owner.onEvent(EVENTNAMES::NETWORK_STATE::CONNECTED, [this](const Value&) { replyOwedUntil_ = 0; });
}

void Claim::send(const Value& fields, Once<Prize> answered, std::function<void()> granted, double seconds)
{
    if (waiting()) return;
    Value asked = fields.isTable() ? fields.deepCopy() : Value::table();
    isAgain_ = Clock::now() < replyOwedUntil_ && asked.sameAs(fields_);
    fields_ = asked;
    granted_ = std::move(granted);
    expectReply();
    auto paid = [this, answered, hold = Balance::getInstance().hold()](const Prize& prize) {
        if (prize.isRefused() && answered.waiting())
            Banner::show(isAgain_ ? "Already collected!" : "That did not work. Please try again.");
        answered(prize);
    };
    auto lost = [answered] {
        if (answered.waiting()) Banner::assure("No answer yet. Your prize is safe.");
        Ports::Balance::awaitState([answered] { answered.drop(); }); // the server may have paid
    };
    request_.send(command_, asked, {paid, lost}, seconds);
}

void Claim::repeat(const Value& fields)
{
    if (waiting()) return;
    expectReply();
    Socket::getInstance().send(command_, fields);
}

/// The reply to an earlier request may come now. Its prize is shown, but only the Balance credits it.
void Claim::expectReply()
{
    constexpr double kLatestReply = 30; // seconds, after which a reply counts as lost for good
    bool isUncertain = Clock::now() < replyOwedUntil_;
    if (Socket::getInstance().isConnected()) replyOwedUntil_ = Clock::now() + kLatestReply;
    balanceNumber_ = isUncertain ? -1 : User::getInstance().balanceNumber();
}

void Claim::onReply(const Value& reply)
{
    bool isOwed = Clock::now() < std::exchange(replyOwedUntil_, 0);
    if (!waiting()) return onUnawaited(reply, isOwed);
    Prize prize = prizeOf(reply, balanceNumber_);
    if (granted_ && (isAgain_ || !prize.isRefused())) granted_();
    if (told_ && !prize.isRefused()) told_(reply);
    if (prize.isRefused())
        Balance::getInstance().refresh();
    else if (reply.empty())
        Balance::getInstance().whenKnown({}); // what was to be paid may still be there
    request_.finish(prize);
}

/// A late one is credited here, where no screen shows it any more. A doubled one is owed to nobody.
void Claim::onUnawaited(const Value& reply, bool isOwed)
{
    if (isOwed && !ReplyOrder::getInstance().isOvertaken()) {
        Prize credited = prizeOf(reply, User::getInstance().balanceNumber());
        if (granted_ && !credited.isRefused()) granted_();
        double coins = credited.rewards().amountOf(RewardKind::Coins);
        if (coins > 0) Banner::announce("Your prize has arrived: " + FONTS::format(coins, true) + " coins.");
    }
    Balance::getInstance().refresh();
}

Prize Claim::prizeOf(const Value& reply, int balanceNumber) const
{
    Prize prize(read_ ? read_(reply) : reply, balanceNumber, refuses_);
    if (!prize.isRefused()) Balance::getInstance().forgetReels();
    return prize;
}
