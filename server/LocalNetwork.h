#pragma once

#include "platform/Line.h"
#include "platform/Messages.h"
#include "server/GameServer.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

/// Connects the client with a game server in its own process, on the game's clock, so that runs repeat
/// exactly. The connection carries the same bytes as a real one, and faults can be injected.
///
///     SocketBridge::getInstance().setLines(network.lines());
class LocalNetwork {
public:
    explicit LocalNetwork(GameServer& server) : server_(&server) {}
    ~LocalNetwork() { breakLines(); }

    /// The factory for the client's connections. Those that outlive the network are broken.
    Line::Maker lines();

    /// Breaks all connections; data in transit is lost.
    void breakLines();
    /// While the network is down, no connection succeeds.
    void setUp(bool isUp);
    /// Sets the one-way latency in seconds.
    void setDelay(double seconds) { delay_ = seconds; }

    // What happens to the next reply of a command.
    void silence(const std::string& command) { faults_[command].isLost = true; }
    void delay(const std::string& command, double seconds) { faults_[command].delay = seconds; }
    void repeat(const std::string& command) { faults_[command].isDouble = true; }
    /// Makes one value of the reply useless, chosen by the seed (SpoiltReply).
    void spoil(const std::string& command, uint64_t seed) { faults_[command].spoils = seed; }
    bool hasFault(const std::string& command) const { return faults_.contains(command); }

    /// Sees all that the server tells, pushes too, and returns what the client gets.
    std::function<Value(const std::string& command, const Value& fields)> meddle;

    /// A delayed reply holds back those after it, as in a real connection.
    bool keepsOrder = false;
    /// True while a delayed reply is on its way.
    bool isLate() const;

    /// Sends a message or raw bytes to the client now. The bytes may be malformed.
    void push(std::string_view command, const Value& fields);
    void sendBytes(const std::string& bytes);

    /// All messages that the client sent, lost ones included, until a caller removes them.
    std::list<Value> sent;

private:
    class Wire;
    struct Fault {
        bool isLost = false, isDouble = false;
        double delay = 0;
        std::optional<uint64_t> spoils;
    };
    std::unique_ptr<Line> open();

    GameServer* server_;
    std::list<std::weak_ptr<Wire>> wires_;
    std::map<std::string, Fault, std::less<>> faults_;
    bool isUp_ = true;
    double delay_ = 0;
};
