#pragma once

#include <map>
#include <string>

/// Where servers of this machine listen. Addresses call them by a fixed place ("localhost:8444"); they take
/// free ports.
namespace LocalPorts {

/// With port 0 it isn't known yet, and HTTP requests to the place wait.
void set(const std::string& place, int port);
/// The ports by place.
const std::map<std::string, int>& all();

} // namespace LocalPorts
