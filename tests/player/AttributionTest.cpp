/*
 * Checks how an install record is turned into a player's class and how that class is asked for,
 * reported and saved. The rules are tested as a table, with no login. The other tests log in while
 * the simulated service answers with a chosen record, let time pass and look at the messages sent.
 * Taking a message removes it, so a count of 0 afterwards proves that it was not sent twice.
 */
#include "engine/core/Text.h"
#include "src/Systems/Advantisement/InstallAttribution.h"
#include "tests/player/LoginFixture.h"

namespace {

struct Attribution : LoginFixture {
    /// Logs in while the attribution service answers with this record.
    void install(const char* record, const char* device = "android")
    {
        Device::shared().use(device);
        // The record has to be in place before the instance is created and the login begins,
        // because either may already ask for it.
        serviceSays(record);
        InstallAttribution::getInstance();
        connect();
    }
    static void serviceSays(const char* record)
    {
        sdk(Sdk::Kind::Attribution).setReply("handleAttribution", json::parseRelaxed(record).value);
    }
    /// The fields of the earliest such message; it is not found again.
    Value take(const char* command)
    {
        // A sent message holds its command at 1 and its fields at 2.
        auto found =
            std::ranges::find(network.sent, command, [](const Value& sent) { return sent[1].text(); });
        if (found == network.sent.end()) return {};
        // The fields are copied before the message is erased, which would destroy them.
        Value fields = (*found)[2];
        network.sent.erase(found);
        return fields;
    }
    void stepWithoutServer(int seconds)
    {
        for (; seconds > 0; --seconds) {
            // The silence is asked for again before each second, so that a request sent in any of
            // them stays unanswered.
            network.silence("get_user_type");
            step(1);
        }
    }
    static int64_t savedKind()
    {
        // The kind is saved under a key that ends in the user's id, so each user has their own.
        return Store::shared().integer("saved_orghlo" + std::to_string(User::getInstance().getUserID()));
    }
};

TEST(AttributionRules, eachRecordHasItsClass)
{
    using enum AttributionRules::ATTR_SOURCE;
    // "3 3 OO-organic 1 ask again" reads as class 3, kind 3, its label, a delay of 1, and then
    // what to ask. A campaign code outweighs the name, so US-HH-1 gives class 1 even from Organic.
    // The code has to be a whole part between dashes: ALL does not count as LL. The same name can
    // differ by source, as Organic from the server stops the run and from the service does not.
    const struct {
        AttributionRules::ATTR_SOURCE source;
        const char *campaign, *name; // the service's network, or the server's tracker text
        const char* verdict;         // class, kind, label, delay, and what follows
    } cases[] = {
        {SDK, "US-HH-1", "Organic", "1 1 - 0"},
        {SDK, "LL-x-HH", "Some", "1 1 - 0"},
        {SERVER, "US-LL-1", nullptr, "2 2 - 0"},
        {SDK, "ALL", "Some", "3 4 OO-tarquel-vl 0 stop server-only"},
        {SDK, "", "Google Organic Search", "3 3 OO-google_organic_serach 0 stop server-only"},
        {SDK, "", "Organic", "3 3 OO-organic 1 ask again"},
        {SDK, "", "No User Consent", "3 3 OO-no_user_consent 3 ask again"},
        {SDK, "", "Unattributed", "0 0 - 0 ask server-only"},
        {SDK, "", "Untrusted Devices", "3 5 OO-untrusted_devices 0 stop server-only"},
        {SDK, "", nullptr, "3 5 OO-unknow 3 ask again"},
        {SERVER, "", "x Google Organic::y", "3 3 OO-google_organic_serach 0 stop server-only"},
        {SERVER, "", "Untrusted Devices::y", "3 5 OO-untrusted_devices 0 stop server-only"},
        {SERVER, "", "exceed_time", "3 5 - 0 stop server-only"},
        {SERVER, "", nullptr, "0 0 - 0"},
        {SERVER, "", "Organic", "3 4 OO-tarquel-vl 0 stop server-only"},
    };
    for (const auto& [source, campaign, name, expected] : cases) {
        Value record{{"campaign", campaign}};
        // A null name leaves the field out of the record, and the name goes under a different key
        // for each source.
        if (name) record.set(source == SDK ? "network" : "trackerName", name);
        const auto& found = AttributionRules::classify(record, source);
        std::string text =
            format("%d %d %s %d", found.usertype(), found.kind, found.label ? found.label : "-", found.delay);
        if (found.stopsRun) text += " stop";
        if (found.asksServer) text += " ask";
        // Three states are told apart: unset adds nothing, true adds " again" and false adds "
        // server-only".
        if (found.needSdk) text += *found.needSdk ? " again" : " server-only";
        EXPECT_EQ(text, expected) << campaign << ", " << (name ? name : "no name");
    }
}

TEST(AttributionRules, theFirstCodeOfTheListNamesTheTheme)
{
    // VL is preferred even when a P code stands before it. A code with nothing after it is passed
    // over, so the second VL gives T2 and P9 gives z. A code needs a dash in front, and the name
    // ends at an underscore or a dot.
    for (auto [creative, theme] : {std::pair{"a-P3_Other_b-VL_Grimvale.mp4", "Grimvale"},
                                   {"a-VL__x-VL_T2", "T2"},
                                   {"a-VL_-P9_z", "z"},
                                   {"a-VL_", ""},
                                   {"VL_x", ""}})
        EXPECT_EQ(AttributionRules::themeNameIn(creative), theme) << creative;
}

TEST_F(Attribution, aCampaignAndItsThemeAreReportedOnce)
{
    install(R"({"campaign": "US-LL-MRZ", "trackerName": "Net::a::b", "creative": "v-VL_Grimvale_1"})");
    Value report = take("update_usertype");
    EXPECT_EQ(report["usertype"], 2);
    // The tracker name is cut at the first "::".
    EXPECT_EQ(report["trackerName"], "Net");
    EXPECT_EQ(report["mrz_user"], 1);
    EXPECT_EQ(take("update_user_tid")["user_tid"], 12002);
    EXPECT_EQ(DataCenter::get("user.orghlo"), 2);
    step(300); // the server's organic answer is a downgrade, and ends the run
    EXPECT_EQ(sent("get_user_type"), 1);
    EXPECT_EQ(sent("update_usertype") + sent("update_user_tid"), 0);
    EXPECT_TRUE(InstallAttribution::getInstance().isLLUserType());
}

TEST_F(Attribution, aDoubtfulClassWaitsForItsDelayAndGivesWayToACampaign)
{
    // The request is silenced before the login, which may already send it.
    network.silence("get_user_type");
    install(R"({"campaign": ""})");
    // The record gives neither campaign nor network, so it is class 3 with a delay of 3. Nothing
    // may be reported after 85 seconds, and the report must be out by 91.
    stepWithoutServer(85);
    EXPECT_EQ(sent("update_usertype"), 0);
    stepWithoutServer(6);
    EXPECT_EQ(take("update_usertype")["campaign"], "OO-unknow");
    EXPECT_EQ(savedKind(), 5);
    // The service now names a campaign. The run is still going, so the doubtful class is replaced
    // in the report and in the saved kind.
    serviceSays(R"({"campaign": "HH"})");
    step(30);
    EXPECT_EQ(take("update_usertype")["usertype"], 1);
    EXPECT_EQ(savedKind(), 1);
}

TEST_F(Attribution, aRunWithoutAnswersEndsAfterEighteenMinutes)
{
    install("{}");
    // Twenty minutes go two past the end of the run; one that kept asking would raise the counts
    // below.
    stepWithoutServer(1200);
    EXPECT_EQ(sdk(Sdk::Kind::Attribution).count("handleAttribution"), 8);
    EXPECT_EQ(sent("get_user_type"), 4 + 12);
    EXPECT_EQ(sent("update_usertype"), 0);
}

TEST_F(Attribution, aPlayerUnattributedForAWeekIsGivenUp)
{
    install("{}");
    // Only the wall clock jumps, by seven full days, so the week passes without playing the steps
    // between.
    Clock::setWall(Clock::wall() + 7 * 24 * 3600);
    InstallAttribution::getInstance().updateUserType();
    step(1);
    EXPECT_EQ(take("update_usertype")["campaign"], "OO-exceed_7_days");
    EXPECT_EQ(savedKind(), 5);
}

TEST_F(Attribution, otherStoresAskOnceAndLetTheServerDecideWithoutConsent)
{
    install(R"({"campaign": "", "network": "No User Consent"})", "amazon");
    // After 85 seconds the server has not been asked; the one request must come in the 200 that
    // follow.
    step(85);
    EXPECT_EQ(sent("get_user_type"), 0);
    step(200);
    EXPECT_EQ(sent("get_user_type"), 1);
    EXPECT_EQ(take("update_usertype")["usertype"], 3);
    EXPECT_EQ(sent("update_usertype"), 0);
    // Class 3 is reported once, but no kind is saved for the user.
    EXPECT_EQ(savedKind(), 0);
}

} // namespace
