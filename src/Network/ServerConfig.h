#pragma once

#include "engine/core/Singles.h"

#include <map>
#include <string>

/// The game servers that this build knows, and which of them it plays on.
struct ServerConfig : Single<ServerConfig> {
    struct Server {
        std::string host;
    };
    std::map<std::string, Server> servers = {
        {"home", {"127.0.0.1"}},
        {"review", {"127.0.0.1"}},
        {"跨天测试服", {"127.0.0.1"}}, // test server whose day can be advanced
    };
    std::string activeIdx = "home";
    int activePort = 7443;
    /// Debug builds only.
    bool isCrossDayPackage = false;

    struct Address {
        std::string host;
        int port;
    };
    /// Debug builds may be sent elsewhere by the device's own "protocol_server", host and port joined by "#".
    Address choose() const;
};
