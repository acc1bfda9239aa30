#pragma once

#include "server/Certificates.h"
#include "server/ResourceShelf.h"

#include <memory>

/// Serves a shelf to clients on this machine, over HTTPS, and logs what they report.
class ResourceServer {
public:
    /// Port 0 takes any free one. Throws when the port is taken.
    ResourceServer(ResourceShelf& shelf, const Certificates& certificates, int port);
    ~ResourceServer();

    int port() const;
    /// Handles network events for this long.
    void serve(double seconds);

private:
    struct Running;
    std::unique_ptr<Running> running_;
};
