#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Boards/MoveQueue.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The brick-mining game: bricks hide veins of ore, and the ores of a wall climb a challenge. The player need
/// not wait for one knock to make the next. MineWall reads the state, which has:
///
///     map                    8 rows of 7 bricks [kind, knocks left, ore found]
///     ore_count              the ores found in this wall
///     target_list            those that each level of the challenge takes
///     tool_list              the bomb men and drills that the player has
///     catalog_point          the collection: for each set, its relics
///     catalog_reward         the sets' prizes, until they are collected
class LaborActController : public MiniGameController, public Single<LaborActController> {
public:
    static constexpr const char* kKnockCommand = "voduvi_ruvavur_knock";

    LaborActController();

    // Rows and columns count from 0. Each reply is also pushed as an event of the group LABOR_MINI_GAME_2025.

    /// `left` is what the brick takes after this knock: it tells several knocks at one brick apart. Sends
    /// nothing for a place outside the wall. `answered` is dropped when the knock is refused or its reply is
    /// lost.
    void requestKnockBrick(int row, int column, int left, Once<Prize> answered);
    /// The row counts only for MineWall::kDrill.
    void requestUsingTool(int toolType, int drillRow, Once<Prize> answered);
    /// The index counts only for GameLevels::kCollectOne.
    void requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered);
    void requestCollectCollection(int setIndex, Once<Prize> answered);

    bool getHasUnReceiveKnockBrick() const { return !knocks_.empty(); }
    bool getHasUnReceiveUsingTool() const { return tool_.waiting(); }

    void playSound(std::string_view name) const;
    void reset() override;

private:
    void onReceiveKnockBrick(const Value& reply);
    void onGameReply(const Value& reply, const char* event, const Value& extra) const;
    void onReceiveInboxExpiredData(const Value& reply) override;

    MoveQueue knocks_{
        kKnockCommand,
        [this](const Prize& prize, const Once<Prize>& answered) {
            onGameReply(prize.reply(), "ON_KNOCK_BRICK", {{"sendPosList", prize.reply()["pos"]}});
            answered(prize);
        },
        "pos", Refusal::noState};
    Claim tool_{*this, "voduvi_ruvavur_using_tool",
                [this](const Value& reply) {
                    onGameReply(reply, "ON_USING_TOOL", {{"usingToolInfo", usingTool_}});
                },
                Refusal::noState};
    Claim challenge_{
        *this, "voduvi_ruvavur_collect_pass", [this](const Value& reply) {
            onGameReply(reply, "ON_COLLECT_CHALLENGE", {{"sendChallengeIndex", challengeIndex_}});
        }};
    Claim collection_{
        *this, "voduvi_ruvavur_collect_catalog", [this](const Value& reply) {
            onGameReply(reply, "ON_COLLECT_COLLECTION", {{"sendCollectionSetIndex", collectionSet_}});
        }};
    Value usingTool_, challengeIndex_, collectionSet_; // as they were sent last
};
