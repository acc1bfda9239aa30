#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoSchedule.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The raffle: spins earn tickets and complete missions, and all tickets take part in six draws a day. There
/// is nothing to play for them. The state has:
///
///     token, token_count    the tickets, and how many open the draw of the grand prize
///     booster               the spins that still earn twice the tickets
///     mission               {number, kind, target, progress, reward, claimed}: the completed missions, the
///                           current one, and nine more
///     raffle_prize          {prize_type, draw_slot, reward} for each prize that waits
///     draw_prize            a reward descriptor for each type of prize: grand, major, minor
class LuckyLumoController : public LuckyLumoSchedule, public Single<LuckyLumoController> {
public:
    LuckyLumoController();

    // --- Missions and prizes ---

    struct Missions {
        std::vector<Value> complete_mission; // their prizes wait
        Value cur_mission;                   // null for an empty list
        std::vector<Value> unlock_mission;   // yet to come
    };
    Missions getMissions() const;
    int getSavedRewardsCount() const { return static_cast<int>(getMissions().complete_mission.size()); }
    bool isExistRafflePrize() const { return !state()["raffle_prize"][1].empty(); }
    /// The sum of the `reward` of all entries that are not claimed.
    static Rewards mergeRewardsConfig(const std::vector<Value>& rewards_config);
    /// The sum of a list of reward descriptors, as the inbox has it.
    static Rewards mergeRewardsConfig2(const Value& rewards_config);
    /// The coins that a draw pays for this type of prize.
    double getDrawPrize(std::string_view prize_type) const;
    double getGrandPrize() const override { return getDrawPrize("grand"); }

    /// Without a number, those of all completed missions.
    void sendCollectSavedRewards(const Value& number, Once<Prize> answered);
    void sendCollectRafflePrize(Once<Prize> answered) { raffle_.send(Value::table(), std::move(answered)); }

    // --- Ranking and records ---

    struct RankInfo {
        double format_rank_percent; // of the other players have fewer tickets; 98 at most
        int rank_stage;             // 1 to 4
    };
    RankInfo getRankInfo() const;
    void requestGetPassRanking(Once<> told = {}) { rank_.send("get_lucky_lumo_rank_info", {}, told); }
    /// One place for each draw of the event, the earliest first: {draw_slot, records}, or an empty table.
    const Value& getRaffleRecords() const { return records_; }
    void sendGetRaffleRecords(Once<> told = {}) { draws_.send("get_lucky_lumo_raffle_records", {}, told); }

    // --- Spins ---

    /// Hands what the latest spin has earned to the sidebar's icon. Without an icon it is lost.
    void onCheckSpin() override;
    /// For the largest bet of the running theme; 0 outside of themes.
    double getMaxTokenNum() const override;

    void reset() override;

private:
    double curveAt(double dollars) const override;
    void addDialogs();
    void keepCollected(const Value& reply);
    void onBatchSpin(const Value& reply);
    void onGetPassRanking(const Value& reply);
    void onGetRaffleRecords(const Value& reply);
    void onLuckyLumoPrizeSpc(const Value& news);
    void judgeThemeBoardTopMid(const Value& remote_spawn_config) const;

    Value spinResult_, rankInfo_, records_ = Value::table(), ticketsBefore_;
    Pending<> rank_{Unanswered::AskAgain}, draws_{Unanswered::AskAgain};
    Claim missions_{*this, "collect_lucky_lumo_mission_prize",
                    [this](const Value& reply) { keepCollected(reply); }};
    Claim raffle_{*this, "collect_lucky_lumo_raffle_prize",
                  [this](const Value& reply) { keepCollected(reply); }};
};
