#include "engine/core/Log.h"
#include "server/ResourceServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace {

ResourceServer* running = nullptr;

} // namespace

/// The resource server at home: resource_server FOLDER CERTIFICATES PORT. The folder is where the build
/// publishes.
int main(int count, char** words)
{
    if (count != 4) {
        fprintf(stderr, "resource_server FOLDER CERTIFICATES PORT\n");
        return 2;
    }
    try {
        ResourceShelf shelf(std::string(words[1]) + "/served");
        ResourceServer server(shelf, Certificates(words[2]), atoi(words[3]));
        running = &server;
        for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { running->stop(); });
        logs::info("the resource server listens on port " + std::to_string(server.port()));
        server.run();
    } catch (const std::exception& error) {
        logs::error(error.what());
        return 1;
    }
}
