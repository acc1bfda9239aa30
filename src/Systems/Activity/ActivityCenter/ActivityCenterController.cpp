/*
 * Builds the four pages of the events center from the client's tables and the server's records,
 * and counts their red points for the lobby button. The lists are rebuilt when news arrives or a
 * page is looked up, but not while the dialog is open, because tabs are addressed by page and
 * position, both from 1. A rebuild also works out the time of the next refresh. Read marks are
 * saved per entry name and hold the time of reading, so a red point comes back with a new day.
 */
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"

#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Common/ThemeIds.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/EventsCenter.h"
#include "src/Ports/Services.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterEvents.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/Activity/Generic/OfferDialogs.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

#include <algorithm>

namespace {

namespace CenterTables = ActivityCenterConfig;
using CenterEntries = ActivityCenterController::Entries;

// Shared by both forms of the deal, its own tab and an activity standing in for it, so a search
// for this id finds either.
constexpr int kDealId = 1000;
/// Loaded with the header's button, since decoding it would stall the opening for several frames.
constexpr const char* kBackdrop = "activity_center/nopack/bg.png";

void fetchIfNeeded(const std::string& package)
{
    auto& downloads = DownloadController::getInstance();
    if (downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, package))
        downloads.download(DOWNLOAD_TYPE::SYSTEM, package);
}

// Takes a snapshot: caption and package are asked now and stay fixed until the next rebuild.
// Content and hasContent are copied as rules and are still asked later.
ActivityCenterEntry entryOfRow(const CenterTables::Row& row, std::string name, int act_id)
{
    return {.name = std::move(name),
            .act_name = row.act_name(),
            .act_id = act_id,
            .download_key = row.download_key(),
            .dialog = row.content,
            .hasContent = row.hasContent};
}

void addListedRow(CenterEntries& entries, const CenterTables::Row& row)
{
    if (!row.isListed()) return;
    // Without a name of its own, the red point goes by the package, so rows of one package share a
    // read mark.
    entries.push_back(entryOfRow(row, row.name ? row.name : "default_" + row.download_key(), row.act_id));
    // Comes after the check for being listed, so a hidden row starts no download.
    fetchIfNeeded(entries.back().download_key);
}

void addListedRows(CenterEntries& entries, const CenterTables::Rows& rows)
{
    for (const auto& row : rows) addListedRow(entries, row);
}

/// Empty when no deal has a tab.
std::string dealPopupName()
{
    // Despite its name, the second call yields the festival's number, which is compared with
    // activity ids below; 0 means none.
    int state = Ports::Store::getDealState(), festival = Ports::Store::isFestivalAvaliable();
    if (state >= 99 && state <= 102)
        return Services::isTrue("festivalDeals.isCanBuyStarterPack") ? "starter_pack3_main_popup" : "";
    // Lets through state 1 and everything from 7 up, apart from the starter pack's range handled
    // above. States 0 and 2 to 6 have no deal tab.
    if (state != 1 && state < 7) return "";
    // Must precede the general festival rule, or a crazy deal during a festival would be given the
    // festival's name. With festival 40006 there is no tab, with festival 0 the crazy offer has
    // one.
    if (state == 7 && Ports::Store::isCrazyDeal())
        return std::ranges::count(CenterTables::specialDeal, festival) > 0 ? "" : "crazy_offer_popup";
    if (festival != 0) return Services::value("festivalDeals.getFestivalName", festival).text();
    // The price limit concerns the stamp rush offer only: at 19.99 it gets no tab, at 9.99 it
    // does.
    bool isTooDear =
        Ports::Store::isStampRushOffer() && DataCenter::get("user.store_info.deal.price").number() > 19.9;
    return isTooDear ? "" : "deal_special_popup";
}

CenterEntries listNotices()
{
    Value keys = DataCenter::get("config.Notice");
    CenterEntries entries;
    // Walks the table and not the server's list, so the table sets the order. VVIP and SG need no
    // entry in that list.
    for (const auto& row : CenterTables::noticeConfig())
        if (std::string_view key = row.name; key == "VVIP" || key == "SG" || keys.placeOf(key) > 0)
            addListedRow(entries, row);
    return entries;
}

CenterEntries listEvents()
{
    constexpr const char* kSurvey = "new_theme_questionnaire";
    CenterEntries entries;
    addListedRows(entries, CenterTables::eventConfig());
    for (const Value& survey : DataCenter::get("user.theme_survey").list()) {
        // The end is in seconds, so the server's milliseconds are divided first. A survey ending
        // right now is already left out.
        if (survey[3].number() <= ServerClock::getNewServerTime() / 1000) continue;
        // Position 1 exists only if something is listed, hence the test. Later surveys land before
        // earlier ones: a row A with surveys S1 and S2 becomes A, S2, S1, while an empty list
        // becomes S1, S2.
        entries.insert(entries.begin() + (entries.empty() ? 0 : 1),
                       {std::string("default_") + kSurvey,
                        "Take our\nSurvey",
                        0,
                        kSurvey,
                        {CenterTables::Content::PageOfActivity, kSurvey},
                        {{"theme_id", survey[1]}, {"end_ts", survey[3]}}});
        fetchIfNeeded(kSurvey);
    }
    return entries;
}

/// Empty when the player may not see the activity on this page.
std::optional<ActivityCenterEntry> entryOfActivity(int page, int id, const std::string& caption)
{
    if (auto special = CenterTables::specialActivityConfig().find(id);
        page == 1 && special != CenterTables::specialActivityConfig().end())
        return special->second.isListed() ? std::optional(entryOfRow(special->second, std::to_string(id), id))
                                          : std::nullopt;

    std::string name = ActivityQueries::getActivityName(id),
                package = ActivityPackages::getResourceKeyByName(name);
    // An activity without a package has nothing to show as a page, so it gets no tab.
    if (package.empty()) return {};
    ActivityCenterEntry entry{name,
                              caption.empty() ? ActivityLook::of(name).title : caption,
                              id,
                              package,
                              {CenterTables::Content::PageOfActivity, [name] { return name; }}};
    // Only the new slots on page 2 go on to the theme check and the download below.
    if (page == 1 || std::ranges::count(CenterTables::newSlotConfig, id) == 0) return entry;

    auto theme = ActivityQueries::getThemeActivityTid(name);
    // After an address error, a slot whose theme is unknown is hidden just like one of the checked
    // kind; slots with other themes remain.
    if (LoginControl::getInstance().userIPError() && (!theme || ThemeIds::checkIsZRVThemeID(*theme)))
        return {};
    // The id becomes part of the read mark's key, so new slots do not share one even if their
    // package is the same.
    entry.name = std::to_string(id) + package;
    if (caption.empty()) entry.act_name = "New\nSlot";
    fetchIfNeeded(package);
    return entry;
}

std::string markOf(const ActivityCenterEntry& entry)
{
    return "activity_center_" + entry.name;
}

} // namespace

const Feature<ActivityCenterController> eventsCenterFeature;

ActivityCenterController::ActivityCenterController()
{
    Ports::EventsCenter::openCenter.provide(
        *this, [] { PopupController::getInstance().popupDialogDirectly(kPopup); });
    Ports::EventsCenter::findPage.provide(*this, &ActivityCenterController::findPage);
    // In the next frame, when the news has reached all the features that the tabs ask.
    auto refreshLater = [this](const Value&) {
        TimerCallFunc::addCallFunc([this] { refreshButton(); }, 0, *this, "button");
    };
    // The lambda keeps its own copy of refreshLater, since the local one is gone when the
    // constructor returns and the button arrives later. The first count is requested here, without
    // waiting for an event.
    Ports::EventsCenter::markButton.provide(*this, [this, refreshLater](Node& button) {
        eventsNode = button;
        if (Files::exists(kBackdrop)) Texture::preload(kBackdrop, [] {});
        refreshLater({});
    });
    for (const char* event : {EVENTNAMES::ACTIVITY_CENTER::RED_REFRESH, EVENTNAMES::LOBBY::REFRESH_DAY,
                              EVENTNAMES::LOBBY::REFRESH_ADV, EVENTNAMES::USER::LEVEL})
        onEvent(event, refreshLater);
}

void ActivityCenterController::refreshButton()
{
    if (!eventsNode) return;
    // Only the lists are held while the dialog is open. The count below is still renewed, so tabs
    // read in the dialog disappear from the button's number.
    if (!PopupController::getInstance().getDialogByKey(kPopup)) updateActivityData();
    RedPointTools::updateCommonRedCount(eventsNode->need("red_node"), getRedPointNumber(), 0.8f);
}

// --- The lists ---

void ActivityCenterController::updateActivityData()
{
    // Has to come before the lists are made: listServerEntries() can only lower this value, and a
    // late assignment would wipe out an earlier end.
    nextRefreshTs = User::getInstance().getNextDayTs() - 1;
    Entries slots = listServerEntries(2, ActivityCenterControl::getInstance().getAllActivityData());
    // Without any activity data from the server, page 2 stays empty, including the client's own
    // slot rows.
    if (!ActivityCenterControl::getInstance().getAllActivityData().empty())
        addListedRows(slots, CenterTables::slotConfig());
    allData = {listActivities(), std::move(slots), listEvents(), listNotices()};
}

/// An activity that is over has no tab, though its record stays until the server's next word.
CenterEntries ActivityCenterController::listServerEntries(int page, const Value& records)
{
    constexpr int kRookieRush = 10;
    auto& hub = ActivityCenterControl::getInstance();
    // Sorts by the server's order while reading. Records with equal order all stay, in the
    // sequence in which they were read.
    std::multimap<double, ActivityCenterEntry> byOrder;
    for (const auto& [key, record] : records.fields()) {
        Value place = record["activity_center_second"];
        int id = hub.idOf(place.has("activity_id") ? place["activity_id"] : key);
        double start = hub.getActivityStartTimeByType(id), end = hub.getActivityEndTimeByType(id);
        // The field called name holds the page number here, and an order of 0 keeps a record off
        // the pages. The rookie rush is skipped on page 1 because front_activities() has a row for
        // it.
        if (place["name"] != page || record["center_order"].number() == 0 ||
            (page == 1 && key == kRookieRush))
            continue;
        // An end of 0 means no end, so the time left is not looked at then.
        if (!hub.isActivityUnlocked(id) || (end != 0 && hub.getActivityLeftTimeByType(id) <= 0)) continue;
        auto entry = entryOfActivity(page, id, place["name_rd"].text());
        if (!entry) continue;
        byOrder.emplace(record["center_order"].number(), *entry);
        if (page != 1) continue;
        // Keeps the earliest end among the listed activities. If the day allows 999 and two
        // activities end at 850 and 700, the refresh is due at 700.
        if (end != 0) nextRefreshTs = std::min(nextRefreshTs, end);
        if (start > User::getInstance().getLastDayTs()) nextRefreshTs = std::min(nextRefreshTs, start);
    }
    Entries entries;
    for (const auto& [order, entry] : byOrder) entries.push_back(entry);
    return entries;
}

CenterEntries ActivityCenterController::listActivities()
{
    Value records = ActivityCenterControl::getInstance().getActivityCenterData();
    Entries entries, running = listServerEntries(1, records);
    // Without server records the whole page is empty, so the client's own rows do not appear
    // alone.
    if (records.empty()) return entries;

    // An activity with the deal's package stands for the deal, and so does a holiday's offer that sells it.
    auto deal = CenterTables::dealConfig().find(dealPopupName());
    bool hasDealTab = deal != CenterTables::dealConfig().end() && deal->second.isListed();
    // Works on references, since the changed id has to reach the list that is copied below. For
    // black_friday_new_popup, activity 40022 has the same package: it takes the deal's id and no
    // separate deal tab is added.
    for (ActivityCenterEntry& entry : running) {
        if (isHolidayDeal(entry.act_id)) hasDealTab = false;
        // The test for a missing deal comes first, because the comparison after it reads the
        // deal's row.
        if (deal == CenterTables::dealConfig().end() || entry.download_key != deal->second.download_key())
            continue;
        entry.act_id = kDealId;
        hasDealTab = false;
    }
    addListedRows(entries, CenterTables::front_activities());
    entries.insert(entries.end(), running.begin(), running.end());
    addListedRows(entries, CenterTables::back_activities());
    if (hasDealTab) entries.push_back(entryOfRow(deal->second, deal->first, kDealId));
    addListedRows(entries, CenterTables::event_activities());
    return entries;
}

int ActivityCenterController::findPage(int act_id)
{
    // An open dialog keeps its lists, so the answer matches the tabs on screen. Pages are searched
    // in ascending order: an id present on pages 1 and 4 gives 1, and an unknown id gives 0.
    if (!PopupController::getInstance().getDialogByKey(kPopup)) updateActivityData();
    for (int page = 1; page <= kPages; ++page)
        if (std::ranges::count(entriesOf(page), act_id, &ActivityCenterEntry::act_id) > 0) return page;
    return 0;
}

// Gives the position, from 1, of the first tab whose id is not in enter_list. With ids 0, 1032 and
// 1093 and only 1032 entered, the result is 3, since tabs with id 0 are passed over. If nothing
// was entered yet, or nothing is left, it is the first tab.
int ActivityCenterController::getNotInEnterListKey(const Entries& entries) const
{
    auto unseen = std::ranges::find_if(entries, [this](const auto& entry) {
        return entry.act_id != 0 && !enter_list.contains(entry.act_id);
    });
    return enter_list.empty() || unseen == entries.end() ? 1 : static_cast<int>(unseen - entries.begin()) + 1;
}

// --- Red points ---

const ActivityCenterEntry* ActivityCenterController::entryAt(int page, int tap) const
{
    // Checks both bounds before touching the list, so callers may pass any position. The pointer
    // returned holds only until the lists are rebuilt.
    bool isThere = page >= 1 && page <= kPages && tap >= 1 && tap <= std::ssize(allData[page - 1]);
    return isThere ? &allData[page - 1][tap - 1] : nullptr;
}

bool ActivityCenterController::getRedPointByTap(int page, int tap) const
{
    const ActivityCenterEntry* entry = entryAt(page, tap);
    // A mark from before the start of the day counts as unread, so reading a tab silences it for
    // that day only.
    return entry && (!entry->hasContent || entry->hasContent()) &&
           libMM::getTimeForKey(markOf(*entry)) < User::getInstance().getLastDayTs();
}

int ActivityCenterController::getRedPointByPage(int page) const
{
    int count = 0;
    // Ends at the first position without an entry, so an empty or unknown page gives 0.
    for (int tap = 1; entryAt(page, tap); ++tap) count += getRedPointByTap(page, tap);
    return count;
}

int ActivityCenterController::getRedPointNumber() const
{
    int count = 0;
    for (int page = 1; page <= kPages; ++page) count += getRedPointByPage(page);
    return count;
}

void ActivityCenterController::setRedPointRead(int page, int tap) const
{
    // Stores seconds, the unit of the day's start with which the mark is compared. A position
    // without a tab is ignored.
    if (const auto* entry = entryAt(page, tap))
        libMM::setIntegerForKey(markOf(*entry), ServerClock::getServerTime() / 1000);
}

// Resets the read times, not the points: a time of 0 lies before the start of the day, so the tabs
// with content count as unread again.
void ActivityCenterController::clearAllRed() const
{
    for (const Entries& entries : allData)
        for (const auto& entry : entries) libMM::setIntegerForKey(markOf(entry), 0);
}
