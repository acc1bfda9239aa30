/*
 * Tests two board events from both ends: the controllers that hold the client's copy of the state,
 * and the server rules that change it. The fixtures start an event and wait for its data block
 * before a test touches the controller. Replies are scripted before the request that they answer,
 * and the test then steps on until they have arrived. The rules tests use a Gamer instead, which
 * writes the server's state directly and reads back what a command made of it.
 */
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/FatherMiniGame/FatherActController.h"
#include "src/Systems/Activity/Activities/RuriZavude/RuriZavudeController.h"
#include "tests/activity/Events.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

struct FathersSafe : Events {
    FathersSafe()
    {
        play({"event father_mini_game", "until 10 data user.activity_data.5003902 {}", "settle 20"});
    }

    FatherActController& game = FatherActController::getInstance();
};

TEST_F(FathersSafe, speaksToTheServerInSymbolsAndToScreensInNumbers)
{
    // Numbers start at 1 and symbols at "0", so a digit's number is one more than the digit: "3"
    // is 4. Letters follow from "A" at 11 up to "L" at 20, without "F". The number 21, one past
    // the end, gives "0".
    EXPECT_EQ(game.getCharByNumber(16), "H");
    EXPECT_EQ(game.getCharByNumber(21), "0");
    EXPECT_EQ(game.getNumberByChar("L"), 20);
    EXPECT_FALSE(game.getNumberByChar("F"));
    game.mergeRemoteData(
        json::parse(R"({"map": {"A": 2, "0": 1, "F": 1}, "answer": ["3", "?", "L"]})").value);
    // Only this answer is translated; state() keeps the server's symbols, as the last check shows.
    // The unknown "F" drops out of the map, which leaves two entries, and the unknown "?" leaves
    // the other answers at their places.
    Value data = game.getActData();
    EXPECT_EQ(data["map"][11], 2);
    EXPECT_EQ(data["map"][1], 1);
    EXPECT_EQ(data["map"].count(), 2u);
    EXPECT_EQ(data["answer"][1], 4);
    EXPECT_EQ(data["answer"][3], 20);
    EXPECT_EQ(data["marquee_answer"], 1);
    EXPECT_EQ(game.state()["answer"][1], "3");

    Value excluded;
    EventCenter::registerEvent("FATHER_MINI_GAME.ON_EXCLUDE_WRONG_ANSWER", "test",
                               [&excluded](const Value& numbers) { excluded = numbers; });
    // The reply's symbols "A" and "C" have to reach the listener as the numbers 11 and 13.
    play(
        {R"(refuse crack_code_remove {"wrong_answer_list": ["A", "C"], "activity_data": {"5003902": {"map": {}}}})"});
    game.requestRemoveWrongChoice({});
    play({"until 2 sent crack_code_remove {}", "step 1"});
    EXPECT_TRUE(excluded.sameAs(Value::list({11, 13})));
}

TEST_F(FathersSafe, theStepThatTheFirstGuessMarksIsStillShownOnce)
{
    // Sets the guide state before the guess, lets the reply carry the one after it, and tells
    // whether step 3 then counts as seen. The steps are bits of guide_once: going from 3 to 7 adds
    // 4, the bit of step 3.
    auto guessWith = [this](int before, int after) {
        game.mergeRemoteData({{"guide_once", before}});
        Value block{{"activity_data", {{"5003902", {{"guide_once", after}}}}}};
        play({"refuse crack_code_guess " + json::write(block)});
        game.requestGuessCode(3, {});
        play({R"(until 2 sent crack_code_guess {"code": "2"})", "step 1"});
        return game.hasSeenGuide(3);
    };
    // The reply has marked the step, but the controller holds that back until
    // clearRemotePreUpdate(), so the step can still be shown.
    EXPECT_FALSE(guessWith(3, 7));
    game.clearRemotePreUpdate();
    EXPECT_TRUE(game.hasSeenGuide(3));
    EXPECT_TRUE(guessWith(7, 7));
    // Here the reply adds 8, the bit of another step, and step 3 stays seen as it was before.
    EXPECT_TRUE(guessWith(7, 15));
}

TEST(SafeRules, spinsEarnTokensForAPlayerWhoIsTooNewForTheLadder)
{
    Gamer gamer(5003902);
    Levels::startAt(gamer.player(), 40);
    gamer.ask("enter_theme", {{"theme_id", 1}});
    for (int i = 0; i < 6; ++i) {
        // Laid anew before each spin, so that all six are plain ones and the tokens cannot come
        // from a free or bonus game.
        gamer.server.lay("batch_spin",
                         json::parse(R"({"list": [{"free_game": false, "bonus_game": false}]})").value);
        gamer.ask("batch_spin", {{"bet", Levels::defaultBet(gamer.player())}});
    }
    EXPECT_GT(gamer.state()["token"].number(), 0);
}

struct Festival : Events {
    Festival() { play({"event ruri_zavude", "until 10 data user.activity_data.5004102 {}", "settle 20"}); }

    RuriZavudeController& game = RuriZavudeController::getInstance();
};

TEST_F(Festival, findsSlidesByEitherEndAndCountsWingsByTheMultiplier)
{
    // Each slide is a pair of start and end. Cell 12 is the start of one and the end of the other,
    // so a lookup at the wrong end would return the wrong pair.
    game.mergeRemoteData(json::parse(R"({"chosen_multi": 3, "map": {"slide": [[12, 30], [40, 12]]}})").value);
    EXPECT_TRUE(game.checkHasSlideStart(12).sameAs(Value::list({12, 30})));
    EXPECT_TRUE(game.checkHasSlideEnd(12).sameAs(Value::list({40, 12})));
    EXPECT_FALSE(game.checkHasSlideStart(30));
    EXPECT_FALSE(game.checkHasHouse(12));
    // Whole uses only: 7 wings at a multiplier of 3 give 2, and the odd wing does not count.
    EXPECT_EQ(game.getUpwardSlideSpin(7), 2);
    game.mergeRemoteData(Value::table());
    EXPECT_FALSE(game.checkHasSlideEnd(12));
    // The empty block has taken the multiplier away as well, and the answer must be 0 instead of a
    // division by zero.
    EXPECT_EQ(game.getUpwardSlideSpin(7), 0);
}

TEST(FestivalRules, aSlideLeadsDownUnlessWingsCarryThePiece)
{
    // The wheel reaches 51 to 56. kTop and kFoot lie outside that range, so a piece found there
    // has certainly taken a slide.
    constexpr int kStart = 50, kTop = 58, kFoot = 5;
    for (bool isAtTop : {true, false})
        for (int wings : {0, 2}) {
            Gamer gamer(5004102);
            gamer.choose(2);
            Value slides = Value::table(); // any step of the wheel meets one
            for (int cell = kStart + 1; cell <= kStart + 6; ++cell)
                slides.add(isAtTop ? Value::list({cell, kFoot}) : Value::list({kTop, cell}));
            gamer.state().set("map", {{"slide", slides}});
            gamer.state().set("pos", kStart);
            gamer.state().set("wing", wings);
            int reached = kStart + static_cast<int>(gamer.ask("ruri_zavude_spin")["wheel_res"].integer());
            // At the top of a slide, wings keep the piece where it is and without them it drops to
            // 5. At the foot, wings lift it to 58 and without them it stays. The wings are used up
            // in both cases.
            int expected = isAtTop ? (wings ? reached : kFoot) : (wings ? kTop : reached);
            EXPECT_EQ(gamer.state()["pos"], expected);
            EXPECT_EQ(gamer.state()["wing"], 0);
        }
}

} // namespace
