/*
 * Plays one scenario with a spin, two absences and a lost line, then searches what it left behind
 * for the login credential and the push token. Log, service calls and data roots are gathered
 * before the scenario quits. The files of client and server are added after it, so that what is
 * written on leaving is searched too.
 */
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "platform/Credentials.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Model/DataCenter.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* kPushToken = "push-token-of-this-device";

std::string contentOf(const std::string& folder)
{
    std::string content;
    // The credentials folder is left out because the credential may lie there. A file that can't
    // be read adds nothing.
    for (const std::string& file : Files::listPath(folder))
        if (!file.starts_with("credentials/")) content += Files::readPath(folder + "/" + file).value_or("");
    return content;
}

/// What the services were told, except the push service, whose token it is.
std::string recorded()
{
    std::string text;
    for (auto kind : {Sdk::Kind::Analytics, Sdk::Kind::Attribution, Sdk::Kind::Support, Sdk::Kind::SignIn})
        for (const auto& call : SdkSimulator::of(kind).calls())
            text += call.operation + json::write(call.arguments);
    return text;
}

TEST(SecretsTest, credentialAndPushTokenLieInProtectedStorageOnly)
{
    std::string log;
    logs::setSink([&log](logs::Level, std::string_view line) { (log += line) += "\n"; });
    logs::setLevel(logs::Level::Debug);
    std::string home = Files::temporaryFolder("secrets");
    Scenario scenario(home);
    scenario.playLine("start");
    // The reply has to be laid before the script waits for the token to be sent.
    SdkSimulator::of(Sdk::Kind::Push).setReply("getFCMToken", kPushToken);
    for (const char* line : {"until 5 sent update_fcm_token", "send batch_spin {\"bet\":10000}", "away 90",
                             "until 5 sent reconnect", "line down", "step 20", "line up", "step 10",
                             "away 4000", "until 5 data user.login_count 2"})
        scenario.playLine(line);

    std::string credential = Credentials::read("mirt_login_userdefault_key");
    // An empty string is found at position 0 of any text, so the search below needs a real
    // credential.
    ASSERT_GT(credential.size(), 30u);
    std::string seen = log + recorded() + json::write(DataCenter::roots());
    scenario.playLine("quit");
    seen += contentOf(home) + contentOf(home + ".server");
    logs::setLevel(logs::Level::Info);
    logs::setSink(nullptr);
    // The two searches below would also pass on empty text, so this one must find something first.
    ASSERT_NE(seen.find("10000000"), seen.npos) << "nothing was looked at";
    EXPECT_EQ(seen.find(credential), seen.npos);
    EXPECT_EQ(seen.find(kPushToken), seen.npos);
}

} // namespace
