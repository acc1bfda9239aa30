#include "engine/io/PrivateFolder.h"

#include <filesystem>

void makePrivateFolder(const std::string& path)
{
    std::error_code ignored;
    std::filesystem::create_directories(path, ignored);
    std::filesystem::permissions(path, std::filesystem::perms::owner_all, ignored);
}
