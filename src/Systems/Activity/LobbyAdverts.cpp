/*
 * Fills the lobby's advert strip and the store's carousel with the adverts that are due. Both
 * start from the same list of started, unfinished activities and leave out adverts that would come
 * out empty. Filling the strip also records which activities and which combo were due. On each
 * time event in the lobby this record is compared with the present state, and a difference asks
 * for a refresh, which is expected to fill the strip again.
 */
#include "src/Systems/Activity/LobbyAdverts.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Packages.h"
#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterAdView.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityMulti/ActivityMultiController.h"

namespace {

constexpr const char* kPosters = "activity_common"; // the package that all adverts are drawn with

// `group` is the position of the advert's group, counted from 1, so 0 can stand for no group.
struct DueAdvert {
    int id, group;
    Value record;
};

/// An advert with an end time is due while its activity has time left, so that its tap can still open it.
std::vector<DueAdvert> dueAdverts()
{
    auto& hub = ActivityCenterControl::getInstance();
    std::vector<DueAdvert> due;
    for (int group = 0; const Value& adverts : hub.getActivityGroup().list()) {
        ++group;
        for (const Value& advert : adverts.list()) {
            int id = hub.idOf(advert["activityType"]);
            // An end time of 0 means no end, so such an advert is never over, whatever time left
            // is reported.
            bool isOver = hub.getActivityEndTimeByType(id) != 0 && hub.getActivityLeftTimeByType(id) <= 0;
            if (!isOver && hub.getActivityStartLeftTime(hub.getActivityName(id)) <= 0)
                due.push_back({id, group, advert});
        }
    }
    return due;
}

std::vector<int> activitiesOf(const std::vector<DueAdvert>& adverts)
{
    std::vector<int> ids;
    for (const DueAdvert& advert : adverts) ids.push_back(advert.id);
    return ids;
}

/// The advert of a feature that is not in the build stays empty, which only building it tells.
bool hasSomethingToShow(const DueAdvert& advert, Size size)
{
    const ActivityConfigEntry& entry = *ActivityCenterControl::getActivityByActivityNumberConfig(advert.id);
    const auto& build = advert.record["is_festival"] ? entry.showFestivalFunc : entry.showFunc;
    if (!build || !entry.touchFunc) return false;
    // As long as this check fails, the advert counts as showable without a trial.
    if (!ActivityCenterControl::checkActivityAndRelativeResourceDownloadEnd(entry.name)) return true;
    // The advert is built into a node that is thrown away on return. Only whether something came
    // back matters.
    auto trial = std::make_shared<Node>();
    trial->setSize(size);
    return build(entry, *trial, advert.record) != nullptr;
}

/// Empty for none.
std::string_view runningCombo()
{
    for (const auto& combo : ActivityMultiConfig::combo_list)
        if (ActivityMultiController::checkIsCanShowRecommend(combo.name)) return combo.name;
    return {};
}

} // namespace

const Feature<LobbyAdverts> lobbyAdvertsFeature;

LobbyAdverts::LobbyAdverts()
{
    Ports::Activities::fillLobbyAdverts.provide(*this, &LobbyAdverts::fill);
    onEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [](const Value& package) {
        if (package["down_key"] == kPosters) EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
    });
    onEvent(EVENTNAMES::HEADER::REFRESH_TIME, [this](const Value&) {
        // The lists of ids are compared in order, so an advert that starts, ends or changes its
        // place is noticed.
        if (CurrentScene::isInLobby() && (dueActivities() != current_ || runningCombo() != combo_))
            EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
    });
}

/// A combo stands on the left, or else the first group; all others stand on the right.
bool LobbyAdverts::fill(Node& strip)
{
    constexpr float kBetween = 12;
    constexpr size_t kPages = 10;
    auto due = dueAdverts();
    // This and the combo are recorded before the check for the package. Otherwise, while the
    // package is missing, each time event would see a difference and ask for another refresh. Once
    // the package has arrived, the download event asks for one.
    current_ = activitiesOf(due);

    std::string_view combo = runningCombo();
    combo_ = combo;
    if (!Ports::Packages::isHere({"system", kPosters})) return false;
    std::vector<Value> columns;
    if (!combo.empty()) columns.push_back(Value::table());
    // Groups count from 1, so 0 matches none. With a combo on the left it stays 0, which sends all
    // adverts to the right.
    int firstGroup = 0;
    for (const DueAdvert& advert : due) {
        size_t column = columns.empty() || advert.group == firstGroup ? 0 : 1;
        // A full column is skipped before the trial build, which would be wasted on it.
        if (column < columns.size() && columns[column].length() == kPages) continue;
        if (!hasSomethingToShow(advert, strip.size())) continue;
        // Set only once an advert has passed the check, so a group with nothing to show doesn't
        // claim the left column. If group 1 is empty, group 2 moves there and group 3 goes to the
        // right.
        if (columns.empty()) firstGroup = advert.group;
        if (column == columns.size()) columns.push_back(Value::table());
        columns[column].add(advert.record);
    }

    // A single column takes the whole strip. With two, a strip 612 wide gives each (612 - 12) / 2
    // = 300, with their middles at 150 and 462.
    Size size{columns.size() > 1 ? (strip.width() - kBetween) / 2 : strip.width(), strip.height()};
    for (int number = 1; const Value& adverts : columns) {
        // Only the combo's column can be empty, since the others get an advert as soon as they are
        // created.
        if (adverts.empty()) {
            strip.add(ActivityMultiController::createRecommendNode(combo, size))
                .setPosition(size.width / 2, size.height / 2);
            ++number;
            continue;
        }
        auto& view = strip.add(std::make_shared<HolidayDayEnterAdView>(
            HolidayDayEnterAdGroupView::Params{.size = size,
                                               .is_auto_change = true,
                                               .origin = Origin::kLobby,
                                               .dotLayout = "lobby/ui/lobby_Ad_dot"}));
        view.setPosition(number == 1 ? size.width / 2 : strip.width() - size.width / 2, size.height / 2);
        view.setDataList(Value::list({adverts}));
        if (auto* carousel = view.carousel(1)) {
            carousel->setName("adverts_" + std::to_string(number));
            carousel->onchangeAdView(0);
        }
        ++number;
    }
    return !columns.empty();
}

std::vector<int> LobbyAdverts::dueActivities()
{
    return activitiesOf(dueAdverts());
}

// Takes only adverts of activities with an end, from all groups in one carousel and without a
// limit on pages. Returns null if the view has no carousel for them, so the caller has to check.
std::shared_ptr<Node> LobbyAdverts::createStoreCarousel(Size size)
{
    Value adverts = Value::table();
    for (const DueAdvert& advert : dueAdverts()) {
        bool isEvent = ActivityCenterControl::getInstance().getActivityEndTimeByType(advert.id) != 0;
        if (isEvent && hasSomethingToShow(advert, size)) adverts.add(advert.record);
    }
    auto view = std::make_shared<HolidayDayEnterAdView>(
        HolidayDayEnterAdGroupView::Params{.size = size,
                                           .is_auto_change = true,
                                           .origin = Origin::kStore,
                                           .dotLayout = "lobby/ui/lobby_Ad_dot"});
    view->setDataList(Value::list({adverts}));
    auto* carousel = view->carousel(1);
    if (!carousel) return nullptr;
    carousel->setName("store_adverts");
    carousel->onchangeAdView(0);
    return view;
}
