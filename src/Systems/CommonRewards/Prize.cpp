#include "src/Systems/CommonRewards/Prize.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Model/User.h"
#include "src/Ports/Collection.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/Systems/CommonRewards/RewardFlight.h"

namespace {

/// What the reply's cards win beside its `win`: the coins of each completed set, and of the season's task.
Value cardCoinsOf(const Value& reply)
{
    Value coins = Value::table();
    auto addSets = [&coins](const Value& card) {
        for (const Value& set : card["card_set_win"].list())
            coins.set(set.toText(), Ports::Collection::getSetCoins());
    };
    addSets(reply);
    for (const Value& card : reply["card_list_res"].list()) addSets(card);
    Value task = reply.at("card_system.card_task_win.win");
    if (task) coins.set("task", task);
    return coins;
}

void creditPrize(const Value& reply, int balanceNumber, bool isFlying)
{
    User& user = User::getInstance();
    // A balance that came since the request may hold the prize already. Only the server can tell.
    if (user.balanceNumber() != balanceNumber) return Balance::getInstance().correct();
    Rewards rewards = Rewards::paid(reply);
    if (double coins = rewards.amountOf(RewardKind::Coins)) user.addCoins(coins, isFlying);
    if (double chips = rewards.amountOf(RewardKind::Chips)) user.creditChips(chips, isFlying);
}

} // namespace

Prize::Prize(const Value& reply, int balanceNumber, Refusal::Test refuses)
    : balanceNumber_(balanceNumber), isRefused_(refuses(reply))
{
    setReply(reply.deepCopy());
    if (isRefused()) credit_.drop();
    for (const auto& [reason, coins] : cardCoinsOf(reply).fields()) {
        if (!cardPrizes_) cardPrizes_ = Value::table();
        cardPrizes_.set(reason, PrizeParcel::wrap(Prize({{"win", coins}}, balanceNumber)));
    }
}

void Prize::setReply(const Value& reply)
{
    reply_ = reply;
    rewards_ = Rewards::paid(reply);
    auto credit = [reply, number = balanceNumber_, hold = Balance::getInstance().hold()](bool isFlying) {
        creditPrize(reply, number, isFlying);
    };
    credit_ = {[credit] { credit(true); }, [credit] { credit(false); }};
}

Prize Prize::nested(const char* key) const
{
    return reply_[key].isTable() ? Prize(reply_[key], balanceNumber_) : Prize();
}

Prize::Parts Prize::split(double coins) const
{
    if (!credit_.waiting()) return {{}, *this};
    Parts parts{Prize({{"win", coins}}, balanceNumber_), *this};
    Value left = reply_.deepCopy();
    left.set("win", left["win"].number() - coins);
    parts.rest.setReply(left);
    credit_.cancel();
    return parts;
}

Prize Prize::unlessFlown(std::function<void(const Prize&)> tell) const
{
    if (!credit_.waiting()) return *this;
    Prize watched = *this;
    auto hold = Balance::getInstance().hold();
    credit_.cancel();
    watched.credit_ = {[reply = reply_, number = balanceNumber_, hold] { creditPrize(reply, number, true); },
                       [untold = *this, tell = std::move(tell), hold]() mutable {
                           untold.setReply(untold.reply_); // it can be paid again
                           tell(untold);
                       }};
    return watched;
}

Value Prize::cardData() const
{
    Value data = reply_.deepCopy();
    if (cardPrizes_) data.set("card_prizes", cardPrizes_);
    return data;
}

void Prize::flyFrom(Node& source, const Once<>& done, const HandOut& how) const
{
    if (!credit_.waiting()) return done();
    double seconds = RewardFlight::playCommonCollectPrizesAni(rewards_, source, how.activityId);
    credit_();
    auto ended = [owner = Handle<Node>(source), done] {
        if (owner && owner->isRunning()) done();
    };
    TimerCallFunc::addCallFunc([reply = cardData(), chain = how.chain,
                                ended] { RewardChain::startHandleProcess(reply, chain, ended); },
                               seconds + how.pause);
}
