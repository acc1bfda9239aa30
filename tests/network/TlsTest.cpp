/*
 * Connects the game's own socket client to a TLS server in the same thread and checks when the
 * client believes its certificate, then checks the certificate files themselves with OpenSSL.
 * playUntil() alternates between server and client, and the callback logs in by itself once a
 * socket opens, so a test only starts a connection and waits for an event.
 */
#include "engine/core/Clock.h"
#include "engine/io/Authorities.h"
#include "platform/TlsLine.h"
#include "server/Identity.h"
#include "server/TlsServer.h"
#include "tests/network/Session.h"

namespace {

class TlsTest : public Session {
protected:
    TlsTest()
    {
        SocketBridge::getInstance().setLines(openTlsLine);
        SocketBridge::getInstance().setCallback([this](MessageType type, const Value& data) {
            if (type == MessageType::socket_open)
                SocketBridge::getInstance().sendTable(Value::list({"login", {{"uuid", "device-1"}}}));
            told.push_back(type);
            if (type == MessageType::socket_message && !answer) answer = data;
        });
    }

    /// Frames as long as real ones, in which the server works.
    bool playUntil(MessageType wanted)
    {
        // Limited by real time, since the network does not follow a virtual clock. Only the newest
        // event is compared.
        for (double end = Clock::real() + 20; Clock::real() < end;) {
            if (!told.empty() && told.back() == wanted) return true;
            door.serve(kFrame);
            step(kFrame);
        }
        return false;
    }

    Certificates certificates{folder + "/certificates"};
    TlsServer door{server, certificates, 0};
    std::vector<MessageType> told;
    Value answer; // the first
};

TEST_F(TlsTest, aServerIsBelievedOnlyWithACertificateThatIsTrusted)
{
    SocketBridge::getInstance().init("127.0.0.1", door.port());
    ASSERT_TRUE(playUntil(MessageType::socket_error));
    // The error is the sole event: the socket never counted as open, so no login was sent.
    EXPECT_EQ(told.size(), 1u);

    Authorities::trust(certificates.authority);
    told.clear();
    double began = Clock::real();
    SocketBridge::getInstance().init("127.0.0.1", door.port());
    ASSERT_TRUE(playUntil(MessageType::socket_message));
    EXPECT_LT(Clock::real() - began, 2); // it never waits for a time limit
    EXPECT_EQ(answer[1].text(), "login");
    EXPECT_EQ(answer[2]["coins"].number(), 10'000'000);
}

/// Whether clients that trust the authority believe the server at a time of their clock.
bool isBelieved(const Certificates& files, time_t clock)
{
    std::unique_ptr<X509_STORE, decltype(&X509_STORE_free)> trusted(X509_STORE_new(), X509_STORE_free);
    X509_STORE_load_file(trusted.get(), files.authority.c_str());
    // The check inherits this time from the store, so validity is judged at `clock` and not at the
    // system's time.
    X509_VERIFY_PARAM_set_time(X509_STORE_get0_param(trusted.get()), clock);
    // The certificate taken from it below is only borrowed, so it must outlive `check`.
    auto identity = makeIdentity(files);
    std::unique_ptr<X509_STORE_CTX, decltype(&X509_STORE_CTX_free)> check(X509_STORE_CTX_new(),
                                                                          X509_STORE_CTX_free);
    // No intermediate certificates are passed, so the chain must be complete with those in the
    // store.
    X509_STORE_CTX_init(check.get(), trusted.get(), SSL_CTX_get0_certificate(identity.native_handle()),
                        nullptr);
    return X509_verify_cert(check.get()) == 1;
}

TEST(CertificatesTest, holdAtAnyTimeAndAreMadeAnewUnlessTheyBelongTogether)
{
    // The times tried are 1971, now and about the end of 2119; the last, 4,730,400,000 seconds,
    // needs more than 32 bits.
    constexpr time_t kYear = 365 * 24 * 3600;
    std::string folder = Files::temporaryFolder("own"), foreign = Files::temporaryFolder("foreign");
    for (const char* mixed : {"", "authority.pem", "server.pem", "server.key"}) {
        // Only the files it leaves are wanted. With parentheses this would declare a variable
        // named `folder` instead.
        Certificates{folder};
        Certificates{foreign};
        // Swaps one file for that of another set, so the three no longer match. The empty name
        // leaves the set whole.
        if (*mixed) Files::writePath(folder + "/" + mixed, Files::readPath(foreign + "/" + mixed).value());
        Certificates certificates(folder);
        for (time_t clock : {kYear, time(nullptr), 150 * kYear})
            EXPECT_TRUE(isBelieved(certificates, clock)) << mixed << " " << clock;
        // Once the set matches, a further start must keep it, or clients that trust the authority
        // would lose it.
        std::string kept = Files::readPath(certificates.authority).value();
        EXPECT_EQ(Files::readPath(Certificates(folder).authority), kept) << mixed;
    }
}

} // namespace
