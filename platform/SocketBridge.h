#pragma once

#include "engine/core/Object.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "platform/Line.h"
#include "platform/MessageType.h"
#include "platform/Messages.h"

#include <functional>
#include <memory>
#include <string>

/// The device's one connection to the game server. It reconnects by itself, with growing pauses, until it is
/// closed. Its notifications arrive in the frame loop, one at a time, and never from inside a call.
class SocketBridge : public Object, public Single<SocketBridge> {
public:
    using Callback = std::function<void(MessageType type, const Value& data)>;

    SocketBridge();

    void setCallback(Callback callback) { callback_ = std::move(callback); }
    void init(const std::string& host, int port);
    /// Sends the list [command, fields]. The message is lost when there is no connection.
    void sendTable(const Value& message);
    /// Ends the connection and makes a new one at once.
    void reconnect();
    void closeSkt();
    void changeServerPort(const std::string& host, int port);

    /// Called by the platform when the application goes to the background, and when it returns.
    void enterBackground();
    void enterForeground();
    /// The moment on the clock at which the application went to the background.
    double leftAt() const { return leftAt_; }

    /// Sets the factory for connections. The default connects over TLS.
    void setLines(Line::Maker maker) { makeLine_ = std::move(maker); }

private:
    static constexpr double kFirstPause = 0.5, kLongestPause = 8; // seconds
    static constexpr double kPatience = 10;                       // seconds for one attempt
    static constexpr double kLongestFrame = 60;                   // seconds; after more the device has slept

    void poll();
    void noticeSleep();
    void leave(double moment);
    void openLine();
    void read(const std::string& bytes);
    void lose(MessageType type, const std::string& fault, const std::string& advice = {});
    void tell(MessageType type, const Value& data = {});

    Callback callback_;
    Line::Maker makeLine_;
    std::string host_;
    int port_ = 0;
    std::unique_ptr<Line> line_;
    Messages::Reader reader_;
    bool isWanted_ = false; // there should be a connection
    bool isOpen_ = false;   // the game was notified of an open connection
    bool wasEnded_ = false; // the game ended the connection and is not notified yet
    double next_ = 0;       // when to try again, on the clock
    double pause_ = 0;
    double polled_ = 0; // clock time of the latest frame
    double leftAt_ = 0;
    Scheduler::Id poller_ = 0;
};
