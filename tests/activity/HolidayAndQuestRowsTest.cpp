/*
 * Checks how rows of the activity registry react to the clock, to the player's stored state and to
 * answers from the bank and the quests. The fixture supplies these inputs: answer() plays the
 * other system, while levelWith() stores a state and reads back the level that the hub derives
 * from it. A row that must stay out of sight yields kHidden instead of a level. Answers build up
 * within a test, so the expectations depend on the order of the answer() calls.
 */
#include "src/Network/Keeper.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "tests/activity/Events.h"

namespace {

struct HolidayAndQuestRows : Events {
    static constexpr double kHidden = ActivityConfigEntry::kHidden;

    void answer(const char* question, const Value& value)
    {
        Services::provideValue(question, *module, [value](const Value&) { return value; });
    }
    // Stores the parsed state under the activity's id before asking the hub, so "null" and "{}"
    // are different inputs: no state and an empty one.
    static double levelWith(const char* name, const char* state)
    {
        Keeper::replace(
            {{"activity_data." + std::to_string(hub().getActivityID(name)), json::parse(state).value}});
        return hub().getActivityUnlockLevel(name);
    }

    std::shared_ptr<Node> module = std::make_shared<Node>();
};

TEST_F(HolidayAndQuestRows, aDatedAdvertActsOnItsDaysAndShakesOnOthers)
{
    auto &patrick = record(EVENTNAMES::SP_DAY_ENTER::SHAKE_LBL),
         &holiday = record(EVENTNAMES::HOLIDAY_DAY_ENTER::SHAKE_LBL);
    // The first offer runs from 1741935600 up to but not including 1742108400, which is 172800
    // seconds or two days. After a pause of the same length it opens again at 1742281200.
    const struct {
        const char* name;
        int64_t time;
        const char* popup;
        // A case that leaves these out expects no shake, and a null popup means that none may
        // open.
        size_t patrickShakes = 0, holidayShakes = 0;
    } cases[] = {
        {"enter_fake_sp_day_sale", 1741935599, nullptr, 1},
        {"enter_fake_sp_day_sale", 1741935600, "st_patricks_offer_popup"},
        {"enter_fake_sp_day_sale", 1742108399, "st_patricks_offer_popup"},
        {"enter_fake_sp_day_sale", 1742108400, nullptr, 1},
        {"enter_fake_sp_day_sale", 1742281200, "st_patricks_offer_popup"},
        {"matching_loves_mb", 1742281200, nullptr},
        {"christmas_enter_2025_offer", 1766473200, "christmas_offer_2025_popup"},
        {"independence_day_enter_coupon_2026", 1782975600, nullptr, 0, 1}, // its coupon does not run
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.name) + " at " + std::to_string(c.time));
        // The clock must be set before the touch, because the row decides by server time whether
        // to open or shake.
        ServerClock::onReply({{"server_time_new", c.time}});
        // Both references point to lists that live through the whole loop, so shakes of an earlier
        // case would be counted again.
        patrick.clear();
        holiday.clear();
        hub().getActivityConfig(c.name)->touch({{{"from", Origin::kStore}}});
        scenario.step(0.05);
        play({std::string("expect popup ") + (c.popup ? c.popup : "none")});
        EXPECT_EQ(patrick.size(), c.patrickShakes);
        EXPECT_EQ(holiday.size(), c.holidayShakes);
        for (const auto& dialog : popups().openDialogs()) dialog->removeFromParent();
        scenario.step(0.05);
    }
}

TEST_F(HolidayAndQuestRows, aSharedIdBelongsToTheValentineOffer)
{
    EXPECT_EQ(hub().getActivityName(1017), "matching_loves_offer");
}

TEST_F(HolidayAndQuestRows, aMoneyBankSaleNeedsTheBankAndAState)
{
    const char* runs = R"({"runs":1})";
    EXPECT_EQ(levelWith("mb_sale_promo_40053", runs), kHidden);
    answer("moneyBankCtl.isPresent", true);
    EXPECT_EQ(levelWith("mb_sale_promo_40053", runs), 17);
    // Bank data with coins lowers the level of 40053 from 17 to 2, while 40152 keeps 17. An empty
    // state still hides the row.
    answer("moneyBankCtl.getMoneyBankData", {{"coins", 5}});
    EXPECT_EQ(levelWith("mb_sale_promo_40053", runs), 2);
    EXPECT_EQ(levelWith("mb_sale_promo_40152", runs), 17);
    EXPECT_EQ(levelWith("mb_sale_promo_40053", "{}"), kHidden);
}

TEST_F(HolidayAndQuestRows, questEventsFollowTheQuestsAndOpenTheirScreen)
{
    EXPECT_EQ(levelWith("quest_challenge", R"({"collected_i":4})"), kHidden);
    answer("questCtl.isPresent", true);
    EXPECT_EQ(levelWith("quest_challenge", R"({"collected_i":4})"), 5);
    // Four collected still leaves something to do, five hides the row, and so does a state without
    // the counter.
    EXPECT_EQ(levelWith("quest_challenge", R"({"collected_i":5})"), kHidden);
    EXPECT_EQ(levelWith("quest_challenge", R"({"runs":1})"), kHidden);
    EXPECT_EQ(levelWith("quest_challenge3", "null"), kHidden);
    EXPECT_EQ(levelWith("quest_challenge3", "{}"), 5);
    answer("questCtl.getCurrentChapter", 1);
    EXPECT_EQ(levelWith("endless_sale_quest", R"({"runs":1})"), kHidden);

    Value asked;
    Services::provideValue("questCtl.openQuest", *module, [&](const Value& told) { return asked = told; });
    // The ice row asks for the quest under the plain occasion, without its own suffix, and
    // kAutoPop arrives as the number 3.
    hub().getActivityConfig("endless_sale_quest_ice")->touch({{{"from", Origin::kAutoPop}}});
    EXPECT_EQ(asked["occasion"], "endless_sale_quest");
    EXPECT_EQ(asked.at("request.from"), 3);
    EXPECT_EQ(asked.at("request.need_show_ani"), true);
}

} // namespace
