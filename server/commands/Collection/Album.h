#pragma once

#include "engine/core/Random.h"
#include "rules/Collection/CollectionConfig.h"
#include "server/Player.h"
#include "server/commands/Collection/CardTask.h"

/// A player's card collection: a view of the table `card_system` in the player's data, brought up to date
/// when it is made. Cards are never taken away by time, and a clock that goes back closes no set.
class Album {
public:
    static constexpr const char* kBlock = "card_system";
    static constexpr int kUnlockLevel = 2;

    Album(Player& player, int64_t now);

    /// The stored table. Its `album` has rows only for sets with cards.
    const Value record;
    const CardSeason season;

    bool isUnlocked() const { return player_.level >= kUnlockLevel || record["collect_count"].number() > 0; }
    /// The sets from 1 to this one are open to the player.
    int unlockedSets() const;
    int copiesOf(CardInfo card) const;
    /// Without points or prizes: for a card that is given away, and for tools.
    void setCopies(CardInfo card, int copies);

    /// The card of a normal or a golden pack. The record's list `next_cards`, which tools fill, goes first.
    CardInfo draw(PackKind kind, Random& random);
    /// Books a card with its points, and the coins of a set or a task that it completes. The reply gets the
    /// card's fields, which become `card_list_res` with a second card. Those coins are not part of its
    /// `win`; its balance must be written afterwards. Call tell() after the last card. `pack` is what the
    /// card came in.
    void receive(CardInfo card, const Value& reply, std::optional<PackKind> pack = {});
    void addWildCard();
    /// Points go towards gifts, or from the seasons with a store on, into its purse.
    void addPoints(int points);

    /// What the client keeps as `user.card_system`; without an `album` while the collection is locked.
    Value block() const;
    /// Puts the block into a reply that pays.
    void tell(const Value& reply) const;
    /// Rows of [price in points, reward descriptor]; empty in the seasons with gifts.
    Value pointStore() const;

private:
    bool hasStore() const { return season.number() >= CollectionConfig::kFirstShopSeason; }
    CardTask task() const { return {record["task"], season, now_}; }
    CardTask::Missing missing() const;
    bool isComplete(int set_idx) const;
    void increase(const char* field, double amount);
    double pay(double cash);
    void countForTask(bool isGolden, const Value& reply);
    void catchUp();

    Player& player_;
    int64_t now_;
};
