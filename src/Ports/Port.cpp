/*
 * Keeps the registry that ports join when constructed, and names their owner by header.
 */
#include "src/Ports/Port.h"

#include <filesystem>

std::vector<const AnyPort*>& AnyPort::list()
{
    // Built on first use, since ports register during static initialization.
    static std::vector<const AnyPort*> ports;
    return ports;
}

std::string AnyPort::owner() const
{
    return std::filesystem::path(where_.file).stem();
}
