#include "src/Systems/CommonUI/Features.h"

#include "engine/core/Text.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/UI/Banner.h"

#include <stdexcept>

namespace {

struct Feature {
    std::string_view name;
    const char* service;
    const char* soon; // what its button says while nobody provides the service
    int level = 1;    // from which on it opens
};

const Feature kFeatures[] = {
    {"store", "StoreControl.openStore", "The store opens soon. Free coins wait below!"},
    {"deals", "PromotionControl.openDeals", "No deals today. Come back soon!"},
    {"events", "ActivityCenterControl.openCenter", "The next event is being prepared."},
    {"profile", "profileCtl.openProfile", "Your profile is being framed."},
    {"inbox", "InboxControl.openInbox", "No letters for you today."},
    {"achievements", "AchievementController.openMain", "Awards are being polished.", 5},
    {"rank", "weeklyTournamentCtl.openRank", "The next tournament starts soon.", 5},
    {"missions", "missionCtl.openMissions", "New missions arrive soon.", 2},
    {"quests", "questCtl.openQuest", "The quest map is being drawn.", 3},
    {"collection", "CollectionControl.openAlbum", "The album is being printed.", 2},
    {"vip", "VIPController.openVip", "The VIP lounge opens soon."},
    {"hero", "heroBookCtl.openBook", "The hero book is being written.", 15},
    {"perks", "royalPerksCtl.openPerks", "Royal perks arrive soon.", 5},
    {"wheel", "dailyWheelCtl.openWheel", "The lucky wheel is being oiled."},
};

const Feature& find(std::string_view name)
{
    for (const Feature& feature : kFeatures)
        if (feature.name == name) return feature;
    throw std::runtime_error("there is no feature " + std::string(name));
}

} // namespace

bool Features::isUnlocked(std::string_view name)
{
    return User::getInstance().getLevel() >= find(name).level;
}

void Features::open(std::string_view name, const Value& request)
{
    const Feature& feature = find(name);
    if (!isUnlocked(name)) return Banner::show(format("Opens at level %d. Keep spinning!", feature.level));
    if (!Services::isProvided(feature.service)) return Banner::show(feature.soon);
    Services::tell(feature.service, request);
}
