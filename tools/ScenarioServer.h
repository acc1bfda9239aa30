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

    /// A client that has just started finds its way here.
    void welcome();
    /// The server ends and begins anew, with the players it had.
    void restart();

    /// The signed-in player on the server; null before the login.
    std::shared_ptr<Player> player();
    /// Changes the player on the server: the one who came last, or before the first login the one to come.
    void change(std::function<void(Player&)> edit);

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
