#pragma once

#include "server/LocalNetwork.h"

#include <memory>
#include <string>

/// The game server that a scenario's client plays on, in the same process and time. It goes on while the
/// client is off.
class ScenarioServer {
public:
    /// Players are kept in the folder.
    explicit ScenarioServer(std::string folder);

    /// Points a newly started client at this server.
    void welcome();
    /// Restarts the server, keeping its players.
    void restart();

    /// The signed-in player on the server; null before the login.
    std::shared_ptr<Player> player();
    /// Edits the latest player on the server; before the first login, the next new player.
    void change(std::function<void(Player&)> edit);
    /// The same with all that a command gets to work with, as the events' states.
    void arrange(std::function<void(Call&)> edit);

    GameServer& server() { return *server_; }
    LocalNetwork& network() { return *network_; }

private:
    void begin();

    std::string folder_;
    uint64_t starts_ = 0;
    std::vector<std::function<void(Player&)>> forNewcomer_;
    int64_t newest_ = 0; // the id of the latest new player
    std::unique_ptr<GameServer> server_;
    std::unique_ptr<LocalNetwork> network_;
};
