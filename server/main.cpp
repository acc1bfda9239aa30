#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/FileFault.h"
#include "engine/io/FileLock.h"
#include "engine/io/Files.h"
#include "engine/io/PrivateFolder.h"
#include "server/HomeServers.h"
#include "server/ResourceServer.h"
#include "server/TlsServer.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <thread>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

volatile std::sig_atomic_t isOver = 0;

/// Until another server has begun or ended.
void waitAMoment(double begin)
{
    constexpr double kPatience = 10; // seconds
    if (Clock::real() > begin + kPatience)
        throw std::runtime_error("Another game_server hangs: end it, and the game goes on.");
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
}

/// One line for the game that started this program.
void answer(const std::string& line)
{
    puts(line.c_str());
    fflush(stdout);
}

/// Lives on without the game and the terminal that it was started from.
void goToBackground(const std::string& log)
{
    constexpr uintmax_t kLongestLog = 1 << 20;
    if (fork() != 0) _exit(0);
    setsid();
    std::error_code none;
    bool isLong = std::filesystem::file_size(log, none) > kLongestLog && !none;
    if (!freopen(log.c_str(), isLong ? "w" : "a", stderr)) freopen("/dev/null", "w", stderr);
}

/// The process that has the accounts open, or 0.
pid_t userOf(const std::string& accounts)
{
    struct flock lock = {};
    lock.l_type = F_WRLCK;
    lock.l_whence = SEEK_SET;
    lock.l_start = 0x40000002; // the bytes that SQLite locks (https://sqlite.org/fileformat2.html)
    lock.l_len = 510;
    int file = open(accounts.c_str(), O_RDWR | O_CLOEXEC);
    bool isUsed = fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
    close(file);
    return isUsed ? lock.l_pid : 0;
}

/// The server of an earlier version may still run, perhaps with its game. It knows nothing of the locks, and
/// two servers would write over each other's accounts.
void endEarlierServer(const std::string& accounts)
{
    for (double begin = Clock::real(); pid_t other = userOf(accounts); waitAMoment(begin)) {
        if (Files::readPath("/proc/" + std::to_string(other) + "/comm") != "game_server\n") return;
        kill(other, SIGTERM);
    }
}

void serve(const std::string& folder, const std::string& packages, const std::string& ports)
{
    GameServer server(folder, static_cast<uint64_t>(Random::shared().whole(0, 1ll << 50)));
    server.calendar.followProgramme();
    Certificates certificates(folder + "/certificates");
    TlsServer door(server, certificates, 0);
    ResourceShelf shelf(packages + "/served");
    ResourceServer resources(shelf, certificates, 0);
    std::jthread delivery([&resources](const std::stop_token& end) {
        while (!end.stop_requested()) resources.serve(0.2);
    });
    std::string own = std::to_string(door.port()) + " " + std::to_string(resources.port());
    if (!Files::writePath(ports, own)) throw fileFault(ports);
    answer(own);
    FileLock games(folder + HomeServers::kGames);
    int known = 0;
    while (!isOver && !games.takeAlone()) {
        door.serve(0.2);
        // Perhaps the disk is full by now. Then this ends here, and the next start tells the player why.
        if (errors::count() == known) continue;
        Players(folder + "/players.db");
        known = errors::count();
    }
    Files::removePath(ports);
}

} // namespace

/// The servers at home: game_server FOLDER PACKAGES. One process serves all games of a player: his accounts
/// from the folder, and the published packages. It tells in a line at which ports, or what keeps it from it,
/// and goes to the background until the last game has ended. When another one runs already, it tells of that.
int main(int count, char** words)
{
    if (count != 3) {
        fprintf(stderr, "game_server FOLDER PACKAGES\n");
        return 2;
    }
    close_range(STDERR_FILENO + 1, ~0u, 0); // connections of the game
    std::string folder = words[1], ports = folder + "/ports";
    umask(S_IRWXG | S_IRWXO); // accounts are their players' alone
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isOver = 1; });
    std::signal(SIGPIPE, SIG_IGN); // the game may have gone
    try {
        makePrivateFolder(folder);
        FileLock only(folder + "/server.lock");
        for (double begin = Clock::real(); !only.takeAlone(); waitAMoment(begin))
            if (auto others = Files::readPath(ports)) return answer(*others), 0;
        Files::removePath(ports); // of one that was killed
        endEarlierServer(folder + "/players.db");
        goToBackground(folder + "/server.log");
        serve(folder, words[2], ports);
    } catch (const std::exception& error) {
        logs::error(error.what());
        answer(error.what());
        return 1;
    }
}
