/*
 * Turns a server reply, or a list read by position, into one WonCard, and derives from its fields
 * how the card is revealed and which pack it flies in. A wild card count above 0 decides both
 * answers before the other fields are looked at.
 */
#include "src/Systems/Collection/Cards/WonCard.h"

#include "src/Systems/Collection/CollectionAlbum.h"

std::optional<WonCard> WonCard::ofReward(const Value& reward)
{
    if (!reward["new_card"] && !reward["delta_wild_card"]) return {};
    WonCard won{CollectionAlbum::getCardInfo(reward["new_card"]).value_or(CardInfo{}),
                static_cast<int>(reward["delta_extra_points"].integer()), reward["is_overflow"].boolean(),
                static_cast<int>(reward["delta_wild_card"].integer())};
    if (Value pack = reward["pack_kind"])
        won.isPackGolden = pack.integer() == static_cast<int>(PackKind::Golden);
    return won;
}

WonCard WonCard::ofEntry(const Value& entry)
{
    auto at = [&](int place, int otherwise) { return static_cast<int>(entry[place].integer(otherwise)); };
    return {{at(1, 1), at(2, 1)}, at(3, 0), entry[4].boolean(), at(5, 0), entry[6].boolean()};
}

RevealState WonCard::state() const
{
    if (wild_count > 0) return RevealState::Wild;
    // Without extra points the card counts as a first copy, whatever is_overflow says: 0 points
    // with overflow set is New, 5 points with it set is Overflow.
    if (extra_points <= 0) return RevealState::New;
    return is_overflow ? RevealState::Overflow : RevealState::Duplicate;
}

PackKind WonCard::packKind() const
{
    if (wild_count > 0) return PackKind::Wild;
    return isPackGolden ? PackKind::Golden : PackKind::Normal;
}
