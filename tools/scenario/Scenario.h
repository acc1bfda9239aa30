#pragma once

#include "app/Client.h"
#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class LocalResources;
class Node;
class ScenarioServer;

/// Plays a text file of steps on the real client, off screen and in virtual time. A step that fails throws.
class Scenario {
public:
    /// Reads the words of one line from left to right.
    class Line {
    public:
        explicit Line(std::string_view text) : rest_(text) {}
        /// The next word, or a text in JSON quotes.
        std::string word();
        double number();
        /// Parses the rest of the line as JSON.
        Value value();
        /// The same, where null says that a field is missing. JSON's own null would say nothing about it, so
        /// it becomes the text "\0", as GameServer::lay has it.
        Value valueWithNulls();
        std::string rest();
        bool empty();

    private:
        std::string_view rest_;
    };
    using Step = std::function<void(Scenario&, Line&)>;
    static constexpr double kFrame = 1 / 60.0;

    /// `home` is the device's folder; it starts empty.
    explicit Scenario(std::string home);
    ~Scenario();

    /// Plays the whole file. Prints the line that failed, with what was found instead.
    bool play(const std::string& file);
    void playLine(std::string_view text);
    [[noreturn]] static void fail(const std::string& what);
    /// Fails when what the line says does not hold.
    void expect(Line& line);

    /// Steps that other parts of the tools add: `addStep("visit", ...)`. `addExpectation` is for what follows
    /// "expect" and "until": it throws when it does not hold.
    static void addStep(const std::string& word, const std::string& help, Step step);
    static void addExpectation(const std::string& word, const std::string& help, Step step);
    static std::string help();

    Client& client();
    /// The options of the client's next start.
    Client::Options options;
    void start();
    void stop() { client_.reset(); }
    bool isRunning() const { return client_ != nullptr; }
    void step(double seconds);
    ScenarioServer& server() { return *server_; }
    /// Where the client downloads packages. From the first call on, its next starts have only those that a
    /// store's program holds; before, all came with it.
    LocalResources& resources();
    /// A node by dotted path; the first name is searched in the overlay, then the scene, topmost first.
    Node* find(const std::string& path);
    Node& need(const std::string& path);
    /// Touches the centre of the node; throws when another node takes the touch. `beforeEnd` is called before
    /// the finger lets go.
    void touch(const std::string& path, double seconds, Vec2 way = {},
               const std::function<void()>& beforeEnd = {});

private:
    std::unique_ptr<ScenarioServer> server_;
    std::unique_ptr<LocalResources> resources_;
    std::unique_ptr<Client> client_;
};
