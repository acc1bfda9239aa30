#pragma once

#include "platform/Line.h"
#include "platform/Messages.h"
#include "server/GameServer.h"

#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

/// Connects the client with a game server in its own process, on the game's clock, so that runs repeat
/// exactly. The line carries the same bytes as a real one, and can be disturbed.
///
///     SocketBridge::getInstance().setLines(network.lines());
class LocalNetwork {
public:
    explicit LocalNetwork(GameServer& server) : server_(&server) {}
    ~LocalNetwork() { breakLines(); }

    /// Makes the client's connections. They outlive the network as broken ones.
    Line::Maker lines();

    /// Loses what is under way in both directions.
    void breakLines();
    /// While it is off, nobody gets through.
    void setUp(bool isUp);
    /// Seconds that everything takes each way.
    void setDelay(double seconds) { delay_ = seconds; }

    // What happens to the next reply of a command.
    void silence(const std::string& command) { faults_[command].isLost = true; }
    void delay(const std::string& command, double seconds) { faults_[command].delay = seconds; }
    void repeat(const std::string& command) { faults_[command].isDouble = true; }
    /// One of its values, chosen by the seed, arrives with a wrong type, huge, negative, nested or not at
    /// all.
    void spoil(const std::string& command, uint64_t seed) { faults_[command].spoils = seed; }

    /// The server sends this now. The bytes may be none that a server would send.
    void push(std::string_view command, const Value& fields);
    void sendBytes(const std::string& bytes);

    /// All messages of the client, also those that were lost on the way, until somebody takes them.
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
