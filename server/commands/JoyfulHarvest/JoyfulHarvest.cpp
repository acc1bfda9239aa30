// The watered field. The client's JoyfulHarvestController describes its state.

#include "rules/Games.h"
#include "rules/JoyfulHarvest/HarvestField.h"
#include "server/Levels.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace HarvestField;

constexpr int kDrops = 6; // of one watering
constexpr double kPlaysPerCrop = 0.15;

void sowField(GameTurn& turn)
{
    Value crops = Value::table(), orders = Value::table();
    for (int crop = 1; crop <= std::ssize(kCrops); ++crop) crops.add(Value::list({0, 0}));
    for (int order = 1; order <= kOrders; ++order) orders.add(Value::list({kBaseGames, 0}));
    turn.state.set("crops", crops);
    turn.state.set("fg_num", orders);
}

const TokenGame harvestGame(Games::kJoyfulHarvest, {.hasSwitch = true,
                                                    .moves = {21.5, 20, 21.5, 27},
                                                    .deal = sowField,
                                                    .levelsPerBoard = kOrders,
                                                    .multipliers = {1}});
const FeatureTrip harvestTrip(Games::kJoyfulHarvest, {});

bool isRipe(const Value& state, int number)
{
    return state["crops"][number][1].number() >= crop(number).maxOwned;
}

bool isFilled(const Value& state, int order)
{
    for (int number = 1; number <= std::ssize(kCrops); ++number)
        if (crop(number).order == order && !isRipe(state, number)) return false;
    return true;
}

/// The last order's crops get the most water, so that the four are filled one after the other.
int drawCrop(const GameTurn& turn)
{
    std::vector<int> thirsty;
    for (int number = 1; number <= std::ssize(kCrops); ++number) {
        auto share = static_cast<size_t>(std::pow(3, crop(number).order - 1));
        if (!isRipe(turn.state, number)) thirsty.insert(thirsty.end(), share, number);
    }
    return thirsty[static_cast<size_t>(turn.call.random().whole(0, std::ssize(thirsty) - 1))];
}

/// Returns how the crop then stands, and if another one has ripened, its coins and how the order stands.
Value water(GameTurn& turn, int number, double amount)
{
    const Crop& kind = crop(number);
    Value grown = turn.state["crops"][number], told{{"crop", number}};
    grown.set(2, grown[2].number() + amount);
    if (grown[2].number() >= kind.exp) {
        grown.set(1, grown[1].number() + 1);
        grown.set(2, isRipe(turn.state, number) ? 0 : grown[2].number() - kind.exp);
        told.set("win", turn.winCoins(kPlaysPerCrop));
        Value order = turn.state["fg_num"][kind.order];
        double progress = order[2].number() + kind.point;
        order.set(1, order[1].number() + std::floor(progress / kProgressMax));
        order.set(2, std::fmod(progress, kProgressMax));
        told.set("fg_num", order.deepCopy()); // a filled last order has the field sown anew
    }
    told.set("owned", grown[1]);
    told.set("exp", grown[2]);
    return told;
}

void deliver(GameTurn& turn, int order)
{
    FeatureTrip::Feature feature{
        .bet = std::round(Levels::defaultBet(turn.call.player()) * FeatureTrip::kBetShare),
        .games = static_cast<int>(turn.state["fg_num"][order][1].integer()),
        .hammers = kCows[static_cast<size_t>(order - 1)],
        .type = order};
    turn.passLevel();
    harvestTrip.award(turn.call, feature);
}

/// {multi}: so much water. The reply has an entry in `drops` for each drop: {crop, owned, exp}, and for
/// a crop that has ripened its `win` and the order's `fg_num`. An `order` that is filled ends the watering,
/// and wins its feature.
Value waterCrops(Call& call)
{
    GameTurn turn(call, harvestGame);
    if (FeatureTrip::waits(turn.state)) return turn.refuse("feature_waits");
    auto multi = call.fields["multi"].integer(1);
    if (std::ranges::count(kMultipliers, multi) == 0) return turn.refuse("not_offered");
    if (!turn.pay(static_cast<double>(multi))) return turn.refuse("no_tokens");
    Value drops = Value::table(), told{{"drops", drops}};
    for (int drop = 1; drop <= kDrops; ++drop) {
        int number = drawCrop(turn);
#ifdef VEXA_QA
        if (auto wish = static_cast<int>(call.fields["cheat"][drop].integer());
            wish >= 1 && wish <= std::ssize(kCrops) && !isRipe(turn.state, wish))
            number = wish;
#endif
        drops.add(water(turn, number, static_cast<double>(multi)));
        int order = crop(number).order;
        if (!isFilled(turn.state, order)) continue;
        told.set("order", order);
        deliver(turn, order);
        break;
    }
    return turn.reply(told);
}

const Command waterCommand("joyful_harvest_water_crops", waterCrops, Command::Grants);

} // namespace
