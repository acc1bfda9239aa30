#pragma once

#include <string>

/// Makes a folder that other users of the machine can't look into, or closes the one that is there. One that
/// serves for more than the game's data keeps its rights; the files in it are closed by themselves.
void makePrivateFolder(const std::string& path);
