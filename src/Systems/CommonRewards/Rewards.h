#pragma once

#include "engine/core/Value.h"

#include <string>
#include <vector>

/// Everything that a player can win, in the order in which a row shows it. RewardKinds.cpp has a row for
/// each.
enum class RewardKind {
    Coins,
    Chips,
    Bucks,
    WildCard,
    CardPack,
    StampPack,
    WildStamp,
    WildStampFragment,
    QuestSkip,
    Token,
    Pass,
    Point,
    GameItem,
    Crown,
    ExpBooster,
    AchievementToken,
    AchievementExp,
    VipBoost,
    Head,
    Frame,
    Background,
    Title,
    JackpotBoost,
    GiftBox,
    MissionPoints
};

/// An amount of one kind.
struct Reward {
    RewardKind kind;
    double amount = 1;
    std::string variant = {}; // a pack's tier, a token's event, an item's name or id

    /// The name of the reward's cell and picture: "coins", "card_2", "50028_token".
    std::string name() const;
    /// Its own picture, or its event's token, or its kind's.
    std::string picture() const;
    /// The amount as a cell writes it: "1.5M", "3 DAYS"; empty for a single avatar, frame or title.
    std::string amountText() const;

    bool operator==(const Reward&) const = default;
};

/// What a prize holds. Equal kinds are added up, and amounts that are not above 0 are left out.
class Rewards : public std::vector<Reward> {
public:
    using vector::vector;

    /// What a descriptor promises: {"cash": 2, "card_list": [[0, 1]]}. Only for showing, never for crediting.
    /// `context` is that of PrizeDataGenerator::getCommonCoins. Several may come in a list, or by their ids.
    static Rewards described(const Value& descriptor, const Value& context = {});
    /// The same for what the store sells, whose coins grow with the player's VIP level.
    static Rewards sold(const Value& benefits);
    /// What a reply says that the server has paid: {"win": 5000, "delta_chips": 20}.
    static Rewards paid(const Value& reply);

    /// Raises the amount of the same reward, or appends it.
    void add(const Reward& reward);
    /// The amount of a kind, summed over its variants.
    double amountOf(RewardKind kind) const;
    /// The same as a reply tells it: {"win": 5000}. Without packs, whose cards only the server knows.
    Value asPaid() const;
};
