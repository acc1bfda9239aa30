/*
 * Answers questions about the signed-in player's achievements by joining the player's data, the
 * definitions and the server clock, and builds the badge for a private level's benefit. Nothing is
 * cached here: each query reads its sources again, so results follow the data without a refresh
 * call. The one thing written is the viewed mark on the device.
 */
#include "src/Systems/Achievement/AchievementModel.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/Counted.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Achievement/AchievementConfig.h"
#include "src/Systems/Achievement/AchievementPackages.h"
#include "src/UI/CreatorUITools.h"

#include <cmath>

namespace {

std::string viewedMarkOf(AchievementId id)
{
    return nameOf(id.category) + "_achievement_viewed_" + std::to_string(id.index);
}

} // namespace

Value AchievementModel::getAchievementData() const
{
    return DataCenter::get("user.achievement");
}

bool AchievementModel::isAvailable() const
{
    return User::getInstance().getLevel() >= AchievementDefinitions::kUnlockLevel;
}

bool AchievementModel::isDownloadResLevelAvailable() const
{
    return User::getInstance().getLevel() >= AchievementConfig::kPreloadLevel;
}

AchievementModel::Favourites AchievementModel::getFavourites() const
{
    Favourites favourites;
    // Slots are numbered from 1 in the data, while the array starts at 0.
    for (int slot = 1; auto& seal : favourites)
        seal = FavouriteKey::parse(getAchievementData()["favourite"][slot++].text());
    return favourites;
}

std::vector<MarketItem> AchievementModel::getMarketItems(MarketItem::Type type) const
{
    std::vector<MarketItem> items = definitions().market();
    // The clock is read once, in milliseconds, so all items are compared with the same second. An
    // item whose time equals now is already on offer.
    std::erase_if(items, [type, now = ServerClock::getServerTime() / 1000](const MarketItem& item) {
        return item.type != type || static_cast<double>(item.time) > now;
    });
    return items;
}

bool AchievementModel::isOwned(const MarketItem& item) const
{
    // Types without an owned list end here as not owned, before the user data is read.
    return item.ownedList() && DataCenter::get("user")[item.ownedList()].placeOf(item.index) > 0;
}

bool AchievementModel::shouldShowAchievementNew(AchievementId id) const
{
    return std::ranges::count(AchievementConfig::kNew, id) > 0 &&
           libMM::getIntegerForKey(viewedMarkOf(id)) != 1;
}

void AchievementModel::setAchievementViewed(AchievementId id)
{
    libMM::setIntegerForKey(viewedMarkOf(id), 1);
}

Node* AchievementModel::createBefinitsNode(Node& parent, bool isLeft, PrivateBenefit kind) const
{
    const PrivateLevel& level = definitions().privateLevel(getPrivateLevelData());
    // Checked before anything is added, so a null result leaves the parent unchanged.
    if (!isAvailable() || level.benefit(kind) <= 0 ||
        !AchievementPackages::isAchievementResourceReady(AchievementConfig::kBase))
        return nullptr;
    Node& badge = parent.add(std::make_shared<Node>());
    badge.setName("benefits");
    badge.setRotation(isLeft ? -10 : 10);
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/benefits", badge);
    for (int step = 1; step <= 5; ++step)
        badge.need(format("root.count_node.count_%d", step)).setVisible(step == level.step());
    badge.need<Sprite>("root.icon")
        .setPicture(format("achievement_packs/achievement_base/nopack/private_%d.png", level.tier()));
    // The benefit is a fraction: 0.25 becomes "+25%". Fourteen digits hide rounding noise, as in
    // 0.07 * 100, which is slightly more than 7.
    badge.need<Label>("root.text").setText(format("+%.14g%%", level.benefit(kind) * 100));
    return &badge;
}

std::string AchievementModel::convertTimeToDesc(double timestamp)
{
    constexpr int kTwoWeeks = 336; // hours
    double elapsed = std::floor(ServerClock::getServerTime() / 1000) - timestamp;
    // The lower bound makes a moment just past, or one in the future, read as one minute. The
    // upper bound keeps the cast within int and still lies far beyond two weeks.
    int minutes = static_cast<int>(std::clamp(elapsed / 60, 1.0, 1e6)), hours = minutes / 60;
    if (hours == 0) return counted("{} min(s) ago", minutes);
    // 5400 seconds are 90 minutes, shown as 1 h and 30 minutes; 7200 seconds leave no minutes and
    // give "2 h ago".
    if (hours < 24)
        return format("%d h ", hours) + (minutes % 60 == 0 ? "ago" : counted("{} min(s) ago", minutes % 60));
    // Whole days are rounded down: 47 hours count as 1 day, 336 as 14, and 337 falls into the last
    // text.
    return hours <= kTwoWeeks ? counted("{} day(s) ago", hours / 24) : "Over 14 days ago";
}
