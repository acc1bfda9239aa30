#pragma once

#include "rules/Achievement/AchievementProgress.h"

class Node;

/// The signed-in player's achievements: `user.achievement`, and the marks that the device keeps.
class AchievementModel : public AchievementProgress {
public:
    using Favourites = std::array<std::optional<FavouriteKey>, AchievementDefinitions::kFavouriteSlots>;

    /// Null before the login.
    Value getAchievementData() const override;
    bool isAvailable() const;
    bool isDownloadResLevelAvailable() const;

    /// By slot. A slot whose key is malformed is empty; a key may name a seal that has no definition.
    Favourites getFavourites() const;
    /// What the token store offers now, owned or not, in the order of the definitions.
    std::vector<MarketItem> getMarketItems(MarketItem::Type type) const;
    /// True for an avatar, frame or background that the player has.
    bool isOwned(const MarketItem& item) const;

    /// True for a recently added achievement that the player has not seen.
    bool shouldShowAchievementNew(AchievementId id) const;
    void setAchievementViewed(AchievementId id);

    /// Adds the badge that shows a benefit of the private level. Null when the player has no such benefit, or
    /// the badge's package is missing.
    Node* createBefinitsNode(Node& parent, bool isLeft, PrivateBenefit kind) const;

    /// How long ago a time in seconds lies: "5 mins ago".
    static std::string convertTimeToDesc(double timestamp);
};
