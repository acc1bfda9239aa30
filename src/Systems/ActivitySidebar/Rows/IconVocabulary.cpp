/*
 * Builds the parts from which a sidebar row is put together: tests that decide whether it shows,
 * and icons that pair a builder with a check that the build contains it. Most are closures that
 * take the entry and look things up by its key when they are called, so one test or icon can serve
 * many rows. Row joins them: the build check runs first, then the visibility test, and the builder
 * is kept for later. The chained setters change one property each and return the row.
 */
#include "src/Systems/ActivitySidebar/Rows/IconVocabulary.h"

#include "src/Common/CurrentScene.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

namespace SidebarIcons {

namespace {

ActivityCenterControl& hub()
{
    return ActivityCenterControl::getInstance();
}

bool hasController(const SidebarEntry& entry)
{
    return hub().getController(entry.key) != nullptr;
}

std::shared_ptr<BaseTipItem> iconOf(ActivityController* controller)
{
    // Null when there is no controller, or when what it makes is not a BaseTipItem.
    return controller ? std::dynamic_pointer_cast<BaseTipItem>(controller->createSideBar()) : nullptr;
}

Icon registeredIcon(std::function<std::string(const SidebarEntry&)> pathOf)
{
    return {[pathOf](const SidebarEntry& entry) { return ClassRegistry::create<BaseTipItem>(pathOf(entry)); },
            [pathOf](const SidebarEntry& entry) { return ClassRegistry::has(pathOf(entry)); }};
}

} // namespace

// The build check comes first in both(), so a row whose class is lacking never reaches its own
// test, nor the download that fetch() would start there.
Row::Row(std::string name, Test shows, Icon icon, std::optional<NewlyOpened> mark)
    : SidebarEntry{std::move(name), both(std::move(icon.isBuilt), std::move(shows)), std::move(icon.create),
                   std::move(mark)}
{
    // A mark without its own flag takes the activity's id, so a new id gives a fresh mark. Reads
    // key, because name has been moved from.
    if (newly_opened && newly_opened->keyFlag.empty())
        newly_opened->keyFlag = std::to_string(ActivityQueries::getActivityID(key));
}

Row& Row::height(float slotHeight)
{
    special_y = slotHeight;
    return *this;
}

Row& Row::package(std::function<std::string()> name)
{
    // The name is asked for each time the list is wanted, so it may change after the row is built.
    downloaded_key = [name = std::move(name)] { return std::vector<Res>{{DOWNLOAD_TYPE::SYSTEM, name()}}; };
    return *this;
}

Row& Row::package(const char* name)
{
    return package([name] { return name; });
}

Row& Row::noPackage()
{
    downloaded_key = [] { return std::vector<Res>{}; };
    return *this;
}

Row& Row::canCollect(Test test)
{
    can_collect = std::move(test);
    return *this;
}

// --- Visibility tests ---

Test gate(int level)
{
    return both(fromLevel(level), [](const SidebarEntry& entry) {
        // A kHidden unlock level removes the row, while any other level passes here even if the
        // player has not reached it.
        return hub().canShowActBSidebarAndThemeBroad(entry.key) &&
               hub().getActivityUnlockLevel(entry.key) != ActivityConfigEntry::kHidden;
    });
}

Test playable(int level)
{
    return both(fromLevel(level), [](const SidebarEntry& entry) { return hub().canPlay(entry.key); });
}

Test fromLevel(int level)
{
    return [level](const SidebarEntry&) { return User::getInstance().getLevel() >= level; };
}

Test ask(const char* question, Value request)
{
    return [question, request](const SidebarEntry&) {
        return static_cast<bool>(Services::value(question, request));
    };
}

Test fetch(Test test)
{
    return [test = std::move(test)](const SidebarEntry& entry) {
        auto& downloads = DownloadController::getInstance();
        // Comes before the test, so the package is requested even while the test says no.
        if (downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, entry.key))
            downloads.download(DOWNLOAD_TYPE::SYSTEM, entry.key);
        return test(entry);
    };
}

Test both(Test first, Test second)
{
    return [first = std::move(first), second = std::move(second)](const SidebarEntry& entry) {
        // The second test is not called when the first fails, so side effects in it, such as those
        // of fetch(), depend on the order.
        return first(entry) && second(entry);
    };
}

bool inTheme(const SidebarEntry&)
{
    return CurrentScene::inTheme();
}

bool outsideTheme(const SidebarEntry&)
{
    return !CurrentScene::inTheme();
}

Value stateOf(const SidebarEntry& entry)
{
    const ActivityConfigEntry* activity = hub().getActivityConfig(entry.key);
    return activity ? activity->state() : Value();
}

// --- Icons ---

Icon packIcon()
{
    return {
        [](const SidebarEntry& entry) { return hub().createObject<BaseTipItem>(entry.key, "SidebarItem"); }};
}

Icon packClass(const char* classKey)
{
    return orPackIcon(registeredIcon([classKey](const SidebarEntry& entry) {
        return hub().getResourceKeyByName(entry.key) + "/" + classKey;
    }));
}

Icon gameIcon()
{
    // Built like packIcon(), but the row takes no slot without a controller.
    return {packIcon().create, hasController};
}

Icon controllerIcon()
{
    return {[](const SidebarEntry& entry) { return iconOf(hub().getController(entry.key)); }, hasController};
}

Icon promoIcon()
{
    return {[](const SidebarEntry& entry) { return iconOf(hub().getPromoController(entry.key)); }};
}

Icon moduleIcon(const char* path)
{
    return registeredIcon([path](const SidebarEntry&) { return path; });
}

Icon serviceIcon(const char* question, Value request)
{
    return {[question, request](const SidebarEntry&) {
        return Services::value(question, request).object<BaseTipItem>();
    }};
}

Icon orPackIcon(Icon own)
{
    // Gives no isBuilt of its own, so the default true applies: a missing class leads to the
    // generic path instead of hiding the row.
    return {[own = std::move(own)](const SidebarEntry& entry) {
        return own.isBuilt(entry) ? own.create(entry) : packIcon().create(entry);
    }};
}

// --- NEW marks ---

NewlyOpened newMark()
{
    return {.hideOnLastDay = true};
}

NewlyOpened newMarkToTheEnd()
{
    return {};
}

} // namespace SidebarIcons
