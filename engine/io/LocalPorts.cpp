/*
 * Keeps one map of ports, built at first use, so even static initializers may call in.
 */
#include "engine/io/LocalPorts.h"

namespace {

std::map<std::string, int>& ports()
{
    static std::map<std::string, int> ports;
    return ports;
}

} // namespace

void LocalPorts::set(const std::string& place, int port)
{
    ports()[place] = port;
}

const std::map<std::string, int>& LocalPorts::all()
{
    return ports();
}
