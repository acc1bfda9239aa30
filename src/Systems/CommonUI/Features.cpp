#include "src/Systems/CommonUI/Features.h"

#include "engine/core/Text.h"
#include "src/Model/User.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Collection.h"
#include "src/Ports/EventsCenter.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Profile.h"
#include "src/Ports/Store.h"
#include "src/UI/Banner.h"

#include <stdexcept>

namespace {

struct MenuScreen {
    std::string_view name;
    const Port<void()>* open; // null for a screen that this product does not have
    const char* soon;         // what its button says while nobody provides the port
    int level = 1;            // from which on it opens
};

const MenuScreen kMenuScreens[] = {
    {"store", &Ports::Store::openStore, "The store opens soon. Free coins wait below!"},
    {"deals", &Ports::Store::openDeals, "No deals today. Come back soon!"},
    {"events", &Ports::EventsCenter::openCenter, "The next event is being prepared."},
    {"profile", &Ports::Profile::openProfile, "Your profile is being framed."},
    {"inbox", &Ports::Inbox::openInbox, "No letters for you today."},
    {"achievements", &Ports::Achievements::openMain, "Awards are being polished.", 5},
    {"rank", nullptr, "The next tournament starts soon.", 5},
    {"missions", nullptr, "New missions arrive soon.", 2},
    {"quests", nullptr, "The quest map is being drawn.", 3},
    {"collection", &Ports::Collection::openAlbum, "The album is being printed.", 2},
    {"vip", nullptr, "The VIP lounge opens soon."},
    {"hero", nullptr, "The hero book is being written.", 15},
    {"perks", nullptr, "Royal perks arrive soon.", 5},
    {"wheel", nullptr, "The lucky wheel is being oiled."},
};

const MenuScreen& menuScreen(std::string_view name)
{
    for (const MenuScreen& screen : kMenuScreens)
        if (screen.name == name) return screen;
    throw std::runtime_error("there is no feature " + std::string(name));
}

} // namespace

bool Features::isUnlocked(std::string_view name)
{
    return User::getInstance().getLevel() >= menuScreen(name).level;
}

void Features::open(std::string_view name)
{
    const MenuScreen& screen = menuScreen(name);
    if (!isUnlocked(name)) return Banner::show(format("Opens at level %d. Keep spinning!", screen.level));
    if (!screen.open || !screen.open->isProvided()) return Banner::show(screen.soon);
    (*screen.open)();
}
