/*
 * Plays the inbox against the scenario server, from an entry in the player's data to the prize
 * credited. One test collects through the mail dialog, and the other also calls InboxControl
 * directly for an event that pays its entry in parts. The mailing rules below give the server side
 * of that second way, removing each part as it is paid.
 */
#include "server/EventRules.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

constexpr int kMailing = 30054; // mount_challenge, which has no rules or classes of its own
// Pays one part of an entry, chosen by prize_type. The prize is read before its field is cleared,
// and the clearing makes a second request for the same part find nothing and be refused.
const EventRules mailingRules(kMailing, {.collectMail = [](Call& call, const Value& mail) {
                                  std::string type = call.fields["prize_type"].text();
                                  Value prize = mail[type];
                                  mail.set(type, {});
                                  return prize ? call.grant(prize) : call.refuse("no_prize");
                              }});

using Inbox = Events;

TEST_F(Inbox, bringsYesterdaysCashbackToAPlayerWhoIsPlaying)
{
    // The largest payment of 4.99 comes back as 0.50, both on the mail and in the player's bucks.
    scenario.server().player()->data.set("buckback", {{"day", 1}, {"max_web_pay", 4.99}});
    play({"until 10 shown inbox_node.red_node.red_count", "tap inbox_node.btn_main", "step 1",
          R"(expect text mail_1.mail_item.root.title "Buckback Bonanza")", R"(expect text bucks.num "0.50")",
          "tap collect_node.btn", "until 3 shown inbox.root.empty", "expect data user.bucks 0.5",
          "expect owned"});
}

TEST_F(Inbox, letsAnEventPayItsEntryPieceByPiece)
{
    auto& inbox = InboxControl::getInstance();
    Value entries = scenario.server().player()->of("inbox_expired_prize");
    entries.set("30054", {{"all_pass", {{"chips", 7}}}, {"pass_rank", {{"chips", 30}}}});
    entries.set("bingo_painting", {{"prize", {{"chips", 500}}}});
    // Two entries are stored but only one mail may appear: the one for 30054 is left to its event
    // and still has to be there for the requests below.
    play({"tap inbox_node.btn_main", "until 3 shown mail_1", "expect gone mail_2", "tap collect_node.btn",
          "until 3 shown inbox.root.empty", "expect data user.inbox_expired_prize.bingo_painting null"});

    std::vector<double> paid;
    // The repeated all_pass is refused, yet its callback still runs, with a prize of no chips.
    // That gives 7, 0 and 30, and the entry disappears once both parts are paid.
    for (const char* type : {"all_pass", "all_pass", "pass_rank"}) {
        inbox.sendCollectExpire({{"id", kMailing}, {"prize_type", type}}, [&](const Prize& prize) {
            paid.push_back(prize.rewards().amountOf(RewardKind::Chips));
        });
        play({"step 2"});
    }
    EXPECT_EQ(paid, (std::vector<double>{7, 0, 30}));
    play({"expect data user.inbox_expired_prize.30054 null", "expect owned"});
}

} // namespace
