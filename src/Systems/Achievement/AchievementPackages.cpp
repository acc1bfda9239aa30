/*
 * Turns achievement screens, icons and popups into lists of packages, and starts their downloads.
 * The lists are all built by addPackage, which walks the dependency table and keeps them free of
 * duplicates. Downloads by level go through downloads_, whose callbacks store the progress in
 * percentage_ and pass it on as events.
 */
#include "src/Systems/Achievement/AchievementPackages.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Achievement/AchievementConfig.h"
#include "src/Systems/Achievement/AchievementEvents.h"

namespace {

/// Dependencies are looked for among the earlier rows only, so there can be no cycle.
void addPackage(AchievementPackages::List& list, const std::string& name,
                const AchievementConfig::Package* end = std::end(AchievementConfig::resource))
{
    // A name without a row in the searched range, such as an icon package missing from the table,
    // is still added, just without dependencies.
    Res package{DOWNLOAD_TYPE::SYSTEM, name};
    if (std::ranges::count(list, package) > 0) return;
    auto row = std::ranges::find(AchievementConfig::resource, end, name, &AchievementConfig::Package::name);
    // The found row becomes the new end, so the searched range shrinks with each step down.
    // Because the name is pushed after its dependencies, rows A, B needing A, and C needing B give
    // the list A, B, C.
    if (row != end)
        for (const std::string& dependency : row->dependencies) addPackage(list, dependency, row);
    list.push_back(package);
}

} // namespace

AchievementPackages::AchievementPackages()
    : downloads_(
          {.getResource =
               [] {
                   return List{{DOWNLOAD_TYPE::SYSTEM, AchievementConfig::kBase}};
               },
           .listen_level = false,
           .onDownloading =
               [this](double percentage) {
                   // The callback holds this, so the object must stay at its address for as long
                   // as downloads_ can report.
                   percentage_ = percentage;
                   EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::ON_DOWNLOADING, percentage);
               },
           .onDownloadFinish = [] { EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::ON_DOWNLOAD_FINISH); }})
{
}

AchievementPackages::List AchievementPackages::getAchievementResourceList(const std::string& name)
{
    List list;
    addPackage(list, name);
    return list;
}

bool AchievementPackages::isAchievementResourceReady(const std::string& name)
{
    // One missing dependency is enough to make the package count as not ready.
    return DownloadResource::getResourceListDownloadState(getAchievementResourceList(name)) == "ready";
}

std::string AchievementPackages::getAchievementIconPackage(AchievementId id)
{
    switch (id.category) {
    case AchievementCategory::Career:
        return "achievement_icon_career";
    case AchievementCategory::Events:
        return "achievement_icon_event";
    case AchievementCategory::Hidden:
        return "achievement_icon_hidden";
    default:
        // Themes have a package each, named by index, while the three categories above share one
        // package for all their achievements.
        return AchievementConfig::kThemeIcons + std::to_string(id.index);
    }
}

AchievementPackages::List AchievementPackages::getFinishDialogResourceList(const Value& data)
{
    List list = getAchievementResourceList(AchievementConfig::kAchievedPop);
    // Malformed keys are skipped, and two achievements of one category add its package once.
    auto addIcons = [&](const std::string& text) {
        if (auto key = AchievementKey::parse(text)) addPackage(list, getAchievementIconPackage(key->id));
    };
    for (const auto& [key, progress] : data["new_ach"].fields()) addIcons(key.text());
    // The theme's key is completed with task 1 just so that it parses; the package depends on the
    // theme alone.
    for (const auto& [theme, current] : data["new_theme_ach"].fields()) addIcons(theme.toText() + "_1");
    return list;
}

std::vector<PopupEntry::Package> AchievementPackages::packagesOfPopup(const std::string& key)
{
    using AchievementConfig::popupConfig;
    auto row = std::ranges::find(popupConfig, key, &AchievementConfig::PopupRow::key);
    // A popup without a row waits for the base package.
    if (row == std::end(popupConfig))
        return forPopupQueue(getAchievementResourceList(AchievementConfig::kBase));
    List list = getAchievementResourceList(row->download_key);
    for (const std::string& extra : row->extra_download_keys) addPackage(list, extra);
    return forPopupQueue(list);
}

std::vector<PopupEntry::Package> AchievementPackages::forPopupQueue(const List& list)
{
    std::vector<PopupEntry::Package> packages;
    for (const Res& res : list) packages.push_back({"system", res.key});
    return packages;
}

void AchievementPackages::triggerAchievementResourceDownload()
{
    for (const AchievementConfig::Package& row : AchievementConfig::resource) {
        // Level 0 means that the row is not fetched from here. Rows above the player's level are
        // passed over, so a call after a level-up can start more of them.
        if (row.download_start_level == 0 || User::getInstance().getLevel() < row.download_start_level)
            continue;
        // Sent without its dependencies, which start by the levels of their own rows. Only the
        // base package asks for the component callbacks, since percentage_ stands for that
        // package.
        downloads_.downloadResourceList({{DOWNLOAD_TYPE::SYSTEM, row.name}},
                                        {.priority = row.priority,
                                         .cb_key = "achievement_trigger",
                                         .require_resource_config = true,
                                         .notify_component_callbacks = row.name == AchievementConfig::kBase});
    }
}

/// They are not forced, since a theme opens without them.
void AchievementPackages::prepareSlotsThemeLoadingResource(int theme_id)
{
    // Uses the same name as the icon binding, so the package fetched here is the one that the
    // seals wait for.
    std::string name = getAchievementIconPackage({AchievementCategory::Slots, theme_id});
    DownloadController& downloads = DownloadController::getInstance();
    if (downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, name)) downloads.download(DOWNLOAD_TYPE::SYSTEM, name);
}

double AchievementPackages::getDownloadProgress() const
{
    // percentage_ changes only in the progress callback, so the end of the download is asked for
    // separately.
    return downloads_.hasDownloadEnd() ? 100 : percentage_;
}
