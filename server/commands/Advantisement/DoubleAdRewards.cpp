#include "server/Days.h"
#include "server/Product.h"
#include "server/commands/Advantisement/Adverts.h"

namespace {

// The offer stands for a day, and a purchase doubles for a day from then on.
constexpr int64_t kAdBoosterSeconds = Days::kSeconds, kAdBoosterPause = 3 * Days::kSeconds;

Value adBooster(const Call& call)
{
    return call.player().of("double_ad_rewards");
}

Offer adBoosterOffer()
{
    return {1, 0.99, {{"cash", 1}, {"chips", 30}}};
}

std::vector<Offer> adBoosterOffers(Call& call)
{
    Value booster = adBooster(call);
    if (booster["bought"] || booster["end"].integer() <= call.now()) return {};
    return {adBoosterOffer()};
}

void startAdBooster(Call& call, Order&, const Value&)
{
    adBooster(call).set("bought", true);
    adBooster(call).set("end", call.now() + kAdBoosterSeconds);
}

const Product
    adBoosterProduct("double_ad_rewards", 12,
                     {adBoosterOffers, startAdBooster,
                      [](Call& call, const Order&, const Value& reply) { Adverts::tell(call, reply); }});

} // namespace

int Adverts::boosterFactor(const Call& call)
{
    return adBooster(call)["bought"] && adBooster(call)["end"].integer() > call.now() ? 2 : 1;
}

void Adverts::describeBooster(Call& call, const Value& block)
{
    Value booster = adBooster(call);
    bool isDue = mayWatch(call.player()) && call.player().level >= AdvertRules::kBoosterLevel &&
                 call.now() >= booster["end"].integer() + kAdBoosterPause;
    if (isDue) {
        booster.set("bought", {});
        booster.set("end", call.now() + kAdBoosterSeconds);
    }
    block.set("double_reward_buff", booster["end"].integer());
    block.set("purchase_flag", booster["bought"] ? 1 : 0);
    block.set("product_info", adBoosterProduct.describe(adBoosterOffer()));
}
