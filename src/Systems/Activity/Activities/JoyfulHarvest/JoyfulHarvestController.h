#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The watered field: its ripe crops fill four orders, and each of them wins free games. The state has,
/// beside what FeatureTrip writes on the server:
///
///     water      the tokens
///     crops      for each crop of HarvestField: [owned, experience]
///     fg_num     for each order: [free games, the way to the next one]
class JoyfulHarvestController : public FeatureBoardController, public Single<JoyfulHarvestController> {
public:
    JoyfulHarvestController();

    int getWaterCnt() const { return static_cast<int>(std::clamp(getToken(), 0.0, 1e9)); }
    bool hasEnoughWaterToPlay() const { return getWaterCnt() >= 1; }
    int getFGCount(int order) const;
    int getFGProgress(int order) const;
    /// The golden cows of the order that waits.
    std::shared_ptr<Node> createFeaturePicture() const override;

    /// The water that the player likes to use at once. The choice outlives the event.
    void setMultiCache(int multi) const;
    int getMultiCache() const;

    /// The reply is also pushed, without its states, as ON_WATER_CROPS.
    void requestWaterCrop(int multi, Once<Prize> answered);
#ifdef VEXA_QA
    /// Adds a crop to those that get the next watering's drops.
    void setWaterCheat(int crop);
#endif

private:
    Claim water_{*this, "joyful_harvest_water_crops",
                 [this](const Value& reply) { receiveMove(reply, "ON_WATER_CROPS"); }, Refusal::noState};
    Value cheat_ = Value::table();
};
