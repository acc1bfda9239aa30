/*
 * Disturbs the client's package downloads and the files on its device, and checks what becomes of
 * them. Faults are planned on the shelf of the scenario's LocalResources, and the first use of
 * that object also decides which packages the client's next starts come with. Downloads are asked
 * for and observed through the client's DownloadController, while the shelf's record of requests
 * shows what was really transferred. The disk step changes settings of the whole process, which
 * stay until the step is used again.
 */
#include "app/Client.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/io/ZipPackage.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "tools/scenario/LocalResources.h"
#include "tools/scenario/Scenario.h"

#include <csignal>
#include <stdexcept>

#include <sys/resource.h>

namespace {

// Bytes that a file may still have: enough for the databases, and too few for a package.
constexpr rlim_t kFullDisk = 1'000'000;

void setFault(Scenario& scenario, Scenario::Line& line)
{
    std::string key = line.word(), fault = line.word();
    // With 3 the loop below plans the fault three times, and with 0 or less not at all. The two
    // kinds of new version return before the count matters.
    int times = line.empty() ? 1 : static_cast<int>(line.number());
    LocalResources& resources = scenario.resources();
    if (fault == "newer") return resources.publishNewer(key, "newer");
    if (fault == "hostile") return resources.publishNewer(key, "../../../hostile");
    while (times-- > 0) resources.shelf().plan(key, ResourceShelf::faultOf(fault));
}

void fetch(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    DOWNLOAD_RES_PARAM params{DOWNLOAD_TYPE::SYSTEM, line.word()};
    // Without a number the parameter keeps its default priority.
    if (!line.empty()) params.priority = static_cast<DOWNLOAD_PRIORITY>(line.number());
    DownloadController::getInstance().downloadRes(params);
}

void expectPackage(Scenario&, Scenario::Line& line)
{
    std::string key = line.word(), wanted = line.word();
    std::string state =
        DownloadController::getInstance().getResDownloadState(DOWNLOAD_TYPE::SYSTEM, key, true);
    if (state != wanted) throw std::runtime_error("it is " + state);
}

/// All that were asked for since the start or since this was expected last, in their order.
void expectTransfers(Scenario& scenario, Scenario::Line& line)
{
    std::vector<std::string> packages;
    // The exchange empties the record even if the comparison then fails, so within "until" each
    // try sees what was asked for since the try before. Names that belong to no package are left
    // out.
    for (const std::string& name : std::exchange(scenario.resources().shelf().asked, {}))
        if (std::string package = ResourceShelf::packOf(name); !package.empty()) packages.push_back(package);
    // The keys are compared as one text, so their order counts and a single space must stand
    // between them.
    std::string found = join(packages, " "), wanted = line.rest();
    if (found != (wanted == "none" ? "" : wanted)) throw std::runtime_error("they were: " + found);
}

/// Its file is replaced, since what ships with the program is a link to what the build made.
void damage(Scenario& scenario, Scenario::Line& line)
{
    scenario.resources();
    std::string name = line.word(), state = line.word(), path = Files::find(name);
    auto content = Files::readPath(path);
    if (!content) throw std::runtime_error("there is no such file");
    // A path inside the client's resource folders is refused before anything is removed, as the
    // step would otherwise destroy a file of the project.
    for (const std::string& folder : Client::resourceFolders())
        if (path.starts_with(folder)) throw std::runtime_error("without `bare` it is the project's own file");
    Files::removePath(path);
    if (state == "empty") return void(Files::writePath(path, ""));
    // The length stays as it was, so a check of the size alone does not notice the damage.
    if (state == "garbled") return void(Files::writePath(path, std::string(content->size(), '\x5a')));
    if (state != "missing") throw std::runtime_error("a file is empty, garbled or missing");
}

/// When it is full, longer files can't be written.
void setDisk(Scenario&, Scenario::Line& line)
{
    constexpr double kSlow = 5; // seconds
    std::string state = line.word();
    if (state != "full" && state != "free" && state != "slow")
        throw std::runtime_error("a disk is full, slow or free");
    // Set on each call, so "full" and "free" also end an earlier "slow".
    ZipPackage::delay = state == "slow" ? kSlow : 0;
    // By default this signal ends the process when a file grows past the limit. Ignored, it lets
    // the write fail with an error that the client can handle.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit moves. The hard one stays, so the process may raise the limit again for
    // "free" or "slow". Under "full", a file of 3,000,000 bytes stops growing at 1,000,000.
    limit.rlim_cur = state == "full" ? kFullDisk : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
}

const bool packageSteps = [] {
    const auto add = Scenario::addStep;
    // The returned object is not needed here: the call itself makes the client's next starts come
    // without the other packages.
    add("bare",
        "bare: the program has only the packages that a store ships, others are downloaded; before start",
        [](Scenario& s, Scenario::Line&) { s.resources(); });
    add("package",
        "package KEY FAULT [TIMES]: its next transfers are slow, broken, missing or forged; or its next "
        "version, known "
        "from the next start on, is newer or hostile",
        setFault);
    add("fetch", "fetch KEY [PRIORITY]: the client asks for a package", fetch);
    add("damage",
        "damage FILE STATE: a package's file on the device (\"lobby/ui/lobby.json\") is empty, garbled or "
        "missing",
        damage);
    add("disk",
        "disk full, disk slow, disk free: no package can be written, each is put in place five seconds after "
        "it has arrived, or all is well again",
        setDisk);
    Scenario::addExpectation("package", "package KEY STATE: it is ready, downloading, failed or invalid",
                             expectPackage);
    Scenario::addExpectation(
        "transfers",
        "transfers KEYS, transfers none: of packages, since the start or since this was expected",
        expectTransfers);
    return true;
}();

} // namespace
