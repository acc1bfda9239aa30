/*
 * Owns the holiday passes and turns the server's replies into events for their icons and dialogs.
 * Purchases, collections and rankings each end in an event of their own, which listeners match by
 * the pass's id where they need it. It also has the passes' resources downloaded when the game is
 * entered or the activity data changes as a whole, provided that a pass has a use for them.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"

#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityQueries.h"

#include <algorithm>

namespace {

/// Whether the state tells of each reward and of each paid track either that the player has it or not.
bool hasSoundMarks(const Value& state)
{
    // Marks count from 1, and any value other than 0 or 1 fails the whole state.
    auto areMarks = [](const Value& marks, int count) {
        for (int i = 1; i <= count; ++i)
            if (marks[i] != 0 && marks[i] != 1) return false;
        return true;
    };
    return areMarks(state["purchase_flag"], 2) && std::ranges::all_of(kPassTracks, [&](PassTrack track) {
               return areMarks(state[PassModel::flagsOf(track)], HolidayPassRows::kLevels);
           });
}

} // namespace

const Feature<HolidayPasses> holidayPassesFeature;

HolidayPasses::HolidayPasses()
{
    for (const auto& row : HolidayPassRows::kAll) passes_.push_back(std::make_shared<BasePassControl>(row));
    onGranted("get_pass_ranking", tellRanking, Refusal::unlessEmpty);
    // Other kinds of purchases share this reply, so its type is tested before a pass is announced
    // as bought.
    on("collect_store", [](const Value& reply) {
        if (reply["type"] == "holiday_pass")
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::BUY_PASS, {{"id", reply["act_id"]}});
    });
    onEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH, [this](const Value&) { fetchPackage(); });
    onEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this](const Value& changed) {
        if (!changed.has("act_id")) fetchPackage();
    });
}

// The pointer stays owned by passes_. It is null for a name that is no holiday pass, which
// BaseRankDialog uses to tell the long passes apart.
BasePassControl* HolidayPasses::find(std::string_view activityName) const
{
    auto found = std::ranges::find(passes_, activityName, &BasePassControl::getActivityName);
    return found == passes_.end() ? nullptr : found->get();
}

void HolidayPasses::collect(const Value& request, Once<Prize> answered, std::function<void()> granted)
{
    // The caller's `granted` runs before the event, so listeners find whatever it has changed
    // already in place.
    collect_.send(request, std::move(answered), [granted = std::move(granted), id = request["id"]] {
        granted();
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::COLLECT_PASS, {{"id", id}});
    });
}

// Looks only at passes whose state came with the reply. The first one with bad marks asks for a
// refresh and ends the loop, so one reply causes one refresh at most.
void HolidayPasses::checkMarks(const Value& reply) const
{
    for (const auto& pass : passes_)
        if (reply["activity_data"][std::to_string(pass->getActId())].isTable() &&
            !hasSoundMarks(pass->getRawData()))
            return Balance::getInstance().refresh();
}

/// A leaderboard counts for the pass whose state comes with it, and without one for all that run.
void HolidayPasses::tellRanking(const Value& reply)
{
    // A missing board becomes an empty table, so listeners can read it as a list. Without any
    // state no id is set, and each icon then takes the ranking as its own.
    Value board = reply["leader_board"],
          ranking{{"leader_board", board ? board : Value::table()}, {"focus", reply["focus"]}};
    for (const auto& [id, state] : reply["activity_data"].fields())
        ranking.set("id", ActivityQueries::idOf(id));
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::REFRESH_RANK, ranking);
}

/// While a pass runs, or has left something in the inbox.
void HolidayPasses::fetchPackage()
{
    // The inbox is read once and kept in the lambda for the test of each pass.
    auto isInUse = [mails = DataCenter::get("user.inbox_expired_prize")](const auto& pass) {
        return !pass->isEmptyData() || mails.has(std::to_string(pass->getActId()));
    };
    if (std::ranges::any_of(passes_, isInUse) && !hasPackage()) package_.downloadResource();
}
