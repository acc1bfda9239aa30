/*
 * Builds the table that says what to do with a server reply for a given activity id. A row holds a
 * group of ids and up to two steps; most steps push an event, while others hand points to a pass
 * or tidy up stored data and the sidebar. The fixed rows come first, then one row for each pass in
 * the rule tables. The steps run long after the table is built, so they capture only ids and
 * string pointers and look up controllers when called.
 */
#include "rules/Pass/HolidayPassRows.h"
#include "rules/Pass/LongPassRows.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Refusal.h"
#include "src/Ports/Sidebar.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/ActivityEvents.h"

namespace {

using ActivityTables::DataUpdate;

DataUpdate::Step tellReply(const char* event)
{
    // Only the pointer is kept, so the event name must live as long as the table, as a constant
    // does.
    return [event](const Value& reply) { EventCenter::pushEvent(event, reply); };
}

DataUpdate::Step tellChange(const char* event)
{
    // For listeners that need to know only that something changed: the reply is dropped and the
    // event carries no data.
    return [event](const Value&) { EventCenter::pushEvent(event); };
}

DataUpdate::Step handPointsToPass(int id, const char* field)
{
    // The controller is looked up by the activity's name at each reply, not when the table is
    // built. If there is none at that moment, the step does nothing.
    return [id, field](const Value& reply) {
        auto& hub = ActivityCenterControl::getInstance();
        if (auto* pass = hub.getPackageController(hub.getActivityName(id)))
            pass->setCollectPointNum(reply[field].number());
    };
}

void collectScratchCard(const Value& reply)
{
    // A reply without a code counts as a success. Any other code than success ends here, before
    // the stored data is replaced or an event is pushed.
    if (reply.has("code") && reply["code"] != Refusal::kSuccess) return;
    // Listeners thus find a success code even if the server sent none, and the caller's reply
    // stays as it came.
    Value told = reply.deepCopy();
    told.set("code", Refusal::kSuccess);
    // Replaced before the event goes out, so that a listener does not run ahead of the reset.
    DataCenter::set("user.activity_data.50007.disconnection", Value::table(), true);
    EventCenter::pushEvent(EVENTNAMES::SCRATCH_CARD::ON_COLLECT_REWARDS, told);
}

void collectQuestChallenge(const Value& reply)
{
    EventCenter::pushEvent(EVENTNAMES::QUEST_CHALLENGE::ON_COLLECT_REWARDS, reply);
    Ports::Sidebar::removeTipWithKey("quest_challenge");
}

std::vector<DataUpdate> updateSteps()
{
    using namespace EVENTNAMES;
    // After the ids come the first step and then the second; {} leaves the first one empty, and a
    // row may stop after the first. An id may stand in two rows: 50007 has a first step in the
    // firework row and a second step in the scratch card row, so both rows are needed.
    std::vector<DataUpdate> rows = {
        // Sign-ins
        {{5001804}, {}, tellReply(LABOR_DAY_EVERYDAY_SIGN_IN::ON_COLLECT_REWARDS)},
        {{5002004}, {}, tellReply(HALLOWEEN_SIGN_IN::ON_COLLECT_REWARDS)},
        {{5002204}, {}, tellReply(THANKSGIVING_DAILY_TREATS::ON_COLLECT_REWARDS)},
        {{5002304}, {}, tellReply(XMAS_SIGN_IN::ON_COLLECT_REWARDS)},
        {{5002904}, {}, tellReply(NEW_YEAR_LOGININ::ON_COLLECT_REWARDS)},
        {{5003204}, {}, tellReply(ST_PATRICKS_SIGN::ON_COLLECT_REWARDS)},
        {{5004204}, {}, tellReply(DAILY_GIFT_SIGN::ON_COLLECT_REWARDS)},
        {{5003804}, {}, tellReply(DAILY_VOYAGE_SIGN::ON_COLLECT_REWARDS)},
        {{5004104}, {}, tellReply(INDEPEND_DAY_SIGN::ON_COLLECT_REWARDS)},
        {{5004304, 5007604, 5004604, 5004704, 5004804, 5004904, 5005104, 5005304, 5005704, 5006104, 5006204,
          5005404, 5006004, 5005504},
         {},
         tellReply(FESTIVAL::ON_COLLECT_REWARDS)},
        // Sales, challenges and mini-games
        {{10016}, {}, tellReply(THEME_QUEST25::ON_COLLECT_REWARDS)},
        {{20005, 40002, 40003, 40017, 40021}, {}, tellReply(ENDLESS_SALE::ON_COLLECT_REWARDS)},
        {{40090, 40108}, {}, tellReply(ENDLESS_SALE::ON_COLLECT_REWARDS)},
        {{40158}, {}, tellReply(SANTA_BOX_DEAL::ON_COLLECT_REWARDS)},
        {{40007, 40009}, {}, tellReply(ENDLESS_DEAL_QUEST::ON_COLLECT_REWARDS)},
        {{20019}, {}, tellReply(ENDLESS_SALE::ON_COLLECT_REWARDS)},
        {{30014, 30045, 30060, 30062, 50006},
         tellChange(VOYAGES_CASH_PARTY::ON_COLLECT_TICKET),
         tellReply(VOYAGES_CASH_PARTY::ON_COLLECT)},
        {{30019}, {}, tellReply(LIGHTING_CHALLENGE::ON_COLLECT_REWARDS)},
        {{30036, 50007}, tellChange(FIREWORK_PARTY::ON_COLLECT_TOKEN)},
        {{30054}, {}, tellReply(MOUNT_CHALLENGE::CHEST_COLLECT)},
        {{30056, 50009},
         tellChange(DISCO_PICK::UPDATE_ACTIVITY_SIDEBAR),
         tellReply(DISCO_PICK::ON_COLLECT_REWARDS)},
        {{20021, 20017, 20003, 40020}, tellChange(TREASURE_BANK::ON_SPIN_FINISH)},
        {{40030}, {}, tellReply(STAMP_RUSH::ON_COLLECT_REWARDS)},
        {{40040}, tellReply(NEW_GAME_SALE::ON_SPIN_FINISH)},
        {{40041}, {}, tellReply(STAMP_RUSH_OFFER::ON_COLLECT_REWARDS)},
        {{50088}, {}, tellReply(PURCHASE_BLAST::ON_COLLECT_REWARDS)},
        {{30066, 50007}, {}, collectScratchCard},
        {{50004, 50005}, tellReply(QUEST_CHALLENGE::UPDATE_ACTIVITY_SIDEBAR), collectQuestChallenge},
    };
    // A pass added to a rule table gets its row here by itself. The two tables differ in the reply
    // field that holds the points, so their loops cannot be merged without carrying the field
    // along.
    for (const auto& pass : HolidayPassRows::kAll)
        rows.push_back({{pass.id}, handPointsToPass(pass.id, "delta_holiday_pass_token")});
    for (const auto& pass : LongPassRows::kAll)
        rows.push_back({{pass.id}, handPointsToPass(pass.id, "delta_holiday_sale_token")});
    return rows;
}

} // namespace

const std::vector<DataUpdate>& ActivityTables::activityDataUpdateConfig()
{
    // Built once, on the first call; later calls share it, and the reference stays valid until the
    // program ends.
    static const auto rows = updateSteps();
    return rows;
}
