#pragma once

#include <functional>
#include <memory>
#include <string>

/// A connection that carries bytes to the game server and back. It is polled and calls nobody.
class Line {
public:
    enum class State { Opening, Open, Closed };

    virtual ~Line() = default;
    /// Serves the line and appends what arrived, which may be something even when it is closed by now.
    virtual State poll(std::string& received) = 0;
    virtual void write(const std::string& bytes) = 0;
    /// Why it closed.
    virtual std::string fault() const = 0;

    using Maker = std::function<std::unique_ptr<Line>(const std::string& host, int port)>;
};
