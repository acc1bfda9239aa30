#pragma once

#include <string>

/// An event's name in braces stands for its title, as the game's screens show it: "{magic_merge}" says "MAGIC
/// MERGE".
std::string withEventTitle(std::string words);
