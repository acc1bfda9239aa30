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
    /// Handles network events for this long; 0 handles only those already pending.
    void serve(double seconds);

private:
    struct Door;
    std::unique_ptr<Door> door_;
};
