/*
 * Describes the watering event to the feature board and answers its screens' questions. The
 * constructor installs the main dialog and the guide; the getters read counts from the state,
 * while the chosen multiplier is kept on the device. A watering goes through `requestWaterCrop`,
 * which also sends any crops noted by `setWaterCheat`.
 */
#include "src/Systems/Activity/Activities/JoyfulHarvest/JoyfulHarvestController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/Games.h"
#include "rules/JoyfulHarvest/HarvestField.h"
#include "src/Common/Feature.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/JoyfulHarvest/JoyfulHarvestMainDialog.h"

#include <algorithm>

namespace {

const Feature<JoyfulHarvestController> joyfulHarvestFeature;
const CardStampChallengeConfig::Game joyfulHarvestStamps(Games::kJoyfulHarvest.id,
                                                         {"joyful_harvest_water_crops"});

constexpr const char* kMultiKey = "joyful_harvest_multi_50028"; // on players' devices under this number

FeatureBoardDescriptor describeHarvest()
{
    FeatureBoardDescriptor game(Games::kJoyfulHarvest, "joyful_harvest", "JOYFUL_HARVEST",
                                "Joyful_Harvest_Game");
    game.PROMO_DIALOG = "Joyful_Harvest_PromoDialog";
    game.boostText = "Slot spins cost 10% more and earn twice the water!";
    game.switchCacheTag = "joyful_harvest_switch_state";
    game.ACT_OVER_TIME_KEY = "SUMMER_ACT_OVER_TIME_50058";
    game.popupNameEnum.insert({{"COLLECT_LEVEL_DIALOG", "Joyful_Harvest_Game_CollectOrderDialog"},
                               {"REPLAY_DIALOG", "Joyful_Harvest_Game_ReplayDialog"},
                               {"TOKEN_SALE_DIALOG", "Joyful_Harvest_Game_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "Joyful_Harvest_Game_ChipsBuyTokenDialog"}});
    return game;
}

} // namespace

JoyfulHarvestController::JoyfulHarvestController() : FeatureBoardController(describeHarvest())
{
    // The function that makes the dialog holds `this`, so the controller has to outlive the
    // board's use of it.
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<JoyfulHarvestMainDialog>(*this, data); },
        {{"can.png", "Water the field: six drops make my crops grow."},
         {"crop_1.png", "Ripe crops go into the orders, and bring them more free games."},
         {"cow.png", "A filled order wins the level and its free games. Golden cows make symbols wild!"}});
}

int JoyfulHarvestController::getFGCount(int order) const
{
    // Entry 1 of an order is its number of free games, with `kBaseGames` as the fallback; entry 2,
    // read below, is its progress.
    return static_cast<int>(state()["fg_num"][order][1].integer(HarvestField::kBaseGames));
}

int JoyfulHarvestController::getFGProgress(int order) const
{
    return static_cast<int>(state()["fg_num"][order][2].integer());
}

std::shared_ptr<Node> JoyfulHarvestController::createFeaturePicture() const
{
    auto item = std::make_shared<Node>();
    Node& cow = BoardKit::fitInto(item->add(std::make_shared<Sprite>(getPicturePath("cow.png"))), 200);
    Value cows = state()["hammer"];
    // Without a count the cow stays alone in the middle. With one it moves 70 to the left, to make
    // room for a text such as "X3".
    if (!cows) return item;
    cow.setPosition(-70, 0);
    BoardKit::addText(*item, "X" + cows.toText(), 80, 160).setPosition(110, 0);
    return item;
}

void JoyfulHarvestController::setMultiCache(int multi) const
{
    // A number that is not among the multipliers is ignored, and the earlier choice stays.
    if (std::ranges::count(HarvestField::kMultipliers, multi) > 0) libMM::setIntegerForKey(kMultiKey, multi);
}

int JoyfulHarvestController::getMultiCache() const
{
    return static_cast<int>(libMM::getIntegerForKey(kMultiKey, 1));
}

#ifdef VEXA_QA
void JoyfulHarvestController::setWaterCheat(int crop)
{
    // At most six crops are noted, each once: `placeOf` gives 0 for one that is not in the list
    // yet.
    constexpr size_t kMost = 6;
    if (cheat_.length() < kMost && cheat_.placeOf(crop) == 0) cheat_.add(crop);
}
#endif

void JoyfulHarvestController::requestWaterCrop(int multi, Once<Prize> answered)
{
    // Taking the noted crops also clears them, so they go with a single watering. The field is
    // left out when there are none.
    Value fields{{"multi", multi}}, cheat = std::exchange(cheat_, Value::table());
    if (cheat.length() > 0) fields.set("cheat", cheat);
    water_.send(fields, std::move(answered));
}
