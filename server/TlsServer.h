#pragma once

#include "server/Certificates.h"
#include "server/GameServer.h"

#include <memory>

/// Lets clients of this machine play on a game server, over TLS.
class TlsServer {
public:
    /// Port 0 takes any free one. Throws when the port is taken.
    TlsServer(GameServer& server, const Certificates& certificates, int port);
    ~TlsServer();

    int port() const;
    /// Serves all that comes within this time; 0 serves what is there already.
    void serve(double seconds);

private:
    struct Door;
    std::unique_ptr<Door> door_;
};
