/*
 * Connects the game to servers on its own machine, whose ports it learns from the game_server
 * program. Each connection is a Way, which starts a search on another thread when it is made and
 * is polled from then on. After a successful search, use() keeps the ports and the lock and names
 * the authority to trust. Once the authorities are read, the Way opens a TLS line and passes its
 * calls on to it.
 */
#include "server/HomeServers.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Authorities.h"
#include "engine/io/FileFault.h"
#include "engine/io/FileLock.h"
#include "engine/io/LocalPorts.h"
#include "engine/io/PrivateFolder.h"
#include "engine/io/ProgramFolder.h"
#include "platform/TlsLine.h"

#include <chrono>
#include <cstdio>
#include <stdexcept>
#include <thread>
#include <utility>

namespace {

/// As the client calls the resource server (res/config.plist, res/links.json).
constexpr const char* kResources = "localhost:8444";

/// As a word of a shell's command.
std::string quoted(const std::string& text)
{
    // Each quote closes the word, adds an escaped quote and opens the word again: it's becomes
    // 'it'\''s'.
    return " '" + replaceAll(text, "'", "'\\''") + "'";
}

std::string firstLine(const std::string& command)
{
    // pclose waits until the program has ended, so this can block; find() calls it away from the
    // polling thread.
    std::unique_ptr<FILE, int (*)(FILE*)> program(popen(command.c_str(), "re"), pclose);
    char line[1000] = "";
    if (program && fgets(line, sizeof line, program.get())) return trim(line);
    return {};
}

} // namespace

struct HomeServers::Place {
    std::unique_ptr<FileLock> presence; // as long as a game holds it, they stay
    int game = 0, resources = 0;        // ports
};

/// A connection to the game server, which is looked for first.
class HomeServers::Way : public Line {
public:
    explicit Way(HomeServers& owner) : owner_(owner), place_(owner.find()) {}

    State poll(std::string& received) override
    {
        if (!line_ && fault_.empty()) go();
        if (line_) return line_->poll(received);
        return fault_.empty() ? State::Opening : State::Closed;
    }
    void write(const std::string& bytes) override { line_->write(bytes); }
    std::string fault() const override { return line_ ? line_->fault() : fault_; }
    std::string advice() const override { return fault_; }

private:
    void go()
    {
        // get() leaves the future invalid, so the result is used once, and later polls wait just
        // for the authorities.
        if (place_.valid()) {
            if (place_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
            try {
                owner_.use(place_.get());
            } catch (const std::exception& error) {
                fault_ = error.what();
                return owner_.tell(fault_);
            }
        }
        if (Authorities::areRead()) line_ = openTlsLine("127.0.0.1", owner_.place_->game);
    }

    HomeServers& owner_;
    std::future<Place> place_;
    std::unique_ptr<Line> line_;
    std::string fault_;
};

HomeServers::HomeServers(std::string folder, std::string packages)
    : folder_(std::move(folder)), packages_(std::move(packages))
{
    LocalPorts::set(kResources, 0);
}

// Defined here because the unique_ptr to Place needs the complete type to delete it.
HomeServers::~HomeServers() = default;

Line::Maker HomeServers::lines()
{
    return [this](const std::string&, int) { return std::make_unique<Way>(*this); };
}

/// Servers that end are waited for, and new ones take a moment to begin. No frame waits for that.
std::future<HomeServers::Place> HomeServers::find() const
{
    // Folder and packages are copied, as the detached thread may outlive this object. An exception
    // is kept in the future and comes out of get() in go().
    std::packaged_task<Place()> task([folder = folder_, packages = packages_] {
        makePrivateFolder(folder);
        Place place{std::make_unique<FileLock>(folder + kGames)};
        place.presence->share();
        std::string told =
            firstLine("exec" + quoted(programFolder() + "game_server") + quoted(folder) + quoted(packages));
        // Two numbers are the ports; another line is taken as the reason for the failure and
        // thrown as it stands.
        if (sscanf(told.c_str(), "%d %d", &place.game, &place.resources) == 2) return place;
        throw std::runtime_error(told.empty() ? "The game's servers don't start; " + familiarPath(folder) +
                                                    "/server.log may say why."
                                              : told);
    });
    auto place = task.get_future();
    std::thread(std::move(task)).detach();
    return place;
}

void HomeServers::use(Place place)
{
    // The new Place already has its lock when the old one is dropped, so there is no moment
    // without one.
    place_ = std::make_unique<Place>(std::move(place));
    told_.clear();
    LocalPorts::set(kResources, place_->resources);
    Authorities::trust(folder_ + "/certificates/authority.pem");
}

void HomeServers::tell(const std::string& fault)
{
    // Each new connection may meet the same fault; it is logged once, until another one comes or
    // use() clears it.
    if (std::exchange(told_, fault) != fault) logs::error(fault);
}
