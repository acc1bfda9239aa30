#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"

/// Requests that spend what the player owns: chips, tokens, points. One is under way at a time, and when no
/// reply comes it is over only once the server has told what the player has. So nobody pays twice for one
/// thing:
///
///     Spending::getInstance().start(
///         [] { return User::getInstance().getChips(); }, bought,
///         [&](const Once<Value>& answered) { request_.send("consume_chips", fields, answered); });
///
/// `bought` gets the reply, or an empty one when only the player's balance tells that the purchase was made.
/// It is dropped when nothing was bought. start() returns whether the request was sent.
class Spending : public Single<Spending> {
public:
    /// What is left to spend, or to buy.
    using Purse = std::function<double()>;

    template <class... Reply, class Send>
    bool start(const Purse& purse, const Once<Reply...>& bought, const Send& send)
    {
        if (!begin()) return false;
        auto answered = [this, bought](Reply... reply) {
            isUnderWay_ = false;
            bought(std::forward<Reply>(reply)...);
        };
        auto unanswered = [this, purse, before = purse(), bought] {
            settle(purse, before, {[bought] { bought(Reply()...); }, [bought] { bought.drop(); }});
        };
        send(Once<Reply...>(answered, unanswered));
        return true;
    }

private:
    bool begin();
    void settle(const Purse& purse, double before, const Once<>& bought);

    bool isUnderWay_ = false;
};
