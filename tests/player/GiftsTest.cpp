/*
 * Follows gifts from a link or a newly connected account through their dialogs to the balance. The
 * fixture loads the game's real modules on top of the login fixture, and the simulated SDK hands
 * out the link. A tap on the dialog's button sends the claim to the local server. Most checks then
 * compare the client's coins with the server's own account, as the two must agree.
 */
#include "engine/widgets/Button.h"
#include "platform/sdk/SignInSimulator.h"
#include "src/StartList.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/DeepLink/DeepLinkControl.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tests/player/LoginFixture.h"

namespace {

/// Gifts from outside the slots, which the server pays once.
struct Gifts : LoginFixture {
    Gifts()
    {
        SignInSimulator::show = nullptr; // the player signs in at once
        Stage::shared().runScene(std::make_shared<Scene>("scene"));
        for (const auto& module : startList()) module.load();
    }

    void enterLobby()
    {
        connect();
        // The login fixture's connect() puts a counter in the place of the lobby's opening, so the
        // lobby is opened here by hand.
        LobbyControl::getInstance().initScene("LoginScene", false);
    }
    /// Taps the only large button of the open dialog.
    void collect(const char* popup, const char* place)
    {
        auto dialog = PopupController::getInstance().getDialogByKey(popup);
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_TRUE(dialog) << popup << " is not open";
        dialog->root().need<Button>(std::string(place) + ".btn").click();
    }
    double serverCoins() { return server.players().get(User::getInstance().getUserID())->coins; }
};

TEST_F(Gifts, ofALinkComeOnce)
{
    enterLobby();
    double before = User::getInstance().getCoins();
    // The same link comes twice. The first round pays 500,000; the second shows the result dialog
    // instead and pays nothing, which is why both compare with the balance from before the loop.
    for (const char* expected : {"gift_link", "gift_link_result"}) {
        sdk(Sdk::Kind::Attribution).setReply("takeDeepLink", "gift_welcome");
        DeepLinkControl::getInstance().tryCheckOut();
        // Takes the link away again, so that a later look finds none.
        sdk(Sdk::Kind::Attribution).setReply("takeDeepLink", {});
        step(2);
        ASSERT_TRUE(PopupController::getInstance().getDialogByKey(expected)) << expected;
        collect(expected, "btn_node");
        step(4);
        EXPECT_EQ(User::getInstance().getCoins(), before + 500000);
        EXPECT_EQ(serverCoins(), before + 500000);
        EXPECT_TRUE(PopupController::getInstance().openDialogs().empty());
    }
}

TEST_F(Gifts, ofALinkTappedElsewhereComeOnTheReturn)
{
    enterLobby();
    step(1);
    SocketBridge::getInstance().enterBackground();
    step(20);
    sdk(Sdk::Kind::Attribution).setReply("takeDeepLink", "gift_welcome");
    // Nobody calls tryCheckOut here: the return to the foreground must look for the link by
    // itself.
    SocketBridge::getInstance().enterForeground();
    step(3);
    EXPECT_TRUE(PopupController::getInstance().getDialogByKey("gift_link"));
}

TEST_F(Gifts, areNotLostWithTheLine)
{
    enterLobby();
    sdk(Sdk::Kind::Attribution).setReply("takeDeepLink", "gift_welcome");
    DeepLinkControl::getInstance().tryCheckOut();
    step(2);
    network.setUp(false);
    // This tap falls while the line is down. Once it is back the dialog must be open for a second
    // tap, and client and server must end with the same coins.
    collect("gift_link", "btn_node");
    step(15);
    network.setUp(true);
    step(5);
    collect("gift_link", "btn_node");
    step(4);
    EXPECT_EQ(User::getInstance().getCoins(), serverCoins());
}

TEST_F(Gifts, comeWithTheFirstConnectionOfAnAccount)
{
    connect();
    double before = User::getInstance().getCoins();
    FaceBookControl::getInstance().connect();
    step(4);
    EXPECT_TRUE(FaceBookControl::getInstance().isConnected());
    collect("facebook_new_popup", "btn_play");
    step(4);
    EXPECT_EQ(User::getInstance().getCoins(), before + 1000000);
    EXPECT_EQ(serverCoins(), before + 1000000);
}

} // namespace
