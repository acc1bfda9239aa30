/*
 * Checks the lobby's header while rewards fly to it, while it is locked and while a guide borrows
 * one of its nodes. The balance in User and the text on the counter are two things: a reward
 * reaches the text later, when its coins have landed, and unshownCoins() tells the difference in
 * the meantime. The tests feed in server replies or reward flights, pass a chosen time and compare
 * the two. Opening another scene in between must not lose a reward.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Model/User.h"
#include "src/Network/SystemController.h"
#include "src/StartList.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/CommonUI/CommonGuideNode.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

#include <gtest/gtest.h>

namespace {

/// The lobby's header over a player of level 1 with a million coins.
struct Header : testing::Test {
    Header() : client({Files::temporaryFolder("header"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        for (const auto& module : startList()) module.load();
        // User is a shared instance, so level and coins are set here and not taken over from an
        // earlier test.
        user().setLevel(1);
        user().setCoins(1'000'000);
        openScene();
    }
    // Also called in the middle of a test to change the screen; header then points to the header
    // of the new scene.
    void openScene()
    {
        auto scene = std::make_shared<Scene>("LobbyScene");
        Stage::shared().runScene(scene);
        header = Handle<GameHeader>(HeaderFooterControl::getInstance().openLobby(*scene));
    }
    static User& user() { return User::getInstance(); }
    // Reads the text that is drawn, which may lag behind the balance in User.
    std::string coins() const { return header->need<Label>("coins_node.coins_label").text(); }
    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }
    // Wraps one spin result into the reply to a batch of spins and hands it to the controller as
    // if the server had sent it.
    static void spin(const char* result)
    {
        SystemController::getInstance().oncmd("batch_spin",
                                              {{"list", Value::list({json::parse(result).value})}});
    }

    Client client;
    Handle<GameHeader> header;
};

constexpr const char* kLevelUp =
    R"({"levelup": [{"level": 2, "level_up_bonus": 50000}], "experience": 900, "max_exp": 2000})";

TEST_F(Header, countsTheCoinsOfALevelUpOnceTheyHaveLanded)
{
    // One second later the 50,000 are still on their way: the text has not moved, and the amount
    // counts as unshown. Four seconds more bring 1,050,000 on both sides and take the tip away.
    spin(kLevelUp);
    pass(1);
    EXPECT_EQ(coins(), "1,000,000");
    EXPECT_EQ(HeaderFooterControl::getInstance().unshownCoins(), 50000);
    pass(4);
    EXPECT_EQ(coins(), "1,050,000");
    EXPECT_EQ(user().getCoins(), 1'050'000);
    EXPECT_EQ(HeaderFooterControl::getInstance().unshownCoins(), 0);
    EXPECT_FALSE(header->find("levelUpTip"));
}

TEST_F(Header, paysALevelUpAlsoWhenTheScreenChangesUnderIt)
{
    spin(kLevelUp);
    pass(0.5);
    // The old header goes while the bonus is under way. It must be paid all the same, and just
    // once: 1,050,000 and not 1,100,000.
    openScene();
    pass(4);
    EXPECT_EQ(user().getCoins(), 1'050'000);
    EXPECT_EQ(coins(), "1,050,000");
}

TEST_F(Header, restsOnABalanceThatIsSetDuringAFlight)
{
    // In the air, and while the counter rolls; below and above what the flight brings.
    for (double moment : {0.3, 1.0})
        for (double balance : {777.0, 2'000'000.0}) {
            SCOPED_TRACE(testing::Message() << balance << " after " << moment << " s");
            user().setCoins(1'000'000);
            user().setChips({{"chips", 50}}, true);
            // Lets the counters come to rest on the starting values, as the round before has left
            // others.
            pass(1);
            RewardFlight::commonShowRewards({{"coins", 1000}, {"chips", 900}}, *header);
            pass(moment);
            // After 0.3 s the old text must still stand; after 1.0 s it must have changed.
            EXPECT_EQ(coins() == "1,000,000", moment < 0.8) << "the counter waits for the landing";
            user().setCoins(balance);
            user().setChips({{"chips", 7}}, true);
            pass(3);
            // A balance that is set is final. With 777 the counter rests on 777, not on 1,777,
            // although the flight brings 1000.
            EXPECT_EQ(coins(), GameHeader::formatCoins(balance));
            EXPECT_EQ(header->chipsText(), "7");
        }
}

TEST_F(Header, isOutOfReachWhileLocked)
{
    Touches& touches = Stage::shared().touches();
    Vec2 coins = header->need("coins_node.enter_btn").worldCenter();
    // Tells the name of the node that takes a touch at this place, or nothing if none does. The
    // touch is cancelled, so it does not click the button.
    auto taker = [&] {
        touches.begin(1, coins);
        std::string name = touches.lastTaker() ? touches.lastTaker()->name() : "";
        touches.cancel(1);
        return name;
    };
    EXPECT_EQ(taker(), "enter_btn");
    header->lockHeaderButtons(true);
    EXPECT_EQ(taker(), "mask");
    header->lockHeaderButtons(false);
    EXPECT_EQ(taker(), "enter_btn");
}

TEST_F(Header, aGuideGivesBackWhatItPointsAt)
{
    Node& button = header->need("setting_node");
    Vec2 place = button.worldCenter();
    int ended = 0;
    auto& guide = Stage::shared().scene()->add(std::make_shared<CommonGuideNode>("fortune_chest"), 100);
    CommonGuideNode::Guide step{.step = 1, .node_list = {Handle<Node>(button)}, .callback = [&] { ++ended; }};
    guide.startGuide(step);
    // The guide takes the button out of the header and hangs it below its own content, with one
    // node in between. The place on the screen must stay the same although the parent changes.
    EXPECT_EQ(button.parent()->parent(), &guide.content());
    EXPECT_NEAR((button.worldCenter() - place).length(), 0, 0.1);
    // Nothing ends within 4.9 s, and then the click does. Two more seconds show that nothing ends
    // the guide a second time.
    pass(4.9);
    EXPECT_EQ(ended, 0);
    guide.need<Button>("guide_btn").click();
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(button.parent(), header.get());
    EXPECT_NEAR((button.worldCenter() - place).length(), 0, 0.1);
    pass(2);
    EXPECT_EQ(ended, 1);
}

} // namespace
