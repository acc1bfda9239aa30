/*
 * Checks how the activity rows of the deal and the ticket offer react when they are touched and
 * when a download ends. The fixture stands in for the store: it answers the store's ports with
 * fixed values, and recorders in place of the real dialogs note what was opened and with which
 * origin. A test sets its answers before the touch or event that reads them, then compares the
 * note.
 */
#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Model/libMM.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "tests/activity/Events.h"

namespace {

struct SystemRows : Events {
    static constexpr double kHidden = ActivityConfigEntry::kHidden;

    // The result type has to agree with the port's. A braced list takes no part in deduction, so
    // {"deal/ui/missing", "ui"} gets its type from the port alone.
    template <class Result>
    void answer(const Port<Result()>& port, Result result)
    {
        port.provide(*store, [result] { return result; });
    }
    static const ActivityConfigEntry& row(const char* name) { return *hub().getActivityConfig(name); }

    std::shared_ptr<Node> store = std::make_shared<Node>();
};

TEST_F(SystemRows, theDealFollowsItsStateAndOpensTheStarterPackByItselfOnlyOnce)
{
    std::string opened;
    // The inner function holds the dialog's name by value because it is called after note has
    // returned; opened is shared by reference.
    auto note = [&](std::string dialog) {
        return [&, dialog](OpenStyle style, const Value& data, const Once<Value>&) {
            opened = dialog + (style == OpenStyle::AtOnce ? " at once " : " in turn ") + data["from"].text();
        };
    };
    Ports::Store::popupDealDialog.provide(*store, note("deal"));
    Ports::Store::popupStarterPackDialog.provide(*store, note("starter"));
    const struct {
        int state;
        bool isFestival, isStampRush, wasPopped;
        const char *origin, *opened;
        double level;
    } cases[] = {
        {1, false, false, true, Origin::kAutoPop, "deal in turn adv", 1},
        {1, false, true, false, Origin::kStore, "deal at once adv", kHidden},
        {103, true, true, false, Origin::kLobby, "deal in turn adv", 1},
        {99, false, false, false, Origin::kAutoPop, "starter in turn own", kHidden},
        {102, false, false, true, Origin::kAutoPop, "", kHidden},
        {100, false, false, true, Origin::kStore, "starter at once own", kHidden},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.state) + " " + c.origin);
        answer(Ports::Store::getDealState, c.state);
        answer(Ports::Store::isFestivalDeal, c.isFestival);
        answer(Ports::Store::isStampRushOffer, c.isStampRush);
        libMM::setIntegerForKey("login_starter_pack_pop", c.wasPopped);
        // The fifth row expects an empty string, which proves that nothing opened only if the text
        // of the row before is gone.
        opened.clear();
        // The request carries two origins. A dialog that reports "own" was handed the nested data,
        // as the starter pack is; "adv" is neither of the two, so the row put it there for the
        // deal.
        row("deal").touch({{{"from", c.origin}, {"data", {{"from", "own"}}}}});
        EXPECT_EQ(opened, c.opened);
        EXPECT_EQ(row("deal").unlockLevel(), c.level);
    }
}

TEST_F(SystemRows, theDealsAdvertChangesWhenAHolidayPromotionHasCome)
{
    auto download = [](const char* key) {
        EventCenter::pushEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS,
                               {{"down_type_enum", DOWNLOAD_TYPE::SYSTEM}, {"down_key", key}});
    };
    auto slot = std::make_shared<Node>();
    slot->setSize({343, 180});
    auto showsTime = [&] { return slot->children().front()->find("root.time_node.countdown") != nullptr; };
    answer(Ports::Store::getDealAdvPath, {"deal/ui/missing", "ui"});
    ASSERT_TRUE(row("deal").showFunc(row("deal"), *slot, {}));

    run({{40123}});
    answer(Ports::Store::isFestivalAvaliable, 40123);
    // An unrelated key must leave the advert as it is. The second key rebuilds it, and one child
    // means that the new advert replaced the old one.
    download("beer_pass");
    EXPECT_FALSE(showsTime());
    download("easter_offer_2026");
    ASSERT_EQ(slot->children().size(), 1u);
    EXPECT_TRUE(showsTime());
}

TEST_F(SystemRows, theTicketOfferKnowsWhereItWasOpenedFrom)
{
    EXPECT_EQ(hub().getActivityName(1011), "ticket_inbox");
    std::string from;
    popups().mergePopupConfig("ticket_bucks_popup", {.create = [&](const std::string&, const Value& data) {
                                  from = data["from"].text();
                                  return std::shared_ptr<CreatorNode>();
                              }});
    const struct {
        Value request;
        bool waits;
        const char* from;
        bool isAtOnce;
    } cases[] = {
        {{{"from", Origin::kAutoPop}, {"act_id", 1011}, {"from_inbox", true}}, true, "auto_pop", false},
        {{{"from", Origin::kStore}, {"from_inbox", true}}, false, "inbox_adv", true},
        {{{"from", Origin::kStoreBucks}}, true, "store_bucks_adv", true},
        {{{"from", Origin::kLobby}}, true, "adv", false},
        {{{"from", Origin::kLobby}}, false, "act_center", true},
    };
    for (const auto& c : cases) {
        from.clear();
        row("ticket_inbox").touch({c.request, c.waits ? Once<Value>([](const Value&) {}) : Once<Value>()});
        // The origin is noted inside create, so text right after the touch means that the popup
        // opened at once; the others need the step that follows.
        EXPECT_EQ(!from.empty(), c.isAtOnce) << c.from;
        scenario.step(0.1);
        EXPECT_EQ(from, c.from);
    }
    EXPECT_NEAR(static_cast<double>(libMM::getIntegerForKey("login_handle_1011")), now(), 5);
}

} // namespace
