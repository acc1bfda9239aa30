/*
 * The command line of the publisher: it gathers packs from the resource folders, publishes each,
 * copies loose files into program/ and writes the tables last, when the publisher knows every
 * pack. It exits with 2 when arguments are missing and with 1 after a failure.
 */
#include "engine/io/Files.h"
#include "tools/packages/PackSources.h"

#include <cstdio>
#include <exception>
#include <string>

/// pack FOLDER RESOURCES...: publishes the resources as packages in the folder. Only what changed is made
/// again.
int main(int count, char** words)
{
    if (count < 3) {
        std::puts("pack FOLDER RESOURCES...\nPublishes the resources as packages, of which FOLDER/served is "
                  "served.");
        return 2;
    }
    try {
        std::string folder = words[1];
        auto sources = packSources::gather({words + 2, words + count});
        PackPublisher publisher(folder);
        size_t made = 0;
        // Counts the packs with new content; one that was merely built again adds nothing.
        for (const auto& pack : sources.packs) made += publisher.publish(pack);
        for (const auto& [name, path] : sources.loose)
            if (!Files::writePath(folder + "/program/" + name, Files::readPath(path).value_or(""))) return 1;
        publisher.writeTables();
        if (made) std::printf("pack: published %zu of %zu packages\n", made, sources.packs.size());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack: %s\n", error.what());
        return 1;
    }
}
