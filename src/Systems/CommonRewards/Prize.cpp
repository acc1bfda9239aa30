/*
 * Turns a reply into rewards to show, blocks to store and a credit still to be paid. The
 * constructor stores the blocks at once, while coins and chips wait in credit_, which holds back
 * the Balance meanwhile. split() and unlessFlown() move a waiting credit into new prizes and
 * cancel the old one, so that the same coins are not paid twice. flyFrom() starts the flight,
 * pays, and later hands the reply with its card prizes to the reward chain.
 */
#include "src/Systems/CommonRewards/Prize.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Collection.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/CommonRewards/RewardKinds.h"

namespace {

/// What the reply's cards win beside its `win`: the coins of each completed set, and the season's prize.
Value cardPrizesOf(const Value& reply)
{
    Value prizes = Value::table();
    // Each set is a key of its own, so one that is named both by the reply and by a card in its
    // list counts once.
    auto addSets = [&prizes](const Value& card) {
        for (const Value& set : card["card_set_win"].list())
            prizes.set(set.toText(), {{"win", Ports::Collection::getSetCoins()}});
    };
    addSets(reply);
    for (const Value& card : reply["card_list_res"].list()) addSets(card);
    Value season = reply.at("card_system.card_task_win");
    if (season["win"]) prizes.set("task", Rewards::described(season).asPaid());
    return prizes;
}

/// A reply without `win` may name the prizes that it pays, and not their sum.
Value withSums(const Value& reply)
{
    Value whole = reply.deepCopy();
    if (reply.has("win")) return whole;
    Rewards told = Rewards::paid(reply), named;
    for (const char* name : {"pass_level_reward", "grand_reward", "catalog_set_reward", "catalog_all_reward"})
        for (const Reward& reward : Rewards::described(reply[name]))
            if (told.amountOf(reward.kind) == 0) named.add(reward);
    for (const auto& [field, amount] : named.asPaid().fields()) whole.set(field, amount);
    return whole;
}

/// What the player keeps is in a block, which a server may leave out when it tells what was won.
void keep(const Reward& reward, const Value& reply)
{
    const RewardKinds::Row& row = RewardKinds::of(reward.kind);
    if (!row.block || reply.has(row.block)) return;
    Value kept = DataCenter::get("user")[row.block].deepCopy(), id = Value(reward.variant).toNumber();
    // Bucks grow by the amount won. Of the other kinds, only those paid as an id go on, into a
    // list without duplicates: 7 joins [3], but leaves [3, 7] as it is.
    if (row.kind == RewardKind::Bucks)
        kept = kept.number() + reward.amount;
    else if (row.paid.front().shape != RewardKinds::Shape::Id)
        return;
    else if (!kept.isTable())
        kept = Value::list({id});
    else if (kept.placeOf(id) == 0)
        kept.add(id);
    Keeper::take("", {{row.block, kept}});
}

// `balanceNumber` is that of the time of the request. Claim passes -1 when an earlier reply may
// still come, which leaves the amounts to the Balance.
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
    // Comes first because it fills rewards_ and credit_, which the next steps use. keep() still
    // gets the reply as it came, to see which blocks the server told.
    setReply(withSums(reply));
    if (isRefused()) credit_.drop();
    for (const Reward& reward : rewards_)
        if (!isRefused()) keep(reward, reply);
    for (const auto& [reason, prize] : cardPrizesOf(reply).fields()) {
        if (!cardPrizes_) cardPrizes_ = Value::table();
        // Card prizes get the same balance number, so a balance that arrives in between makes them
        // as stale as the main prize.
        cardPrizes_.set(reason, PrizeParcel::wrap(Prize(prize, balanceNumber)));
    }
}

void Prize::setReply(const Value& reply)
{
    reply_ = reply;
    rewards_ = Rewards::paid(reply);
    // The credit owns its copy of the reply and a hold, so refresh() waits for it even when the
    // Prize itself is gone.
    auto credit = [reply, number = balanceNumber_, hold = Balance::getInstance().hold()](bool isFlying) {
        creditPrize(reply, number, isFlying);
    };
    // The first handler pays for a flight, the second pays without one when the credit is dropped.
    credit_ = {[credit] { credit(true); }, [credit] { credit(false); }};
}

Prize Prize::nested(const char* key) const
{
    // The inner prize has a credit of its own, beside that of this prize. A field that is no table
    // gives an empty prize.
    return reply_[key].isTable() ? Prize(reply_[key], balanceNumber_) : Prize();
}

Prize::Parts Prize::split(double coins) const
{
    if (!credit_.waiting()) return {{}, *this};
    Parts parts{Prize({{"win", coins}}, balanceNumber_), *this};
    Value left = reply_.deepCopy();
    // Splitting 30 off a `win` of 100 leaves 70 in the rest; other rewards stay there whole.
    left.set("win", left["win"].number() - coins);
    parts.rest.setReply(left);
    // Both parts have their own credits and holds by now, so the Balance is held without a break.
    credit_.cancel();
    return parts;
}

Prize Prize::unlessFlown(std::function<void(const Prize&)> tell) const
{
    if (!credit_.waiting()) return *this;
    Prize watched = *this;
    // Taken before the cancel, which may let go of the credit's own hold; otherwise the Balance
    // could ask in between.
    auto hold = Balance::getInstance().hold();
    credit_.cancel();
    // Running the new credit pays as usual. Dropping it pays nothing and hands a payable prize to
    // `tell` instead.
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
    // A prize whose credit is gone skips both the flight and the chain.
    if (!credit_.waiting()) return done();
    double seconds = RewardFlight::playCommonCollectPrizesAni(rewards_, source, how.activityId);
    credit_();
    auto ended = [owner = Handle<Node>(source), done] {
        // The chain may outlast the screen. If the source has gone or is no longer running, `done`
        // is not called.
        if (owner && owner->isRunning()) done();
    };
    TimerCallFunc::addCallFunc([reply = cardData(), chain = how.chain,
                                ended] { RewardChain::startHandleProcess(reply, chain, ended); },
                               seconds + how.pause);
}
