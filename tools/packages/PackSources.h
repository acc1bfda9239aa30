#pragma once

#include "tools/packages/PackPublisher.h"

#include <vector>

/// Sorts resource files into packs: each folder is one, named like it, except the folders of themes and those
/// that only hold packs. "packages.json" among the resources says which these are, what ships with the
/// program, and what else is to be said of a pack.
namespace packSources {

struct Sources {
    std::vector<PackPublisher::Pack> packs;
    std::map<std::string, std::string>
        loose; // files outside of any folder ship with the program: name -> path
};
/// Of two files with one name, the first folder's counts.
Sources gather(const std::vector<std::string>& folders);

} // namespace packSources
