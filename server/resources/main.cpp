#include "engine/core/Log.h"
#include "server/ResourceServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace {

volatile std::sig_atomic_t isOver = 0;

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
        for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isOver = 1; });
        logs::info("the resource server listens on port " + std::to_string(server.port()));
        while (!isOver) server.serve(0.2);
    } catch (const std::exception& error) {
        logs::error(error.what());
        return 1;
    }
}
