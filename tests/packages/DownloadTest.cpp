#include "tests/packages/Device.h"

namespace {

TEST_F(PackagesTest, bringsAPackOnceAndKnowsItAfterARestart)
{
    publish("inbox", {{"ui/inbox.json", "{}"}, {"mail.png", "picture"}});
    restart();
    EXPECT_TRUE(downloads().needDownload(Type::SYSTEM, "inbox"));
    EXPECT_EQ(downloads().getResDownloadState(Type::SYSTEM, "inbox"), "downloading");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(content("inbox/mail.png"), "picture");
    EXPECT_EQ(asked.size(), 2u);
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(asked.size(), 2u) << "asked the server again in the same run";

    restart();
    EXPECT_FALSE(downloads().needDownload(Type::SYSTEM, "inbox"));
    EXPECT_EQ(downloads().getResDownloadState(Type::SYSTEM, "inbox"), "ready");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(asked.size(), 1u) << "more than the version file was fetched";
}

} // namespace
