#pragma once

#include <functional>
#include <memory>
#include <string>

/// A connection that carries bytes to the game server and back. It is polled and has no callbacks.
class Line {
public:
    enum class State { Opening, Open, Closed };

    virtual ~Line() = default;
    /// Drives the connection and appends the received bytes. There may be some even when it has closed.
    virtual State poll(std::string& received) = 0;
    virtual void write(const std::string& bytes) = 0;
    /// The reason why the connection closed.
    virtual std::string fault() const = 0;
    /// A sentence for the player when there is no connection until he does something; else empty.
    virtual std::string advice() const { return {}; }

    using Maker = std::function<std::unique_ptr<Line>(const std::string& host, int port)>;
};
