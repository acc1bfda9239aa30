/*
 * Plays the card gift from its opening to the last dialog, once for each way it can go. A case
 * gives the album's state, the steps to play after the gift is asked for, and the coins and flag
 * expected in the end. The steps run through `play`, which handles two kinds itself and hands the
 * others to the scenario. The owner's callback writes into `told`, which has to be empty after the
 * case's steps and to hold one entry when no dialog is left.
 */
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

constexpr int kSet = 3'600'000, kTask = 1'800'000; // the coins for a set, and for the season's task

struct GiftCase {
    const char* name;
    // Bare JSON members without the outer braces; the test puts them behind `points` and closes
    // the object.
    const char* album; // fields of the step `cards`
    std::string steps; // from the gift's opening on
    double coins;      // of the player in the end
    bool hasNewCard;
    bool skip = false;
};

// The player has 10,000,000 before the gift, which adds 1,500,000. Where a set and the task
// follow, the end is 11,500,000 + 3,600,000 + 1,800,000 = 16,900,000.
const GiftCase kGiftCases[] = {
    {"newCard", R"("guides": true, "next": [[1, 1]])",
     "until 5 shown btn_collect.btn\nstep 1\ntap btn_collect.btn", 11'500'000, true},
    {"nobodyTaps", R"("guides": true, "own": [[1, 1, 3]], "next": [[1, 1]])",
     "step 8\nexpect shown node_card.card.dup\ncredited 10000000", 11'500'000, false, true},
    {"firstPointsAreExplained", R"("guides": [6, 0, 0], "own": [[1, 1, 1]], "next": [[1, 1]])",
     "step 5\nexpect gone collection_collect_gift.root.btn_collect.btn\ntap node_guide.btn_next\nuntil 2 "
     "shown collection_collect_gift.root.btn_collect.btn\nstep 1\nback",
     11'500'000, false},
    {"setAndTaskFollow",
     R"("guides": true, "count": 7, "next": [[1, 8]], "task": {"normal_current": 12, "gold_current": 1})",
     "step 5\ntap btn_collect.btn\nuntil 5 popup collection_collect_set_popup\ncredited 11500000\nstep "
     "1\ntap btn_collect.btn\nuntil 9 popup collection_season_prize_popup\ncredited " +
         std::to_string(11'500'000 + kSet) + "\nstep 1\nback",
     11'500'000 + kSet + kTask, true},
    {"newDayClosesItUncollected", R"("guides": true, "count": 7, "next": [[1, 8]])",
     "step 1\nnew day\nuntil 2 popup collection_collect_set_popup\nstep 0.1\ncredited 11500000",
     11'500'000 + kSet, true},
};

struct CollectionGift : testing::TestWithParam<GiftCase> {
    // Has to return void, because FAIL() returns from the function it stands in. A step that
    // throws drops the rest of this text, but the test body goes on with its next line.
    void play(const std::string& steps)
    {
        for (const std::string& step : split(steps, '\n')) {
            try {
                if (step == "new day")
                    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY);
                else if (step.starts_with("credited ")) // the server has booked more
                    EXPECT_EQ(User::getInstance().getCoins(), std::stod(step.substr(9)));
                else
                    scenario.playLine(step);
            } catch (const std::exception& error) {
                FAIL() << step << ": " << error.what();
            }
        }
    }

    std::vector<bool> told; // what the gift's owner has heard
    Scenario scenario{Files::temporaryFolder("gift")};
};

TEST_P(CollectionGift, paysOnceAndThenTellsItsOwner)
{
    const GiftCase& gift = GetParam();
    play(format("level 2\ncards {\"points\": 10, %s}", gift.album));
    play("start\nuntil 10 shown play_btn\ntap play_btn\nuntil 5 shown theme_12002\nstep 2");

    CollectionControl::getInstance().sendCollectGift([&](const Prize& prize) {
        CollectionControl::getInstance().popupCollectGiftDialog(
            OpenStyle::AtOnce, prize, {{"skip", gift.skip}}, [&](bool isNew) { told.push_back(isNew); });
    });
    play(std::string("until 2 popup collection_collect_gift_popup\n") + gift.steps);
    EXPECT_TRUE(told.empty());
    play(format("until 20 popup none\nstep 2\nexpect popup none\nexpect coins %.0f\nexpect owned",
                gift.coins));
    // Compared with a vector of one element, so a second call of the owner fails here just as a
    // wrong flag does.
    EXPECT_EQ(told, std::vector{gift.hasNewCard});
}

INSTANTIATE_TEST_SUITE_P(, CollectionGift, testing::ValuesIn(kGiftCases),
                         [](const auto& row) { return row.param.name; });

} // namespace
