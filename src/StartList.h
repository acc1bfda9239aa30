#pragma once

#include "src/Common/Entrance.h"

/// The application's modules in the order in which they load, each after those that it needs.
std::vector<Entrance::Module> startList();
