#include "engine/core/StoredTime.h"
#include "server/Days.h"
#include "server/Product.h"
#include "server/commands/Advantisement/Adverts.h"

namespace {

// The offer stands for a day, `end` tells until when. A purchase doubles for a day from then on, until
// `bought`, which no later offer touches.
constexpr int64_t kAdBoosterSeconds = Days::kSeconds, kAdBoosterPause = 3 * Days::kSeconds;

Value adBooster(const Call& call)
{
    return call.player().of("double_ad_rewards");
}

Offer adBoosterOffer()
{
    return coinOffer(1, 0.99, 1, {{"chips", 30}});
}

int64_t offerEnd(const Call& call)
{
    return storedTime(adBooster(call)["end"].integer(), call.now(), kAdBoosterSeconds);
}

/// An earlier version only marked that the booster was bought, and kept its end in `end`.
int64_t boosterEnd(const Call& call)
{
    Value booster = adBooster(call);
    return booster[booster["bought"].isBoolean() ? "end" : "bought"].integer();
}

std::vector<Offer> adBoosterOffers(Call& call)
{
    if (Adverts::boosterFactor(call) > 1 || offerEnd(call) <= call.now()) return {};
    return {adBoosterOffer()};
}

void startAdBooster(Call& call, Order&, const Value&)
{
    for (const char* time : {"bought", "end"}) adBooster(call).set(time, call.now() + kAdBoosterSeconds);
}

const Product
    adBoosterProduct("double_ad_rewards", 12,
                     {adBoosterOffers, startAdBooster,
                      [](Call& call, const Order&, const Value& reply) { Adverts::tell(call, reply); }});

} // namespace

int Adverts::boosterFactor(const Call& call)
{
    return boosterEnd(call) > call.now() ? 2 : 1;
}

void Adverts::describeBooster(Call& call, const Value& block)
{
    bool isRunning = boosterFactor(call) > 1;
    bool isDue = !isRunning && mayWatch(call.player()) && call.player().level >= AdvertRules::kBoosterLevel &&
                 call.now() >= offerEnd(call) + kAdBoosterPause;
    if (isDue) adBooster(call).set("end", call.now() + kAdBoosterSeconds);
    block.set("double_reward_buff", isRunning ? boosterEnd(call) : offerEnd(call));
    block.set("purchase_flag", isRunning ? 1 : 0);
    block.set("product_info", adBoosterProduct.describe(adBoosterOffer()));
}
