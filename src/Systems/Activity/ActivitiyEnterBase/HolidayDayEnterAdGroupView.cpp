/*
 * Shows adverts in two holders that take turns, so that the old page can fade out over the new
 * one. A change by timer, swipe or forced index sets page_ and goes through showPage, which starts
 * the fades and the next wait and has initAdView build the page or a loading picture. The waits
 * run on this node and the fades on the holders, so stopping one leaves the other alone.
 * setDataList has to come first, since the pages are read from list_.
 */
#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterAdGroupView.h"
#include "src/Ports/EventsCenter.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterPageIndexView.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostPages = 10;
constexpr double kPageFade = 0.3, kPageSeconds = 5;
constexpr float kSwipe = 10, kDotSpacing = 16, kDotHeight = 20;

const ActivityConfigEntry* entryOf(const Value& advert)
{
    return ActivityCenterControl::getActivityConfig(advert["activityName"].text());
}

} // namespace

HolidayDayEnterAdGroupView::HolidayDayEnterAdGroupView(Params params)
    : params_(std::move(params)), page_(params_.open_index)
{
    CreatorUITools::getInstance().createUi("lobby/ui/lobby_Ad_ui", *this);
    for (int page : {1, 2}) holderOf(page).setSize(params_.size);
    Node& area = need("root.slider_btn");
    area.setSize(params_.size);
    // A touch within the area holds back the automatic change while the finger is down; the end or
    // the cancelling of the touch starts the wait anew.
    auto began = [this, &area](const Touch& touch) {
        if (!area.containsWorld(touch.position)) return false;
        stopDailyShow();
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::PAGE_BTN_EBABLE, false);
        return true;
    };
    area.setTouch({.began = began,
                   .ended = [this](const Touch& touch) { onTouchEnded(touch); },
                   .cancelled = [this](const Touch&) { daliyShowNext(); },
                   .swallows = false});
}

void HolidayDayEnterAdGroupView::setDataList(const Value& list)
{
    list_ = Value::table();
    for (const Value& advert : list.list())
        if (pageCount() < kMostPages) list_.add(advert);

    for (const auto& dot : std::exchange(dots_, {})) dot->removeFromParent();
    if (params_.dotLayout.empty() || pageCount() < 2) return;
    for (int page = 1; page <= pageCount(); ++page) {
        auto& dot = add(std::make_shared<HolidayDayEnterPageIndexView>(params_.dotLayout));
        // Centres the dots, 16 apart: three pages give x -16, 0 and 16. The height puts them 20
        // above the lower edge.
        dot.setPosition(kDotSpacing * static_cast<float>(2 * page - pageCount() - 1) / 2,
                        kDotHeight - params_.size.height / 2);
        dot.setCheck(page == page_);
        dots_.emplace_back(dot);
    }
}

// --- Changing the page ---

void HolidayDayEnterAdGroupView::onchangeAdView(int addIndex, bool playMusic)
{
    // A step during a fade is dropped, not queued; only the wait starts again.
    if (isChanging_) return daliyShowNext();
    if (playMusic) Jukebox::playMusic("swap_ad");
    int wanted = page_ + addIndex;
    // The direction turns on reaching an end, ready for the next automatic step: of three pages, 2
    // + 1 = 3 sets it to -1, so the order is 1, 2, 3, 2, 1. A swipe past the end asks for 4, is
    // held at 3 and turns it too.
    if (wanted > pageCount() || (wanted == pageCount() && addIndex > 0)) direction_ = -1;
    if (wanted < 1 || (wanted == 1 && addIndex < 0)) direction_ = 1;
    page_ = std::max(1, std::min(wanted, pageCount()));
    showPage();
}

void HolidayDayEnterAdGroupView::forceChangeAdView(int index)
{
    if (pageCount() == 0) return;
    // With three pages, -1 becomes 3, while -4 becomes 0 and is refused like 0 itself. Beyond the
    // end the pages wrap: 5 leads to 2. Unlike a step, this may cut into a running fade.
    if (index < 0) index += pageCount() + 1;
    if (index < 1) return;
    page_ = (index - 1) % pageCount() + 1;
    showPage();
}

void HolidayDayEnterAdGroupView::forceChangeAdView(std::string_view activityName)
{
    for (const Value& advert : list_.list())
        if (advert["activityName"] == activityName)
            return forceChangeAdView(static_cast<int>(advert["pageIndex"].integer()));
}

/// The two holders take turns.
Node& HolidayDayEnterAdGroupView::holderOf(int page) const
{
    return need(page % 2 != 0 ? "root.ad_nodes.ad_1" : "root.ad_nodes.ad_2");
}

void HolidayDayEnterAdGroupView::showPage()
{
    isChanging_ = true;
    for (int page = 1; const auto& dot : dots_) {
        dot->setCheck(page++ == page_);
        EventCenter::pushEvent(EVENTNAMES::HOLIDAY_DAY_ENTER::SHOW_ADV, {{"index", page_}});
    }

    // The pages before and after page_ share the other holder, so page_ + 1 finds it whether the
    // step went forwards or backwards.
    Node &leaving = holderOf(page_ + 1), &arriving = holderOf(page_);
    leaving.stopAll();
    leaving.setZ(2);
    leaving.run(sequence(fadeOut(kPageFade), hide(), call([&leaving] { leaving.removeAllChildren(); })));
    // A forced change may come while this holder is still fading out. Without the stop, the end of
    // that fade would hide it and remove the page that is built below.
    arriving.stopAll();
    arriving.setZ(1);
    arriving.setVisible(true);
    arriving.setOpacity(180);
    arriving.run(sequence(fadeIn(kPageFade), call([this] { isChanging_ = false; })));
    daliyShowNext();
    initAdView(arriving);
}

void HolidayDayEnterAdGroupView::daliyShowNext()
{
    // The earlier wait ends first, so that waits do not pile up and change the page too often.
    stopDailyShow();
    if (pageCount() > 1 && params_.is_auto_change)
        run(sequence(delay(kPageSeconds), call([this] { onchangeAdView(direction_); })));
}

// --- Building a page ---

void HolidayDayEnterAdGroupView::initAdView(Node& holder)
{
    holder.removeAllChildren();
    Value advert = list_[page_];
    const ActivityConfigEntry* entry = entryOf(advert);
    if (!entry) return;
    // forceChangeAdView reads this number back when it searches by name, and the build functions
    // receive it with the advert.
    advert.set("pageIndex", page_);

    auto& downloads = DownloadController::getInstance();
    auto isMissing = [&](const std::string& key) {
        return !key.empty() && downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, key);
    };
    std::string package = ActivityCenterControl::getResourceKeyByName(entry->name);
    // The page is built only when its own package and all related ones are present. An empty key
    // counts as present.
    if (!isMissing(package) && std::ranges::none_of(entry->related().keys, isMissing))
        return updateActivityNode(holder, *entry, advert);

    std::vector<std::string> awaited = entry->related().keys;
    awaited.push_back(package);
    showLoading(holder, awaited);
    if (isMissing(package)) downloads.download(DOWNLOAD_TYPE::SYSTEM, package);
}

/// The page is built again when one of its packages has come, for as long as this picture is shown.
void HolidayDayEnterAdGroupView::showLoading(Node& holder, const std::vector<std::string>& packages)
{
    auto& loading = holder.add(std::make_shared<Sprite>("#lobby/textures/lobby/lobby_loading_long.png"));
    loading.setName("loading");
    loading.setSize(params_.size);
    loading.setPosition(holder.width() / 2, holder.height() / 2);
    loading.add(CreatorUITools::getInstance().createUi("commontips/ui/common_loading"))
        .setPosition(loading.width() / 2, loading.height() / 2);
    auto rebuild = [this, &holder, packages](const Value& arrived) {
        bool isAwaited = std::ranges::count(packages, arrived["down_key"].toText()) > 0;
        // A holder that is fading out may still have its loading picture and hear of the download.
        // Without this check the current page would be built into it.
        if (isAwaited && &holder == &holderOf(page_)) initAdView(holder);
    };
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, rebuild, loading);
}

void HolidayDayEnterAdGroupView::updateActivityNode(Node& holder, const ActivityConfigEntry& entry,
                                                    const Value& advert) const
{
    // The chosen function may be unset or return null; then there is no countdown to start.
    const auto& build = advert["is_festival"] ? entry.showFestivalFunc : entry.showFunc;
    Node* page = build ? build(entry, holder, advert) : nullptr;
    if (Label* time = page && entry.time_func ? page->find<Label>("root.time_label") : nullptr)
        CountDownLabel::start(*time, entry.time_func);
}

// --- Touches ---

void HolidayDayEnterAdGroupView::onTouchEnded(const Touch& touch)
{
    Vec2 moved = touch.moved();
    // Only a sideways move of more than 10 is a swipe, to the left for the next page. A move of
    // (-40, 5) turns the page, (3, 4) is a tap, and (3, 25) just starts the wait again.
    if (std::abs(moved.x) > kSwipe) {
        direction_ = moved.x < 0 ? 1 : -1;
        return onchangeAdView(direction_, true);
    }
    daliyShowNext();
    if (std::abs(moved.y) < kSwipe) on_clicked_clicked(); // last, since it may end this carousel
}

void HolidayDayEnterAdGroupView::on_clicked_clicked() const
{
    constexpr const char* kCenter = "activity_center";
    Value advert = list_[page_], id = advert["activityType"];
    const ActivityConfigEntry* entry = entryOf(advert);
    if (!entry || advert["is_festival"]) return;

    auto& popups = PopupController::getInstance();
    bool isInLobby = std::string_view(params_.origin) == Origin::kLobby;
    // 0 stands for no page in the activity center, which is also the case for taps outside the
    // lobby; then the entry's own touchFunc has to serve, or the tap does nothing.
    int page = isInLobby && !entry->not_open_activity_center
                   ? Ports::EventsCenter::findPage(ActivityQueries::idOf(id))
                   : 0;
    if (page == 0 && !entry->touchFunc) return;
    bool isSilent = isInLobby ? entry->no_touch_sound : id == 1003 || id == 40013;
    if (!isSilent) Jukebox::playMusic("common_popups_open");
    if (page > 0)
        return popups.addDialogToPopupTail(
            kCenter, {{"form", Origin::kLobby}, {"act_id", id}, {"default_page", page}});
    entry->touch(
        {.params = {{"data", Value::table()}, {"from", params_.origin}, {"act_id", id}}, .slot = advert});
}
