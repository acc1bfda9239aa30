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
/// closed. Everything it has to tell arrives in the frame loop, one thing at a time, and never from inside a
/// call.
class SocketBridge : public Object, public Single<SocketBridge> {
public:
    using Callback = std::function<void(MessageType type, const Value& data)>;

    SocketBridge();

    void setCallback(Callback callback) { callback_ = std::move(callback); }
    void init(const std::string& host, int port);
    /// The list of command and fields. Lost when there is no connection.
    void sendTable(const Value& message);
    /// Ends the connection and makes a new one at once.
    void reconnect();
    void closeSkt();
    void changeServerPort(const std::string& host, int port);

    /// The platform's word that the player left the application, and came back.
    void enterBackground();
    void enterForeground();

    /// How connections are made; over TLS unless a run brings its own server.
    void setLines(Line::Maker maker) { makeLine_ = std::move(maker); }

private:
    static constexpr double kFirstPause = 0.5, kLongestPause = 8; // seconds
    static constexpr double kPatience = 10;                       // seconds for one attempt

    void poll();
    void openLine();
    void read(const std::string& bytes);
    void lose(MessageType type, const std::string& fault);
    void tell(MessageType type, const Value& data = {});

    Callback callback_;
    Line::Maker makeLine_;
    std::string host_;
    int port_ = 0;
    std::unique_ptr<Line> line_;
    Messages::Reader reader_;
    bool isWanted_ = false; // there should be a connection
    bool isOpen_ = false;   // the game was told that there is one
    bool wasEnded_ = false; // by the game, which has yet to be told
    double next_ = 0;       // when to try again, on the clock
    double pause_ = 0;
    Scheduler::Id poller_ = 0;
};
