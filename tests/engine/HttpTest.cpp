/*
 * Checks the shared Http object against a server run by the test itself, or against a source
 * function that answers in its place. Starting a request only registers a callback, which runs
 * later while the stage steps its frames. So a test starts requests, steps frames and then looks
 * at the count of callbacks, the last reply and the files in a temporary folder. The clock is
 * virtual, which lets timeouts and delays pass at once.
 */
#include "engine/io/Http.h"
#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/io/Authorities.h"
#include "engine/io/Files.h"
#include "engine/io/LocalPorts.h"
#include "engine/scene/Stage.h"
#include "tests/engine/TestServer.h"

#include <gtest/gtest.h>

#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace {

class HttpTest : public testing::Test {
protected:
    HttpTest() { Clock::useVirtual(1'700'000'000); }
    ~HttpTest() override
    {
        // Http is shared by the whole program, so a source left here would answer the requests of
        // the next test.
        http.setSource(nullptr);
        Stage::shared().clear();
    }

    void frames(int count, double seconds = 1 / 60.0)
    {
        for (int i = 0; i < count; ++i) {
            Clock::advance(seconds);
            Stage::shared().frame(seconds);
        }
    }
    // Makes a callback that counts the end and keeps the reply. It holds this, so it must not run
    // after the fixture is gone.
    Http::Done note()
    {
        return [this](const Http::Reply& reply) {
            ++ends;
            last = reply;
        };
    }
    std::string file(const std::string& name) { return folder + "/" + name; }
    size_t filesLeft() { return Files::listPath(folder).size(); }

    Http& http = Http::shared();
    std::string folder = Files::temporaryFolder("http");
    int ends = 0;
    Http::Reply last;
};

TEST_F(HttpTest, getsAndPostsWithinAFrameOfVirtualTime)
{
    TestServer server;
    http.get(server.address() + "/text/hello", note());
    EXPECT_EQ(ends, 0);
    frames(1);
    EXPECT_EQ(last.body, "/text/hello") << last.error;

    // The value of Bad carries a line break and a second Colour. The echo must still say gold, so
    // the break may not reach the server as a new header line.
    http.post(server.address() + "/echo", "{\"a\":1}", {{"Colour", "gold"}, {"Bad", "x\r\nColour: grey"}},
              note());
    frames(1);
    EXPECT_EQ(last.body, "gold {\"a\":1}");

    http.get(server.address() + "/missing", note());
    frames(1);
    EXPECT_EQ(last.status, 404);
    EXPECT_EQ(last.error, "status 404");
    EXPECT_EQ(ends, 3);
}

TEST_F(HttpTest, downloadsManyFilesOverFewConnections)
{
    TestServer server;
    for (int i = 0; i < 1000; ++i) {
        std::string name = "/text/" + std::to_string(i);
        http.download(server.address() + name, folder + name, {.done = note()});
    }
    frames(1);
    EXPECT_EQ(ends, 1000);
    EXPECT_EQ(filesLeft(), 1000u);
    EXPECT_EQ(Files::readPath(file("text/999")), "/text/999");
    // A thousand requests over at most 16 connections means that connections are used again.
    EXPECT_LE(server.connections(), 16);
}

TEST_F(HttpTest, keepsTheOldFileWhenADownloadFails)
{
    TestServer server;
    struct {
        const char* path;
        const char* reason;
    } cases[] = {{"/broken", " bytes "},
                 {"/missing", "status 404"},
                 {"/many/2000", "larger than 1000 bytes"},
                 {"/to/file:///etc/hostname", "file"},
                 {"/silent", "timed out"}};
    for (auto& [path, reason] : cases) {
        Files::writePath(file("pack"), "old");
        bool isSilent = std::string(path) == "/silent";
        // /silent and /broken get the larger limit so that they fail for their own reason. The
        // 2000 bytes of /many/2000 go over the smaller one.
        http.download(server.address() + path, file("pack"),
                      {.done = note(), .timeout = 2, .most = isSilent || path[1] == 'b' ? 100000u : 1000u});
        ends = 0;
        if (isSilent) {
            // Polls while the clock stands still, then jumps past the limit of 2 seconds in one
            // go.
            http.pollFor(0.02);
            Clock::advance(2.1);
        }
        frames(1);
        EXPECT_EQ(ends, 1) << path;
        EXPECT_NE(last.error.find(reason), std::string::npos) << path << ": " << last.error;
        EXPECT_EQ(Files::readPath(file("pack")), "old") << path;
        // One file means that the failed transfer left no partial file beside the old one.
        EXPECT_EQ(filesLeft(), 1u) << path;
    }
    http.get("file:///etc/hostname", note());
    frames(1);
    EXPECT_FALSE(last.good());
    EXPECT_EQ(last.body, "");
}

TEST_F(HttpTest, tellsNobodyOfCancelledTransfers)
{
    TestServer server;
    Http::Id second = 0;
    // Takes second by reference because its number is known only after the next call. No callback
    // runs inside get, so it is set by the time this one needs it.
    http.get(server.address() + "/text/1", [&](const Http::Reply& reply) {
        note()(reply);
        http.cancel(second);
        http.get(server.address() + "/text/3", note());
    });
    second = http.get(server.address() + "/text/2", note());
    frames(1);
    // Only the first has ended: its callback cancelled the second, and the third, begun there,
    // needs another frame.
    EXPECT_EQ(ends, 1);
    frames(1);
    EXPECT_EQ(last.body, "/text/3");

    http.download(server.address() + "/many/100000000", file("large"), {.done = note()});
    http.pollFor(0.02);
    http.cancelAll();
    frames(2);
    // Still two, from the first and the third: cancelAll ends the download without a callback and
    // leaves no part of its file.
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(filesLeft(), 0u);
}

TEST_F(HttpTest, writesOneFileFromOneTransferAtATime)
{
    TestServer server;
    // The sizes fall, and only the last one begun fits the check below, so a larger transfer that
    // finished after it would show.
    for (int size : {3'000'000, 2'000'000, 1'000'000})
        http.download(server.address() + "/many/" + std::to_string(size), file("same"), {.done = note()});
    frames(1);
    EXPECT_EQ(ends, 3);
    EXPECT_EQ(Files::readPath(file("same"))->size(), 1'000'000u);
}

TEST_F(HttpTest, takesTheAnswersOfASourceWhenTheyAreDue)
{
    http.setSource([](const Http::Request& request) -> std::optional<Http::Answer> {
        if (request.url.ends_with("slow")) return Http::Answer{{200, "", "content"}, 3};
        return Http::Answer{{200, "", "never"}, 1e9};
    });
    double share = 0;
    http.download(
        "https://nowhere.invalid/slow", file("slow"),
        {.progress = [&](double received, double total) { share = received / total; }, .done = note()});
    // 29 steps of 0.1 come to 2.9 s, just short of the delay of 3; two more reach 3.1.
    frames(29, 0.1);
    EXPECT_EQ(ends, 0);
    frames(2, 0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(share, 1);
    EXPECT_EQ(Files::readPath(file("slow")), "content");

    http.get("https://nowhere.invalid/never", note());
    // These 16 s go past the time limit of a request that sets none, long before the answer is
    // due.
    frames(160, 0.1);
    EXPECT_EQ(last.error, "timed out");
}

/// A certificate for 127.0.0.1 that is its own authority, with its key, as PEM.
std::string makeCertificate()
{
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509* x = certificate.get();
    // Versions count from zero, so 2 means version 3, the one that allows extensions.
    X509_set_version(x, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(x), 1);
    // X509_gmtime_adj counts from the system's real time, not from the virtual Clock.
    X509_gmtime_adj(X509_getm_notBefore(x), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x), 3600);
    X509_set_pubkey(x, key.get());
    auto name = reinterpret_cast<const unsigned char*>("test");
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC, name, -1, -1, 0);
    X509_set_issuer_name(x, X509_get_subject_name(x));
    X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(x, address, -1);
    // X509_add_ext stores a copy, so this one still has to be freed here.
    X509_EXTENSION_free(address);
    X509_sign(x, key.get(), EVP_sha256());

    std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(text.get(), x);
    PEM_write_bio_PrivateKey(text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    char* begin = nullptr;
    // The bytes belong to the BIO; the returned string copies them before the BIO is freed.
    long size = BIO_get_mem_data(text.get(), &begin);
    return {begin, static_cast<size_t>(size)};
}

TEST_F(HttpTest, talksOnlyToServersWhoseCertificateItTrusts)
{
    std::string certificate = makeCertificate();
    TestServer server(certificate);
    http.get(server.address() + "/text/secret", note());
    frames(1);
    EXPECT_EQ(last.status, 0);
    EXPECT_NE(last.error.find("certificate"), std::string::npos) << last.error;

    // Server and address stay the same, so only the added trust can turn the refusal into an
    // answer.
    Files::writePath(file("authority.pem"), certificate);
    Authorities::trust(file("authority.pem"));
    http.get(server.address() + "/text/secret", note());
    frames(1);
    EXPECT_EQ(last.body, "/text/secret") << last.error;

    http.get(server.address() + "/to/http://127.0.0.1:1/", note());
    frames(1);
    EXPECT_FALSE(last.good()) << "a secure address leads to an open one";
    // Without its first letter the word is found with a capital or a small p. It also tells this
    // refusal from a failed connection to port 1.
    EXPECT_NE(last.error.find("rotocol"), std::string::npos) << last.error;
}

TEST_F(HttpTest, waitsUntilAServerOfThisMachineHasAPort)
{
    TestServer server;
    std::string port = server.address().substr(server.address().rfind(':') + 1);
    // Port 0 stands for a server that has no port yet: the request stays open, then goes to the
    // real port once that is set, though its address says 1.
    LocalPorts::set("localhost:1", 0);
    http.get("http://localhost:1/text/late", note());
    frames(1);
    EXPECT_EQ(ends, 0);
    LocalPorts::set("localhost:1", std::stoi(port));
    frames(1);
    EXPECT_EQ(last.body, "/text/late") << last.error;
}

} // namespace
