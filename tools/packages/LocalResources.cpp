/*
 * Sets up a folder of resources for local use and publishes newer packages into it. The
 * constructor links the built files into the folder, and a later call gives one package a new
 * file, publishes all packages and then writes the tables.
 */
#include "tools/packages/LocalResources.h"

#include "engine/Files.h"
#include "tools/packages/PackSources.h"

#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

LocalResources::LocalResources(const std::string& built, std::vector<std::string> resources,
                               std::string folder)
    : folder_(std::move(folder)), resources_(std::move(resources)), shelf_(folder_ + "/served")
{
    // Links: a build replaces the files that it makes anew, and leaves those of the other folder alone.
    fs::path source = fs::canonical(built);
    // Links to an absolute path stay valid from the other folder, which is why the source is made
    // canonical first.
    fs::copy(source, folder_, fs::copy_options::recursive | fs::copy_options::create_symlinks);
}

void LocalResources::publishNewer(const std::string& key, const std::string& fileName)
{
    PackPublisher publisher(folder_);
    bool isKnown = false;
    for (PackPublisher::Pack& pack : packSources::gather(resources_).packs) {
        if (pack.res.key == key) {
            isKnown = true;
            // The counter gives each build a file and content of its own: the first is `newer/1`,
            // containing "1". So a repeated call yields a package that differs from the last.
            std::string file = folder_ + "/newer/" + std::to_string(++builds_);
            Files::writePath(file, std::to_string(builds_));
            pack.files[fileName] = file;
        }
        publisher.publish(pack);
    }
    // An unknown key is found after the loop but before the tables are written, so they stay as
    // they were.
    if (!isKnown) throw std::invalid_argument("there is no package " + key);
    publisher.writeTables();
}
