/*
 * Checks the controller that the mini games share, with descriptors of several families. The tests
 * put a block into the client's data store or let a scripted reply arrive, then read the
 * controller's getters, its stored state and the events it sends. Tables of cases show how the
 * same calls differ by family, in token prices, storing and red points. The later tests follow
 * requests, dialogs and markers over several replies or runs.
 */
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "src/UI/Popup/CreatorNode.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

namespace {

using Descriptor = MiniGameDescriptor;

/// Controllers made here stand in for the activity's own.
struct MiniGameBase : Events {
    // Puts the block where the controller with this id looks for its state, in place of the one
    // before.
    static void give(const MiniGameController& game, const char* block)
    {
        Keeper::replace({{"activity_data." + std::to_string(game.getActId()), json::parse(block).value}});
    }
};

TEST_F(MiniGameBase, tokenCurvesOfAllFamilies)
{
    Descriptor older = Descriptor::seasonal({}, "mother_day_mini_games", ""),
               grouped = Descriptor::tokenBoard({}, "ruri_zavude", "", "");
    // Two settings that the factories do not take as arguments here: the older curve, and reading
    // the ab_type of the block.
    older.curve = Descriptor::Curve::Older;
    grouped.readsAbType = true;
    // Chosen around the bends of the curve: 0.19 lies just below the first amount that earns
    // tokens, 55 halfway between 10 and 100, and 150 beyond the point where it stops rising.
    constexpr double kDollars[] = {0, 0.19, 0.2, 1, 10, 55, 100, 150};
    // In the first row 10 dollars give 384 and 100 give 1536, so 55 give the middle, 960. With
    // ab_type 0 the counts are half as many again, rounded down: 7 becomes 10 and 38 becomes 57.
    // When a dollar is worth 0 coins, every amount above 0 gives the maximum.
    const struct {
        Descriptor game;
        const char* block;
        std::vector<double> tokens;
    } cases[] = {
        {Descriptor::seasonal({}, "thanksgiving_day_mini_games", ""),
         "{}",
         {0, 0, 7, 38, 384, 960, 1536, 1536}},
        {Descriptor::framework({}, "words_mini_game", "", ""), "{}", {0, 0, 9, 48, 480, 1200, 1920, 1920}},
        {Descriptor::arcade({}, "block_blast", ""), "{}", {0, 0, 3, 19, 192, 480, 768, 768}},
        {Descriptor::arcade({}, "block_blast", ""),
         R"({"one_dollar_coins": 0})",
         {0, 768, 768, 768, 768, 768, 768, 768}},
        {older, R"({"system_mul_1m": 1000})", {0, 0, 15, 75, 750, 1875, 3000, 3000}},
        {grouped, "{}", {0, 0, 7, 38, 384, 960, 1536, 1536}},
        {grouped, R"({"ab_type": 0})", {0, 0, 10, 57, 576, 1440, 2304, 2304}},
        {Descriptor::tokenBoard({}, "father_mini_game", "", ""), "{}", {0, 0, 0, 0, 0, 0, 0, 0}},
        {Descriptor::featureBoard({}, "joyful_harvest", "", ""), "{}", {0, 0, 0, 0, 0, 0, 0, 0}},
    };
    // A thousand coins to the dollar, which is why the amounts are multiplied by 1000 below. A
    // block may bring a value of its own.
    DataCenter::set("user.one_dollar_coins", 1000);
    for (const auto& [descriptor, block, expected] : cases) {
        MiniGameController game(descriptor);
        give(game, block);
        std::vector<double> tokens;
        for (double dollars : kDollars) tokens.push_back(game.getTokenNum(dollars * 1000));
        EXPECT_EQ(tokens, expected) << descriptor.name << block;
        // The curve is flat at the top, so its last value is the maximum.
        EXPECT_EQ(game.getMaxTokenNum(), expected.back());
    }
}

TEST_F(MiniGameBase, storesABlockAsItsDescriptorSays)
{
    using enum Descriptor::Storing;
    // Whole keeps from the old block just the listed fields, so without a list the token is lost,
    // and the level is lost in both cases. The other two ways leave untouched what the reply does
    // not mention. Even Deep replaces a list as one piece: [5, 6] becomes [9], not [9, 6].
    const struct {
        Descriptor::Storing storing;
        std::vector<std::string> kept, whole;
        const char* stored;
    } cases[] = {
        {Whole, {}, {}, R"({"map": [9]})"},
        {Whole, {"token", "map"}, {}, R"({"map": [9], "token": 1})"},
        {TopLevel, {}, {}, R"({"map": [9], "token": 1, "level": 2})"},
        {Deep, {}, {}, R"({"map": [9], "token": 1, "level": 2})"},
        {Deep, {}, {"map", "token"}, R"({"map": [9], "token": 1, "level": 2})"},
    };
    for (const auto& [storing, kept, whole, stored] : cases) {
        Descriptor descriptor = Descriptor::seasonal({}, "wool_swipe", "");
        descriptor.storing = storing;
        descriptor.keptFields = kept;
        descriptor.wholeFields = whole;
        MiniGameController game(descriptor);
        give(game, R"({"map": [5, 6], "token": 1, "level": 2})");
        Value held = game.getData();
        Value reply{{"activity_data", {{"5006302", {{"map", Value::list({9})}}}}}};
        Keeper::take("", reply);
        EXPECT_TRUE(game.tellReply(reply));
        // Until it is asked with true, the controller goes on giving the data it had read before
        // the reply.
        EXPECT_TRUE(game.getData().sameAs(held));
        EXPECT_TRUE(game.getData(true).sameAs(json::parse(stored).value)) << stored;
    }
}

TEST_F(MiniGameBase, redPointAndChoiceByFamily)
{
    const Descriptor words = Descriptor::framework({}, "words_mini_game", "", ""),
                     yarn = Descriptor::seasonal({}, "wool_swipe", ""),
                     jump = Descriptor::tokenBoard({}, "ruri_zavude", "", ""),
                     crops = Descriptor::featureBoard({}, "joyful_harvest", "", "");
    // For words ten tokens are enough unless the block names costs, of which the first, 3,
    // decides. For yarn four tokens are too few at multiplier 5, while for crops a single one will
    // do. A missing confirm_flag means that words and jump still have to choose, but yarn and
    // crops do not.
    const struct {
        const Descriptor& game;
        const char* block;
        bool isRed, mustChoose;
    } cases[] = {
        {words, R"({"token": 9})", false, true},
        {words, R"({"token": 10, "confirm_flag": 0})", true, false},
        {words, R"({"token": 3, "pack_token_cost": [3, 6]})", true, true},
        {words, R"({"chosen_multi": 0})", true, true},
        {yarn, "{}", true, false},
        {yarn, R"({"token": 4, "chosen_multi": 5, "confirm_flag": 1})", false, true},
        {jump, "{}", false, true},
        {crops, R"({"token": 1, "chosen_multi": 5})", true, false},
    };
    for (const auto& [descriptor, block, isRed, mustChoose] : cases) {
        MiniGameController game(descriptor);
        give(game, block);
        // The getter answers with -99 or 0 and does not count anything.
        EXPECT_EQ(game.getRedPointCnt(), isRed ? -99 : 0) << descriptor.name << block;
        EXPECT_EQ(game.isNeedChooseMul(), mustChoose) << descriptor.name << block;
    }
}

TEST_F(MiniGameBase, aListedGrandPrizeIsNoLevel)
{
    Descriptor yarn = Descriptor::seasonal({}, "wool_swipe", "");
    yarn.listsGrandPrize = true;
    MiniGameController game(yarn);
    // Without a list the number is 0, not the -1 that leaving out the grand prize would give.
    EXPECT_EQ(game.getMaxLevel(), 0);
    give(game, R"({"pass_level_reward": [{"coins": 1}, {"coins": 2}, {"coins": 30}]})");
    // Three entries are two levels and the grand prize of 30.
    EXPECT_EQ(game.getMaxLevel(), 2);
    EXPECT_EQ(game.getGrandPrize(), 30);
}

TEST_F(MiniGameBase, aChoiceIsCompletedByAnyReplyButARefusal)
{
    MiniGameController game(Descriptor::seasonal({}, "wool_swipe", ""));
    give(game, R"({"confirm_flag": 1})");
    int chosen = 0;
    // The refusal leaves the choice open, so the second round finds it still needed. An empty
    // reply without an error completes it.
    for (const char* reply : {R"({"error": "locked"})", "{}"}) {
        EXPECT_TRUE(game.isNeedChooseMul());
        game.sendChooseMulti(5, [&] { ++chosen; });
        hear("b_system_choose_multi", json::parse(reply).value);
    }
    // A reply that no request waits for must not run the callback again.
    hear("b_system_choose_multi", Value::table());
    EXPECT_EQ(chosen, 1);
    // The reply brought no state, so the 5 is the number that was asked for.
    EXPECT_EQ(game.getChoseMulti(), 5);
    EXPECT_FALSE(game.isNeedChooseMul());
}

TEST_F(MiniGameBase, whatChipsBuyReplacesTheBlockAndIsAnnouncedByItsType)
{
    // The activity's own controller, not one made here.
    MiniGameController& game = *MiniGameController::find("wool_swipe");
    auto &conversions = record("WOOL_SWIPE.ON_COLLECT_CONVERSE_TOKEN"),
         &others = record("WOOL_SWIPE.ON_CONSUME_CHIPS");
    int bought = 0;
    // A reply without a type counts as a conversion, like "b_system", which makes two; "wing" is
    // announced as the other event. The callback runs for all three.
    for (const Value& type : {Value("b_system"), Value(), Value("wing")}) {
        give(game, R"({"map": [5, 6]})");
        game.requestConsumeChips(
            {{"id", 5006302}}, [&game] { return game.state()["wing"]; }, [&](const Value&) { ++bought; });
        hear("consume_chips",
             {{"type", type}, {"activity_data", {{"5006302", {{"map", Value::list({9})}}}}}});
        // One entry means that the new map took the old one's place.
        EXPECT_EQ(game.state()["map"].length(), 1u);
    }
    EXPECT_EQ(bought, 3);
    EXPECT_EQ(conversions.size(), 2u);
    EXPECT_EQ(others.size(), 1u);
}

TEST_F(MiniGameBase, theDialogAfterTheChoiceGetsTheCallersData)
{
    Descriptor merge = Descriptor::arcade({}, "magic_merge", "");
    merge.afterChoice = "magic_merge_select_level";
    MiniGameController game(merge);
    Value given;
    game.addDialog(merge.afterChoice, [&given](const Value& data) {
        given = data;
        return std::make_shared<CreatorNode>("activity_common/ui/dialog");
    });
    // A confirm_flag of 1 makes the choice necessary, so showDialog opens the choice first and
    // holds back the dialog that follows it.
    run({{game.getActId(), {}, {{"confirm_flag", 1}, {"multi_list", Value::list({1})}}}});
    game.showDialog({{"index", 4}});
    play({"until 2 popup choose_mode_popup", "step 1"});
    // The reply clears the flag, and the second dialog opens with the caller's index and a note of
    // where it came from.
    hear("b_system_choose_multi", {{"activity_data", {{"50086", {{"confirm_flag", 0}}}}}});
    play({"until 2 popup magic_merge_select_level"});
    EXPECT_EQ(given["from"].text(), "choose_mode");
    EXPECT_EQ(given["index"].integer(), 4);
}

TEST_F(MiniGameBase, aNewRunForgetsTheReminderOnce)
{
    constexpr const char* kShown = "joyful_harvest_remind_dialog_show_ts";
    MiniGameController game(Descriptor::featureBoard({}, "joyful_harvest", "", ""));
    // Computed once, so both passes of the loop describe the same run.
    Value end = {{"end_time", now() + 3600}};
    // The first pass sees a new end time and resets the marker to 0. The second sees the same run
    // again and leaves the 77 alone.
    for (const char* left : {"0", "77"}) {
        libMM::setStringForKey(kShown, "77");
        run({{game.getActId(), end}});
        EXPECT_EQ(libMM::getStringForKey(kShown), left);
    }
}

TEST_F(MiniGameBase, anEndedGameCollectsItsOwnMail)
{
    MiniGameController game(Descriptor::featureBoard({}, "joyful_harvest", "HARVEST", ""));
    auto& told = record("HARVEST.COLLECT_INBOX_REWARD");
    // The first reply holds another game's prize and must not be announced or kept. The second has
    // this game's id.
    for (std::string id : {"50071", "50058"}) {
        play({R"(answer collect_inbox_expired_prize {"error": null, "inbox_expired_prize": {")" + id +
              R"(": {"prize_dict": {"coins": 5}}}})"});
        game.requestCollectInboxReward({});
        play(
            {"step 0.5",
             R"(expect sent collect_inbox_expired_prize {"id": 50058, "prize_type": "1", "collect_type": 1})"});
        EXPECT_EQ(told.size(), id == "50058" ? 1u : 0u);
        // The mail is there exactly when the event has been sent.
        EXPECT_EQ(game.getMailData().empty(), told.empty());
    }
}

TEST_F(MiniGameBase, markersLastForOneRun)
{
    MiniGameController game(Descriptor::arcade({}, "block_blast", ""));
    for (const char* run :
         {R"({"end_ts": 100, "catalog": [[1, 0]]})", R"({"end_ts": 200, "catalog": [[1, 0]]})"}) {
        give(game, run);
        // Holds in the second run too, although the first has marked both as seen.
        EXPECT_TRUE(game.isNeedPopTips1(0, 1) && game.isUnSeeCandy(1));
        game.markSeeCandy(1);
        // The candy has been seen, but the set [1, 0] still lacks one.
        EXPECT_FALSE(game.isUnSeeCandy(1) || game.isSetCandyComplete(1));
        EXPECT_TRUE(game.isFirstOpenBooster());
        game.updatePopTips01Ts();
        EXPECT_FALSE(game.isNeedPopTips1(0, 1));
    }
    // The keys begin with the end time of the run, 100 or 200. After the second run has begun, the
    // mark of the first reads as 0.
    for (auto [key, mark] : {std::pair("100111", 0), {"200111", 1}}) // an ended run leaves nothing
        EXPECT_EQ(libMM::getIntegerForKey(std::string("c_activity_50081_candy_see_") + key), mark);
    // Due when the progress passes a mark: going from 69 to 70 passes one, going from 45 to 69
    // does not, and standing still at 100 does not tell it again.
    for (auto [before, after, isDue] :
         {std::tuple(30, 45, true), {45, 69, false}, {69, 70, true}, {95, 100, true}, {100, 100, false}})
        EXPECT_EQ(game.isNeedPopTips2(before, after), isDue) << before;
}

} // namespace
