#pragma once

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "platform/MessageType.h"
#include "src/Network/Waiters.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

enum class SocketSTATE { close = 0, connected = 1 };

/// Commands of the account platforms.
namespace PROTOCOLS {
inline constexpr const char* Collect_Store_Blast = "collect_store_blast";
inline constexpr const char* AppleCheckLogin = "check_apple_login";
inline constexpr const char* AppleLogout = "apple_logout";
inline constexpr const char* GoogleLogin = "check_android_login";
inline constexpr const char* GoogleLogout = "google_logout";
inline constexpr const char* SamsungLogin = "check_samsung_login";
inline constexpr const char* SamsungLogout = "samsung_logout";
} // namespace PROTOCOLS

/// The session with the game server: sends messages, and brings each reply or push to the one handler that is
/// registered for its command, else to all controllers that listen to it (Controller::on).
///
/// The latest message sent with `resend` is kept until a reply to it comes, and goes out again after a
/// reconnect, marked with `resend` = 1. Other messages are lost without a connection.
class Socket : public Object, public Single<Socket> {
public:
    using Handler = std::function<void(const std::string& command, const Value& fields)>;
    using Delegate = std::function<void(MessageType type, const Value& data)>;

    Socket();

    /// Must be called before anything else.
    void setServer(std::string host, int port = 80);
    void connect();
    bool isConnected() const { return state_ == SocketSTATE::connected; }
    void send(std::string_view command, const Value& fields = Value::table(), bool resend = false);

    /// Registers the one handler of a command; the last registration wins. Controllers get the reply only if
    /// the handler forwards it to SystemController::oncmd.
    void registerCmd(std::string_view command, Handler handler);
    void unregisterCmd(std::string_view command);
    /// The callback gets every change of the connection's state, as does EVENTNAMES::NETWORK_STATE.
    void registerDelegate(std::string_view key, Delegate callback);
    void unregisterDelegate(std::string_view key);

    void reSendUnfinishedMsg();
    void clearUnfinishedMsg();
    /// The server's balance comes next: a stake from before it must not be taken later.
    void clearPaidMsg();

    /// The connection counts as closed when these return.
    void reconnect();
    void tryReconnect();
    void changeServerPort();
    void close();

    /// Marks the session as logged in. The next connection then sends `reconnect` instead of `login`.
    void onLoginSuccess() { setLoginStatus(true); }
    /// False ends everything that waits for a reply: a new login begins.
    void setLoginStatus(bool wasLogined);
    bool hasLoginBefore() const { return wasLogined_; }
    /// True from sending `reconnect` until its reply was handled or the connection was lost.
    bool isReconnecting() const { return isReconnecting_; }
    /// A flag that features set and read; the session itself does not use it.
    void setResumeNetwork(bool isResumed) { isResumeNetwork_ = isResumed; }
    bool isResumeNetwork() const { return isResumeNetwork_; }

    /// For Pending.
    Waiters::Ticket await(std::string_view command, bool isKept, double seconds, Waiters::Ended ended);

private:
    static constexpr double kLongestSilence = 10; // seconds after a message was sent
    static constexpr double kMostPatience = 40;
    struct Message {
        std::string command;
        Value fields;
        double sent = -1; // over this connection, on the clock; below 0: not yet

        bool exists() const { return !command.empty(); }
        /// True for messages whose loss would cost the player money.
        bool isPaid() const { return command == "batch_spin" || command == "collect_coins"; }
    };

    void keep(std::string_view command, const Value& fields);
    void transmit(std::string_view command, const Value& fields);
    void listenToSilence();
    void recv(MessageType type, const Value& data);
    void oncmd(const std::string& command, const Value& fields);
    void route(const std::string& command, const Value& fields);
    void onOpen();
    void onLost(MessageType type, const Value& data);
    void onStateChange(MessageType type, const Value& data);

    std::string server_;
    int port_ = 80;
    SocketSTATE state_ = SocketSTATE::close;
    int reconnectCount_ = 0; // errors in a row
    std::map<std::string, Handler, std::less<>> cmdMap_;
    std::map<std::string, Delegate, std::less<>> delegates_;
    Message unsendMsg_;
    Waiters waiters_;
    double unheardSince_ = -1; // a message was sent then, and nothing has come since
    double abandoned_ = -1; // a spin that is no longer to be sent again was sent then, and not answered yet
    double greeted_ = -1;   // login or reconnect was sent then, and not answered yet
    double patience_ = kLongestSilence; // longer with a slow server
    bool wasLogined_ = false;
    bool isReconnecting_ = false;
    bool isResumeNetwork_ = false;
};
