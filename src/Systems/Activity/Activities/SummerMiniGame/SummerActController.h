#pragma once

#include "engine/core/Singles.h"
#include "rules/SummerMiniGame/SummerRing.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The summer dice game: a crab walks around a ring, and what it finds makes the free games at the lap's end
/// better. The state has, beside what FeatureTrip writes on the server:
///
///     dice                     to roll
///     pos                      the cell of SummerRing on which the crab stands
///     board, wild, wild_list   for the next free games: rows, wilds, and each find of more games
///     chance                   the cards that the player keeps: {number: how many}
///     wheel                    the spins that he has
///     booster_end              until then, spins earn twice the dice
///     catalog                  his photos, as SummerRing::Collection has them
///     catalog_reward           the prizes of the album's boxes
class SummerActController : public FeatureBoardController, public Single<SummerActController> {
public:
    SummerActController();

    SummerRing::Collection getCollectionCnt() const { return SummerRing::Collection(state()["catalog"]); }
    /// Counts the boxes that are due when there are no dice.
    int getRedPointCnt() const override;
    Value getFeatureGames() const override
    {
        Value left = checkResumeFeature() ? state()[descriptor().gamesField] : Value();
        return left ? left : Value(SummerRing::freeGames(state()["wild_list"]));
    }
    Value getFeatureRows() const override { return state()["board"]; }
    std::shared_ptr<Node> createFeaturePicture() const override { return createSummerFreeBoard(); }
    /// The rows and the wilds of the free games that wait.
    std::shared_ptr<Node> createSummerFreeBoard() const;
    bool hasChoiceCard() const { return state()["chance"][SummerRing::kChoiceCard].number() > 0; }

    /// The replies are also pushed, as ON_ROLL_ONE_DICE, ON_WHEEL_SPIN and ON_COLLECT_COLLECTION_REWARD. A
    /// `selectedStep` takes a card.
    void requestRollOneDice(Once<Prize> answered, int selectedStep = 0);
    void requestWheelSpin(Once<Prize> answered) { wheel_.send({}, std::move(answered)); }
    void requestCollectCatalog(Once<Prize> answered) { catalog_.send({}, std::move(answered)); }

private:
    void addDrawDialogs();
    void storeAndPush(const Value& reply, std::string_view event, const Value& told = {}) const;
    void onRoll(const Value& reply) const;
    void onWheelSpin(const Value& reply) const;

    Claim roll_{*this, "riches_roller_roll", [this](const Value& reply) { onRoll(reply); }, Refusal::noState};
    Claim wheel_{*this, "riches_roller_spin", [this](const Value& reply) { onWheelSpin(reply); },
                 Refusal::noState};
    Claim catalog_{*this, "riches_roller_collect_catalog",
                   [this](const Value& reply) { storeAndPush(reply, "ON_COLLECT_COLLECTION_REWARD"); },
                   Refusal::noState};
};
