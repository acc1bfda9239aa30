/*
 * Ranks a player against the rivals of one day of the cake climb. open() keeps the day's room in
 * the player's `cake_climb` data, and standings() and updateStage() read it from there, so it has
 * to run first. The player's own score stays in the state and is joined to the room only for
 * ranking.
 */
#include "server/commands/CakeClimb/CakeRoom.h"

#include "rules/CakeClimb/CakeClimbRules.h"
#include "server/Days.h"
#include "server/commands/Pass/PassRanking.h"

#include <algorithm>

namespace {

constexpr int kRoomRivals = 24;
constexpr double kBestRival = 1.15; // of the cream that leads to the top

Value roomOf(Call& call)
{
    return call.player().of("cake_climb")["room"];
}

} // namespace

void CakeRoom::open(Call& call, const Value& state)
{
    // Day 1 begins at start_ts itself, day 3 two days later.
    int64_t start = state["start_ts"].integer() + (state["day"].integer() - 1) * Days::kSeconds;
    Value room = {{"start_ts", start}, {"end_ts", start + Days::kSeconds}};
    double top = CakeClimbRules::cumulative(state["token1_target"], CakeClimbRules::kStages);
    PassRanking::begin(call, room,
                       {.scoreField = "total_token1",
                        .leastScore = 0,
                        .leaderScore = kBestRival * top,
                        .rivals = kRoomRivals});
    room.set("rank_prize", {});
    call.player().of("cake_climb").set("room", room);
}

Value CakeRoom::standings(Call& call, const Value& state)
{
    Value room = roomOf(call).deepCopy();
    // The score goes into the copy, so the stored room is left as it was.
    room.set("total_token1", state["total_token1"]);
    // Once the day is over, the standings stay as they were at its end.
    int64_t time = std::min(call.now(), room["end_ts"].integer());
    Value standings = PassRanking::standings(call.player(), room, time);
    standings["focus"].set("total_token1", state["total_token1"]);
    return standings;
}

int64_t CakeRoom::updateStage(Call& call, const Value& state)
{
    int stage = CakeClimbRules::stageOf(state["token1_target"], state["total_token1"].number());
    int64_t place = standings(call, state).at("focus.placing").integer();
    // A place among the first three counts only with the last stage reached. If the top takes
    // 1,000 cream, the best rival is set to lead with 1,150, so reaching it need not be enough.
    bool isOnPodium = stage == CakeClimbRules::kStages && place <= 3;
    state.set("stage", isOnPodium ? CakeClimbRules::kPodiumStage : stage);
    return place;
}
