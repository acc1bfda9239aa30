#include "src/Systems/CommonRewards/Spending.h"

#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/Banner.h"

bool Spending::begin()
{
    if (!std::exchange(isUnderWay_, true)) return true;
    Banner::show("Your last request is still on its way.");
    return false;
}

/// The balance may have to wait for a prize that pauses behind the shop. The screen then goes on without it,
/// but sells nothing.
void Spending::settle(const Purse& purse, double before, const Once<>& bought)
{
    constexpr double kPatience = 10;
    auto known = [this, purse, before, bought] {
        isUnderWay_ = false;
        if (purse() < before) return bought();
        Banner::show("That did not work. Please try again.");
        bought.drop();
    };
    Balance::getInstance().whenKnown({known, known});
    Scheduler::shared().after(kPatience, [bought] { bought.drop(); });
}
