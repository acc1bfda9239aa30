#pragma once

#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/Systems/CommonRewards/Prize.h"

/// A request that the server answers with a prize. It is a member of the feature's controller:
///
///     Claim collect_{*this, "raffle_draw", [](const Value& reply) { showDraw(reply["number"]); }};
///     collect_.send({}, {[dialog](const Prize& prize) { if (dialog) dialog->showPrize(prize); },
///                        [dialog] { if (dialog) dialog->enableButtons(true); }});
///
/// Whatever happens to the reply, the player ends up with what the server has: a lost or doubled one credits
/// nothing, a late one pays with a notice, and the Balance is refreshed, which also brings the feature's
/// block. So a `dropped` handler finds there whether the prize was paid.
class Claim {
public:
    /// Turns a reply that names its rewards in words of its own into one in the usual words.
    using Reader = Value (*)(const Value& reply);

    /// `told` gets the awaited reply before the callback runs, unless it refuses; the store has its blocks by
    /// then.
    Claim(Controller& owner, std::string command, std::function<void(const Value& reply)> told = {},
          Refusal::Test refuses = Refusal::usual, Reader read = nullptr);

    bool waiting() const { return request_.waiting(); }
    /// `answered` gets the prize, which is empty when the server refused. Without a reply it is dropped as
    /// Pending says, and at once when a request is waiting already. The Claim itself tells the player of a
    /// refusal or a lost reply, unless `answered` is empty: then he waits for nothing.
    ///
    /// `granted` marks in the store what the request has used up, since no reply need tell it. It also runs
    /// when the server refuses a repeated request, since it has paid the one before.
    void send(const Value& fields, Once<Prize> answered, std::function<void()> granted = {},
              double seconds = Pending<>::kPatience);
    /// Asks again for what an earlier request may have missed. Nobody waits for it; the prize is credited.
    void repeat(const Value& fields);

private:
    void expectReply();
    void onReply(const Value& reply);
    void onUnawaited(const Value& reply, bool isOwed);
    Prize prizeOf(const Value& reply, int balanceNumber) const;

    std::string command_;
    std::function<void(const Value&)> told_;
    std::function<void()> granted_;
    Refusal::Test refuses_;
    Reader read_;
    Pending<Prize> request_{Unanswered::EndAtOnce}; // since its callback holds the balance
    int balanceNumber_ = 0;
    double replyOwedUntil_ = 0; // on the clock; 0 once the latest request is answered
    Value fields_;              // of the latest request
    bool isAgain_ = false;      // the reply to the same request before may still come
};
