/*
 * Checks what the client's socket does with messages when lines break, replies stay out or bytes
 * make no sense. A small player logs in, spins and reconnects through the socket's callbacks,
 * while the tests disturb the network and compare the commands that were sent. Messages sent as
 * kept go out again once the reconnect is answered, and they are marked as such in the list. Two
 * further tests follow single requests through the same losses.
 */
#include "src/Network/Pending.h"
#include "tests/network/Session.h"

namespace {

/// Logs in, plays, and comes back after every loss.
class Gambler {
public:
    explicit Gambler(Socket& session) : socket(session)
    {
        // The opening of a line starts everything: the first one leads to a login, later ones to a
        // reconnect with the credential that the login reply brought.
        socket.registerDelegate("gambler", [this](MessageType type, const Value&) {
            if (type != MessageType::socket_open) return;
            Value fields{{"uuid", "device-1"}, {"credential", credential}};
            socket.send(socket.hasLoginBefore() ? "reconnect" : "login", fields);
        });
        socket.registerCmd("login", [this](const std::string&, const Value& reply) {
            credential = reply["credential"].text(credential);
            coins = reply["coins"].number();
            socket.onLoginSuccess();
        });
        // Kept messages wait for this reply, which is why the expected lists have "reconnect"
        // before anything marked "(again)".
        socket.registerCmd("reconnect",
                           [this](const std::string&, const Value&) { socket.reSendUnfinishedMsg(); });
        socket.registerCmd("batch_spin", [this](const std::string&, const Value& reply) {
            Value result = reply["list"][1];
            coins += result["base_win"].number() + result["levelup"][1]["level_up_bonus"].number();
            isSpinning = false;
        });
    }

    // The bet is taken off at once and the reply adds just the winnings, so a spin that is sent
    // twice still costs the player one bet here. The last argument of send keeps the message for
    // sending again.
    void spin()
    {
        isSpinning = true;
        coins -= 10'000;
        socket.send("batch_spin", {{"bet", 10'000}, {"request_id", ++requests}}, true);
    }

    Socket& socket;
    std::string credential;
    // Below zero means that no login reply has come yet; login() waits for this to change.
    double coins = -1;
    int requests = 0;
    bool isSpinning = false;
};

class SocketTest : public Session {
protected:
    void login()
    {
        socket().setServer("home", 7443);
        socket().connect();
        ASSERT_TRUE(stepUntil([&] { return gambler.coins >= 0; }));
        socket().send("enter_theme", {{"theme_id", 2}});
        step(0.1);
        // Empties the list, so that the expectations of a test begin after login and theme.
        sent();
    }

    Gambler gambler{socket()};
};

struct Sending {
    const char* what;
    std::vector<const char*> before; // sent while the line is down
    const char* again;               // what goes out after the reconnect
};

// One message at most goes out again. A later one takes the place of an earlier one, as in
// "latest", but open_broadcast displaces neither a spin nor enter_theme, while collect_coins does
// displace a spin.
TEST_F(SocketTest, theLatestKeptMessageGoesOutAgainButNeverInPlaceOfOneThatCostsMoney)
{
    const Sending cases[] = {
        {"latest", {"get_json_config", "open_broadcast"}, "reconnect open_broadcast(again) "},
        {"spin before", {"batch_spin", "open_broadcast"}, "reconnect batch_spin(again) "},
        {"spin after", {"open_broadcast", "batch_spin"}, "reconnect batch_spin(again) "},
        {"collect after spin", {"batch_spin", "collect_coins"}, "reconnect collect_coins(again) "},
        {"slot before", {"enter_theme", "open_broadcast"}, "reconnect enter_theme(again) "},
    };
    login();
    for (const Sending& sending : cases) {
        network.setUp(false);
        step(0.1);
        for (const char* command : sending.before) socket().send(command, {{"bet", 10'000}}, true);
        // Sent without being kept, so it must not turn up after the reconnect.
        socket().send("tick");
        network.setUp(true);
        step(8);
        EXPECT_EQ(sent(), sending.again) << sending.what;
        // Otherwise the message kept in this case could compete with those of the next.
        socket().clearUnfinishedMsg();
    }
}

TEST_F(SocketTest, aMessageThatWasSentWhileReconnectingIsKeptButSentOnce)
{
    login();
    // With half a second of delay, the second break comes while reconnect and spin are still on
    // their way.
    network.setDelay(0.5);
    network.breakLines();
    ASSERT_TRUE(stepUntil([&] { return socket().isReconnecting(); }));
    gambler.spin();
    network.breakLines(); // neither arrived
    ASSERT_TRUE(stepUntil([&] { return !gambler.isSpinning; }));
    // Leaves time for a second copy to show up, which the exact comparison would catch.
    step(20);
    EXPECT_EQ(sent(), "reconnect batch_spin reconnect batch_spin(again) ");
}

TEST_F(SocketTest, aSpinThatTheServerForgetsIsAskedForAgain)
{
    login();
    network.silence("batch_spin");
    gambler.spin();
    ASSERT_TRUE(stepUntil([&] { return !gambler.isSpinning; }, 15));
    EXPECT_EQ(sent(), "batch_spin reconnect batch_spin(again) ");
    // The player has paid one bet, so equal coins show that the server has not charged for the
    // repeated spin twice.
    EXPECT_EQ(gambler.coins, server.players().byCredential(gambler.credential)->coins);
}

TEST_F(SocketTest, aReportThatTheServerLeavesUnansweredKeepsTheLine)
{
    login();
    network.silence("open_broadcast");
    socket().send("open_broadcast", {{"open", 1}}, true);
    step(1);
    socket().send("tick"); // the server is there
    // Long enough for a missing reply to end the line, which takes between 9 and 11 seconds for
    // the keepalive in the next test. A reconnect would appear in the list.
    step(20);
    EXPECT_EQ(sent(), "open_broadcast tick ");
}

// Goes through the ways a request can end: no connection, a reply, a refusal, silence and a lost
// line. A kept request differs in that it outlives the loss and is dropped when the login status
// is reset.
TEST_F(SocketTest, whoWaitsForAReplyAlwaysHearsOfTheEnd)
{
    Pending<std::string> request;
    std::string end;
    // A reply without a server time does not finish the request, and that is how the refused case
    // ends as dropped.
    socket().registerCmd("keepalive", [&](const std::string&, const Value& reply) {
        if (reply["server_time"].exists()) request.finish("reply");
    });
    auto ask = [&](const char* command = "keepalive") {
        // Cleared for each request, so that an empty text later means that neither callback has
        // run.
        end = "";
        request.send(command, Value::table(),
                     {[&](const std::string& how) { end = how; }, [&] { end = "dropped"; }});
    };
    ask();
    step(0.1);
    EXPECT_EQ(end, "dropped") << "without a connection";
    login();
    ask();
    step(0.1);
    EXPECT_EQ(end, "reply");
    server.lay("keepalive", {{"server_time", std::string_view("\0", 1)}});
    ask();
    step(0.1);
    EXPECT_EQ(end, "dropped") << "refused";
    network.silence("keepalive");
    ask();
    // These two steps enclose the time limit: after 9 seconds the request still waits, after 11 it
    // has been dropped.
    step(9);
    EXPECT_EQ(end, "");
    step(2);
    EXPECT_EQ(end, "dropped") << "no answer";
    // The silence has cost the line as well, so the next case needs a new one first.
    ASSERT_TRUE(stepUntil([&] { return socket().isConnected(); }));
    ask();
    network.breakLines();
    step(0.1);
    EXPECT_EQ(end, "dropped") << "line lost";
    EXPECT_FALSE(request.waiting());

    Pending<> spin;
    bool isOver = false;
    spin.sendKept("batch_spin", {{"bet", 1}}, {[] {}, [&] { isOver = true; }});
    network.setUp(false);
    step(30);
    EXPECT_FALSE(isOver) << "it will be sent again";
    socket().setLoginStatus(false);
    step(0.1);
    EXPECT_TRUE(isOver) << "a new login";
}

TEST_F(SocketTest, withoutAReplyARequestWaitsForTheStateAndAQuestionIsAskedAgain)
{
    struct : Object {
    } balance;
    Once<> known;
    // Keeps the callback instead of calling it, so that the test decides when the balance counts
    // as known.
    Ports::Balance::awaitState.provide(balance, [&](const Once<>& whenKnown) { known = whenKnown; });
    Pending<> change, question{Unanswered::AskAgain};
    int drops = 0, answers = 0;
    socket().registerCmd("keepalive", [&](const std::string&, const Value&) { question.finish(); });
    login();
    for (Pending<>* request : {&change, &question}) {
        network.silence("keepalive");
        request->send("keepalive", Value::table(), {[&] { ++answers; }, [&] { ++drops; }});
        step(11);
        ASSERT_TRUE(stepUntil([&] { return socket().isConnected(); }));
        // After the reconnect the change has neither an answer nor a drop, since the server may
        // have carried it out; it is dropped when known() runs. The question has been sent again
        // and has its answer by now.
        EXPECT_EQ(drops + answers, request == &change ? 0 : 1);
        known();
        step(0.1);
    }
    EXPECT_EQ(drops, 1);
    EXPECT_EQ(answers, 1);
}

TEST_F(SocketTest, whatIsNoMessageEndsTheLineAndTheNextOneWorks)
{
    // A message is a length of four bytes and then that many bytes of JSON: "hello" has length 5,
    // which makes 9 in all. The sizes are given explicitly because a string built from the literal
    // alone would end at its first zero byte.
    const std::string broken[] = {
        std::string("\xff\xff\xff\xff", 4),         // longer than any message
        std::string("\0\0\0\5hello", 9),            // no JSON
        std::string("\0\0\0\2{}", 6),               // no list
        std::string("\0\0\0\7[1,{}]]", 11),         // no command
        std::string("\0\0\0\x0c[\"login\",{}", 16), // cut
    };
    login();
    for (const std::string& bytes : broken) {
        network.sendBytes(bytes);
        // Three frames are enough for the client to read the bytes and give up the line.
        step(0.05);
        EXPECT_FALSE(socket().isConnected()) << bytes;
        ASSERT_TRUE(stepUntil([&] { return socket().isConnected(); })) << bytes;
        // A whole spin on the new line shows that nothing of the broken message is left in the
        // way.
        gambler.spin();
        EXPECT_TRUE(stepUntil([&] { return !gambler.isSpinning; })) << bytes;
    }
}

} // namespace
