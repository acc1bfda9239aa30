/*
 * Checks how rewards are read from tables, laid out, paid to the player and stored per account.
 * The tests work on the client's own singletons and the shared DataCenter, and supply the card
 * collection's ports themselves. Text gathered in `heard` shows the order of events and popups,
 * while step() moves time on so that flights and expiries take place.
 */
#include "engine/core/Text.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/libMM.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Collection.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "src/Systems/VIP/VIPController.h"
#include "tests/player/LoginFixture.h"

namespace {

struct RewardsTest : LoginFixture {
    // A prize flies from the stage's current scene, so one has to be running before the test
    // starts.
    RewardsTest() { Stage::shared().runScene(std::make_shared<Scene>("scene")); }

    static Value table(const char* text) { return json::parse(text).value; }
    // Keeps the order of the rewards, so comparing the text checks the order as well as names and
    // amounts.
    static std::string listed(const Rewards& rewards)
    {
        std::string text;
        for (const Reward& reward : rewards) text += format("%s=%.0f ", reward.name().c_str(), reward.amount);
        return text;
    }
    void note(const char* event)
    {
        EventCenter::registerObjectEvent(
            event, [this, event](const Value&) { heard += std::string(event) + " "; }, login());
    }

    std::string heard;
};

TEST_F(RewardsTest, areReadFromDescriptorsAndReplies)
{
    // At 1000 coins to the dollar, cash 2.5 with a wt_multi of 2 gives 2.5 * 1000 * 2 = 5000,
    // whereas b_coins 7 stays 7.
    DataCenter::set("user.one_dollar_coins", 1000);
    const std::pair<const char*, const char*> described[] = {
        {R"({"chips": 5, "cash": 2.5, "coins": 1})", "coins=5000 chips=5 "},
        {R"({"b_coins": 7})", "coins=7 "},
        {R"({"card": [0, 2], "card_list": [[0, 1], [0], [0, 3]], "card_pack": [[1, 2]]})",
         "card_2=2 card_1=4 "},
        {R"({"ach_token": 3, "50028_token": 4, "stamp_list": [[7, 2]]})",
         "stamp_7=2 50028_token=4 ach_token=3 "},
        {R"({"frame_list": [3, 4], "head": 0})", "frame_3=1 frame_4=1 "},
        {R"({"coins": -5, "chips": "x", "../a_token": 1, "quality": 2})", ""},
    };
    for (const auto& [descriptor, wanted] : described)
        EXPECT_EQ(listed(Rewards::described(table(descriptor), {{"wt_multi", 2}})), wanted) << descriptor;
    // In a reply the coins come from win; coins 99, chips 98 and the frame_list add nothing.
    EXPECT_EQ(listed(Rewards::paid(table(R"({"coins": 99, "chips": 98, "win": 5, "pack_info": {"2": 3},
        "new_store_card": [0, 1], "delta_ach_token": 6, "delta_bingo_token": 7, "frame_list": [1, 2]})"))),
              "coins=5 card_2=1 stamp_2=3 bingo_token=7 ach_token=6 ");
    // Indices start at 1, so card[2] is the second element: ["101", 8] is golden and becomes
    // card_2, and the other two add up to card_1=2.
    Ports::Collection::isGoldenCard.provide(login(), [](const Value& card) { return card[2] == 8; });
    EXPECT_EQ(listed(Rewards::paid(table(R"({"card_list_res": [{"new_card": ["101", 8]},
        {"new_card": ["101", 1]}, {"new_card": ["102", 2]}]})"))),
              "card_2=1 card_1=2 ");

    Value prize{{"cash", 2}};
    // Converting a second time changes nothing: 2 * 1000 stays 2000.
    EXPECT_EQ(PrizeDataGenerator::getCommonCoins(PrizeDataGenerator::getCommonCoins(prize))["coins"].number(),
              2000);
}

TEST_F(RewardsTest, sumsOfAListHaveOneSizeAndStandBelowEachOther)
{
    // Three columns of 80 need 240, more than the 200 allowed; a single reward must still get the
    // same scale as a full row.
    const CommonRewardLayout::Style style{
        .cell = {.size = 80, .num_scale = 1.3f}, .columns = 3, .maxWidth = 200};
    const Reward coins{RewardKind::Coins, 115'200'000}, more{RewardKind::Coins, 2'648'000'000},
        chips{RewardKind::Chips, 21}, card{RewardKind::CardPack, 1, "1"};
    CommonRewardLayout few({coins}, style), many({more, chips, card}, style);
    const RewardCell &first = *few.nodeList().front(), &below = *many.nodeList().front();
    EXPECT_EQ(first.num.text(), "115M");
    // Digits are cut, not rounded: 2.648 billion shows as 2.64B.
    EXPECT_EQ(below.num.text(), "2.64B");
    EXPECT_EQ(first.position(), below.position());
    EXPECT_EQ(few.scale(), many.scale());
    EXPECT_FLOAT_EQ(first.num.textSize().height, below.num.textSize().height) << "none was drawn smaller";
}

TEST_F(RewardsTest, cardsFollowTheFlightWildOnesFirst)
{
    Once<> closePopup;
    Ports::Collection::isUnlock.provide(login(), [] { return true; }); // else the packs fly unopened
    Ports::Collection::popupCollectPackDialog.provide(
        login(), [&](int, const Value& params, const Once<>& closed) {
            for (const char* key : {"delta_wild_card", "new_card"})
                if (params["data"][key]) heard += std::string(key) + " ";
            closePopup = closed;
        });
    Prize prize(table(R"({"win": 50, "delta_wild_card": 1, "new_card": ["4", 2], "pack_info": {"1": 1}})"),
                User::getInstance().balanceNumber());
    EXPECT_EQ(User::getInstance().getCoins(), 0) << "not before the flight";

    prize.flyFrom(*Stage::shared().scene(), [this] { heard += "done "; });
    step(0.1);
    EXPECT_EQ(heard, "delta_wild_card ");
    // A copy is called because closing the first popup opens the second at once, which assigns
    // closePopup while the callback is still running.
    Once<>(closePopup).operator()();
    EXPECT_EQ(heard, "delta_wild_card new_card ");
    closePopup = {}; // a popup that forgets its callback
    // With both the callback and the prize given up, the rest must still finish and the 50 coins
    // arrive.
    prize = {};
    step(0.1);
    EXPECT_EQ(heard, "delta_wild_card new_card done ");
    EXPECT_EQ(User::getInstance().getCoins(), 50);
}

TEST_F(RewardsTest, aVipBoostEndsOnce)
{
    VIPController& vip = VIPController::getInstance();
    note(EVENTNAMES::VIP::ON_VBOOST_EXPIRE);
    connect();
    DataCenter::mergeAt("user.vip", {{"vboost_end", Clock::wall() + 5},
                                     {"gm_end", Clock::wall() + 99},
                                     {"gm_theme", Value::list({7, 8})},
                                     {"gm_count", 1}});
    step(2);
    // Themes 7 and 8 are both listed, but with a gm_count of 1 only theme 7 is available.
    EXPECT_TRUE(vip.getIsThemeGMAvailable(7) && vip.getIsGMTheme(8));
    EXPECT_FALSE(vip.getIsThemeGMAvailable(8) || vip.getIsGMTheme(9) || vip.checkVipBoostEnd({}));
    // Eleven seconds are past the boost's 5 but not the 99 of gm_end, and theme 7 is unavailable
    // all the same.
    step(9);
    EXPECT_EQ(heard, "VIP.ON_VBOOST_EXPIRE ");
    EXPECT_FALSE(vip.getIsThemeGMAvailable(7));
    // The first call reports the end and uses it up, so the second gives false.
    EXPECT_TRUE(vip.checkVipBoostEnd({}));
    EXPECT_FALSE(vip.checkVipBoostEnd({}));
}

TEST_F(RewardsTest, eachAccountHasItsOwnStore)
{
    auto signIn = [](int id) { SystemController::getInstance().oncmd("login", {{"user_id", id}}); };
    User::getInstance();
    signIn(1);
    // The integer store drops the fraction, so 2.9 reads back as 2.
    libMM::setIntegerForKey("seen", 2.9);
    libMM::setTableForKey("list", Value::list({4}));
    signIn(2);
    EXPECT_EQ(libMM::getIntegerForKey("seen", -1), -1);
    signIn(1);
    EXPECT_EQ(libMM::getIntegerForKey("seen"), 2);
    EXPECT_EQ(libMM::getTableForKey("list")[1].number(), 4);
}

} // namespace
