/*
 * Checks the server's event calendar against the client's tables: names, offers, the order of the
 * programme, months and card seasons. Most tests ask a Calendar that follows the programme what
 * runs at a given second and compare the runs with rules that players would notice. The first and
 * the last play events in a scenario, the last with rules registered here for an event that has
 * none.
 */
#include "engine/core/Clock.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "rules/Collection/CollectionConfig.h"
#include "rules/Games.h"
#include "server/Days.h"
#include "server/EventRules.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/Activity/Generic/OfferDialogs.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

constexpr int kTried = 30028; // chest_hunter, which has no rules of its own
// It is built before the tests run, which gives the event rules for its whole life. The end adds
// to the mail and does not overwrite it, so uncollected runs pile up; the last test depends on
// this.
const EventRules triedRules(kTried, {.begin = [](Call&, const Value& state) { state.set("tokens", 0); },
                                     .end =
                                         [](Call&, const Value& state, const Value& mail) {
                                             mail.set("tokens",
                                                      mail["tokens"].number() + state["tokens"].number());
                                         },
                                     .supply = [](Call&, const Value& state) { state.set("tokens", 5); },
                                     .guide = "tried"});

using ServerCalendar = Events;

TEST_F(ServerCalendar, namesOnlyEventsThatTheClientKnowsAndShows)
{
    // What lets the player choose a game closes the others, so it comes last.
    for (bool isChooser : {false, true}) {
        std::vector<std::string> names;
        for (const Value& row : Calendar::rows().list()) {
            // Rows with a switch are left out, and each pass takes only its own kind, choosers in
            // the second.
            if (row["switch"] ||
                (row["id"] == Games::kChooser || row["id"] == Games::kChristmasConsole) != isChooser)
                continue;
            names.push_back(row["name"].text());
            EXPECT_EQ(hub().getActivityName(hub().idOf(row["id"])), names.back());
            play({"event " + names.back()});
        }
        play({"step 6"});
        for (const std::string& name : names) EXPECT_TRUE(hub().canPlay(name, false, true)) << name;
    }
}

TEST_F(ServerCalendar, sellsTheOffersOfTheRegistry)
{
    std::set<std::string> unsold;
    for (const ActivityConfigEntry& row : ActivityConfig::getInstance().activityConfig()) {
        // An offer is known by a part of its name and by an id from 40000 to 49999, which the
        // division by 10'000 tests.
        auto isCalled = [&row](const char* part) { return row.name.find(part) != row.name.npos; };
        bool isOffer = isCalled("pick_") || isCalled("_all") || isCalled("_offer");
        if (isOffer && row.id() / 10'000 == 4 && row.touchFunc && row.showFunc &&
            !EventRules::of(row.id()).begin && !isHolidayDeal(row.id()))
            unsold.insert(row.name);
    }
    // They belong to features that this product does not have.
    EXPECT_EQ(unsold, (std::set<std::string>{"pick_bonus", "stamp_rush_offer", "union_gift_offer"}));
}

TEST_F(ServerCalendar, givesEveryEventItsTurnWithinEightWeeksOfAnyDate)
{
    Calendar calendar;
    calendar.followProgramme();
    // The last date lies beyond 32 bits, so the times have to stay in 64.
    for (int64_t from : {int64_t(1'000'000'000), int64_t(1'798'000'000), int64_t(4'000'000'000)}) {
        std::set<int> seen;
        for (int day = 0; day < Calendar::kCycleDays; ++day) {
            int64_t time = from + day * Days::kSeconds;
            for (const auto& run : calendar.runsAt(time)) {
                seen.insert(run.id);
                // A run includes its start and excludes its end, and it starts at midnight UTC,
                // whatever the time of day asked for.
                EXPECT_TRUE(run.start <= time && time < run.end && run.start % Days::kSeconds == 0);
            }
        }
        for (const Value& row : Calendar::rows().list()) EXPECT_TRUE(seen.contains(hub().idOf(row["id"])));
    }
}

/// What players notice of a programme that was changed carelessly.
TEST_F(ServerCalendar, crowdsNoDayAndKeepsTogetherWhatBelongsTogether)
{
    // This is a midnight, which lets a start be compared with today directly below.
    constexpr int64_t kFirstDay = 1'767'571'200;
    constexpr int kOffers = 8; // what pops up later than games and long passes
    constexpr int kStampChallenge = 50028, kMatchingGames[] = {5006002, 5003102};
    // Each chooser leads to the games that it offers. They must run whenever it does and end at
    // the same moment.
    const std::map<int, std::vector<int>> chosenFrom = {{50061, {5002202, 5005102}},
                                                        {5002305, {5002302, 5001802}}};
    std::set<int> known;
    for (const Value& row : Calendar::rows().list()) known.insert(hub().idOf(row["id"]));
    Calendar programme;
    programme.followProgramme();
    for (int day = 0; day < Calendar::kCycleDays; ++day) {
        // A failure names the day of the cycle, counted from 1.
        SCOPED_TRACE(day + 1);
        int64_t today = kFirstDay + day * Days::kSeconds;
        auto runs = programme.activitiesAt(today);
        // It gives an iterator into runs, which is why that list is kept in a variable and its end
        // stands for an event that does not run.
        auto run = [&](int id) { return std::ranges::find(runs, id, &Calendar::Run::id); };
        int big = 0, begin = 0;
        std::set<std::string> titles, motifs; // what a game or pass wins flies to the icon that looks like it
        bool paysStamps = false;
        for (const auto& [id, start, end, row, isTrial] : runs) {
            // A row without a popup value is not big; the first test matters, because a missing
            // number must not pass as a small one.
            bool isBig = row["popup"] && row["popup"].number() < kOffers;
            big += isBig;
            begin += isBig && start == today;
            const auto& stamps = CardStampChallengeConfig::of(id);
            // The id is compared too, so that an entry for another event does not count as paying
            // stamps.
            paysStamps |= stamps.id == id && !stamps.moves.empty();
            const auto* game = MiniGameController::find(id);
            ActivityLook look = ActivityLook::of(row["name"].text());
            if (game || row["name"].text().find("pass") != std::string::npos) {
                EXPECT_TRUE(titles.insert(look.title).second) << look.title;
                EXPECT_TRUE(motifs.insert(look.motif).second) << look.title << ": " << look.motif;
            }
            EXPECT_TRUE(!game || game->descriptor().id == id) << id;
            int pass = game ? game->descriptor().pass : 0;
            // A pass must last at least as long as its game, or the game would go on without it.
            // Passes that the calendar does not list are left out, as is 0 for a game without one.
            if (known.contains(pass)) {
                EXPECT_TRUE(run(pass) != runs.end() && run(pass)->end >= end) << id;
            }
            if (id == CakeClimbRules::kId) {
                EXPECT_EQ(end - start, CakeClimbRules::kDays * Days::kSeconds);
            }
        }
        // Each day has one to three big events, and at most one of them is new.
        EXPECT_TRUE(big >= 1 && big <= 3 && begin <= 1) << big << " with " << begin << " new";
        // The stamp challenge may run only on a day when some event pays stamps.
        EXPECT_TRUE(paysStamps || run(kStampChallenge) == runs.end());
        EXPECT_LE(std::ranges::count_if(kMatchingGames, [&](int id) { return run(id) != runs.end(); }), 1);
        for (const auto& [chooser, games] : chosenFrom)
            for (int id : games)
                EXPECT_TRUE(run(chooser) == runs.end() ||
                            (run(id) != runs.end() && run(id)->end == run(chooser)->end));
    }
}

TEST_F(ServerCalendar, runsTheMonthlyEventFromTheFirstToTheLastDayOfEachMonth)
{
    Calendar programme;
    programme.followProgramme();
    constexpr int64_t kDecember = 1'796'083'200, kJanuary = 1'798'761'600, kFebruary2028 = 1'832'976'000;
    // One second before January the December run still holds, and at its first second the next has
    // begun. The last row asks on the 29th day of a leap February, which a run of 28 days would
    // miss.
    for (const auto& [time, start, days] : {std::tuple{kDecember, kDecember, 31},
                                            {kJanuary - 1, kDecember, 31},
                                            {kJanuary, kJanuary, 31},
                                            {kFebruary2028 + 28 * Days::kSeconds, kFebruary2028, 29}}) {
        auto runs = programme.runsAt(time);
        auto run = std::ranges::find(runs, 50065, &Calendar::Run::id);
        // The iterator is read below, so a missing run has to stop the test here.
        ASSERT_NE(run, runs.end());
        EXPECT_EQ(run->start, start);
        EXPECT_EQ(run->end, start + days * Days::kSeconds);
    }
}

TEST_F(ServerCalendar, followsTheCardSeasonsAlthoughTheyAreShorterThanItsCycle)
{
    Calendar programme;
    programme.followProgramme();
    auto runs = [&](int id, int64_t time) {
        // Exactly one run counts, so an event listed twice at the same time fails as well.
        return std::ranges::count(programme.runsAt(time), id, &Calendar::Run::id) == 1;
    };
    // Event 50021 runs up to the last second before a season and not at its start. Event 50019 is
    // absent until then and runs a day later. A late season is tried too, since the shift against
    // the cycle grows with each one.
    for (int season : {10, 40}) {
        int64_t start = CollectionConfig::seasonStart(season);
        EXPECT_TRUE(runs(50021, start - 1) && !runs(50021, start)) << season;
        EXPECT_TRUE(runs(50019, start + Days::kSeconds) && !runs(50019, start - 1)) << season;
    }
}

TEST_F(ServerCalendar, keepsWhatEachRunLeftAndTheGuideOfTheLast)
{
    play({"event chest_hunter", R"(until 6 data user.activity_data.30028 {"tokens":5,"guide_once":0})",
          R"(send set_activity_guide {"gtype":"tried","step":"s1","screen":3})", "step 1", "quit",
          "restart"});
    // Three days pass while the game is closed, so the first run ends unseen. The next start finds
    // a new run with 5 fresh tokens, the mail of the old one and the guide step already reached.
    Clock::advance(3 * Days::kSeconds);
    play({"start", R"(until 10 data user.activity_data.30028 {"tokens":5,"guide_once":3})",
          "expect data user.inbox_expired_prize.30028.tokens 5", "event chest_hunter 20",
          "until 40 data user.activity_data.30028 null"});
    // Three runs left 5 tokens each: the one that ended while the game was closed, the one that
    // the second event command replaced, and the short one of that command.
    EXPECT_EQ(scenario.server().player()->data.at("inbox_expired_prize.30028.tokens"), 15);
}

} // namespace
