#pragma once

#include "server/ResourceShelf.h"

#include <string>
#include <vector>

/// What the build has published, for a client in the same process, which newer packs can be added to.
class LocalResources {
public:
    /// `built` is where the build publishes `resources`; the own folder starts empty.
    LocalResources(const std::string& built, std::vector<std::string> resources, std::string folder);

    ResourceShelf& shelf() { return shelf_; }
    /// A newer build of a pack, with one more file in it. Clients know of it from their next start on, when
    /// they have these tables.
    void publishNewer(const std::string& key, const std::string& fileName);
    std::string tables() const { return folder_ + "/program"; }

private:
    std::string folder_;
    std::vector<std::string> resources_;
    ResourceShelf shelf_;
    int builds_ = 0;
};
