/*
 * Checks badge tasks on both sides, as the client keeps them and as the server awards them. The
 * client half feeds JSON records to a bare object and asks which tasks are new, which one to show
 * and how to word it. The server half counts deeds for one player, whose progress carries over
 * from spin to spin, so the order of those calls matters. Tasks go in pairs: 1 and 2 are the first
 * tier, 3 and 4 the second, 5 and 6 the third.
 */
#include "app/Client.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "server/commands/Badge/BadgeBook.h"
#include "src/Common/DataFile.h"
#include "src/Systems/Badge/BadgeThemes.h"

#include <gtest/gtest.h>

namespace {

using Lines = std::vector<std::string>;

/// What the controller keeps, without a server. Outside of themes, the current theme's id is 0.
struct Badges : BadgeThemes {
    using BadgeStatus::setBriefStatus;
    using BadgeStatus::setTaskStatus;
    /// Returns the tasks of new badges.
    std::vector<int> merge(const char* record)
    {
        std::vector<int> tasks;
        for (auto [theme, task] : setTaskStatus({{"0", json::parse(record).value}})) tasks.push_back(task);
        return tasks;
    }
    void bet(double bet) { curBet_ = bet; }
};

TEST(Badges, areCountedByTier)
{
    Badges badges;
    // Bit n of bin stands for task n + 1, and a count of 5 means the first five tasks. Bin 11 is
    // 0b1011, so tasks 1, 2 and 4: two of the first tier and one of the second. With 2, 2 and 1
    // from tid 8 the sums are 4, 3 and 1.
    badges.setBriefStatus(
        json::parse(R"([{"tid": 7, "bin": 11}, {"tid": 8, "count": 5}, {"tid": 9, "bin": 0}])").value);
    EXPECT_EQ(badges.getTotalCompleteCount(), (std::array{4, 3, 1}));
    EXPECT_EQ(badges.getItemFromStatus(7)->count(), 3);
    // A time above 0 marks its task as done; the sixth sets bit 5, which is 32.
    badges.setTaskStatus(json::parse(R"({"9": {"ts_list": [0, 0, 0, 0, 0, 1]}})").value);
    EXPECT_EQ(badges.getItemFromStatus(9)->bin, 32u);
}

TEST(Badges, areNewOnce)
{
    Badges badges;
    const std::vector<int> none;
    EXPECT_EQ(badges.merge(R"({"ts_list": [5, 0, 0]})"), none) << "there was no record to compare with";
    EXPECT_EQ(badges.merge(R"({"current_list": [1, 1, 1]})"), none);
    EXPECT_EQ(badges.merge(R"({"ts_list": [5, 7, 0]})"), std::vector{2});
    // This reply must not take task 2 back, or the next one would report 2 and 3 as new instead of
    // 3 alone.
    EXPECT_EQ(badges.merge(R"({"ts_list": [5, 0, 0]})"), none) << "an older reply";
    EXPECT_EQ(badges.merge(R"({"ts_list": [5, 7, 6]})"), std::vector{3});
}

TEST(Badges, showTheTaskThatThePlayerCanAdvance)
{
    const struct {
        const char* times;
        double bet;
        int task;
    } cases[] = {
        {"[0, 0, 0, 0, 0, 0]", 5, 1},   // a task of the first tier stays, also when the bet is too low
        {"[1, 1, 0, 0, 0, 0]", 30, 3},  // the smallest bet suffices
        {"[1, 1, 0, 0, 0, 0]", 20, 4},  // another of the tier takes its place
        {"[1, 1, 0, 0, 0, 0]", 10, 3},  // but not when that is locked too
        {"[5, 9, 9, 7, 3, 2]", 100, 2}, // all done: the latest
    };
    for (const auto& row : cases) {
        Badges badges;
        EXPECT_EQ(badges.getCurThemeTaskId(), 0);
        // The bets come in one record and the times in the next, so a record without min_bet_list
        // must leave the bets in place. In the last row tasks 2 and 3 share the latest time, 9,
        // and the lower number is shown.
        badges.merge(R"({"min_bet_list": [10, 10, 30, 20, 40, 40]})");
        badges.setTaskStatus({{"0", {{"ts_list", json::parse(row.times).value}}}});
        badges.bet(row.bet);
        EXPECT_EQ(badges.getCurThemeTaskId(), row.task) << row.times << " at " << row.bet;
    }
}

TEST(Badges, sayWhatIsToBeDone)
{
    Client client({Files::temporaryFolder("badges"), 720, 1470, true, false});
    Value table = dataFile::read("badge tasks", "badge/BadgeTaskConfig");
    const struct {
        const char* theme;
        int task;
        double target;
        Lines lines;
    } cases[] = {
        {"103", 2, 50, {"Win 5 of a Kind 50 times"}},
        {"202", 5, 25e6, {"Gain 25,000,000 coins."}},
        {"172", 2, 777, {"Add a total of 777 gold cash symbol", "to Free Games."}},
        {"256", 5, 1.5e6, {"Win 1.5M in total."}},
        {"224", 1, 0, {"12 or more wilds", "appear in a single spin."}},
    };
    for (const auto& row : cases)
        EXPECT_EQ(BadgeThemes::describe(table[row.theme][row.task], row.target), row.lines);
    EXPECT_TRUE(BadgeThemes::describe(table["103"][2], {}).empty());
}

TEST(Badges, areEarnedTierByTierAtABetThatSuffices)
{
    using Deed = BadgeBook::Deed;
    Player player;
    BadgeBook book(player);
    auto spin = [&](double bet, const BadgeBook::Amounts& deeds) {
        return book.count(12002, bet, deeds, 100);
    };
    player.level = 9;
    EXPECT_FALSE(spin(1e5, {{Deed::Spins, 1}}));
    player.level = 10;
    EXPECT_FALSE(spin(1e5, {{Deed::FreeSpins, 40}})) << "a task of the second tier";
    // One call completes both tasks of the first tier, which opens the second. There 1e4 is too
    // low, and 5e4 sets bit 2.
    EXPECT_TRUE(spin(1e4, {{Deed::Spins, 30}, {Deed::FreeGames, 1}}));
    EXPECT_EQ(book.game()["picks"], 4);
    EXPECT_FALSE(spin(1e4, {{Deed::Spins, 30}})) << "it is completed";
    EXPECT_FALSE(spin(1e4, {{Deed::FreeSpins, 40}})) << "the bet is too low";
    EXPECT_TRUE(spin(5e4, {{Deed::FreeSpins, 40}}));
    EXPECT_EQ(book.briefStatus()[1]["bin"], 0b111);
}

} // namespace
