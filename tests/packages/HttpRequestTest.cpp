/*
 * Drives HttpRequest through a scripted Http source instead of a network. The source logs each
 * address it is asked for in asked and picks its answer from the ending of that address, while the
 * callback made by note() logs finished downloads in told. A test starts downloads, lets time pass
 * with frames(), then compares the two logs, mostly through take(), which also empties them for
 * the next step.
 */
#include "tests/packages/Device.h"

#include "platform/Device.h"
#include "src/Network/HttpRequest.h"

namespace {

class HttpRequestTest : public PackagesTest {
protected:
    HttpRequestTest()
    {
        Http::shared().setSource([this](const Http::Request& request) -> std::optional<Http::Answer> {
            asked += (asked.empty() ? "" : " ") + request.url;
            if (request.url.ends_with("missing")) return Http::Answer{{404, "", ""}};
            std::string content = request.url.ends_with("tiny") ? "12345" : "content";
            return Http::Answer{{200, "", content}, request.url.ends_with("slow") ? 20.0 : 0.0};
        });
    }
    HttpRequest::Callback note()
    {
        // A name followed by "=" was answered from a local copy, one followed by "+" was fetched.
        return [this](const std::string& name, bool isLocal) { told += name + (isLocal ? "=" : "+"); };
    }
    std::string take(std::string& text) { return std::exchange(text, ""); }
    HttpRequest& files() { return HttpRequest::getInstance(); }

    std::string asked, told;
};

TEST_F(HttpRequestTest, fetchesAFileOnceByNameOrByAddress)
{
    const std::string address = "https://pictures/a.png", saved = HttpRequest::hash(address);
    files().downloadFile("pictures/a", note());
    files().downloadFile("pictures/a", note()); // it is on its way
    files().downloadFile(address, note());
    frames(0.1);
    // Three calls give two requests and two callbacks: the repeat for pictures/a is dropped
    // together with its callback.
    EXPECT_EQ(take(told), "pictures/a+" + saved + "+");
    EXPECT_EQ(take(asked), Config::resourceServer() + "pictures/a " + address);
    EXPECT_EQ(content(saved), "content");
    files().downloadFile(address, note());
    EXPECT_EQ(take(told), saved + "=");
    // The third argument forces a new fetch although the file is already stored.
    files().downloadFile(address, note(), true);
    frames(0.1);
    EXPECT_EQ(take(told), saved + "+");
}

TEST_F(HttpRequestTest, countsWhatIsMissingOrTooSmallAsFailed)
{
    std::string failed;
    // "12345" is refused while the seven letters of "content" pass. Asking for tiny twice shows
    // that a refused body is not kept as a local file.
    for (const char* name : {"https://a/missing", "https://a/tiny", "https://a/tiny"}) {
        files().sendGetRequest(name, note(), [&](const std::string&) { failed += "-"; });
        frames(0.1);
    }
    EXPECT_EQ(failed, "---");
    EXPECT_EQ(told, "");
    // A name that climbs out of the folder must not even lead to a request.
    files().downloadFile("../../evil", note());
    frames(0.1);
    EXPECT_EQ(asked.find("evil"), asked.npos);
}

TEST_F(HttpRequestTest, tellsAtTheLatestWhenTheTimeIsUp)
{
    files().downloadFile_2("slow", note());
    files().downloadFile_2("missing", note());
    files().downloadFile_2("good", note());
    // At 14 seconds the slow answer is not due until 20 and the 404 is still untold; by 24 both
    // callers have been called, file or not.
    frames(14);
    EXPECT_EQ(take(told), "good+");
    frames(10);
    EXPECT_EQ(take(told), "slow+missing+");
}

TEST_F(HttpRequestTest, fetchesVideosOnlyWhereTheyPlay)
{
    // Only a version known to be too low stops the fetch; an empty or unreadable one counts as
    // able to play.
    const std::pair<const char*, bool> versions[] = {
        {"4.4", false}, {"10.0", true}, {"", true}, {"beta", true}};
    for (const auto& [version, isFetched] : versions) {
        Device::Profile profile;
        profile.systemVersion = version;
        Device::shared().use(profile);
        files().downloadVideo(std::string("https://videos/") + version, note());
        frames(0.1);
        EXPECT_EQ(!take(told).empty(), isFetched) << version;
    }
    Device::shared().use("android");
    // The 10.0 video was stored by the loop above, the 4.4 one was skipped and is still needed.
    EXPECT_FALSE(downloads().needDownloadVideo("https://videos/10.0"));
    EXPECT_TRUE(downloads().needDownloadVideo("https://videos/4.4"));
}

} // namespace
