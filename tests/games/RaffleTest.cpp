/*
 * Checks a raffle from both sides. The first fixture feeds states and messages to the client's
 * controller and reads how it sorts missions, adds up rewards, rates the player and opens the
 * prize dialog. The second drives the server's rules by moving the clock across days and asking as
 * a client would. Draws are held when a request comes in after time has passed, so the order of
 * clock and request matters throughout.
 */
#include "server/Days.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "tests/activity/Events.h"
#include "tests/games/Gamer.h"

namespace {

constexpr int kRaffle = 50092;

struct Raffle : Events {
    Raffle() { run({{kRaffle}}); }
    static void tell(const char* state)
    {
        Keeper::replace({{"activity_data.50092", json::parse(state).value}});
    }
    // Writes a state with missions numbered from 1, of which the given ones are claimed.
    static std::string missions(int count, std::initializer_list<int> collected)
    {
        std::string list;
        for (int number = 1; number <= count; ++number)
            list += (number > 1 ? "," : "") + std::string(R"({"number":)") + std::to_string(number) +
                    R"(,"claimed":)" + (std::ranges::count(collected, number) ? "1}" : "0}");
        return R"({"mission":[)" + list + "]}";
    }
    LuckyLumoController& raffle = LuckyLumoController::getInstance();
};

TEST_F(Raffle, theLastNineMissionsAreLockedAndTheOneBeforeIsCurrent)
{
    const struct {
        std::string state, complete;
        int current;
        size_t locked;
    } cases[] = {
        {missions(12, {}), "12", 3, 9},      {missions(12, {1}), "2", 3, 9},  {missions(10, {}), "", 1, 9},
        {missions(9, {1}), "2345678", 9, 0}, {missions(5, {}), "1234", 5, 0},
    };
    for (const auto& [state, complete, current, locked] : cases) {
        tell(state.c_str());
        auto told = raffle.getMissions();
        std::string waiting;
        for (const Value& mission : told.complete_mission) waiting += mission["number"].toText();
        EXPECT_EQ(waiting, complete) << state;
        EXPECT_EQ(told.cur_mission["number"], current) << state;
        EXPECT_EQ(told.unlock_mission.size(), locked) << state;
    }
}

TEST_F(Raffle, sumsUpWhatWaitsAndRanksByPercent)
{
    DataCenter::set("user.one_dollar_coins", 100);
    std::vector<Value> waiting;
    for (
        const char* mission :
        {R"({"reward": {"cash": 2}})",
         R"({"claimed": 0, "reward": {"coins": 1000, "card_pack": [[1, 2], [3, 1]], "gift_box_list": [[2, 1]]}})",
         R"({"claimed": 1, "reward": {"coins": 5}})"})
        waiting.push_back(json::parse(mission).value);
    // Cash is turned into coins at 100 a dollar: 2 * 100 + 1000 = 1200. A mission without
    // "claimed" counts as waiting, and the claimed one adds nothing.
    EXPECT_EQ(LuckyLumoController::mergeRewardsConfig(waiting), (Rewards{{RewardKind::Coins, 1200},
                                                                         {RewardKind::CardPack, 2, "1"},
                                                                         {RewardKind::CardPack, 1, "2"},
                                                                         {RewardKind::GiftBox, 1, "2"}}));

    // Stages end at 25, 50 and 75, each limit included, so 25.5 is already in stage 2. The percent
    // shown stops at 98, numbers in text are read, and what isn't a number counts as 0.
    const struct {
        Value percent;
        int stage;
        double shown;
    } ranks[] = {{25, 1, 25},  {25.5, 2, 25.5}, {50, 2, 50}, {"75", 3, 75}, {76, 4, 76},
                 {150, 4, 98}, {99.5, 4, 98},   {0, 1, 0},   {"far", 1, 0}, {Value(), 1, 0}};
    for (const auto& [percent, stage, shown] : ranks) {
        hear("get_lucky_lumo_rank_info", {{"rank_percent", percent}});
        EXPECT_EQ(raffle.getRankInfo().rank_stage, stage) << percent.toText();
        EXPECT_EQ(raffle.getRankInfo().format_rank_percent, shown);
    }

    hear("get_lucky_lumo_raffle_records",
         json::parse(R"({"draw_records": [{"draw_slot": 30}, {"draw_slot": 10}, {}]})").value);
    // The list is filled up to 18 entries whatever the server sends, and slot 30 comes third
    // although it was sent first.
    EXPECT_EQ(raffle.getRaffleRecords().length(), 18);
    EXPECT_EQ(raffle.getRaffleRecords()[3]["draw_slot"], 30);
}

TEST_F(Raffle, aPrizeOpensItsDialogAndAnEmptyListOnlyTellsOfTheResult)
{
    auto& results = record("LUCKY_LUMO.RAFFLE_RESULT");
    // Sends a prize message as the server would, with the list inside the event's data.
    auto push = [](const char* prizes) {
        hear("lucky_lumo_prize_spc",
             {{"activity_data", {{"50092", {{"raffle_prize", json::parse(prizes).value}}}}}});
    };
    push("[]");
    play({"step 1"});
    EXPECT_EQ(results.size(), 1);
    EXPECT_FALSE(popups().getDialogByKey("lucky_lumo_collect_jp"));
    // Two messages in a row tell of the result twice but leave one dialog, and the later list
    // replaces the earlier one instead of adding to it.
    push(R"([{"reward": {"coins": 5}}, {"reward": {"coins": 6}}])");
    push(R"([{"reward": {"coins": 5}}])");
    play({"step 1"});
    EXPECT_EQ(results.size(), 3);
    EXPECT_TRUE(popups().getDialogByKey("lucky_lumo_collect_jp"));
    EXPECT_EQ(popups().getDialogCount(), 1);
    EXPECT_EQ(raffle.state()["raffle_prize"].length(), 1);
}

struct RaffleRules : testing::Test {
    /// The gamer's own short run has ended, and its mail is gone.
    RaffleRules()
    {
        // The first run has to end before the new one of three days is added. The login settles
        // the old run and may put mail into the inbox, so the inbox is emptied only after it.
        Clock::advance(61);
        gamer.server.calendar.addTrial(kRaffle, static_cast<int64_t>(Clock::wall()), 3 * Days::kSeconds);
        gamer.ask("login", {{"uuid", "phone"}});
        gamer.player().of("inbox_expired_prize").removeAll();
    }
    Gamer gamer{kRaffle};
};

TEST_F(RaffleRules, holdsTheDrawsOfDaysInWhichNobodyPlayed)
{
    gamer.state().set("token", 1e9); // nobody else stands a chance, except that each wins once a draw
    Clock::advance(1.5 * Days::kSeconds);
    // One request after a day and a half has to hold all the draws that fell due in between.
    gamer.ask("login", {{"uuid", "phone"}});
    Value draws = gamer.ask("get_lucky_lumo_raffle_records")["draw_records"];
    EXPECT_EQ(draws.length(), 8);
    for (const Value& draw : draws.list()) {
        std::set<std::string> winners;
        for (const Value& winner : draw["records"].list()) winners.insert(winner["user_id"].toText());
        // Eight different winners show that nobody wins twice in one draw.
        EXPECT_EQ(winners.size(), 8);
        EXPECT_EQ(draw["records"][1]["prize_type"], "grand");
        EXPECT_EQ(draw["records"][1]["user_id"], gamer.player().id);
    }
    EXPECT_EQ(gamer.state()["raffle_prize"].length(), 8);
    double grand = draws[1]["records"][1]["prize_amount"].number();
    // The grand prize is the same in each draw, so the first one's amount times 8 is the whole
    // sum. A second request finds nothing left.
    EXPECT_EQ(gamer.ask("collect_lucky_lumo_raffle_prize")["win"], 8 * grand);
    EXPECT_EQ(gamer.ask("collect_lucky_lumo_raffle_prize")["error"], "no_reward");
}

/// As in the other games, which also bring back almost half of what is bet for them.
TEST_F(RaffleRules, givesARegularPlayerAFairShare)
{
    constexpr int kRuns = 15, kHours = 69, kStep = 3;
    constexpr double kTicketsAnHour = 200, kTicketsPerDollarBet = 375; // at the usual bet
    double won = 0;
    for (int run = 0; run < kRuns; ++run) {
        // Four days are more than a run of three, so each pass begins with the former run over.
        Clock::advance(4 * Days::kSeconds);
        gamer.server.calendar.addTrial(kRaffle, static_cast<int64_t>(Clock::wall()), 3 * Days::kSeconds);
        for (int hour = 0; hour < kHours; hour += kStep) {
            gamer.ask("login", {{"uuid", "phone"}});
            // Tokens are never spent here; they grow with the hours from 0 to 66 * 200 = 13200.
            // They are set after the login, so the draws of the next three hours see the count of
            // this step.
            gamer.state().set("token", hour * kTicketsAnHour);
            Clock::advance(kStep * 3600);
        }
        // After 69 of 72 hours the run is still open, so the prizes of all its draws are still in
        // the state and not in the inbox.
        gamer.ask("login", {{"uuid", "phone"}});
        for (const Value& prize : gamer.state()["raffle_prize"].list())
            won += prize["reward"]["coins"].number() / Levels::oneDollarCoins(gamer.player());
    }
    // The tickets stand for bets of 15 * 69 * 200 / 375 = 552 dollars. The raffle should give back
    // 0.4 of that, about 221, and anything from 110 to 331 passes, since chance weighs heavily.
    EXPECT_NEAR(won / (kRuns * kHours * kTicketsAnHour / kTicketsPerDollarBet), 0.4, 0.2);
}

TEST_F(RaffleRules, whatWasNotCollectedWaitsInTheInboxWithTheLastDraws)
{
    gamer.state().set("token", 1e9);
    // Read while the run is open, as the state of the mission is needed for the comparison after
    // its end.
    double mission = gamer.state()["mission"][1]["reward"]["cash"].number();
    Clock::advance(4 * Days::kSeconds);
    // The player doesn't log in again; other requests must be enough to hold the remaining draws
    // and fill the inbox.
    gamer.ask("get_gift_list");
    gamer.ask("keepalive");
    auto collect = [&](const char* type) {
        Value reply = gamer.ask("collect_inbox_expired_prize", {{"id", kRaffle}, {"prize_type", type}});
        return reply["win"].number() / Levels::oneDollarCoins(gamer.player());
    };
    // All 18 draws of the run are won at 30 dollars each, 540 in all.
    EXPECT_NEAR(collect("raffle_prize"), 18 * 30, 1e-6);
    EXPECT_EQ(collect("raffle_prize"), 0);
    EXPECT_NEAR(collect("mission_prize"), mission, 1e-6);
    // Raffle and mission prizes are collected apart, and the entry goes once both have been taken.
    EXPECT_FALSE(gamer.player().of("inbox_expired_prize").has("50092"));
}

} // namespace
