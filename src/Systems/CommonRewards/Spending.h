#pragma once

#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "src/Common/Once.h"

/// Requests that spend what the player owns: chips, tokens, points. One is under way at a time, and when no
/// reply comes it is over only once the server has told what the player has. So nobody pays twice for one
/// thing:
///
///     Spending::getInstance().start(
///         [this] { return Value(getToken()); }, bought,
///         [&](const Once<Value>& answered) { request_.send("consume_chips", fields, answered); });
///
/// `bought` gets the reply, or an empty one when only the player's state tells that the purchase was made.
/// It is dropped when nothing was bought. start() returns whether the request was sent.
class Spending : public Single<Spending> {
public:
    /// Reads what the purchase changes, and nothing else does meanwhile: what is bought rather than what it
    /// costs, since chips may also be won.
    using Goods = std::function<Value()>;

    template <class... Reply, class Send>
    bool start(const Goods& goods, const Once<Reply...>& bought, const Send& send)
    {
        if (!begin()) return false;
        auto answered = [this, bought](Reply... reply) {
            isUnderWay_ = false;
            bought(std::forward<Reply>(reply)...);
        };
        auto unanswered = [this, goods, before = goods().deepCopy(), bought] {
            settle(goods, before, {[bought] { bought(Reply()...); }, [bought] { bought.drop(); }});
        };
        send(Once<Reply...>(answered, unanswered));
        return true;
    }

private:
    bool begin();
    void settle(const Goods& goods, const Value& before, const Once<>& bought);

    bool isUnderWay_ = false;
};
