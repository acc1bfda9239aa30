/*
 * Runs the connection to the game server on top of the SocketBridge, whose callback brings
 * everything into recv(). Messages go on to oncmd(), which updates what is waiting before and
 * after route() finds a handler; changes of the line reach the delegates through onOpen() and
 * onLost(). send() transmits only while connected, and `unsendMsg_` keeps a single message for
 * reSendUnfinishedMsg(). Times of sending, with -1 for none, let listenToSilence() notice a dead
 * line. setServer() must come before connect().
 */
#include "src/Network/Socket.h"

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "platform/Secrets.h"
#include "platform/SocketBridge.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/ForegroundBackgroundManager.h"
#include "src/Network/ReplyOrder.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Session.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kErrorsUntilDialog = 5;

/// With it a client says who it is. Until its reply comes, nothing else leads on.
bool isGreeting(std::string_view command)
{
    return command == "login" || command == "reconnect";
}

/// Nobody waits for the reply. Such a message gives way to any other that is to be sent again.
bool isPassing(std::string_view command)
{
    return command == "open_broadcast" || command == "get_json_config";
}

void record(int aid, const char* current, Value more = Value::table())
{
    more.set("pid", PID::network);
    more.set("aid", aid);
    more.set("current", current);
    send_codeInfo_VL(Splunk_Type::ACTION, more);
}

} // namespace

Socket::Socket()
{
    SocketBridge::getInstance().setCallback(
        [this](MessageType type, const Value& data) { recv(type, data); });
}

void Socket::setServer(std::string host, int port)
{
    server_ = std::move(host);
    port_ = port;
}

void Socket::connect()
{
    logs::debug("----connect to " + server_ + ":" + std::to_string(port_));
    SocketBridge::getInstance().init(server_, port_);
}

void Socket::reconnect()
{
    tryReconnect();
    record(104, "reconect_reconnect_touch");
}

// Starts the count of failures anew. With `state_` closed at once, nothing more is transmitted
// over the old line, and listenToSilence() does not act twice.
void Socket::tryReconnect()
{
    reconnectCount_ = 0;
    SocketBridge::getInstance().reconnect();
    state_ = SocketSTATE::close; // the bridge tells of it in the next frame
}

void Socket::changeServerPort()
{
    SocketBridge::getInstance().changeServerPort(server_, port_);
    tryReconnect();
}

void Socket::close()
{
    SocketBridge::getInstance().closeSkt();
    state_ = SocketSTATE::close;
}

// --- Sending ---

void Socket::send(std::string_view command, const Value& fields, bool resend)
{
    Value table = fields.isTable() ? fields : Value::table();
    if (resend) keep(command, table);
    if (isConnected()) transmit(command, table);
}

// Decides whether a message gets the single place for sending again. A paid one yields only to
// another paid one, and a passing one displaces no other kind. What is turned away here is still
// transmitted if the line is up.
void Socket::keep(std::string_view command, const Value& fields)
{
    Message message{std::string(command), fields.deepCopy()};
    if (unsendMsg_.isPaid() && !message.isPaid()) return;
    if (unsendMsg_.exists() && !isPassing(unsendMsg_.command) && isPassing(command)) return;
    bool isMoreUrgent = message.isPaid() && !unsendMsg_.isPaid();
    // Between `reconnect` and its reply the kept message has yet to go out again, so only a paid
    // one may push out an unpaid one.
    if (isConnected() && isReconnecting_ && !isMoreUrgent) return;
    if (isConnected())
        message.sent = Clock::now();
    else
        record(102, "send_connectlost", {{"msg", command}});
    unsendMsg_ = std::move(message);
}

void Socket::transmit(std::string_view command, const Value& fields)
{
    if (command == "reconnect") {
        isReconnecting_ = true;
        unsendMsg_.sent = -1; // the server did not know yet who sent it
    }
    if (isGreeting(command)) greeted_ = Clock::now();
    // Later messages leave the time of the first unheard one: after sends at seconds 10, 14 and 18
    // it is still 10.
    if (unheardSince_ < 0) unheardSince_ = Clock::now();
    SocketBridge::getInstance().sendTable(Value::list({command, fields}));
}

// Sends the kept message once per connection: `sent` then holds a time, and further calls do
// nothing until onLost() or a `reconnect` resets it. The added `resend` touches only the copy that
// keep() made.
void Socket::reSendUnfinishedMsg()
{
    if (!isConnected() || !unsendMsg_.exists() || unsendMsg_.sent >= 0) return;
    record(103, "reconect_send_last", {{"msg", unsendMsg_.command}});
    unsendMsg_.fields.set("resend", 1);
    unsendMsg_.sent = Clock::now();
    transmit(unsendMsg_.command, unsendMsg_.fields);
}

void Socket::clearUnfinishedMsg()
{
    unsendMsg_ = {};
}

void Socket::clearPaidMsg()
{
    if (!unsendMsg_.isPaid()) return;
    // The server may still owe the reply, so listenToSilence() goes on watching this time until a
    // paid command is answered or the line is lost.
    abandoned_ = unsendMsg_.sent;
    clearUnfinishedMsg();
}

Waiters::Ticket Socket::await(std::string_view command, bool isKept, double seconds, Waiters::Ended ended)
{
    bool isLost = !isKept && !isConnected();
    auto end = [ended = std::move(ended)](bool isMissing) {
        if (isMissing && User::getInstance().isKickOff()) Ports::Session::showConnectLost();
        ended(isMissing);
    };
    return waiters_.add(command, isKept, isLost ? 0 : seconds, std::move(end));
}

// Only false does more than set the flag: it drops a kept paid message and tells the waiters of a
// new login. An unpaid one stays kept.
void Socket::setLoginStatus(bool wasLogined)
{
    wasLogined_ = wasLogined;
    if (wasLogined) return;
    clearPaidMsg();
    waiters_.onLogin();
}

/// A line can be dead without anybody noticing, and a server can lose a message. One that is only slow gets
/// twice the time with each attempt.
void Socket::listenToSilence()
{
    if (!isConnected()) return;
    // With a patience of 20 at second 100 this is 80: a message from second 75 without an answer
    // has waited too long, one from second 85 has not.
    double latest = Clock::now() - patience_;
    bool isDead = (unheardSince_ >= 0 && unheardSince_ < latest) || (greeted_ >= 0 && greeted_ < latest);
    // Other replies can keep the line alive while this one is lost, so the kept message has a test
    // of its own.
    bool isMissed = !isPassing(unsendMsg_.command) && unsendMsg_.sent >= 0 && unsendMsg_.sent < latest;
    isMissed |= abandoned_ >= 0 && abandoned_ < latest;
    if (!isDead && !isMissed) return;
    logs::info("no answer from the server: connecting anew");
    patience_ = std::min(2 * patience_, kMostPatience);
    tryReconnect();
}

// --- Receiving ---

void Socket::recv(MessageType type, const Value& data)
{
    switch (type) {
    case MessageType::enter_background:
        return ForegroundBackgroundManager::getInstance().executeBackground();
    case MessageType::enter_foreground:
        if (!ForegroundBackgroundManager::getInstance().executeForeground()) return;
        send("tick"); // the protocol has a client that comes back send two in a row
        return send("tick");
    case MessageType::socket_message:
        reconnectCount_ = 0;
        // Reset before the handlers run, so that what they send starts a new wait.
        unheardSince_ = -1;
        oncmd(data[1].text(), data[2].isTable() ? data[2] : Value::table());
        return Ports::Session::onConnectionState(type);
    case MessageType::socket_open:
        return onOpen();
    case MessageType::socket_error:
    case MessageType::socket_close:
        return onLost(type, data);
    case MessageType::error_code:
        record(105, "socket_error", {{"error", json::write(data)}});
        logs::debug("socket error " + json::write(data));
        return onStateChange(type, data);
    default:
        logs::debug("unknown message type " + std::to_string(static_cast<int>(type)));
        onStateChange(type, data);
    }
}

void Socket::onOpen()
{
    state_ = SocketSTATE::connected;
    reconnectCount_ = 0;
    TimerCallFunc::addLoopCallFunc([this] { listenToSilence(); }, 1, *this, "silence");
    EventCenter::pushEvent(EVENTNAMES::NETWORK_STATE::CONNECTED);
    record(unsendMsg_.exists() ? 107 : 108, "socket_open",
           unsendMsg_.exists() ? Value{{"msg", unsendMsg_.command}} : Value::table());
    onStateChange(MessageType::socket_open, {});
}

void Socket::onLost(MessageType type, const Value& data)
{
    state_ = SocketSTATE::close;
    isReconnecting_ = false;
    // Nothing sent over the old line will be answered. With `sent` at -1 the kept message can go
    // out again over the next one.
    unheardSince_ = greeted_ = unsendMsg_.sent = abandoned_ = -1;
    waiters_.onLineLost(unsendMsg_.command);
    // The dialog comes with the 5th, 10th and 15th error; an open line, a message or
    // tryReconnect() starts the count anew. A plain close is not counted.
    if (type == MessageType::socket_error) {
        // Again when the player has closed it: much waits for the line.
        if (++reconnectCount_ % kErrorsUntilDialog == 0) Ports::Session::showConnectLost();
        record(105, "socket_error", {{"error", json::write(data)}});
    } else {
        record(106, "socket_close");
    }
    EventCenter::pushEvent(EVENTNAMES::NETWORK_STATE::RECONNECT);
    onStateChange(type, data);
}

void Socket::onStateChange(MessageType type, const Value& data)
{
    Ports::Session::onConnectionState(type);
    auto delegates = delegates_; // they may come and go
    for (const auto& [key, delegate] : delegates) delegate(type, data);
}

void Socket::oncmd(const std::string& command, const Value& fields)
{
    // A quick greeting says nothing of the spin that the server owes.
    double asked = unsendMsg_.command == command                 ? unsendMsg_.sent
                   : isGreeting(command) && !unsendMsg_.isPaid() ? greeted_
                                                                 : -1;
    // Only a reply within kLongestSilence takes back the doubled patience. After a slower one it
    // stays, or the next slow reply would break the line again.
    if (asked >= 0 && Clock::now() - asked < kLongestSilence) patience_ = kLongestSilence;
    // Done before the handlers run, since one of them may keep a new message of the same command,
    // which must survive.
    if (unsendMsg_.command == command) clearUnfinishedMsg();
    if (Message{command, {}}.isPaid()) abandoned_ = -1;
    if (isGreeting(command)) greeted_ = -1; // its handlers may greet anew
    // Must precede route(), as the Keeper asks whether this very reply was overtaken.
    ReplyOrder::getInstance().take(command, fields);
    // The waiters hear of the reply before the handlers run and are ended after them, so a handler
    // can finish its Pending itself.
    waiters_.onReply(command);
    errors::guard(command.c_str(), [&] { route(command, fields); });
    // Not earlier: while a greeting's handlers run, keep() still protects the message that is to
    // go out again.
    if (isGreeting(command)) isReconnecting_ = false;
    waiters_.endAnswered();
    if (User::getInstance().isKickOff()) waiters_.onLineLost({}); // no reply will come
    if (ReplyOrder::getInstance().isOvertaken()) EventCenter::pushEvent(ReplyOrder::kOvertaken);
}

// A registered handler has its command to itself; the SystemController is asked only about the
// others. What nobody takes is logged with its fields masked, except `client`.
void Socket::route(const std::string& command, const Value& fields)
{
    auto found = cmdMap_.find(command);
    if (found != cmdMap_.end()) {
        Handler handler = found->second; // it may unregister itself
        return handler(command, fields);
    }
    if (SystemController::getInstance().oncmd(command, fields) || command == "client") return;
    if (command == "force_facebook_logout") return Ports::Session::onForcedLogout();
    logs::debug("unhandle cmd " + command + " " + json::write(masked(fields)));
}

// --- Handlers and delegates ---

void Socket::registerCmd(std::string_view command, Handler handler)
{
    if (!handler) return;
    if (cmdMap_.count(command)) logs::debug("warnning duplicated cmd " + std::string(command));
    cmdMap_[std::string(command)] = std::move(handler);
}

void Socket::unregisterCmd(std::string_view command)
{
    auto found = cmdMap_.find(command);
    if (found != cmdMap_.end()) cmdMap_.erase(found);
}

// Using a key again replaces its delegate. A change made during a notification counts from the
// next one, as onStateChange() goes through a copy.
void Socket::registerDelegate(std::string_view key, Delegate callback)
{
    if (delegates_.count(key)) logs::info("duplicated register socket state");
    delegates_[std::string(key)] = std::move(callback);
}

void Socket::unregisterDelegate(std::string_view key)
{
    auto found = delegates_.find(key);
    if (found == delegates_.end()) return logs::info("socket delegate already be deleted");
    delegates_.erase(found);
}
