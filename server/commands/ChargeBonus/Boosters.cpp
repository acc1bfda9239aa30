#include "server/commands/ChargeBonus/Boosters.h"

#include "server/Days.h"
#include "server/Product.h"
#include "server/Rewards.h"

#include <algorithm>

namespace {

constexpr const char* kBoosters = "booster_info";

// The dialog in art/charge_bonus.json states these times.
constexpr int64_t kAllSlotsSeconds = 3 * Days::kSeconds, kDoubleExpSeconds = Days::kSeconds;

/// The mark is used up once. A repeated request gets the same end times.
Value startBooster(Call& call)
{
    Value block = call.player().of(kBoosters);
    if (block["disconnection"].has("first_buy")) {
        block["disconnection"].set("first_buy", {});
        block.set("all_slots_ts", call.now() + kAllSlotsSeconds);
        block.set("double_xp_ts", call.now() + kDoubleExpSeconds);
    }
    if (!block.has("all_slots_ts")) return call.refuse("no_purchase");
    return {{kBoosters, block}};
}

/// Also an empty block is sent, since the client keeps a purchase's mark only in a block that it has.
void showBoosters(Call& call, const Value& reply)
{
    reply.set(kBoosters, call.player().of(kBoosters));
}

/// Until the boosters have been started, each purchase carries the mark that allows it.
void markFirstPurchase(Call& call, Order&, const Value& reply)
{
    Value block = call.player().of(kBoosters);
    if (block.has("all_slots_ts")) return;
    block.set("disconnection", {{"first_buy", 1}});
    showBoosters(call, reply);
}

/// A booster that still runs gets longer.
void bookExpBooster(Call& call, const Value& minutes, const Value& reply)
{
    Value block = call.player().of(kBoosters);
    block.set("double_xp_ts", std::max(block["double_xp_ts"].integer(), call.now()) + 60 * minutes.integer());
    reply.set("exp_booster", minutes);
    showBoosters(call, reply);
}

const Grant expBoosterGrant("exp_booster", bookExpBooster);
const Product::Listener boostersAtPurchase(markFirstPurchase);
const Addition boostersAtLogin("login", showBoosters);
const Command startBoosterCommand("start_booster", startBooster);

} // namespace

double Boosters::experienceRate(Call& call)
{
    return call.player().data[kBoosters]["double_xp_ts"].integer() > call.now() ? 2 : 1;
}
