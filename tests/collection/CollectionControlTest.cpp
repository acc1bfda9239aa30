/*
 * Plays the collection system through scenarios: a server with a given state, a client that starts
 * against it, and checks on CollectionControl, the open popups and the player's coins. Tests call
 * enter first, with lines that set up the state, then let time pass with play, so that replies,
 * downloads and queued popups can arrive. CollectionControl and the popup controller are shared
 * instances, so what one step changes in them is what the next one finds. Several tests follow a
 * reward from the server's answer through its popups to the coins, which must be paid once.
 */
#include "src/Systems/Collection/CollectionControl.h"

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

constexpr double kTaskCoins = 1'800'000; // for the season's task

struct CollectionModel : testing::Test {
    static CollectionControl& cards() { return CollectionControl::getInstance(); }
    // Stops at the first step that throws and names it in the failure. FAIL leaves only this
    // method, so the test itself goes on with its checks.
    void play(const std::string& steps)
    {
        for (const std::string& step : split(steps, '\n')) {
            try {
                scenario.playLine(step);
            } catch (const std::exception& error) {
                FAIL() << step << ": " << error.what();
            }
        }
    }
    // The lines in before run ahead of start, so the client already starts with the cards or the
    // clock that they set. The method returns when theme_12002 is shown and the game can be used.
    void enter(const std::string& before)
    {
        play(before + "\nstart\nuntil 30 shown play_btn\nstep 1\ntap play_btn\nuntil 15 shown theme_12002");
    }
    // Starts again in the same scenario, so what was stored survives; later_btn has to be tapped
    // away before the themes are reached.
    void restart()
    {
        play("kill\nstart\nuntil 15 shown later_btn\ntap later_btn\nuntil 15 shown theme_12002");
    }
    /// Puts blank dialogs in the place of the reward popups, which note what they were opened with.
    void useBlankDialogs()
    {
        for (const char* name :
             {"collect_pack", "collect_multi_pack", "collect_set", "collect_gift", "season_prize"})
            PopupController::getInstance().mergePopupConfig(
                format("collection_%s_popup", name),
                {.create = [this](const std::string&, const Value& data) {
                    shown = data;
                    return std::make_shared<CreatorNode>();
                }});
    }
    static CreatorNode& top() { return *PopupController::getInstance().openDialogs().at(0); }
    void close()
    {
        top().hide();
        play("step 1");
    }

    Scenario scenario{Files::temporaryFolder("collection")};
    Value shown;
};

TEST_F(CollectionModel, linesUnlockByCardsAndTheCopyCatchesUpOnlyWhenTold)
{
    enter("");
    EXPECT_FALSE(cards().isUnlock());
    play(R"(cards {"count": 33, "own": [[1, 2, 3], [1, 7, 2], [10, 1], [10, 2]]})"
         "\nwin {\"wild_card\": 1}\nstep 1");
    EXPECT_EQ(cards().getUnlockLevel(), 1);
    EXPECT_EQ(cards().getSetState(4), CollectionAlbum::SetState::Completed);
    EXPECT_EQ(cards().getSetState(9), CollectionAlbum::SetState::InProgress);
    EXPECT_EQ(cards().getSetState(10), CollectionAlbum::SetState::Locked);
    EXPECT_EQ(cards().getDumpSetList().size(), 9u);
    // Three copies of card 2 leave two to spare; the second copy of card 7 is not among the
    // spares.
    EXPECT_EQ(cards().getDumpSetList()[1], (std::map<int, int>{{2, 2}}));
    std::vector<int> order = cards().getThumbnailDownloadOrder();
    EXPECT_EQ(std::ssize(order), cards().getLineCount());
    order.resize(6);
    EXPECT_EQ(order, (std::vector{3, 2, 4, 5, 1, 6}));

    libMM::setIntegerForKey("pre_collection_set_5new_tag", 1);
    auto [first, last] = cards().isCanUnlockNewSet();
    EXPECT_EQ(std::pair(first, last), std::pair(2, 3));
    EXPECT_TRUE(cards().isHasNewCard());
    EXPECT_FALSE(cards().isCompletedDecoration(5));
    cards().updateSystemUnlockData(last);
    cards().updateSystemSetData(5); // the copy was made before there was an album

    restart();
    EXPECT_EQ(cards().isCanUnlockNewSet().last, 0);
    EXPECT_FALSE(cards().isHasNewCard());
    EXPECT_TRUE(cards().isCompletedDecoration(5));
    EXPECT_FALSE(cards().isCompletedDecoration(4));

    play("set user.card_system.collect_count 2000");
    EXPECT_EQ(cards().getCardCount(), 1200);
    EXPECT_TRUE(cards().isSetLocked(cards().getSetMaxCount() + 1));
}

TEST_F(CollectionModel, newLinesOpenWhenTheirCurtainsSayAndSeasonsChangeWhilePlaying)
{
    // A minute before the opening. The step of 100 s below passes that moment, the two curtains
    // go, and two lines of three sets turn 144 into 150.
    enter(format("clock %ld\nlevel 2", CollectionConfig::pairedOpening(10, 3) - 60));
    ASSERT_EQ(cards().getPreviewOpenInfo().size(), 2u);
    EXPECT_EQ(cards().getPreviewOpenInfo()[0].open_date, "01/22/2026");
    EXPECT_EQ(cards().getNewSetState(), 2);
    EXPECT_EQ(cards().getOpenInfo(3).open_date, "1/22/2026");
    EXPECT_EQ(cards().getOpenInfo(5).open_ts, 0);
    EXPECT_EQ(cards().getSetMaxCount(), 144);
    cards().markNewSetEntered();

    play("step 100");
    EXPECT_TRUE(cards().getPreviewOpenInfo().empty());
    EXPECT_EQ(cards().getSetMaxCount(), 150);
    EXPECT_FALSE(cards().isEnterNewSet());

    play(format("clock %ld\nstep 40", CollectionConfig::seasonStart(11)));
    EXPECT_TRUE(cards().isShopSeason());
    EXPECT_EQ(cards().getNewSetState(), 0);
    EXPECT_EQ(cards().getResource().back().key, "collection_main_season_11");
}

TEST_F(CollectionModel, aRewardShowsWildCardCardsSetsAndTaskPrizeAndEachPaysWhenCollected)
{
    // Both sets lack only card 8, and the next two cards drawn are just those, so one pack of two
    // completes both sets and, with the task at 12, the task as well.
    enter(R"(cards {"count": 16, "own": [[1, 8, 0], [2, 8, 0]], "next": [[1, 8], [2, 8]],)"
          R"( "task": {"normal_current": 12}})");
    useBlankDialogs();
    play(R"(win {"wild_card": 1, "card_pack": [[2, 2]]})"
         "\nuntil 2 popup collection_collect_pack_popup");
    // A new day's block tells nothing of the prizes that are still to be shown.
    Value block = cards().getData().deepCopy();
    block.set("card_task_win", {});
    play("push keepalive " + json::write(Value{{"card_system", block}}));
    close();
    play("expect popup collection_collect_multi_pack_popup");
    // Takes the callback away before the dialog closes, so closing does not carry on the chain.
    // The test runs the set popups itself and passes the callback on as their end, which lets the
    // season prize follow them.
    Once<Value> closed = top().takeClosed();
    close();
    cards().collectMultiSet(OpenStyle::AtOnce, {1, 2}, [closed] { closed({}); });
    for (int set : {1, 2}) {
        play("expect popup collection_collect_set_popup");
        // The popup is open but not yet collected: for set 2 only the coins of set 1 have come in.
        EXPECT_EQ(User::getInstance().getCoins(), 10'000'000 + (set - 1) * cards().getSetCoins());
        EXPECT_EQ(shown["set_idx"].number(), set);
        Prize prize = PrizeParcel::unwrap(shown["prize"]);
        EXPECT_EQ(prize.rewards().amountOf(RewardKind::Coins), cards().getSetCoins());
        prize.flyFrom(top());
        close();
    }
    play("expect popup collection_season_prize_popup\nexpect data user.card_system.card_task_win null");
    double coins = 10'000'000 + 2 * cards().getSetCoins();
    EXPECT_EQ(User::getInstance().getCoins(), coins);
    // Drops the data that the test still holds, so that nothing here keeps the prize when its
    // popup closes; the coins have to come even so.
    shown = {};
    close(); // without collecting
    play(format("until 5 coins %.0f", coins + kTaskCoins) + "\nstep 5\nexpect owned\nexpect popup none");
    EXPECT_EQ(User::getInstance().correctionCount(), 0);
}

TEST_F(CollectionModel, theTaskPrizeShowsOnceWhenTwoRewardsOverlap)
{
    enter(
        R"(cards {"count": 8, "next": [[2, 8], [2, 1]], "task": {"normal_current": 12, "gold_current": 1}})");
    useBlankDialogs();
    play("win {\"card\": [0, 2]}\nstep 0.5\nwin {\"card\": [0, 1]}\nstep 2");
    int prizes = 0;
    for (auto& popups = PopupController::getInstance(); !popups.openDialogs().empty(); play("step 1")) {
        // Taking the data out counts a popup once, even if the loop goes round again before
        // another is created; a win field marks the task's prize.
        if (Value data = std::exchange(shown, {}); data["win"]) {
            ++prizes;
            EXPECT_EQ(PrizeParcel::unwrap(data["prize"]).rewards().amountOf(RewardKind::Coins), kTaskCoins);
        }
        popups.openDialogs().back()->hide();
    }
    EXPECT_EQ(prizes, 1);
    play(format("until 5 coins %.0f", 10'000'000 + kTaskCoins));
}

TEST_F(CollectionModel, commandsLeaveThePlayerWithWhatTheServerHasWhateverBecomesOfTheReply)
{
    struct Request {
        const char* command;
        int season;
        std::function<void(Once<Prize>)> send;
    };
    // In order of season, so the clock moves forward once, before the last request.
    const Request requests[] = {
        {"exchange_extra_card_prize", 10, [](auto done) { cards().sendCollectGift(done); }},
        {"collect_store_card", 10, [](auto done) { cards().sendCollectPack(done); }},
        {"consume_wild_card", 10,
         [](auto done) {
             cards().sendConsumeWildCard({1, 8}, done);
         }},
        {"buy_card_store_product", 11, [](auto done) { cards().sendBuyCardStoreProduct(1, 1, done); }}};
    enter(R"(cards {"count": 1})");
    for (const Request& request : requests)
        for (const char* mishap : {"", "twice %s", "silence %s", "late %s 15"}) {
            SCOPED_TRACE(std::string(request.command) + " " + mishap);
            if (cards().getSeason() != request.season)
                play(format("clock %ld\nstep 40", CollectionConfig::seasonStart(request.season)));
            // Resets the state for each of the sixteen runs: seven cards of set 1, with the eighth
            // missing and next to be drawn. Whichever request is sent, its reward completes set 1,
            // which the checks below look for.
            play(R"(cards {"count": 7, "own": [[1, 8, 0]], "next": [[1, 8]], "points": 60, "stored": [1, 0]})"
                 "\nwin {\"wild_card\": 2}\nstep 1\n" +
                 replaceAll(mishap, "%s", request.command));
            double coins = User::getInstance().getCoins();
            int endings = 0;
            // One function takes a prize, the other needs none. A silent, late or doubled reply
            // may decide between them but must not lead to two calls.
            request.send({[&](const Prize&) { ++endings; }, [&] { ++endings; }});
            play("step 32\nexpect owned");
            EXPECT_EQ(endings, 1);
            EXPECT_TRUE(cards().isSetCompleted(1));
            EXPECT_GE(User::getInstance().getCoins() - coins, cards().getSetCoins());
        }
}

TEST_F(CollectionModel, aWildCardBuysOnlyAMissingCardOfAnOpenSetAndExpires)
{
    enter(R"(cards {"count": 1, "wild": 2})");
    auto isAccepted = [this](CardInfo card) {
        bool isPaid = false;
        cards().sendConsumeWildCard(card, [&](const Prize& prize) { isPaid = !prize.isRefused(); });
        // The reply has to come within these two seconds: the callback writes to a local of this
        // call.
        play("step 2\nexpect owned");
        return isPaid;
    };
    // In turn: a card already owned, a set not yet open, a set number below the first, and a ninth
    // card in a set of eight.
    for (CardInfo card : {CardInfo{1, 1}, {4, 1}, {0, 1}, {1, 9}}) EXPECT_FALSE(isAccepted(card));
    EXPECT_TRUE(isAccepted({3, 8}));
    EXPECT_EQ(cards().getWildCardCount(), 1);
    play(format("clock %.0f\nstep 40", cards().getWildEndTs()));
    EXPECT_EQ(cards().getWildCardCount(), 0);
    EXPECT_FALSE(isAccepted({3, 7}));
}

TEST_F(CollectionModel, openersCallBackWhileTheCollectionIsLocked)
{
    enter("");
    int calls = 0;
    cards().popupCollectionDialog(OpenStyle::Tail, {}, [&](const Value&) { ++calls; });
    cards().popupCollectGiftDialog(OpenStyle::AtOnce, {}, {}, [&](bool) { ++calls; });
    play("set user.card_system.store_card [0, 0]");
    cards().checkCollectStoredCardForce([&](bool isTaken) { calls += !isTaken; });
    EXPECT_EQ(calls, 3);
}

TEST_F(CollectionModel, aCardWhoseDetailCannotOpenGivesItsScreenTheTapsBack)
{
    enter("");
    std::vector<bool> allowed;
    Scene& scene = *Stage::shared().scene();
    CollectionCardItem::Options options{.enable_btn = true, .parent = scene};
    options.setAllowClick = [&](bool isAllowed) { allowed.push_back(isAllowed); };
    Node& card = scene.add(std::make_shared<CollectionCardItem>(options), 5);
    card.setName("lone_card");
    card.setPosition(360, 600);

    play("step 1\ntap lone_card.btn\nexpect popup none"); // the collection is still locked
    // Taps are blocked on the way to the detail view; without the second call the screen would
    // stay deaf.
    EXPECT_EQ(allowed, (std::vector{false, true}));
}

TEST_F(CollectionModel, moreThanTwoReadyMadeCardsGoToTheGridAndTheirSetComesBeforeTheCallback)
{
    enter("level 2");
    int calls = 0;
    Value entries = Value::list({Value::list({1, 1}), Value::list({1, 2, 4}), Value::list({2, 7})});
    cards().popupCollectPackDialog(OpenStyle::AtOnce,
                                   {{"card_list", entries}, {"extra_set_win", Value::list({"102"})}},
                                   [&] { ++calls; });
    play("until 5 shown item_3.card.spineNewTag\nexpect shown item_2.card.dup\n"
         "until 30 popup collection_collect_set_popup");
    // While the set's popup is up the pack is not finished for the caller, who hears of it once,
    // after the last popup has gone.
    EXPECT_EQ(calls, 0);
    play("until 20 popup none\nstep 1");
    EXPECT_EQ(calls, 1);
}

TEST_F(CollectionModel, guideStepsSurviveARestartAndTheMarkerFollowsADayLater)
{
    enter("level 2");
    cards().setGuideStep(GuideType::card_lock, 1);
    cards().setGuideStep(GuideType::card, 99);
    play("step 1\nexpect unsent get_guide_info");
    cards().setGuideStep(GuideType::card, 6);
    cards().setGuideStep(GuideType::card_wild, 3);
    play("step 1");
    restart();
    // Step 6 finishes the guide card, step 3 leaves card_wild unfinished, and both are still known
    // after the restart.
    EXPECT_TRUE(cards().isGuideFinished(GuideType::card));
    EXPECT_FALSE(cards().isGuideFinished(GuideType::card_wild));
    EXPECT_EQ(libMM::getIntegerForKey("collection_ad_guide"), 0);
    play(format("clock %.0f\nstep 40", Clock::wall() + 86'400));
    EXPECT_EQ(libMM::getIntegerForKey("collection_ad_guide"), 1);
}

TEST_F(CollectionModel, oneBubbleIsUpAtATimeAndLeavesByItself)
{
    enter("");
    Node &left = Stage::shared().scene()->add(std::make_shared<Node>(), 50),
         &right = Stage::shared().scene()->add(std::make_shared<Node>(), 50);
    cards().showTip("commontips/ui/common_loading", left);
    cards().showTip("commontips/ui/common_loading", right);
    // A bubble is still up after 3 s and gone after 4. The one on the left left sooner because the
    // second took its place.
    play("step 3");
    EXPECT_TRUE(left.children().empty());
    EXPECT_EQ(right.children().size(), 1u);
    play("step 1");
    EXPECT_TRUE(right.children().empty());

    cards().showTip("commontips/ui/common_loading", left);
    play("step 1\ntap buy_btn_2\nstep 0.5");
    EXPECT_TRUE(left.children().empty());
}

TEST_F(CollectionModel, thumbnailsArriveInTheBackgroundAndReachOnlySpritesThatStillWantThem)
{
    enter("bare\nlevel 2\npackage collection_icon_line_40 slow");
    auto waiting = std::make_shared<Sprite>(), recycled = std::make_shared<Sprite>();
    for (const auto& sprite : {waiting, recycled}) {
        ASSERT_FALSE(cards().applySetIconTexture(*sprite, 120, 0.5f));
        cards().registerIconDownloadListener(*sprite, 120, 1);
    }
    cards().applySetIconTexture(*recycled, 119, 0.5f);
    play("until 60 package collection_icon_line_40 ready\nstep 0.1");
    EXPECT_EQ(waiting->scale().x, 1);
    EXPECT_EQ(recycled->scale().x, 0.5f);
    play("until 60 package collection_icon_line_48 ready\nexpect package collection_set_6 ready");
}

TEST_F(CollectionModel, storedPacksLookAsBeforeWhateverTheyHold)
{
    // Six cards for the six stored packs, four normal and two golden; the popup shows one pack of
    // either kind with its count.
    enter(R"(level 30
cards {"count": 3, "guides": true, "stored": [4, 2], "next": [[2, 7], [2, 3], [2, 4], [2, 8], [2, 5], [2, 6]]})");
    CollectionControl::checkCollectStoredCard();
    play(R"(until 5 popup CollectionStoredDialog
step 1
tap btn_open.btn
until 5 popup collection_collect_multi_pack_popup
until 3 text normal.spinePackFront.chacao1.count "x4"
expect text golden.spinePackFront.chacao1.count "x2")");
}

TEST_F(CollectionModel, aMissingCardCanBeAskedOfTheUnionWhereTheGameHasUnions)
{
    enter("level 30\ncards {\"count\": 3, \"guides\": true}");
    auto open = [] {
        CollectionControl::popupCollectCardDialog(OpenStyle::AtOnce, {{"set_idx", 2}, {"card_idx", 1}});
    };
    open();
    // No node has offered the union's services yet, so only friends can be asked.
    play("step 1\nexpect shown btn_ask_friend\nexpect hidden btn_ask_union\nback\nstep 1");

    auto clubs = std::make_shared<Node>();
    // The server's time is divided by 1000 to give seconds; the eight added make the first tap on
    // the union button come too early.
    Value asked, next = ServerClock::getServerTime() / 1000 + 8;
    auto provide = [&](const char* question, std::function<Value(const Value&)> answer) {
        Services::provideValue(format("winnerUnionCtl.%s", question), *clubs, std::move(answer));
    };
    provide("checkJoinClub", [](const Value&) { return true; });
    provide("hasDownloadEnd", [](const Value&) { return true; });
    provide("getCardHelpTime", [next](const Value&) { return next; });
    provide("openUnion", [](const Value&) { return Value(); });
    provide("requestCardHelp", [&](const Value& card) { return asked = card; });
    open();
    play("step 1\ntap btn_ask_union\nstep 1");
    EXPECT_FALSE(asked);
    play("until 10 text label_union \"Daily Card Request 0/1\"\ntap btn_ask_union\nuntil 2 popup none");
    EXPECT_EQ(json::write(asked), R"({"set_id":"102","index":1})");
}

TEST_F(CollectionModel, friendsAreFoundByThePlainTextOfTheirShownName)
{
    enter("");
    // A note hides the nick name: friend 1 is shown as "Mum (home)", so "aNN" finds Annie alone,
    // whatever the case of the letters. "(" is taken as plain text, and friend 3, who has no name
    // here, is found by the one shown instead.
    cards().setRealFriendsData(Value::list({{{"user_id", 1}, {"nick_name", "Ann"}, {"note", "Mum (home)"}},
                                            {{"user_id", 2}, {"nick_name", "Annie"}},
                                            {{"user_id", 3}}}));
    for (auto [text, id] : {std::pair{"(", 1}, {"aNN", 2}, {"play", 3}}) {
        Value found = cards().getSearchFriendsData(text);
        ASSERT_EQ(found.length(), 1u) << text;
        EXPECT_EQ(found[1]["user_id"].number(), id);
    }
}

} // namespace
