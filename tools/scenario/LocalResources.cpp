/*
 * Gives a scenario its own copy of the published resources, made of links, and serves the client
 * from it. welcome() makes the shelf the source of the shared Http, and the destructor takes it
 * out again, since the shelf goes with this object. publishNewer() runs the build's own publisher
 * on the copy.
 */
#include "tools/scenario/LocalResources.h"

#include "app/Client.h"
#include "engine/io/Files.h"
#include "src/Config/Config.h"
#include "tools/packages/PackSources.h"

#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

LocalResources::LocalResources(const std::string& built, std::string folder)
    : folder_(std::move(folder)), shelf_(folder_ + "/served")
{
    // canonical() makes the path absolute; a relative link target would be looked up from the
    // link's own folder.
    fs::path source = fs::canonical(built), own = folder_;
    for (const std::string& name :
         Files::listPath(source)) { // links are enough: no file is ever written into
        fs::create_directories((own / name).parent_path());
        fs::create_symlink(source / name, own / name);
    }
}

LocalResources::~LocalResources()
{
    Http::shared().setSource(nullptr);
}

void LocalResources::welcome()
{
    shelf_.asked.clear();
    Http::shared().setSource(shelf_.source(Config::resourceServer()));
}

void LocalResources::publishNewer(const std::string& key, const std::string& fileName)
{
    PackPublisher publisher(folder_);
    bool isKnown = false;
    // Every pack is published, not just the one wanted, because writeTables() lists no others.
    for (PackPublisher::Pack& pack : packSources::gather(Client::resourceFolders()).packs) {
        if (pack.res.key == key) {
            isKnown = true;
            std::string file = folder_ + "/newer/" + std::to_string(++builds_);
            // The number as content makes the file differ from one call to the next.
            Files::writePath(file, std::to_string(builds_));
            pack.files[fileName] = file;
        }
        publisher.publish(pack);
    }
    // Thrown before the tables are written, so an unknown key leaves them as they were.
    if (!isKnown) throw std::invalid_argument("there is no package " + key);
    publisher.writeTables();
}
