/*
 * Runs the screen of the events center on top of the controller's lists of tabs.
 * refreshDataAndUpdate() renews the lists, refreshPage() rebuilds the strip of tabs and settles
 * the chosen one, and refreshShowContent() shows its content, which createContent() makes on first
 * use. page_index and tap_index count from 1, and content_list must keep the same order and length
 * as the controller's lists, so both change together. Contents steer the screen by events, and
 * exit_ decides how it leaves.
 */
#include "src/Systems/Activity/ActivityCenter/ActivityCenterMainDialog.h"

#include "engine/core/Log.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/libMM.h"
#include "src/Ports/Achievements.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterEvents.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterTabs.h"
#include "src/Systems/Activity/ActivityCenter/PageHost.h"
#include "src/Systems/Activity/ActivityConfigEntry.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>

namespace {

namespace CenterEvent = EVENTNAMES::ACTIVITY_CENTER;
constexpr int kCenterPages = ActivityCenterController::kPages;
// Separate tags let the timer for outdated lists and the refresh due in the next frame be stopped
// without touching each other.
enum CenterTag { kRefreshTimerTag = 100, kRefreshTag };

const Popup<ActivityCenterMainDialog> eventsCenterPopup(ActivityCenterController::kPopup, {"activity_center"},
                                                        PopupEntry::Mode::WaitCanSkip);

void reportMissingContent(const Value& fields)
{
    // In debug mode the problem is logged locally and nothing is sent.
    if (Config::appDebugMode) return logs::warn(fields["msg"].text() + " " + fields["activity_name"].text());
    send_codeInfo_VL(Splunk_Type::Error, fields);
}

/// A page is drawn with the packages of the activity, also those that it shares, and of its popup.
std::vector<std::string> packagesOf(const ActivityCenterEntry& page)
{
    std::vector<std::string> packages{page.download_key, "activity_common"};
    // The activity is sought by number first, then by the download key taken as a name. If neither
    // finds one, the two packages above are all that is required.
    const auto* activity = ActivityQueries::getActivityByActivityNumberConfig(page.act_id);
    if (!activity) activity = ActivityQueries::getActivityConfig(page.download_key); // it is also a feature
    if (!activity) return packages;
    std::ranges::copy(activity->related().keys, std::back_inserter(packages));
    // Other types are skipped, since createContent() checks and fetches each key as a system
    // package.
    if (const PopupEntry* popup = PopupController::getInstance().getPopupDialogConfig(activity->name))
        for (const auto& package : popup->packages)
            if (package.type == "system") packages.push_back(package.key.toText());
    return packages;
}

} // namespace

// The requested page is clamped to the existing ones: a missing value or 0 gives page 1, and 9
// gives page 4. tap_index is still 0 here, which matches no tab and makes the first refreshPage()
// choose one.
ActivityCenterMainDialog::ActivityCenterMainDialog(const Value& data)
    : CreatorNode("activity_center/ui/dialog", ActivityCenterController::kPopup),
      model_(ActivityCenterController::getInstance()), data_(data),
      host_(root().need("ui_node.content_node.slider").add(std::make_shared<PageHost>([this](int step) {
          swipe(step);
      }))),
      tabs_(root()
                .need("ui_node.top_node.activities_toggle_list")
                .add(std::make_shared<ActivityCenterTabs>([this](int tap) { switchTap(tap); }))),
      page_index(static_cast<int>(std::clamp<int64_t>(data["default_page"].integer(1), 1, kCenterPages)))
{
    useCommonResolution = false;
    PopupMusic::playInTheme(*this);
    fillScreen(root().need("ui_node.top_node.bar").height());
    onClick("root.ui_node.top_node.default_close", [this] { hide(); });
    for (int page = 1; page <= kCenterPages; ++page)
        pageItem(page).need<Button>("toggle_btn").onClick([this, page] { switchPage(page); });
    listenToContents();
    // Gives the host its size before the refresh below puts the first content into it. The
    // qualified call names this class's version, the one that would run during construction
    // anyway.
    ActivityCenterMainDialog::onScreenResize();
    refreshDataAndUpdate();
}

void ActivityCenterMainDialog::listenToContents()
{
    auto on = [this](const char* event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    // In the next frame, since the content that asks is destroyed by it.
    on(CenterEvent::REFRESH, [this](const Value&) {
        // Stopping the pending run first merges several requests in one frame into a single
        // refresh.
        stop(kRefreshTag);
        if (!isHiding()) run(sequence(delay(0), call([this] { refreshDataAndUpdate(); })), kRefreshTag);
    });
    on(CenterEvent::CLOSE, [this](const Value& how) {
        // The exit changes only if the close can go through. Under a lock hide() does nothing, and
        // a changed exit_ would wrongly shape a later close.
        if (how.has("closeType") && !_forbiddenClose) exit_ = Exit::Common;
        hide();
    });
    on(CenterEvent::FALSE_CLOSE, [this](const Value&) { falseClose(); });
    on(CenterEvent::TRUE_CLOSE, [this](const Value&) {
        // AtOnce makes playHide() return 0, and the base class's hide() is called directly, so a
        // lock by FORBIDDEN_CLOSE does not hold this close back. After a false close the closing
        // sound has already been played.
        exit_ = Exit::AtOnce;
        isPlayCommonMusicClose = false;
        CreatorNode::hide();
    });
    on(CenterEvent::TOGGLE_BTN_ENABLE,
       [this](const Value& isEnabled) { enableControls(isEnabled.boolean()); });
    on(CenterEvent::REMOVE_CURRENT_PAGE, [this](const Value&) { removeCurrentTab(); });
    on(CenterEvent::PAGE_BTN_EBABLE, [this](const Value& isArmed) { host_.armSwipe(isArmed.boolean()); });
    on(CenterEvent::CHANGE_PAGE, [this](const Value& to) {
        // Without default_page the current page is meant. With an act_id the tab is searched on
        // that page, and the first is taken if it is not there; without one the tab number is kept
        // while it is in range.
        auto page = std::clamp<int64_t>(to["default_page"].integer(page_index), 1, kCenterPages);
        switchPage(static_cast<int>(page), static_cast<int>(to["act_id"].integer()), true);
    });
    on(CenterEvent::FORBIDDEN_CLOSE,
       [this](const Value& lock) { _forbiddenClose = lock["state"].boolean(); });
    on(EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); });
    on(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& package) {
        // Downloads for other tabs are ignored. Showing the content again runs createContent()
        // anew, which then either finds everything or waits for the next package.
        if (package["down_key"] == awaitedPackage_ && !isLeaving()) refreshShowContent();
    });
}

void ActivityCenterMainDialog::onScreenResize()
{
    // The strips take 232 from the top, so the centre of what remains lies 116 below the middle of
    // the screen. At a height of 1000 the contents get 1000 - 232 - 28 = 740.
    constexpr float kStrips = 232, kMargin = 14;
    root().need("ui_node.top_node").setPosition(0, Screen::height() / 2);
    root().need("ui_node.content_node").setPosition(0, -kStrips / 2);
    // The background grows on screens taller than the design but never shrinks below its own size.
    root().need("bg").setScale(std::max(1.f, Screen::height() / Screen::kDesignHeight));
    host_.setSize({Screen::width(), Screen::height() - kStrips - 2 * kMargin});
}

// --- Pages and tabs ---

void ActivityCenterMainDialog::refreshDataAndUpdate()
{
    constexpr float kPageWidth = 158;
    // A copy, not a reference, because updateActivityData() below lists the entries anew.
    std::optional<ActivityCenterEntry> shown;
    if (tap_index >= 1 && tap_index <= std::ssize(current_page_data()))
        shown = current_page_data()[tap_index - 1];
    model_.updateActivityData();
    host_.removePages();
    std::vector<int> pages;
    for (int page = 1; page <= kCenterPages; ++page) {
        // One empty slot per tab. The old contents have just been removed, and new ones are made
        // when their tab is shown.
        content_list[page - 1].assign(model_.entriesOf(page).size(), nullptr);
        pageItem(page).setVisible(!model_.entriesOf(page).empty());
        if (pageItem(page).isVisible()) pages.push_back(page);
    }
    // Centres the visible pages around 0, leaving no gap for hidden ones: two pages start at place
    // -0.5 and stand at -79 and 79, three start at -1 and stand at -158, 0 and 158.
    for (float place = 0.5f - static_cast<float>(pages.size()) / 2; int page : pages)
        pageItem(page).setPosition(kPageWidth * place++, 0);
    // If the current page has lost its tabs, the first page with any takes over. If no page has
    // tabs, page_index stays and refreshShowContent() handles the empty list.
    if (!pages.empty() && current_page_data().empty()) page_index = pages.front();
    // A content that had locked the controls has been removed above and may no longer be there to
    // unlock them.
    enableControls(true);
    if (shown) keepTab(*shown);
    refreshPage(page_index);
    startRefreshTimer();
}

/// Tabs before it may have come or gone.
void ActivityCenterMainDialog::keepTab(const ActivityCenterEntry& shown)
{
    const auto& entries = current_page_data();
    auto kept = std::ranges::find_if(entries, [&shown](const ActivityCenterEntry& entry) {
        return entry.act_id == shown.act_id && entry.act_name == shown.act_name;
    });
    // If the tab is gone, its number stays, so the tab now in that place is shown; refreshPage()
    // picks another if the number is out of range.
    if (kept != entries.end()) tap_index = static_cast<int>(kept - entries.begin()) + 1;
}

void ActivityCenterMainDialog::startRefreshTimer()
{
    stop(kRefreshTimerTag);
    // The server clock is in milliseconds, the refresh time in seconds: with a refresh at 1000 and
    // a clock of 940500 the wait is 60. A time already past sets no timer, which keeps the screen
    // from refreshing over and over.
    double wait = model_.getNextRefreshTime() - std::floor(ServerClock::getServerTime() / 1000);
    if (wait > 0) run(sequence(delay(wait), call([this] { refreshDataAndUpdate(); })), kRefreshTimerTag);
}

void ActivityCenterMainDialog::refreshPage(int page, int act_id)
{
    page_index = page;
    std::vector<std::string> captions;
    for (const auto& entry : current_page_data()) captions.push_back(entry.act_name);
    tabs_.setTabs(captions);
    // Passed on again after setTabs(), so that the new tabs follow a lock set before they existed.
    tabs_.enableTabs(areControlsEnabled_);
    // A valid tab number survives unless an activity is asked for. On opening it is 0, so
    // adjustDisplayPage() decides.
    if (act_id != 0 || tap_index < 1 || tap_index > std::ssize(captions))
        tap_index = adjustDisplayPage(act_id);
    refreshShowContent();
}

int ActivityCenterMainDialog::adjustDisplayPage(int act_id)
{
    const auto& entries = current_page_data();
    // An explicit act_id comes before the opening data. The unseen tab must be found before the
    // list is cleared, as the search depends on it.
    if (act_id == 0 && data_["form"] == "auto_pop") {
        int unseen = model_.getNotInEnterListKey(entries);
        model_.clearEnterList();
        return unseen;
    }
    if (act_id == 0 && data_["form"] == "adv") act_id = static_cast<int>(data_["act_id"].integer());
    // Turns the position into a number from 1: among activities 5, 8 and 9, asking for 8 gives 2.
    // An unknown activity gives 1.
    auto wanted = std::ranges::find(entries, act_id, &ActivityCenterEntry::act_id);
    return act_id == 0 || wanted == entries.end() ? 1 : static_cast<int>(wanted - entries.begin()) + 1;
}

void ActivityCenterMainDialog::switchPage(int page, int act_id, bool keepsTab)
{
    if (isLeaving()) return;
    // A tab number belongs to its page, so by default the new page starts on its first tab.
    if (!keepsTab) tap_index = 1;
    // Reported before refreshPage(), which marks the shown tab as read and would lower the count.
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::activity_center},
                                           {"bid", 2},
                                           {"aid", 101},
                                           {"red_num", model_.getRedPointByPage(page)},
                                           {"page", page}});
    refreshPage(page, act_id);
}

void ActivityCenterMainDialog::switchTap(int tap)
{
    if (isLeaving()) return;
    tap_index = tap;
    // Reported before the content is shown, since refreshShowContent() clears this tab's red
    // point. at() throws if the tap is not on the current page.
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::activity_center},
                                           {"bid", 3},
                                           {"aid", 102},
                                           {"tap_name", current_page_data().at(tap - 1).act_name},
                                           {"page", page_index},
                                           {"tap", tap},
                                           {"red_point", model_.getRedPointByTap(page_index, tap) ? 1 : 0}});
    refreshShowContent();
}

/// Past the last tab on either side lies the next page that has any.
void ActivityCenterMainDialog::swipe(int step)
{
    // A swipe does not pass through the buttons, so it has to check the lock itself.
    if (!areControlsEnabled_) return;
    if (int tap = tap_index + step; tap >= 1 && tap <= std::ssize(current_page_data())) return switchTap(tap);
    // Empty pages are skipped: from the last tab of page 1, with page 2 empty, a step of 1 leads
    // to page 3. Going back also lands on the first tab of the page, as switchPage() resets the
    // number. With no page left nothing happens.
    for (int page = page_index + step; page >= 1 && page <= kCenterPages; page += step)
        if (!model_.entriesOf(page).empty()) return switchPage(page);
}

void ActivityCenterMainDialog::removeCurrentTab()
{
    // A refresh already due will rebuild the lists, so removing by the present number would be
    // pointless.
    if (current_page_data().empty() || isLeaving() || isActing(kRefreshTag)) return;
    enableControls(false);
    // On a clock of its own, since a change of the page may cut the tab's leaving short.
    constexpr double kLocked = 2.17;
    run(sequence(delay(kLocked), call([this] { enableControls(true); })));
    // The number is captured now, because tap_index may change before the tab has left.
    tabs_.removeTab(tap_index, [this, removed = tap_index] {
        if (isLeaving()) return;
        auto& contents = content_list[page_index - 1];
        // The content slot and the model's entry go together, or later tabs would show their
        // neighbour's content.
        contents.erase(contents.begin() + removed - 1);
        current_page_data().erase(current_page_data().begin() + removed - 1);
        // Keeps the same tab chosen: with tab 2 removed while 4 is chosen, it becomes 3. If the
        // last of three is removed while chosen, the limit below gives 2; if the only one goes, it
        // gives 0 and the empty page is shown.
        if (tap_index > removed) --tap_index; // a content may have unlocked the strip meanwhile
        tap_index = std::min(tap_index, static_cast<int>(contents.size()));
        tap_index > 0 ? switchTap(tap_index) : refreshShowContent();
    });
}

void ActivityCenterMainDialog::enableControls(bool isEnabled)
{
    // Kept as a flag too, since swipe() and tabs built later in refreshPage() read it.
    areControlsEnabled_ = isEnabled;
    tabs_.enableTabs(isEnabled);
    for (int page = 1; page <= kCenterPages; ++page)
        pageItem(page).need<Button>("toggle_btn").setTouchable(isEnabled);
    root().need<Button>("ui_node.top_node.default_close").setTouchable(isEnabled);
}

// --- Contents ---

void ActivityCenterMainDialog::refreshShowContent()
{
    // A package awaited for the previous tab must not refresh this one when it arrives.
    awaitedPackage_.clear();
    Node* content = nullptr;
    if (current_page_data().empty()) {
        reportMissingContent({{"msg", "activity_center_miss_tap_data"},
                              {"hotV", Config::HOTUPDATE_VERSION},
                              {"activity_name", "empty_name"}});
    } else {
        // A reference to the slot, so a content made now is stored there and used again when the
        // player returns. A failed one leaves the slot empty, and the next showing tries again.
        Handle<Node>& kept = content_list[page_index - 1][tap_index - 1];
        content = kept ? kept.get() : createContent(current_page_data()[tap_index - 1]);
        if (content) kept = *content;
        tabs_.select(tap_index);
    }
    // A tab whose content could not be shown keeps its red point. Marking comes before
    // refreshRed(), so the badges already count it as read.
    if (content) model_.setRedPointRead(page_index, tap_index);
    refreshRed();
    host_.showPage(content);
}

/// Null while its package is missing, and when there is no such class.
Node* ActivityCenterMainDialog::createContent(const ActivityCenterEntry& entry)
{
    auto& downloads = DownloadController::getInstance();
    if (entry.download_key.empty()) {
        reportMissingContent({{"aid", 620},
                              {"msg", "activity_center_missing_download_config"},
                              {"activity_name", entry.act_name}});
        return nullptr;
    }
    for (const std::string& package : packagesOf(entry)) {
        if (downloads.checkFileDownloadEnd(DOWNLOAD_TYPE::SYSTEM, package)) continue;
        // One package is fetched at a time. If two are missing, the first is awaited here, and its
        // arrival leads back to this loop, which then stops at the second.
        awaitedPackage_ = package;
        Ports::Packages::fetch({"system", package}, {}, {});
        return nullptr;
    }
    auto create = entry.dialog.node_file();
    Value told = {{"name", entry.name},
                  {"act_id", entry.act_id},
                  {"isFromActivityCenter", true},
                  {"dialog_data", entry.dialog_data}};
    // An entry without a creator and a creator that yields no Node both end in the report below.
    if (auto content = create ? std::dynamic_pointer_cast<Node>(create(told, {})) : nullptr)
        return &host_.addPage(content);
    reportMissingContent(
        {{"aid", 621}, {"msg", "activity_center_missing_dialog_file"}, {"activity_name", entry.act_name}});
    return nullptr;
}

void ActivityCenterMainDialog::refreshRed()
{
    for (int page = 1; page <= kCenterPages; ++page) {
        Node& item = pageItem(page);
        item.need("toggle_btn.selected").setVisible(page == page_index);
        Node& badge = item.need("toggle_btn.red_point_node");
        RedPointTools::updateCommonRedCount(badge, model_.getRedPointByPage(page), 0.9f);
        badge.setScale(page == page_index ? 1.2f : 1);
    }
    for (int tap = 1; tap <= std::ssize(current_page_data()); ++tap)
        tabs_.setRed(tap, model_.getRedPointByTap(page_index, tap));
    // Sent on every refresh that finds no red point left on any page, not just on the first.
    if (model_.getRedPointNumber() == 0) Ports::Achievements::sendUpdateSimpleAchievement("3_13");
}

// --- Opening and closing ---

void ActivityCenterMainDialog::playShow()
{
    if (data_.has("zorder")) setZ(static_cast<int>(data_["zorder"].integer()));
    root().component<Animation>()->playCurrent();
}

void ActivityCenterMainDialog::onShow()
{
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::activity_center},
                                           {"bid", 1},
                                           {"aid", 2},
                                           {"red_num", model_.getRedPointNumber()},
                                           {"from", data_["form"].toText("click")}});
    // Only an opening that came by itself leaves its time, converted from milliseconds to seconds.
    if (data_.has("process_type"))
        libMM::setIntegerForKey("login_handle_events_offer", ServerClock::getServerTime() / 1000);
}

void ActivityCenterMainDialog::hide()
{
    // The lock is checked here alone. TRUE_CLOSE and falseClose() call the base class directly and
    // so pass it by.
    if (!_forbiddenClose) CreatorNode::hide();
}

void ActivityCenterMainDialog::onClose()
{
    // Neither timer may rebuild the lists and contents while the screen closes.
    for (int tag : {kRefreshTimerTag, kRefreshTag}) stop(tag);
    EventCenter::pushEvent(CenterEvent::RED_REFRESH);
    host_.leave();
}

double ActivityCenterMainDialog::playHide()
{
    // A flight gives 0.5 seconds. Without a button it gives 0 and the base class's animation
    // plays, as it does for Common; AtOnce returns 0 without any.
    double seconds = exit_ == Exit::ToButton ? flyToButton() : 0;
    return seconds > 0 || exit_ == Exit::AtOnce ? seconds : CreatorNode::playHide();
}

/// Returns 0 without a button to fly to.
double ActivityCenterMainDialog::flyToButton()
{
    constexpr double kLanding = 0.4;
    // The button named in the opening data comes before the header's one. It must also be on
    // screen, or there is nowhere to fly to.
    Handle<Node> button = data_["flyToNode"].object<Node>();
    if (!button) button = model_.eventsNode;
    if (!button || !button->isShown()) return 0;
    hideMask(0);
    PopupAnimation::popExitEase(root(), {.targetNode = button});
    // The button is checked again on landing, since it may be destroyed during the flight. The
    // extra 0.1 in the result lets this step run before the caller's time is up.
    root().run(sequence(delay(kLanding), call([button] {
                            if (button)
                                SpineTools::addSpineAnimation(
                                    *button,
                                    {.file = "activity_center/spines/jieshou/jieshou", .zOrder = 99});
                        })));
    return kLanding + 0.1;
}

/// The screen has flown away and the popups go on, but its contents live until the true close.
void ActivityCenterMainDialog::falseClose()
{
    if (isLeaving()) return;
    // With no button to fly to, this becomes an ordinary close and no TRUE_CLOSE is needed.
    double seconds = flyToButton();
    if (seconds == 0) return CreatorNode::hide();
    Jukebox::playMusic("common_popups_close");
    // From here isLeaving() holds, which blocks switching and removing tabs, and the later true
    // close plays no second animation.
    exit_ = Exit::AtOnce;
    showSceneBehind();
    // Waits for the flight to end, as hiding the screen at once would cut it off. The hidden
    // screen still exists, so it must stop answering the back key.
    run(sequence(delay(seconds), call([this] {
                     setVisible(false);
                     BackKey::ignore(*this);
                     PopupController::getInstance().hideActions(*this);
                     takeClosed()({});
                 })));
}
