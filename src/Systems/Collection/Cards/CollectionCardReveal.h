#pragma once

#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/Cards/WonCard.h"

/// A won card at the size of a reward dialog (about 250 x 340), centred on its position. It shows the plain
/// card until playAction() tells what it was worth. A wild card comes with its count and its expiry, and
/// reaches 400 below the position.
///
///     auto& card = holder.add(std::make_shared<CollectionCardReveal>(*WonCard::ofReward(reply)));
///     card.playAction();
class CollectionCardReveal : public Node {
public:
    static constexpr float kCardScale = 1.56f;

    /// `from` is the card view's origin.
    explicit CollectionCardReveal(const WonCard& won, const std::string& from = "collect_pack");

    RevealState state() const { return won_.state(); }
    /// The child `card_item`, at z 2: between the two halves of a pack. Null for a wild card.
    CollectionCardItem* cardItem() const { return find<CollectionCardItem>("card_item"); }

    /// Plays the reveal with its sound, and tags the set of a new card. Returns the seconds until the result
    /// can be read.
    double playAction();
    /// Before a flight: a stamp without a card under it fades.
    void fadeLooseStamp();

private:
    void createWildCard();
    void addWildExpiry();
    void revealNew();
    void revealDuplicate();
    double revealOverflow();
    Node& addStamp(Vec2 position);

    WonCard won_;
};
