#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The egg hunt: chicks hide in some of 25 eggs, and each empty nest tells how many are next to it. The state
/// has:
///
///     map, shell_list           for each egg, the knocks that it still takes, and took at first
///     hint_list                 for each open egg, the chicks that still hide around it
///     chick_list, chick_count   the eggs whose chicks are found, and how many chicks the level has
///     act_wild, wheel_token     tokens that pay only for the slingshot, and only for the wheel
///     wheel_list, wheel_res     for each slot a reward descriptor or {shots}, and the latest spin's slot
///     grand_reward              the round's prize
class EggsPickGameController : public MiniGameController, public Single<EggsPickGameController> {
public:
    EggsPickGameController();

    /// Sends nothing for an egg that does not exist. The replies are also pushed, without their states, as
    /// ON_PICK_EGG, ON_SHOOT_EGG and ON_SPIN_WHEEL.
    void requestKnock(int egg_index, Once<Prize> answered);
    void requestShoot(Once<Prize> answered) { shoot_.send(Value::table(), std::move(answered)); }
    void requestSpin(Once<Prize> answered) { spin_.send(Value::table(), std::move(answered)); }

    int64_t getEggLevel(int index) const { return state()["map"][index].integer(); }
    int64_t getWheelResult() const { return state()["wheel_res"].integer(1); }
    /// How often such tokens pay for something.
    int64_t playsOf(std::string_view tokens) const;
    int64_t getShots() const { return playsOf("act_wild"); }
    int64_t getSpins() const { return playsOf("wheel_token"); }
    int getRedPointCnt() const override;
    double getGrandPrize() const override { return state()["grand_reward"]["coins"].number(); }

    /// The offer of tokens has not yet opened by itself in this run.
    bool isFirstShowSaleDialog() const;
    void setFirstShowSaleDialog() const;

private:
    bool checkExtraUnlockConditions() const override;
    Claim claimOf(const char* command, const char* event);
    std::shared_ptr<CreatorNode> createWheelDialog();

    Claim knock_ = claimOf("eggs_pick_knock", "ON_PICK_EGG");
    Claim shoot_ = claimOf("eggs_pick_shoot", "ON_SHOOT_EGG");
    Claim spin_ = claimOf("eggs_pick_spin", "ON_SPIN_WHEEL");
};
