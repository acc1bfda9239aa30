#pragma once

#include "server/ResourceShelf.h"

#include <string>

/// The resource server of a scenario, in the client's own process and time. It has what the build published,
/// and can publish newer packages by itself.
class LocalResources {
public:
    /// `built` is where the build publishes; newer packages are written to `folder`.
    LocalResources(const std::string& built, std::string folder);
    ~LocalResources();

    /// Points a newly started client at this server.
    void welcome();
    ResourceShelf& shelf() { return shelf_; }
    /// A newer build of a package, with one more file in it. Clients know of it from their next start on.
    void publishNewer(const std::string& key, const std::string& fileName);
    /// The folder of the packages that ship with the program.
    std::string program() const { return folder_ + "/program"; }

private:
    std::string folder_;
    ResourceShelf shelf_;
    int builds_ = 0;
};
