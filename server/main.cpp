#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "server/TlsServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>

#include <sys/stat.h>

namespace {

volatile std::sig_atomic_t isOver = 0;

} // namespace

/// The game server at home: game_server FOLDER PORT. Players and certificates are kept in the folder.
int main(int count, char** words)
{
    if (count != 3) {
        fprintf(stderr, "game_server FOLDER PORT\n");
        return 2;
    }
    std::string folder = words[1];
    umask(S_IRWXG | S_IRWXO); // accounts are their players' alone
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isOver = 1; });
    try {
        GameServer server(folder, static_cast<uint64_t>(Random::shared().whole(0, 1ll << 50)));
        server.calendar.followProgramme();
        TlsServer door(server, Certificates(folder + "/certificates"), atoi(words[2]));
        puts("the game server listens");
        fflush(stdout);
        while (!isOver) door.serve(0.2);
    } catch (const std::exception& error) {
        logs::error(error.what());
        return 1;
    }
}
