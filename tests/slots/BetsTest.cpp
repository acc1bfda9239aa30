/*
 * Sends bet events to an opened theme and compares the current bet, and the notifications that
 * come back, with worked values. The fixture enters with a bet of 200 from the list 100, 200, 500
 * and starts to listen after that, so what entering announces is not recorded. Within a test each
 * step goes on from the bet that the step before it left.
 */
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/Managers/SlotBetManager.h"
#include "tests/slots/SmallTheme.h"

namespace Events = SlotCommonEvents;

namespace {

struct BetsTest : SmallTheme {
    BetsTest()
    {
        open();
        data().onEnterTheme(json(R"({"default_bet":200,"bet_per_line":[100,200,500]})"));
        tell(Events::ON_ENTER_THEME);
        // Cutting six characters leaves "POINT_BET" of the theme's event and
        // "FOOTER.REFRESH_MAX_BET" of a footer's, which are the words the tests expect.
        for (const char* event : {EVENTNAMES::THEME::POINT_BET, EVENTNAMES::THEME_FOOTER::REFRESH_MAX_BET,
                                  EVENTNAMES::THEME_FOOTER::REFRESH_BET_LIST})
            EventCenter::registerObjectEvent(
                event, [this, event](const Value&) { heard += std::string(event).substr(6) + " "; }, *scene);
    }
    void tell(const char* event, const Value& data = {})
    {
        scene->theme->getEventManager().dispatch(event, data);
    }
    double bet() { return data().getCurBet(); }
    std::string take() { return std::exchange(heard, ""); }

    std::string heard;
};

TEST_F(BetsTest, goRoundTheList)
{
    EXPECT_EQ(bet(), 200);
    // The list is a ring: above 500 comes 100, and below 100 comes 500.
    for (double expected : {500., 100., 200.}) {
        tell(Events::CHANGE_BET_UP);
        EXPECT_EQ(bet(), expected);
    }
    for (double expected : {100., 500., 200.}) {
        tell(Events::CHANGE_BET_DOWN);
        EXPECT_EQ(bet(), expected);
    }
    tell(Events::CHANGE_BET_MAX);
    EXPECT_EQ(bet(), 500);
    tell(Events::SET_CUR_BET, {{"bet", 300}}); // in no list
    // From 300, down finds the next lower amount, 200.
    tell(Events::CHANGE_BET_DOWN);
    EXPECT_EQ(bet(), 200);
}

TEST_F(BetsTest, stayValidWhenTheListChanges)
{
    scene->theme->updateBetList(json(R"({"bet_per_line":[100,200,500]})"));
    EXPECT_EQ(take(), "") << "the same list";
    tell(Events::CHANGE_BET_DOWN);
    scene->theme->updateBetList(json(R"({"bet_per_line":[50,100,200,500]})"));
    EXPECT_EQ(bet(), 100) << "the player's choice";
    tell(Events::CHANGE_BET_UP);
    take();
    // 200 is gone, so the next higher bet, 300, replaces it. The list after this one has nothing
    // that high, and its highest, 60, is taken.
    scene->theme->updateBetList(json(R"({"bet_per_line":[150,300,900]})"));
    EXPECT_EQ(bet(), 300);
    EXPECT_EQ(take(), "FOOTER.REFRESH_MAX_BET FOOTER.REFRESH_BET_LIST ");
    scene->theme->updateBetList(json(R"({"bet_per_line":[50,60]})"));
    EXPECT_EQ(bet(), 60);

    // In this state a new list leaves the bet at 60, though it is not offered any more. Removing a
    // point bet, even with none set, then moves it up to 100.
    data().changeSpinOrFeatureState(true);
    scene->theme->updateBetList(json(R"({"bet_per_line":[100,200]})"));
    EXPECT_EQ(bet(), 60) << "what is being played for";
    tell(Events::REMOVE_POINT_BET);
    EXPECT_EQ(bet(), 100);
}

TEST_F(BetsTest, whatIsNoAmountIsNotOffered)
{
    scene->theme->updateBetList(json(R"({"bet_per_line":[900,"x",-1,[300],0.5,true,400]})"));
    EXPECT_EQ(data().getNowBetList(), (SlotBets::List{400, 900}));
    EXPECT_EQ(bet(), 400);
}

TEST_F(BetsTest, areChosenByTheirPlace)
{
    auto& bets = dynamic_cast<SlotBetManager&>(*scene->theme->getThemeModule("betManager"));
    // Places count from 1. Places 0 and 4 lie outside the list and give 500, which is the bet at
    // that moment as well as the highest.
    for (auto [index, expected] : {std::pair(3u, 500), {0u, 500}, {4u, 500}, {2u, 200}}) {
        bets.setCurBetToIndex(index);
        EXPECT_EQ(bet(), expected) << index;
    }
    bets.setMinBet();
    EXPECT_EQ(bet(), 100);
}

TEST_F(BetsTest, aFeaturesBetHoldsUntilItIsRemoved)
{
    tell(Events::SET_POINT_BET, {{"point_bet", 250}});
    EXPECT_EQ(take(), "POINT_BET ");
    tell(Events::CHANGE_BET_DOWN);
    EXPECT_EQ(bet(), 250);
    tell(Events::REMOVE_POINT_BET);
    EXPECT_EQ(bet(), 500) << "the next one of the list";
    EXPECT_EQ(take(), "POINT_BET POINT_BET ");
    // 500 is the current bet already, so neither setting nor removing it is announced.
    tell(Events::SET_POINT_BET, {{"point_bet", 500}});
    tell(Events::REMOVE_POINT_BET);
    EXPECT_EQ(take(), "");
}

} // namespace
