/*
 * Runs the achievement controller inside a scripted game and checks when news is announced, what
 * collecting and buying give, and how lost or late replies are borne. The fixture brings a rich
 * player into the lobby and replaces two popups by recorders, so a test reads `opened` to see what
 * would have been shown and with which data. Script lines prepare server answers before the step
 * that makes the game ask for them. Time passes only in the script, so the order and length of the
 * steps are part of each test.
 */
#include "src/Systems/Achievement/AchievementController.h"
#include "engine/core/Json.h"
#include "engine/draw/Sprite.h"

#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

/// A player of level 100 whose popups only note their data.
struct Achiever : testing::Test {
    static AchievementController& ctl() { return AchievementController::getInstance(); }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    // `block` is the JSON of the player's achievements and must be given before "start". Lines
    // that change how the game starts, such as "bare", therefore go before enter().
    void enter(const std::string& block)
    {
        play({"level 100", "coins 100000000000", "achievements " + block, "start", "until 60 shown play_btn",
              "tap play_btn", "until 60 shown theme_12002", "step 1"});
        // Done last, once the lobby stands, so `opened` holds nothing from the way there.
        for (const char* key : {"achievement_finish_dialog", "achievement_main"})
            PopupController::getInstance().mergePopupConfig(key,
                                                            {.create = [this](auto& name, const Value& data) {
                                                                opened[name].push_back(data);
                                                                // No popup is built; the data noted above is all
                                                                // that remains of the request to open it.
                                                                return nullptr;
                                                            }});
    }
    /// The reply, or null when the request came to nothing.
    Value replyTo(const std::function<void(Once<Prize>)>& request)
    {
        // Collects all the calls, so that a callback which runs twice or not at all fails the size
        // check below.
        std::vector<Value> replies;
        request([&](const Prize& prize) { replies.push_back(prize.isRefused() ? Value() : prize.reply()); });
        // Long enough for a request without any reply to give up, so the callback has run in that
        // case too.
        play({"step 13", "expect owned"});
        EXPECT_EQ(replies.size(), 1);
        return replies.at(0);
    }
    Value collect(const char* key)
    {
        return replyTo(
            [&](auto done) { ctl().sendCollectAchievementPrize(*AchievementKey::parse(key), done); });
    }
    // `place` counts from 1, as the goods do on the shelf; at() throws when there is no such
    // place.
    Value redeem(MarketItem::Type type, size_t place, int count = 1)
    {
        return replyTo(
            [&](auto done) { ctl().sendCollectItem(ctl().getMarketItems(type).at(place - 1), count, done); });
    }

    std::map<std::string, std::vector<Value>> opened;
    Scenario scenario{Files::temporaryFolder("achiever")};
};

TEST_F(Achiever, hearsOfWhatFreeGamesReachedOnlyAfterThem)
{
    // Both achievements stand one short: 99 of 100 and 2 of 3.
    enter(R"({"missions": {"1_1": {"progress": 99}, "1_8": {"progress": 2}}})");
    play(
        {"visit 12002", "until 20 rest",
         R"(answer batch_spin {"list":[{"item_list":[[2,7,5,9],[8,17,7,4],[5,3,17,11],[10,6,14,3],[4,6,2,8]],)"
         R"("base_win":0,"win_ways":null,"free_game":{"fg_type":3,"free_spins":2},"bonus_game":null}]})",
         "tap spin_btn", "until 30 shown body.btn_main", "step 1"});
    // One answer for each of the two free spins, set out before the button that starts them is
    // tapped.
    for (int spin = 0; spin < 2; ++spin)
        play({R"(answer batch_spin {"list":[{"base_win":20000,"free_game":null,"bonus_game":null}]})"});
    // The second spin has been counted and the closing button is there, yet nothing may be
    // announced until that button is tapped.
    play({"tap body.btn_main", R"(until 20 text count_node.current.current "2")",
          "until 40 shown body.btn_main", "step 1"});
    EXPECT_TRUE(opened.empty());
    play({"tap body.btn_main", "step 30"});
    ASSERT_EQ(opened["achievement_finish_dialog"].size(), 1);
    Value news = opened["achievement_finish_dialog"].at(0)["new_ach"];
    EXPECT_EQ(news["1_1"].number(), 100);
    EXPECT_EQ(news["1_8"].number(), 3);
    // The news lists just what was reached in this round.
    EXPECT_FALSE(news["1_2"].exists());

    // The record is asked for here and read after the step. Two wins of 20,000 make 40,000 if the
    // free games count as one win.
    ProfileControl::getInstance().getProfileWinRecord();
    play({"step 1"});
    EXPECT_EQ(ProfileControl::getInstance().getBiggestWin(), 40'000) << "the free games are one win";
}

TEST_F(Achiever, getsARedDotInTheLobbyAndTheAnnouncementWithTheNextSpin)
{
    enter("{}");
    // Compared with the count beforehand, so other dots of this player do not matter.
    int before = ctl().getAchievementRedCount();
    // Four bonuses are put on record and collecting one makes the fifth, which is the 5 in the
    // news below.
    play({"deed time_bonuses 4", "send collect_cash_bonus {}", "step 15"});
    EXPECT_EQ(ctl().getAchievementRedCount(), before + 1);
    // Entering a theme does not bring the announcement; the spin after it does.
    play({"visit 1", "until 10 shown spin_btn", "step 2"});
    EXPECT_TRUE(opened.empty());
    play({R"(answer batch_spin {"list":[{"base_win":0,"free_game":null,"bonus_game":null}]})", "tap spin_btn",
          "step 8"});
    ASSERT_EQ(opened["achievement_finish_dialog"].size(), 1);
    EXPECT_EQ(opened["achievement_finish_dialog"][0]["new_ach"]["1_11"].number(), 5);
}

TEST_F(Achiever, isToldInTheLobbyAfterLeavingAThemeDuringItsEntryOrASpin)
{
    enter("{}");
    // The player goes back 0.3 after the spin button appears, and the news arrives when the lobby
    // is already on the screen.
    play({"tap theme_12002", "until 20 shown spin_btn", "step 0.3", "back", "until 20 shown theme_12002",
          R"(push batch_spin {"list": [{"new_ach": {"1_1": 100}}]})", "step 1"});
    // True means that the controller had something to show and took its turn.
    EXPECT_TRUE(ctl().switchToAutoMode({.isShow = true}));
}

TEST_F(Achiever, isToldInTheThemeWhenTheAnnouncementWasStillQueuedAtItsEntrance)
{
    enter("{}");
    // The settings popup is open, so the announcement asked for below has to wait behind it.
    play({R"(push batch_spin {"list": [{"new_ach": {"1_1": 100}}]})", "popup setting", "step 1"});
    EXPECT_TRUE(ctl().switchToAutoMode({.isShow = true, .place = OpenStyle::Tail}));
    // The theme is entered while the announcement is still waiting. It must come there, and once,
    // not be lost with the lobby's queue.
    play({"visit 12002", "until 30 rest", "step 2"});
    ASSERT_EQ(opened["achievement_finish_dialog"].size(), 1);
    EXPECT_EQ(opened["achievement_finish_dialog"][0]["new_ach"]["1_1"].number(), 100);
}

TEST_F(Achiever, isToldInTheThemeWhenTheMainScreenWasAskedForAndNeverOpened)
{
    enter("{}");
    // The reply is held back for 0.9 and the theme is entered after 0.8, so the main screen has
    // been asked for but cannot open any more. The news must not count as seen because of that
    // request.
    play({R"(push batch_spin {"list": [{"new_ach": {"1_1": 100}}]})", "deed time_bonuses 5", "step 1",
          "late get_achievement_info 0.9", "tap achieve_node.btn", "step 0.8", "visit 12002", "until 30 rest",
          "step 2"});
    ASSERT_EQ(opened["achievement_finish_dialog"].size(), 1);
    Value news = opened["achievement_finish_dialog"][0]["new_ach"];
    EXPECT_EQ(news["1_1"].number(), 100);
    EXPECT_EQ(news["1_11"].number(), 5) << "reached outside of spins";
}

TEST_F(Achiever, isToldAlsoWhenTheIconsCannotBeFetched)
{
    play({"bare"});
    enter("{}");
    // The icon package is made to fail before the spin that brings news; the long step at the end
    // leaves time for the attempts to run out.
    play({"settle 20", "visit 12002", "until 60 rest", "package achievement_icon_hidden missing 6",
          "deed rescues 1",
          R"(answer batch_spin {"list":[{"base_win":0,"free_game":null,"bonus_game":null}]})", "tap spin_btn",
          "step 60"});
    EXPECT_EQ(opened["achievement_finish_dialog"].size(), 1);
}

TEST_F(Achiever, waitsForPaymentsAndJoinsTheTasksThatWaited)
{
    enter("{}");
    // From here on announcements are held back until a call says `pay_end`.
    ctl().setPayState(true);
    // Two messages for the same theme while the payment is open. Their changes are added place by
    // place: [1,0,0,0,0] and [0,1,0,0,0] become [1,1,0,0,0].
    play(
        {R"(push loading_tap {"new_theme_ach": {"12002": [500,0,0,0,0]}, "delta_theme_ach": {"12002": [1,0,0,0,0]}})",
         R"(push loading_tap {"new_theme_ach": {"12002": [500,20,0,0,0]}, "delta_theme_ach": {"12002": [0,1,0,0,0]}})",
         "step 1"});
    int calls = 0;
    // Nothing is shown, but the callback still runs at once, so whoever waits for this turn can go
    // on.
    EXPECT_FALSE(ctl().switchToAutoMode({.isShow = true}, [&] { ++calls; }));
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(ctl().switchToAutoMode({.isShow = true, .pay_end = true}));
    EXPECT_EQ(json::write(opened["achievement_finish_dialog"].at(0)["delta_theme_ach"]["12002"]),
              "[1,1,0,0,0]");
}

TEST_F(Achiever, hearsOfWhatAnUltimateJackpotReachedOnlyAfterItsPopup)
{
    enter("{}");
    ctl().switchToAutoMode({});
    // The jackpot's reply carries the news, but its own popup has to close first. The notice below
    // then opens the announcement without a further step.
    play({R"(push collect_ultimate_jp {"new_ach": {"1_9": 1}})", "step 1"});
    EXPECT_TRUE(opened.empty());
    ctl().notifyUltimateJpCollectDialogClosed();
    EXPECT_EQ(opened["achievement_finish_dialog"].size(), 1);
}

TEST_F(Achiever, collectsAThemesTasksItsTitleAndAPrivateLevelWithItsBenefit)
{
    // The five numbers are the theme's counts, one for each of its tasks 12002_1 to 12002_5.
    enter(R"({"themes": {"12002": {"current": [500, 20, 10, 3, 1]}}})");
    // Read before collecting, to measure the benefit of the new private level against it.
    double cash = DataCenter::get("user.store_info.coin_packs.1.benefits.cash").number();
    for (const char* task : {"12002_1", "12002_2", "12002_3"}) EXPECT_FALSE(collect(task)["win"]);
    // A second request for the same task is refused and gives null, unlike the first, which has a
    // reply without a win.
    EXPECT_FALSE(collect("12002_3"));
    // The fourth task lifts the private level to 2: its reply has a win and 110 tokens, and the
    // coin pack's cash grows by 1%.
    Value levelUp = collect("12002_4");
    EXPECT_GT(levelUp["win"].number(), 0);
    EXPECT_EQ(levelUp["delta_ach_token"].number(), 60 + 50);
    EXPECT_EQ(ctl().getPrivateLevelData(), 2);
    EXPECT_DOUBLE_EQ(DataCenter::get("user.store_info.coin_packs.1.benefits.cash").number(), cash * 1.01);
    ASSERT_TRUE(ctl().createBefinitsNode(*Stage::shared().scene(), true, PrivateBenefit::Store));
    play({"expect text benefits.root.text \"+1%\""});
    // The level brings a benefit for the store but none for the guild, so no node is made there.
    EXPECT_FALSE(ctl().createBefinitsNode(*Stage::shared().scene(), true, PrivateBenefit::Guild));

    // The reply is lost and the caller gets null, yet the task ends as Done and title 6 is owned.
    // A lost reply must not leave the prize open to be collected again.
    play({"silence collect_achievement_prize"});
    EXPECT_FALSE(collect("12002_5"));
    EXPECT_EQ(ctl().getThemeState(12002)->state, AchievementStage::Done);
    play({"expect data user.title_list [6]"});
}

TEST_F(Achiever, spendsTokensOnEveryGoodWithinItsLimits)
{
    using enum MarketItem::Type;
    enter(R"({"token": 70000})");
    // These three orders are refused for their count: too many days, a negative number, and too
    // many pieces.
    EXPECT_FALSE(redeem(Normal, 15, 21)) << "days of VIP boost";
    EXPECT_FALSE(redeem(Normal, 2, -1));
    EXPECT_FALSE(redeem(Normal, 2, 701));
    // Read after the refusals, as the starting point of the running sum in the loop.
    int tokens = ctl().getToken();
    for (MarketItem::Type type : {Normal, Avatar, Frame, Background})
        for (size_t place = 1; const MarketItem& item : ctl().getMarketItems(type)) {
            // `place` moves on with each purchase, so the list must keep its order while goods are
            // bought.
            EXPECT_FALSE(Rewards::paid(redeem(type, place++, 2)).empty()) << item.reward;
            // The sum is lowered inside the check, which evaluates it once. Two pieces are ordered
            // each time, but profile items are charged singly: at a price of 300, a Normal item
            // costs 600 and a frame 300.
            EXPECT_EQ(ctl().getToken(), tokens -= item.price * (type == Normal ? 2 : 1));
            EXPECT_EQ(ctl().isOwned(item), type != Normal);
        }
    // The loop has bought all avatars, so buying the first again is refused.
    EXPECT_FALSE(redeem(Avatar, 1));
}

TEST_F(Achiever, keepsOnlyEarnedSealsInOpenSlots)
{
    enter(R"({"missions": {"1_1": {"progress": 1000}}})");
    AchievementModel::Favourites asked;
    // Slots count from 0. Four seals are asked for, the second a repeat of the first.
    for (size_t slot = 0; const char* key : {"1_1_2", "1_1_2", "1_1_3", "1_2_1"})
        asked[slot++] = FavouriteKey::parse(key);
    ctl().sendEditFavouriteAchievement(asked);
    // The game is ended and started again, so the list that is checked comes from what was stored,
    // not from the screen's memory.
    play({"step 1", "kill", "start",
          R"(until 10 data user.achievement.favourite ["1_1_2","","","","","","",""])"});
    // Just the first slot survives; the repeat and the two other seals have been dropped.
    EXPECT_EQ(ctl().getFavourites(), AchievementModel::Favourites{asked[0]});
}

TEST_F(Achiever, opensTheMainScreenAlsoAfterALostRequest)
{
    enter("{}");
    int calls = 0;
    // The request gets no reply, so the screen has to open when waiting for it ends.
    play({"silence get_achievement_info"});
    ctl().onEnterMain(OpenKey::parse("Events_7_2"), [&] { ++calls; });
    // After 9 nothing has opened yet; after 12 in all it has. The callback has then run once, and
    // the key asked for has reached the screen.
    play({"step 9"});
    EXPECT_TRUE(opened.empty());
    play({"step 3"});
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(opened["achievement_main"].at(0)["ach_key"].text(), "Events_7_2");
}

TEST_F(Achiever, seesPlaceholdersUntilASealsPackageArrives)
{
    play({"bare"});
    enter("{}");
    Node& scene = *Stage::shared().scene();
    Sprite &waiting = scene.add(std::make_shared<Sprite>()), &reused = scene.add(std::make_shared<Sprite>());
    AchievementId theme{AchievementCategory::Slots, 12002};
    int arrived = 0, outdated = 0;
    // False says that the real icon is not there yet. Until it comes, the disc has the colour of
    // seal level 2.
    EXPECT_FALSE(ctl().bindAchievementIcon(waiting, theme, 2, {.color_level = 2, .color = Color{1, 2, 3}}));
    EXPECT_EQ(waiting.need("disc").color(), ctl().getAchievementSealColor(2));
    // The same sprite is bound twice, as when a list reuses a row. The first binding is outdated
    // by the second, so just the second one's callback may run.
    ctl().bindAchievementIcon(reused, theme, 1, {.on_ready = [&] { ++outdated; }});
    ctl().bindAchievementIcon(reused, theme, 3, {.on_ready = [&] { ++arrived; }});
    play({"step 10"});
    EXPECT_EQ(waiting.need("disc").color(), (Color{1, 2, 3}));
    EXPECT_EQ(std::pair(arrived, outdated), std::pair(1, 0));
    // The package has arrived by now, so another level of the same theme is there at once.
    EXPECT_TRUE(ctl().bindAchievementIcon(waiting, FavouriteKey{theme, 5}));
}

TEST_F(Achiever, describesHowLongAgoSomethingWas)
{
    enter("{}");
    // Parts are cut, not rounded, so 90 seconds are 1 minute, and an empty part is left out, so
    // 7200 has no minutes. 336 hours are exactly 14 days and still count as such; 337 are over.
    const std::pair<int, const char*> rows[] = {{90, "1 min ago"},
                                                {120, "2 mins ago"},
                                                {3660, "1 h 1 min ago"},
                                                {7200, "2 h ago"},
                                                {86'400, "1 day ago"},
                                                {336 * 3600, "14 days ago"},
                                                {337 * 3600, "Over 14 days ago"}};
    // The server's clock is in milliseconds and is cut to whole seconds before the age is taken
    // off.
    for (const auto& [seconds, text] : rows)
        EXPECT_EQ(ctl().convertTimeToDesc(std::floor(ServerClock::getServerTime() / 1000) - seconds), text);
}

} // namespace
