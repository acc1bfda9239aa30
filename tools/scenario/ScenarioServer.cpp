/*
 * Runs a game server and its network beside the client, and adds the steps that edit the player,
 * disturb replies and check what the client sent. begin() builds both objects, at first and at
 * each restart, and carries over what a scenario still counts on. Edits go through change(), which
 * applies them to the newest player or keeps them until one appears. The network records the
 * client's messages, and the expectations take them from that record one by one.
 */
#include "tools/scenario/ScenarioServer.h"

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "platform/SocketBridge.h"
#include "server/Levels.h"
#include "server/commands/Advantisement/Adverts.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "tools/scenario/Matching.h"
#include "tools/scenario/Scenario.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

ScenarioServer::ScenarioServer(std::string folder) : folder_(std::move(folder))
{
    begin();
}

// The new network has lines of its own, so the client has to be pointed at them again.
void ScenarioServer::restart()
{
    begin();
    welcome();
}

// What must outlast a restart is moved out before the old objects go: the messages not yet
// expected, the disturbances still planned, the order setting and the calendar. On the first call
// there is nothing to carry, and the defaults hold.
void ScenarioServer::begin()
{
    std::list<Value> sent;
    decltype(network_->meddle) meddle;
    bool keepsOrder = network_ && network_->keepsOrder;
    if (network_) {
        sent.swap(network_->sent);
        meddle.swap(network_->meddle);
    }
    Calendar calendar = server_ ? server_->calendar : Calendar();
    // The network refers to the server, so it goes first. Both are gone before a new server opens
    // the same folder.
    network_.reset();
    server_.reset();
    // The folder brings the players back. The counter gives each start another number, beginning
    // with 1.
    server_ = std::make_unique<GameServer>(folder_, ++starts_);
    server_->calendar = calendar;
    // The callback holds `this`, so this object must stay in its place as long as the server
    // lives.
    server_->onNewPlayer = [this](Player& player) {
        newest_ = player.id;
        Adverts::setUserType(player, AdUserType::Never);    // until the step "adverts"
        player.of("ladder").set("is_off", true);            // until the step "ladder"
        player.of("achievement_notes").set("is_off", true); // until the step "achievements"
        player.of("badges").set("is_off", true);            // until the step "badges"
        // The waiting edits run after the defaults above, in the order of their steps, and can
        // therefore undo them. The exchange empties the list, so a later newcomer does not get
        // them.
        for (const auto& edit : std::exchange(forNewcomer_, {})) edit(player);
    };
    network_ = std::make_unique<LocalNetwork>(*server_);
    network_->sent.swap(sent);
    network_->meddle.swap(meddle);
    network_->keepsOrder = keepsOrder;
}

std::shared_ptr<Player> ScenarioServer::player()
{
    const User& user = User::getInstance();
    return user.hasUserID() ? server_->players().get(user.getUserID()) : nullptr;
}

void ScenarioServer::change(std::function<void(Player&)> edit)
{
    // Zero means that no player has been created yet. The edit is then kept, so it must own what
    // it needs and not refer to the line it came from.
    if (newest_ == 0) return forNewcomer_.push_back(std::move(edit));
    auto changed = server_->players().get(newest_);
    edit(*changed);
    // Without this the edit would not be handed to the player store for keeping.
    server_->players().save(*changed);
}

void ScenarioServer::arrange(std::function<void(Call&)> edit)
{
    change([this, edit = std::move(edit)](Player& player) {
        Guest guest({});
        // The pointer does not own the player, hence the empty deleter: the player belongs to the
        // caller of the edit and must not be freed here. Guest and call end with this function, so
        // an edit must not keep them.
        guest.player = std::shared_ptr<Player>(&player, [](Player*) {});
        Call call(*server_, guest, "", {});
        edit(call);
    });
}

void ScenarioServer::welcome()
{
    SocketBridge::getInstance().setLines(network_->lines());
}

namespace {

using Line = Scenario::Line;

/// Takes the earliest message of the command.
Value takeSent(Scenario& scenario, const std::string& command)
{
    // The second element of a message is its command and the third its fields. If there is none,
    // an empty value is returned, which callers recognize with exists().
    auto& sent = scenario.server().network().sent;
    auto found = std::find_if(sent.begin(), sent.end(),
                              [&](const Value& message) { return message[1].text() == command; });
    if (found == sent.end()) return {};
    // Held before the erase, which destroys the element in the list.
    Value message = *found;
    sent.erase(found);
    return message;
}

void expectSent(Scenario& scenario, Line& line)
{
    std::string command = line.word();
    Value wanted = line.empty() ? Value::table() : line.valueWithNulls();
    // The message is used up even if its fields turn out wrong. After two messages of one command,
    // the first expectation judges the first and the next one the second.
    Value message = takeSent(scenario, command);
    if (!message.exists()) throw std::runtime_error(command + " was not sent");
    if (!matches(message[2], wanted)) throw std::runtime_error("it was sent with " + json::write(message[2]));
}

void expectUnsent(Scenario& scenario, Line& line)
{
    std::string command = line.word();
    // A message that is found is taken here too, so a later expectation does not meet it again.
    Value message = takeSent(scenario, command);
    if (message.exists()) throw std::runtime_error("it was sent with " + json::write(message[2]));
}

/// The device does not hear of time that passes while the application is left.
void leave(Scenario& scenario, Line& line)
{
    scenario.client();
    SocketBridge::getInstance().enterBackground();
    // The clock jumps while the client is in the background, so no frames are played for this
    // time. The step at the end gives the client one frame to react to its return.
    Clock::advance(line.number());
    SocketBridge::getInstance().enterForeground();
    scenario.step(1 / 60.0);
}

/// Nothing that the client does at its end reaches the device.
void kill(Scenario& scenario, Line&)
{
    // The folder is copied while the client still runs, because stop() destroys it and may write
    // to the device. The copy then takes the folder's place. A copy left by an earlier scenario is
    // removed first, so that no old files get mixed in.
    std::string home = scenario.options.home, copy = home + ".killed";
    fs::remove_all(copy);
    fs::copy(home, copy, fs::copy_options::recursive);
    scenario.stop();
    fs::remove_all(home);
    fs::rename(copy, home);
}

void setLine(Scenario& scenario, Line& line)
{
    std::string state = line.word();
    if (state != "up" && state != "down") throw std::runtime_error("a line is up or down");
    scenario.server().network().setUp(state == "up");
}

void send(Scenario& scenario, Line& line)
{
    scenario.client();
    std::string command = line.word();
    // These two commands are sent with the flag that keeps them for resending, the others without
    // it.
    bool isKept = command == "batch_spin" || command == "collect_coins";
    Socket::getInstance().send(command, line.empty() ? Value::table() : line.value(), isKept);
}

void sendGarbage(Scenario& scenario, Line& line)
{
    std::string hex = line.word(), bytes;
    // Each pair of digits becomes one byte: "0aff" gives 0a and ff. A single digit left at the end
    // is ignored, and a pair that does not begin as a number throws.
    for (size_t i = 0; i + 1 < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    scenario.server().network().sendBytes(bytes);
}

const bool serverSteps = [] {
    const auto add = Scenario::addStep;
    add("answer", "answer COMMAND FIELDS: the server's next reply has these fields; null takes one away",
        [](Scenario& s, Line& line) {
            // The fields are read with nulls kept as a marker, because here a null has a meaning
            // of its own. "refuse" below reads plain JSON.
            std::string command = line.word();
            s.server().server().lay(command, line.valueWithNulls());
        });
    add("refuse", "refuse COMMAND FIELDS: the server does nothing the next time, and answers this",
        [](Scenario& s, Line& line) {
            std::string command = line.word();
            s.server().server().refuse(command, line.value());
        });
    add("silence", "silence COMMAND: its next reply is lost",
        [](Scenario& s, Line& line) { s.server().network().silence(line.word()); });
    add("late", "late COMMAND SECONDS: its next reply takes so long", [](Scenario& s, Line& line) {
        std::string command = line.word();
        s.server().network().delay(command, line.number());
    });
    add("twice", "twice COMMAND: its next reply comes two times",
        [](Scenario& s, Line& line) { s.server().network().repeat(line.word()); });
    add("spoil", "spoil COMMAND SEED: one value of its next reply is of no use", [](Scenario& s, Line& line) {
        std::string command = line.word();
        s.server().network().spoil(command, static_cast<uint64_t>(line.number()));
    });
    add("level", "level N: the player's level on the server; before start", [](Scenario& s, Line& line) {
        s.server().change(
            [level = Value(line.number()).integer()](Player& player) { Levels::startAt(player, level); });
    });
    add("almost", "almost: the player's next spin brings him a level; a running client is not told",
        [](Scenario& s, Line&) {
            // One point short of what the next level takes: if that is 500, the player gets 499.
            // The threshold is read inside the edit, because it depends on the player's level at
            // that moment.
            s.server().change([](Player& player) { player.experience = Levels::next(player) - 1; });
        });
    add("chips", "chips N: the player has so many on the server; before start", [](Scenario& s, Line& line) {
        s.server().change([chips = line.number()](Player& player) { player.chips = chips; });
    });
    add("coins", "coins N: the same for coins; a running client hears of them at its next visit",
        [](Scenario& s, Line& line) {
            s.server().change([coins = line.number()](Player& player) { player.coins = coins; });
        });
    add("push", "push COMMAND FIELDS: the server sends this now", [](Scenario& s, Line& line) {
        std::string command = line.word();
        s.server().network().push(command, line.value());
    });
    add("garbage", "garbage HEX: the server sends these bytes", sendGarbage);
    add("line", "line down, line up: the connection breaks; it can be made again", setLine);
    add("restart", "restart: the server ends and begins anew, with the players it had",
        [](Scenario& s, Line&) { s.server().restart(); });
    add("send", "send COMMAND FIELDS: the client sends this, kept for resending where such a command is",
        send);
    add("away", "away SECONDS: the player leaves the application and comes back", leave);
    add("kill", "kill: the client ends at once", kill);
    Scenario::addExpectation(
        "sent", "sent COMMAND FIELDS: the earliest message of it not yet expected has at least these fields",
        expectSent);
    Scenario::addExpectation("unsent", "unsent COMMAND: no such message waits to be expected", expectUnsent);
    return true;
}();

} // namespace
