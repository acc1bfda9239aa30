#pragma once

#include <string>

/// Makes a folder that other users of the machine can't look into, or closes the one that is there.
void makePrivateFolder(const std::string& path);
