/*
 * Stores the last shown room focus as JSON under one key, and gives it back only while it still
 * fits. Each record carries the format version, the event's end and the event's day, and loading
 * compares all three with the present. A record that fails is erased on the spot, so the next load
 * finds nothing.
 */
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_CakeRoomHistory.h"

#include "engine/core/Json.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"

using Act_5007804_ActivityConfig::cacheKey::cakeRoomHistory;

Value Act_5007804_CakeRoomHistory::loadCakeRoomHistory(const Value& latest)
{
    std::string text = libMM::getStringForKey(cakeRoomHistory);
    if (text.empty()) return {};
    auto& controller = Act_5007804_ActivityController::getInstance();
    Value record = json::parse(text).value, focus = record["focus"];
    bool isOfToday = record["version"] == VERSION && record["act_end_ts"] == controller.getActEndTs() &&
                     record["act_day"] == controller.getActDay();
    // A climb can only be played upwards. A record with more tokens or a higher step than `latest`
    // is therefore dropped; an equal one is still returned.
    bool isAhead = focus["total_token1"].number() > latest["total_token1"].number() ||
                   normalizeRoomStage(focus) > normalizeRoomStage(latest);
    if (isOfToday && focus.isTable() && !isAhead) return focus;
    clearCakeRoomHistory();
    return {};
}

void Act_5007804_CakeRoomHistory::saveCakeRoomHistory(const Value& focus)
{
    auto& controller = Act_5007804_ActivityController::getInstance();
    libMM::setStringForKey(cakeRoomHistory, json::write({{"version", VERSION},
                                                         {"act_end_ts", controller.getActEndTs()},
                                                         {"act_day", controller.getActDay()},
                                                         {"focus", focus}}));
}

void Act_5007804_CakeRoomHistory::clearCakeRoomHistory()
{
    libMM::setStringForKey(cakeRoomHistory, "");
}

int64_t Act_5007804_CakeRoomHistory::normalizeRoomStage(const Value& focus)
{
    // On the podium a smaller place counts as higher: place 3 gives kPodiumStage, place 2 one more
    // and place 1 two more. Below it the stage is used as it is.
    int64_t stage = focus["stage"].integer();
    return stage < CakeClimbRules::kPodiumStage
               ? stage
               : CakeClimbRules::kPodiumStage + 3 - focus["placing"].integer();
}
