#include "src/Systems/CommonRewards/Spending.h"

#include "engine/scene/Stage.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/Banner.h"

bool Spending::begin()
{
    if (!std::exchange(isUnderWay_, true)) {
        Stage::shared().touches().onChange(); // a double click buys once
        return true;
    }
    Banner::show("Your last request is still on its way.");
    return false;
}

/// The state may have to wait for a prize that pauses behind the shop. The screen then goes on without it,
/// but sells nothing.
void Spending::settle(const Goods& goods, const Value& before, const Once<>& bought)
{
    auto known = [this, goods, before, bought] {
        isUnderWay_ = false;
        if (!goods().sameAs(before)) return bought();
        Banner::show("That did not work. Please try again.");
        bought.drop();
    };
    Balance::getInstance().whenKnown({known, known});
    Ports::Balance::awaitState([bought] { bought.drop(); });
}
