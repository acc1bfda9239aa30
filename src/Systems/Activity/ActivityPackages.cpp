/*
 * Maps activity names to download packages, fetches those packages and hands out classes, popups
 * and controllers that depend on them. A name leads to a configuration entry, from there to a
 * package key, and the key to the DownloadController. Downloads run on two paths: the loading
 * screen forces what is in `loginDownloadList`, and the background path skips that list, so it has
 * to be filled first. Packages for the next day are collected in `preloadActivityRes_` and
 * requested by a later call.
 */
#include "src/Systems/Activity/ActivityPackages.h"

#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/ThemeDownloads.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr DOWNLOAD_TYPE kSystem = DOWNLOAD_TYPE::SYSTEM;

DownloadController& downloads()
{
    return DownloadController::getInstance();
}

// An empty key counts as complete here and as not needed in isNeeded, so an activity without a
// package holds nothing up.
bool isComplete(const std::string& key)
{
    return key.empty() || downloads().checkFileDownloadEnd(kSystem, key);
}

bool isNeeded(const std::string& key)
{
    return !key.empty() && downloads().needDownload(kSystem, key);
}

bool isPlayableAhead(int theme)
{
    return ThemeDownloads::checkThemeLoadingImgAndCodeDownloadEnd(theme);
}

bool hasPackagePerTheme(const ActivityConfigEntry& entry)
{
    return entry.theme_activity && !entry.system_theme_activity;
}

/// The package for downloads in the background; empty for a theme activity whose theme is not known.
std::string backgroundKey(const ActivityConfigEntry& entry, int theme)
{
    // Theme 12007 and a plain key of `quest` give `quest_12007`. A negative theme means unknown; 0
    // is still taken as a theme.
    if (hasPackagePerTheme(entry)) return theme < 0 ? "" : entry.plainKey() + "_" + std::to_string(theme);
    return entry.resource_key_func ? entry.resource_key_func() : entry.plainKey();
}

/// An advert may open the popup of another activity, which is named after that one.
std::string ownerOfPopup(std::string_view opener, std::string_view popupKey)
{
    constexpr std::string_view kEnding = "_popup";
    // `summer_offer_2026_popup` becomes `summer_offer_2026`. When that is no configured activity,
    // the opener itself is the owner.
    if (popupKey.ends_with(kEnding)) popupKey.remove_suffix(kEnding.size());
    return std::string(ActivityPackages::getActivityConfig(popupKey) ? popupKey : opener);
}

// Looks for the activity's own class first and for a shared one second. The own class is returned
// as soon as it is registered, while the shared one also waits until the package needs no
// download. The result is empty when neither fits.
ClassRegistry::Factory findClass(std::string_view name, std::string_view classKey, const char* errorRecord)
{
    std::string package = ActivityPackages::getResourceKeyByName(name);
    if (package.empty()) return {};
    if (classKey.starts_with('/')) classKey.remove_prefix(1);
    std::string own = package + "/" + std::string(classKey),
                generic = "Systems/Activity/Generic/" + std::string(classKey);
    // For a mini game a class of this folder takes the place of the generic one, provided that it
    // is registered.
    if (std::string shared = "Systems/Activity/MiniGame/" + std::string(classKey);
        MiniGameController::find(name) && ClassRegistry::has(shared))
        generic = shared;
    if (ClassRegistry::has(own))
        return [own](const Value& data, Once<> closed) {
            return ClassRegistry::create(own, data, std::move(closed));
        };
    // A shared class is not tied to one activity, so it gets the name along with the data; an own
    // class gets the data alone.
    if (ClassRegistry::has(generic) && !isNeeded(package))
        return [generic, name = std::string(name)](const Value& data, Once<> closed) {
            return ClassRegistry::create(generic, {{"activity_name", name}, {"data", data}},
                                         std::move(closed));
        };
    if (downloads().hasResConfig(kSystem, package))
        send_codeInfo_VL(Splunk_Type::Error,
                         {{"msg", errorRecord},
                          {"hotV", Config::HOTUPDATE_VERSION},
                          {"scriptV", downloads().getResVersion(kSystem, package).value_or(0)},
                          {"filePath", own},
                          {"needDownload", isNeeded(package) ? "true" : "false"},
                          {"errorMsg1", isNeeded(package) ? "the package is not installed"
                                                          : "the package has no such class"}});
    return {};
}

} // namespace

// --- Keys ---

std::string ActivityPackages::getResourceKeyByName(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return "";
    // The order counts: a known theme comes before a link, and a link before the entry's own key
    // function. The plain key is the last resort.
    if (auto theme = getThemeActivityTid(name)) return entry->plainKey() + "_" + std::to_string(*theme);
    if (std::string link = getGuideAttentionId(name); !link.empty()) return entry->plainKey() + link;
    return entry->resource_key_func ? entry->resource_key_func() : entry->plainKey();
}

std::string ActivityPackages::getActivityNameByResKey(std::string_view key)
{
    if (getResourceKeyByName(key) == key) return std::string(key); // adverts share the package of their event
    // A package that an activity only borrows, such as the common tips, is not named after it.
    for (const ActivityConfigEntry& entry : ActivityConfig::getInstance().activityConfig())
        if (key.starts_with(entry.plainKey()) && getResourceKeyByName(entry.name) == key) return entry.name;
    return "";
}

std::string ActivityPackages::getGuideAttentionId(Name name)
{
    constexpr const char* kLinks[] = {"_fb", "_ins", "_YouTuBe", "_twitter"};
    if (name != "guide_attention" || !getActivityConfig(name)) return "";
    int link = idOf(states().at("30032.link_type"));
    // Link types count from 1: 2 gives `_ins`, while 0 and 5 give an empty string.
    return link >= 1 && link <= std::ssize(kLinks) ? kLinks[link - 1] : "";
}

void ActivityPackages::changeAcDownloadKey(Name name, std::optional<int> themeId)
{
    ActivityConfigEntry* entry = ActivityConfig::getInstance().find(name);
    // Built from the name and not from the former key, so a second call with another theme does
    // not append to the first. The entry is the shared one, so later lookups see the change.
    if (entry && entry->theme_activity && themeId) entry->package(entry->name + std::to_string(*themeId));
}

std::vector<Res> ActivityPackages::getActivityResourceKeys(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return {};
    std::vector<Res> all;
    // Drops empty keys and duplicates but keeps the order. A theme that stands in both lists below
    // is entered once for each of its two types.
    auto add = [&all](Res res) {
        if (!res.key.empty() && std::ranges::count(all, res) == 0) all.push_back(std::move(res));
    };
    auto related = entry->related();
    add({kSystem, entry->plainKey()});
    for (const std::string& key : related.keys) add({kSystem, key});
    for (const auto& themes : {related.themeKey, related.relative_theme_key})
        for (int theme : themes)
            for (auto type : {DOWNLOAD_TYPE::THEMELOADING, DOWNLOAD_TYPE::THEMELOADING2})
                add({type, std::to_string(theme)});
    return all;
}

// --- Are they there? ---

bool ActivityPackages::isActivityDownloaded(Name name)
{
    std::string key = getResourceKeyByName(name);
    // An unknown activity has an empty key, which isComplete would accept, so it is turned away
    // first. This also guarantees the configuration that the next line dereferences.
    if (key.empty() || !isComplete(key)) return false;
    auto related = getActivityConfig(name)->related();
    return std::ranges::all_of(related.themeKey, isPlayableAhead) &&
           std::ranges::all_of(related.keys, isComplete);
}

// Differs from isActivityDownloaded in three ways: an unknown activity counts as done, the plain
// key is used in place of the computed one, and the themes come from `relative_theme_key`.
bool ActivityPackages::checkActivityAndRelativeResourceDownloadEnd(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return true;
    auto related = entry->related();
    return isComplete(entry->plainKey()) && std::ranges::all_of(related.keys, isComplete) &&
           std::ranges::all_of(related.relative_theme_key, isPlayableAhead);
}

// Returns true when there is nothing to wait for, and then the callback is not called: the caller
// goes on by itself. False means that the callback is kept until this package has arrived.
bool ActivityPackages::registerDownloadCallback(Name name, const Object& node, std::function<void()> callback)
{
    std::string key = getResourceKeyByName(name);
    if (isComplete(key) || !callback) return true;
    auto heard = [key, &node, callback = std::move(callback)](const Value& package) {
        if (package["down_type_enum"] != kSystem || package["down_key"] != key) return;
        auto call = callback; // this listener ends in the next line
        EventCenter::removeObjectEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, node);
        // Comes after the removal, so that the callback can register the node again without losing
        // the new listener.
        call();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, heard, node);
    return false;
}

// --- Downloads on the loading screen ---

void ActivityPackages::downloadCActivity(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return;
    auto related = entry->related();
    related.keys.push_back(entry->plainKey());
    for (const std::string& key : related.keys)
        if (!key.empty()) downloads().forceEntranceDownload(kSystem, key, DOWN_FORCE_TYPE::C_ACTIVITY);
    for (int theme : related.themeKey) ThemeDownloads::ForceEntranceThemeDownload(theme);
}

void ActivityPackages::handleCActivityDownload(Name activity_name, bool is_login, const Value& activity)
{
    const ActivityConfigEntry* entry = getActivityConfig(activity_name);
    if (!entry || entry->plainKey().empty()) return;
    // Has to precede the download below, which reads the plain key. A negative id means that the
    // record names no theme.
    if (int theme = idOf(activity["tid"]); theme >= 0) changeAcDownloadKey(activity_name, theme);
    if (is_login) addLoginDownloadList(activity_name);
    downloadCActivity(activity_name);
}

void ActivityPackages::forceDownloadLoginActivity() const
{
    for (const std::string& name : loginDownloadList) downloadCActivity(name);
}

void ActivityPackages::filterSignActForForceDownload()
{
    for (const auto& sign : ActivityTables::SignActConfig()) {
        const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(sign.id);
        // Only a sign activity that is configured, has a state and is unlocked joins the list; the
        // null test has to stay in front.
        if (entry && !entry->state().empty() && isActivityUnlocked(sign.id))
            addLoginDownloadList(entry->name);
    }
}

void ActivityPackages::checkConditionalActivityDownload()
{
    for (const auto& row : ActivityTables::ConditionalActivityConfig()) {
        if (!row.isConditionalConfigNeeded(row)) continue;
        // When `hasResourceKey` is false, `ActivityName` names an activity, which brings its
        // related packages along. Otherwise it is itself the package key, forced on the loading
        // screen or fetched in the background.
        if (!row.hasResourceKey)
            handleCActivityDownload(row.ActivityName, row.isDownloadOnGameLoading);
        else if (row.isDownloadOnGameLoading)
            downloads().forceEntranceDownload(kSystem, row.ActivityName);
        else if (isNeeded(row.ActivityName))
            downloads().download(kSystem, row.ActivityName);
    }
}

// --- Downloads in the background ---

void ActivityPackages::downloadResAfterLogin() const
{
    for (const auto& [id, record] : activityData.fields()) {
        const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(idOf(id));
        if (!entry || loginDownloadList.contains(entry->name)) continue;
        std::string own = backgroundKey(*entry, idOf(states()[id.toText()]["tid"]));
        // A per-theme package with no known theme is skipped along with its related ones. For
        // other activities an empty key only means no package of their own, and the related ones
        // are still fetched.
        if (own.empty() && hasPackagePerTheme(*entry)) continue;
        auto related = entry->related();
        if (isNeeded(own)) downloads().download(kSystem, own);
        for (int theme : related.themeKey) ThemeDownloads::DownloadThemeCompleteResource(theme);
        for (const std::string& key : related.keys)
            if (isNeeded(key)) downloads().download(kSystem, key);
    }
}

void ActivityPackages::preloadNextDayActivity(const Value& nextDayList)
{
    preloadActivityRes_.clear();
    for (const Value& record : nextDayList["lobby_display"].list()) {
        const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(idOf(record["type"]));
        if (!entry) continue;
        int theme = getThemeActivityTid(entry->name).value_or(idOf(record.at("personal.tid.1")));
        std::string own = backgroundKey(*entry, theme);
        // With the own package in place, a per-theme activity is left out at once, and another one
        // only when its related packages are there too.
        if (!isNeeded(own) &&
            (hasPackagePerTheme(*entry) || checkActivityAndRelativeResourceDownloadEnd(entry->name)))
            continue;

        auto related = entry->related();
        // Entered even when it is complete or empty, as preloadNextDayActivityRes tests the keys
        // again.
        preloadActivityRes_.push_back({kSystem, own});
        for (const std::string& key : related.keys)
            if (isNeeded(key)) preloadActivityRes_.push_back({kSystem, key});
        for (int id : related.themeKey) {
            if (isPlayableAhead(id)) continue;
            using enum DOWNLOAD_TYPE;
            for (auto type : {THEME, THEMEICON, THEMELOADING, THEMELOADING2})
                preloadActivityRes_.push_back({type, std::to_string(id)});
        }
    }
}

void ActivityPackages::preloadNextDayActivityRes() const
{
    // Tested once more because a package may have come since the list was made.
    for (const auto& [type, key] : preloadActivityRes_)
        if (!key.empty() && downloads().needDownload(type, key)) downloads().preloadRes({type, key, nullptr});
}

// --- Classes and controllers ---

ClassRegistry::Factory ActivityPackages::getObjectClass(Name name, std::string_view classKey)
{
    return findClass(name, classKey, "require_activity_script_error2");
}

ClassRegistry::Factory ActivityPackages::getObjectClassIfDownloaded(Name name, std::string_view classKey)
{
    return isActivityDownloaded(name) ? getObjectClass(name, classKey) : nullptr;
}

ClassRegistry::Factory ActivityPackages::getActivityDialogClass(Name name, std::string_view dialogKey)
{
    return findClass(name, dialogKey, "require_activity_script_error");
}

void ActivityPackages::preparePopup(Name name, const std::string& popupKey)
{
    auto& popups = PopupController::getInstance();
    // A popup that was configured elsewhere is left alone. One made here is made anew on each
    // call, because its package key can change with the theme or the link.
    if (popups.getPopupDialogConfig(popupKey) && !genericPopups_.contains(popupKey)) return;
    genericPopups_.insert(popupKey);
    std::string owner = ownerOfPopup(name, popupKey);
    auto create = [owner](const std::string&, const Value& data) {
        // Looked up when the popup is created and not before, so a package that arrives in between
        // is taken into account.
        auto dialog = getActivityDialogClass(owner, "ActivityDialog");
        return dialog ? std::dynamic_pointer_cast<CreatorNode>(dialog(data, {})) : nullptr;
    };
    PopupEntry entry{.create = create, .mode = PopupEntry::Mode::WaitCanSkip};
    if (std::string key = getResourceKeyByName(owner); !key.empty())
        entry.packages.push_back({"system", key});
    entry.packages.push_back({"system", "activity_common"}); // for the generic dialogs
    popups.mergePopupConfig(popupKey, std::move(entry));
}

void ActivityPackages::addController(Name name, ActivityController& controller)
{
    controllers_[std::string(name)] = controller;
}

ActivityController* ActivityPackages::getController(Name name) const
{
    auto found = controllers_.find(name);
    return found == controllers_.end() ? nullptr : found->second.get();
}

ActivityController* ActivityPackages::getPackageController(Name name) const
{
    return isNeeded(getResourceKeyByName(name)) ? nullptr : getController(name);
}

ActivityController* ActivityPackages::getPromoController(Name name)
{
    // Makes a generic controller only for a configured activity that has none.
    // `genericControllers_` keeps it alive; the return below can still be null while the package
    // needs a download.
    if (!getController(name) && getActivityConfig(name))
        genericControllers_.push_back(
            std::make_shared<BaseActController>(ActivityBaseConfig{.name = std::string(name)}));
    return getPackageController(name);
}
