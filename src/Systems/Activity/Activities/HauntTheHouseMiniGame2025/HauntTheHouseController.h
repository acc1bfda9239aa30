#pragma once

#include "engine/core/Singles.h"
#include "rules/Games.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The haunted house: the player's ghost haunts furniture and scares the guests beside it. Experience from
/// that climbs a challenge, and pumpkins hold candies. HauntedHouse has the house. The state has:
///
///     exp                     of this round
///     target_list             the experience at which each level is reached
///     buff_exp, buff_scope    more experience, and a wider reach; until the round's end
///     pumpkin_list            the numbers of the pumpkins now in the house
///     catalog                 for each set, 1 for a candy that was found
///     guide, guide2           the latest step of the guide that the player has seen
class HauntTheHouseController : public MiniGameController, public Single<HauntTheHouseController> {
public:
    static constexpr int ACTIVITY_TYPE = Games::kHauntTheHouseMiniGame2025.id;

    HauntTheHouseController();

    // --- Moves. Guests walk about on the screen alone, so `persons` tells the server who is near ---

    /// {room, furniture, persons}. An accepted haunt is also pushed as ON_COLLECT_HAUNT.
    void sendCollectHalloweenThriller(const Value& data, Once<Prize> answered);
    /// {pumpkin, persons}
    void sendOpenPumpkin(const Value& data, Once<Prize> answered);
    /// Collects all levels that have been reached.
    void sendCollectPass(Once<Prize> answered);

    // --- State ---

    int getMaxPrizeLevel() const { return static_cast<int>(state()["target_list"].length()); }
    /// Levels that wait to be collected.
    int getDueLevels() const;
    bool isMaxBuffExp() const;
    bool isMaxBuffScope() const;
    std::string getCatalogPicture(int set, int piece) const override;
    bool hasSeenGuide(int step) const override;

    // --- Showing what a haunt has won ---

    /// Two to five parts, as many as there were guests.
    static std::vector<double> getAllocateRewardsList(double win, int guests);
    /// Five uneven parts that add up to the whole.
    static std::vector<int> splitExpIntoFiveParts(int totalExp);
    /// "guest_scare" is heard every two seconds at most.
    void playSound(std::string_view name);

private:
    void receiveHaunt(const Value& reply);
    void receivePumpkin(const Value& reply);
    void receivePass(const Value& reply);

    Claim haunt_{*this, "haunt_the_house_haunt", [this](const Value& reply) { receiveHaunt(reply); }};
    Claim pumpkin_{*this, "haunt_the_house_pick_pumpkin",
                   [this](const Value& reply) { receivePumpkin(reply); }};
    Claim pass_{*this, "haunt_the_house_collect_pass", [this](const Value& reply) { receivePass(reply); }};
    double scareHeardAt_ = 0;
};
