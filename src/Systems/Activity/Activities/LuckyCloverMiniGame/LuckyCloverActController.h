#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The clover board: a spin of its twenty reels finds coins for three pots, and a full pot wins free games.
/// The state has, beside what FeatureTrip writes on the server:
///
///     clover         the tokens
///     pots           the coins in each pot
///     fg_type        for each pot, whether it has joined the free games that wait
///     catalog        for each card of the album: 0 missing, 1 new, 2 shown, as when its box is paid
///     chance         the cards that the player keeps: {number: how many}
///     booster_end    until then, coins for pots and clovers from spins count double
class LuckyCloverActController : public FeatureBoardController, public Single<LuckyCloverActController> {
public:
    LuckyCloverActController();

    /// A copy of the state. After the event it is the inbox's entry, for which no guide is due.
    Value getActData() const;
    int getCloverCnt() const { return static_cast<int>(getToken()); }
    bool checkTokenEnough() const { return getCloverCnt() >= 1; }
    bool hasBooster() const { return getBoosterLeft() > 0; }
    /// In seconds.
    double getBoosterLeft() const;

    struct Collection {
        int cards, newBoxes;
    };
    Collection getCollectionCnt() const;
    bool isCardFound(int card) const { return cardState(card) == 1 || cardState(card) == 2; }
    int getRedPointCnt() const override;

    /// The three pots, without colour those that have not joined.
    std::shared_ptr<Node> createFeaturePicture() const override;

    /// The reply is also pushed, as ON_SPIN_RESULT.
    void requestSpin(Once<Prize> answered) { spin_.send(Value::table(), std::move(answered)); }

private:
    int64_t cardState(int card) const;
    void addFindDialogs();
    void onReceiveSpin(const Value& reply) const;

    Claim spin_{*this, "lucky_clover_spin", [this](const Value& reply) { onReceiveSpin(reply); }};
};
