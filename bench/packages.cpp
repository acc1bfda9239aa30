// Downloads and installs 1,000 small packages from the resource server at home, as a feature would ask for
// them, and compares with curl and unzip on the same files.

#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Authorities.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "server/ResourceServer.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "tools/packages/PackPublisher.h"

#include <cstdio>
#include <cstdlib>
#include <thread>

#include <csignal>
#include <sys/prctl.h>
#include <unistd.h>

namespace {

// Publishes packages of random bytes, serves them from a child process, fetches them through the
// download controller while a frame loop runs, and then times curl and unzip as a yardstick. The
// order in main matters: the packages must be on disk before the server opens its shelf, and the
// server's port must be known before the client's configuration is written. The frame loop is
// there so that not only the total time is known, but also how long the downloads hold up a frame.
constexpr int kPackages = 1000;
constexpr double kFrame = 1 / 60.0;

/// Each holds a layout and three small pictures.
void publish(const std::string& folder)
{
    Random random(1);
    PackPublisher publisher(folder + "/published");
    for (int i = 0; i < kPackages; ++i) {
        PackPublisher::Pack pack{{DOWNLOAD_TYPE::SYSTEM, "pack" + std::to_string(i)}};
        for (const char* name : {"ui/layout.json", "a.png", "b.png", "c.png"}) {
            // Random bytes hardly compress, so a zip stays near the size of its four files, about
            // 16 kB. The seed is fixed, so each run publishes the same bytes.
            std::string content;
            while (content.size() < 4000) content += static_cast<char>(random.whole(0, 255));
            pack.files[name] = folder + "/sources/" + pack.res.key + "/" + name;
            Files::writePath(pack.files[name], content);
        }
        publisher.publish(pack);
    }
    publisher.writeTables();
}

struct Times {
    double all = 0, stall = 0; // seconds; the longest that the frame loop was late or busy
};

Times download()
{
    int left = kPackages;
    auto& downloads = DownloadController::getInstance();
    double start = Clock::real();
    Times times;
    for (int i = 0; i < kPackages; ++i)
        downloads.downloadRes(
            {DOWNLOAD_TYPE::SYSTEM, "pack" + std::to_string(i), [&](const std::string&) { --left; }});
    // Ends when the callbacks have brought the counter to zero. They hold it by reference, so this
    // function must not return before the last of them.
    while (left > 0) {
        double begin = Clock::real();
        Stage::shared().frame(kFrame);
        times.stall = std::max(times.stall, Clock::real() - begin);
        Stage::shared().idle(begin + kFrame - Clock::real());
        // Above, a frame of 20 ms counts in full. Here only what passes the frame's end counts, so
        // idle work that ends 3 ms late gives 3 ms.
        times.stall = std::max(times.stall, Clock::real() - begin - kFrame);
        double rest = begin + kFrame - Clock::real();
        if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    }
    times.all = Clock::real() - start;
    return times;
}

double seconds(const std::string& command)
{
    double start = Clock::real();
    if (std::system(command.c_str()) != 0) std::printf("failed: %s\n", command.c_str());
    return Clock::real() - start;
}

/// The same version files and zips, five at a time, then each zip into a folder of its own.
void compare(const std::string& folder, const Certificates& certificates, const Times& ours)
{
    std::string curl = folder + "/curl", list;
    // curl reads the list as pairs of url and output. The served path is kept below the curl
    // folder, which is why HotUpdate is found there afterwards.
    for (const std::string& name : Files::listPath(folder + "/published/served"))
        list += "url = \"" + Config::resourceServer() + name + "\"\noutput = \"" + curl + "/" + name + "\"\n";
    Files::writePath(folder + "/list", list);
    double fetching = seconds("curl -s --create-dirs --parallel --parallel-max 5 --cacert " +
                              certificates.authority + " -K " + folder + "/list");
    double unpacking =
        seconds("cd " + curl + "/HotUpdate && for z in *.zip; do unzip -q $z -d ${z%.zip}; done");
    // The quotes leave the pattern to unzip, so one process takes all archives; -o keeps it from
    // stopping to ask when a name repeats.
    double atOnce = seconds("cd " + curl + "/HotUpdate && unzip -qo '*.zip' -d all");
    std::printf("%d packages: %.2f s, longest stall %.1f ms\n", kPackages, ours.all, ours.stall * 1000);
    // The factor is our time over theirs: 2 s against 0.5 s of curl and 1.5 s of unzip gives x
    // 1.00, and less means that we are faster.
    std::printf("curl %.2f s + unzip %.2f s = %.2f s: x %.2f (with one unzip for all, %.2f s: x %.2f)\n",
                fetching, unpacking, fetching + unpacking, ours.all / (fetching + unpacking), atOnce,
                ours.all / (fetching + atOnce));
}

/// In a process of its own, as at home. Gives its port; it ends with this one.
int serve(const std::string& folder, const Certificates& certificates)
{
    int ends[2], port = 0;
    if (pipe(ends) != 0) return 0;
    if (fork() != 0) return read(ends[0], &port, sizeof port) == sizeof port ? port : 0;
    // The loop below has no end, so the kernel is asked to kill this child once its parent is
    // gone.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    ResourceShelf shelf(folder + "/published/served");
    ResourceServer server(shelf, certificates, 0);
    port = server.port();
    if (write(ends[1], &port, sizeof port) == sizeof port)
        while (true) server.serve(1);
    _exit(1);
}

} // namespace

int main()
{
    std::string folder = Files::temporaryFolder("bench_packages"), program = folder + "/published/program";
    publish(folder);
    Certificates certificates(folder + "/certificates");
    int port = serve(folder, certificates);
    std::string config = Files::readPath(Client::resourceFolders().back() + "/config.plist").value_or("");
    // If the server got port 40123, ":8444/" becomes ":40123/". The colon and slash keep the same
    // digits elsewhere untouched.
    Files::writePath(program + "/config.plist",
                     replaceAll(config, ":8444/", ":" + std::to_string(port) + "/"));
    Authorities::trust(certificates.authority);
    Client::Options options{folder + "/home"};
    options.draws = false;
    options.program = program;
    options.findsAll = false;
    Client client(options);
    // The argument is evaluated first, so our downloads are over before curl starts, and the two
    // don't compete.
    compare(folder, certificates, download());
    return 0;
}
