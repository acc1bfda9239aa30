#pragma once

#include "engine/core/Singles.h"
#include "rules/GenieTreasure/GenieTower.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The lamp tower: a staff lifts the player to the next of thirty floors, where he opens one of three lamps.
/// Gems and boosters from the lamps make the free games at the top better. The state has, beside what
/// FeatureTrip writes on the server:
///
///     staff                     the tokens
///     level, cur_type, is_pick  the floor (GenieTower), 0 at the tower's foot; 1 once its lamp is open
///     history                   the floor's three lamps: a reward, or 0 for one that is closed
///     gem, booster, bet_rate    what the feature gets
///     buff_info                 {wild_gem, wild_booster}: choices that wait
///                               {double, all_gem, all_get, replay}: the floors for which they hold
///                               {feature_from}: the floor to which a feature on the way has led back
///     fg_type                   the jars of the feature that waits, a bit for each
///     catalog                   1 for each reward that was found
///     collect_level             the tiers that were collected
///     collect_limit             what each tier takes
///     collect_prize             and its prize
class GenieTreasureController : public FeatureBoardController, public Single<GenieTreasureController> {
public:
    GenieTreasureController();

    // --- The tower ---

    int getLevel() const { return static_cast<int>(state()["level"].integer()); }
    int getCurType() const { return static_cast<int>(state()["cur_type"].integer()); }
    /// The picture of the floor: 1 at the tower's foot, and from 2 on by its type.
    int getFloorIndex() const;
    bool isPicked() const { return state()["is_pick"] == 1; }
    bool isInTower() const { return getLevel() > 0; }
    bool isNormalRewardFloor() const { return GenieTower::hasLamps(getCurType()); }
    bool isPickableFloor() const { return isInTower() && isNormalRewardFloor() && !isPicked(); }
    /// The reward in one of the floor's lamps, from 1; 0 while it is closed.
    int getHistory(int lamp) const;
    bool hasEnoughStaffToPlay() const { return getToken() >= 1; }
    /// A staff or a free climb, and no choice that waits.
    bool canClimb() const;

    double getBuff(std::string_view name) const { return state()["buff_info"][name].toNumber(); }
    bool hasPendingWild() const { return getBuff("wild_gem") > 0 || getBuff("wild_booster") > 0; }
    /// A feature on the way has led back to this floor, which the player has not been told.
    bool hasFeatureFrom() const;
    void setFeatureFromCache(int featureFrom) const;

    // --- Moves. Each reply is also pushed, without its states, as the event ON_CLIMB and so on ---

    void requestClimb(Once<Prize> answered);
    void requestChoose(int index, Once<Prize> answered);
    /// For each kind of gem and booster, how many of the wild ones become it.
    void requestWildChoose(const Value& gemInfo, const Value& boosterInfo, Once<Prize> answered);
    void requestCollectCatalog(Once<Prize> answered);

    // --- The feature ---

    /// A picture of the jars that it opens; null without the package.
    std::shared_ptr<Node> createFGItem() const;
    std::shared_ptr<Node> createFeaturePicture() const override;
    /// The multiplier that was drawn for its bet. The device remembers it until the next one.
    int getMultiCache() const;
    void setMultiCache(int multi) const;
    bool checkBuyHighBet(const Value& purchaseData, const Value& collectStoreData,
                         const Once<>& next) override;

    // --- The catalogue ---

    int getCatalogCollectedCount() const;
    /// Those that the player has seen in it.
    int getPreCatalogRevealCount() const;
    bool isCatalogCollected(int reward) const { return state()["catalog"][reward] == 1; }
    bool hasClaimableCatalogReward() const;
    /// The tiers that can be collected, up to the first that is not reached.
    int getCatalogRewardCount() const;
    bool isCatalogRevealPlayed(int reward) const;
    void setCatalogRevealPlayed(int reward, int value = 1) const;
    std::string getRewardPicture(int reward) const;

    Value getCatalogSets() const override;
    bool isUnSeePiece(int set, int piece) const override;
    void markSeeCandy(int set) const override;
    bool isSetDue(int set) const override;
    std::string getCatalogPicture(int set, int piece) const override;

    // --- Speed ---

    int getSpeedLevel() const;
    void setSpeedLevel(int speedLevel) const;
    /// A sound of the package, in the recording for the player's speed if there is one.
    void playMusic(std::string_view name, bool bLoop = false, bool useSpeed = true) const;

private:
    std::string runKey(const std::string& name) const;
    /// Stores a move's reply and pushes it.
    void keep(std::string_view event, const Value& reply) const;

    Claim climb_{*this, "genie_treasure_climb", [this](const Value& reply) { keep("ON_CLIMB", reply); }};
    Claim choose_{*this, "genie_treasure_choose", [this](const Value& reply) { keep("ON_CHOOSE", reply); }};
    Claim wildChoose_{*this, "genie_treasure_wild_choose",
                      [this](const Value& reply) { keep("ON_WILD_CHOOSE", reply); }, Refusal::noState};
    Claim collectCatalog_{*this, "genie_treasure_collect_catalog",
                          [this](const Value& reply) { keep("ON_COLLECT_CATALOG", reply); },
                          Refusal::noState};
};
