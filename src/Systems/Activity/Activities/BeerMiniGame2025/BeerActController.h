#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The bingo game: five reels draw numbers for a card, and its lines climb a challenge. BingoCard reads the
/// state, which has:
///
///     map                        5 rows of 5 cells [number, state]
///     spin_res                   the last draw. While it has a wild, it is neither marked nor counted
///     spin, extra_spin           the spins that the card has had
///     line_reward                what the card's first, second ... complete line pays
///     bingo_count, target_list   the round's lines, and those that each level of the challenge takes
///     wheel_spin, wheel_target   the waiting spins of the wheel, and the lines that earn one
///     wheel_list                 its sectors: a reward, or `act_wild`
///     act_wild                   gold tokens; `wild_product_list` offers them for chips
class BeerActController : public MiniGameController, public Single<BeerActController> {
public:
    BeerActController();

    /// A copy of the state, in which a spin that waits for its wilds is already marked and counted.
    Value getActData() const;
    double getGoldToken() const { return getTokenByName("act_wild"); }

    // Each reply is also pushed as an event of the group BEER_MINI_GAME_2025.

    /// In debug runs, the reels show `cheatList`.
    void requestSpin(int spinType, Once<Prize> answered, const Value& cheatList = {});
    void requestUseWild(int colId, int boardPos, Once<Prize> answered);
    void requestWheelSpin(Once<Prize> answered) { wheel_.send(Value::table(), std::move(answered)); }
    void requestNextCard(Once<Prize> answered) { nextCard_.send(Value::table(), std::move(answered)); }
    /// The index counts only for GameLevels::kCollectOne.
    void requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered);
    /// {act_wild, chips}, the first of `wild_product_list`; null unless both are told.
    Value getGoldOffer() const;
    void requestGoldTokens(const Once<Value>& bought);

private:
    void onGameReply(const Value& reply, const char* event, const Value& extra = {}) const;
    void onReceiveSpinData(const Value& reply) const;
    void onReceiveCollectPass(const Value& reply) const;
    std::shared_ptr<CreatorNode> makeWheelDialog();
    std::shared_ptr<CreatorNode> makeTokenSaleDialog(const Value& data);

    Claim spin_{*this, "beer_bingo_bash_spin", [this](const Value& reply) { onReceiveSpinData(reply); },
                Refusal::noState};
    Claim wild_{*this, "beer_bingo_bash_use_wild",
                [this](const Value& reply) { onGameReply(reply, "SELECT_WILD"); }, Refusal::noState};
    Claim wheel_{*this, "beer_bingo_bash_wheel_spin",
                 [this](const Value& reply) { onGameReply(reply, "ON_WHEEL_SPIN"); }, Refusal::noState};
    Claim nextCard_{*this, "beer_bingo_bash_next_card",
                    [this](const Value& reply) { onGameReply(reply, "ON_NEXT_CARD"); }, Refusal::noState};
    Claim collect_{*this, "beer_bingo_bash_collect_pass",
                   [this](const Value& reply) { onReceiveCollectPass(reply); }};
    Value collectIndex_;
};
