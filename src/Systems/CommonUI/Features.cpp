/*
 * Looks up screens by name in one table, which pairs each with the port that opens it and the
 * level that it needs. All three functions go through menuScreen(), so a new screen needs only a
 * row there. open() tries the screen, then its preview, then a banner.
 */
#include "src/Systems/CommonUI/Features.h"

#include "engine/core/Text.h"
#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Model/User.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Collection.h"
#include "src/Ports/EventsCenter.h"
#include "src/Ports/FortuneChest.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Profile.h"
#include "src/Ports/Store.h"
#include "src/UI/Banner.h"

#include <stdexcept>

namespace {

// The ports are referred to, not copied, so isPresent() tells whether one is provided at the time
// of the call.
struct MenuScreen {
    std::string_view name;
    const Port<void()>& open;
    int level = 1;                         // from which on it opens
    const Port<bool()>* preview = nullptr; // before that level; false when it has nothing to show
};

const MenuScreen kMenuScreens[] = {
    {"store", Ports::Store::openStore},
    {"chip_store", Ports::Store::openChipStore},
    {"deals", Ports::Store::openDeals},
    {"events", Ports::EventsCenter::openCenter},
    {"profile", Ports::Profile::openProfile},
    {"inbox", Ports::Inbox::openInbox},
    {"achievements", Ports::Achievements::openMain, AchievementDefinitions::kUnlockLevel},
    {"fortune_chest", Ports::FortuneChest::openChest},
    {"collection", Ports::Collection::openAlbum, 2, &Ports::Collection::showStoredPacks},
};

const MenuScreen& menuScreen(std::string_view name)
{
    for (const MenuScreen& screen : kMenuScreens)
        if (screen.name == name) return screen;
    // A name without a row throws, also from isPresent(), rather than counting as absent.
    throw std::runtime_error("there is no feature " + std::string(name));
}

} // namespace

bool Features::isPresent(std::string_view name)
{
    return menuScreen(name).open.isProvided();
}

bool Features::isUnlocked(std::string_view name)
{
    return User::getInstance().getLevel() >= menuScreen(name).level;
}

void Features::open(std::string_view name)
{
    const MenuScreen& screen = menuScreen(name);
    if (isUnlocked(name)) return screen.open();
    // For "collection" at level 1, stored packs are shown if there are some; otherwise the banner
    // names level 2.
    if (screen.preview && (*screen.preview)()) return;
    Banner::show(format("Opens at level %d. Keep spinning!", screen.level));
}
