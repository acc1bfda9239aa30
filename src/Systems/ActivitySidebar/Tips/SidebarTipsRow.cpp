/*
 * Supplies the functions from which the rows of tips are put together, and the builders that make
 * their bubbles. A factory such as tip() or pack() fills a row, and the chained methods then
 * change single fields of it. Builders, icon names and package names are kept as functions, so
 * controllers, seasons and registered classes are looked up when a tip is queued or shown, not
 * when the table is built.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsRow.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Model/libMM.h"
#include "src/Ports/Collection.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"
#include "src/Systems/Stamp/StampControl.h"
#include "src/UI/CreatorUITools.h"

namespace {

std::shared_ptr<Node> makeBubble(const std::string& path, const std::string& activity, const Value& data)
{
    // A class registered under this path wins; without one the activity gets the generic
    // SidebarTip.
    if (ClassRegistry::has(path)) return ClassRegistry::create<Node>(path, data);
    return std::make_shared<SidebarTip>(activity, data);
}

std::shared_ptr<Node> makePackBubble(const std::string& activity, const std::string& classKey,
                                     const Value& data)
{
    // The path is the activity's resource key, a slash and the class key, and has to match the
    // registered name exactly.
    return makeBubble(ActivityPackages::getResourceKeyByName(activity) + "/" + classKey, activity, data);
}

std::shared_ptr<Node> makeLayoutBubble(const std::string& path)
{
    auto& layouts = CreatorUITools::getInstance();
    // A layout that does not exist gives null, which lets callers fall back to another or leave
    // the page empty.
    return layouts.hasLayout(path) ? layouts.createUi(path) : nullptr;
}

} // namespace

// Like the other chained methods it works on a temporary row only and moves it onward, so a chain
// in a table copies nothing.
SidebarTipsRow SidebarTipsRow::ofType(std::string name) &&
{
    type = std::move(name);
    return std::move(*this);
}

SidebarTipsRow SidebarTipsRow::inPackage(std::string package) &&
{
    return std::move(*this).inPackage([package] { return package; });
}

SidebarTipsRow SidebarTipsRow::inPackage(Text package) &&
{
    downloaded_key = std::move(package);
    return std::move(*this);
}

SidebarTipsRow SidebarTipsRow::withoutIconTap() &&
{
    disable_enter_btn = [] { return true; };
    return std::move(*this);
}

SidebarTipsRow SidebarTipsRow::untilCollected() &&
{
    cannot_be_closed = true;
    return std::move(*this);
}

namespace TipsRows {

SidebarTipsRow tip(std::string key, const std::string& icon, Builder builder)
{
    auto name = [icon] { return icon; };
    // The values follow the order of the fields: key, type, icon, package, builder. The last two
    // fields keep their defaults, so the tip can be closed and its icon tapped.
    return {std::move(key), icon, name, name, std::move(builder)};
}

SidebarTipsRow pack(std::string key, const std::string& activity, const std::string& classKey)
{
    // Activity and class key are bound in front, which leaves the data as the one argument that a
    // Builder takes.
    return tip(std::move(key), activity, std::bind_front(makePackBubble, activity, classKey));
}

SidebarTipsRow pack(const std::string& activity, const std::string& classKey)
{
    return pack(activity, activity, classKey);
}

SidebarTipsRow pass(const std::string& activity, const std::string& classKey)
{
    SidebarTipsRow row = tip(activity, activity, [activity, classKey](const Value& queued) {
        // The extra fields go into a copy, so the queued record stays as it was. Data that is not
        // a table is replaced by an empty one, since fields can only be set on a table.
        Value data = queued.isTable() ? queued.deepCopy() : Value::table();
        data.set("clsName", classKey);
        data.set("tipKey", activity);
        ActivityController* ctl = ActivityCenterControl::getInstance().getPackageController(activity);
        if (ctl) data.set("ctl", ctl->shared_from_this());
        auto own = ctl ? ctl->createSideTipNode(data) : nullptr;
        // The generic path receives the enlarged data too, including the controller if there is
        // one.
        return own ? own : makePackBubble(activity, classKey, data);
    });
    // Asked anew for each tip that is queued. For an activity with the ID 7 it reads the stored
    // number under 7_FirstGetToken and switches the tap off when that is 1.
    row.disable_enter_btn = [activity] {
        return libMM::getIntegerForKey(
                   std::to_string(ActivityQueries::getActivityID(activity)) + "_FirstGetToken", 0) == 1;
    };
    return row;
}

SidebarTipsRow questChallenge()
{
    auto name = [] { return Services::value("QuestChallengeControl.getQuestChallengeActName").text(); };
    auto package = [] {
        return Services::value("QuestChallengeControl.getQuestChallengeDownloadKey").text();
    };
    // Type and key are fixed, while the name, which serves as both icon and bubble path, is asked
    // from the service each time it is needed.
    return {"quest_challenge", "quest_challenge", name, package,
            [name](const Value& data) { return makePackBubble(name(), "SidebarTip", data); }};
}

Builder featureClass(std::string path, Value arguments)
{
    return [path, arguments](const Value& data) {
        // Arguments of the row replace the queued data altogether and are not merged with it. Each
        // bubble gets its own copy, as the row lives on and may build more.
        return ClassRegistry::create<Node>(path, arguments.exists() ? arguments.deepCopy() : data);
    };
}

Builder classOrGeneric(std::string path, std::string activity)
{
    return std::bind_front(makeBubble, std::move(path), std::move(activity));
}

Builder layout(std::string path)
{
    return [path](const Value&) { return makeLayoutBubble(path); };
}

Builder byController(std::string activity)
{
    return [activity](const Value& data) {
        ActivityController* ctl = ActivityCenterControl::getInstance().getController(activity);
        return ctl ? ctl->createSideTipNode(data) : nullptr;
    };
}

std::string stampSeason()
{
    // Season 12 gives stamp_season_12, which serves both as the package name and as the start of a
    // layout path.
    return "stamp_season_" + std::to_string(StampControl::getInstance().getSeason());
}

std::string collectionSeason()
{
    return Ports::Collection::getSeasonResourceKey("collection_main_season").value_or("");
}

std::shared_ptr<Node> stampLockBubble(const Value&)
{
    return makeLayoutBubble(stampSeason() + "/ui/stamp_sidebar_tip1");
}

std::shared_ptr<Node> seasonCardBubble(const Value&)
{
    auto bubble = makeLayoutBubble(collectionSeason() + "/ui/sidebar_tip1");
    if (!bubble) bubble = makeLayoutBubble("collection/ui/sidebar_tip1"); // for seasons without their own
    auto* label = bubble ? bubble->find<Label>("root.label_coins") : nullptr;
    Value task = Ports::Collection::getSeasonTask();
    // Without a label or a prize the bubble is still shown, with the text of its layout.
    if (!label || task["prize"].empty()) return bubble;

    double rate = task["extra_rate"].number(1);
    // The higher rate counts only while its end lies ahead: 1000 coins at a rate of 1.5 are shown
    // as 1500 until then and as 1000 afterwards.
    bool isRaised =
        rate > 1 && task["end_ts"].number() > 0 && ServerClock::getTsLeftTimeNew(task["end_ts"]) > 0;
    label->setText(FONTS::formatCoinsByCount(Ports::Collection::getTaskCoins() * (isRaised ? rate : 1), 18));
    label->shrinkToWidth(160);
    return bubble;
}

} // namespace TipsRows
