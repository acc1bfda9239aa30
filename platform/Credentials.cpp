#include "platform/Credentials.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"

#include <filesystem>
#include <stdexcept>

#include <fcntl.h>
#include <unistd.h>

namespace {

std::string pathOf(std::string_view name)
{
    if (!Files::isSafeName(name)) throw std::invalid_argument("no name for a credential");
    return Files::inHome("credentials/" + std::string(name));
}

bool writePrivately(const std::string& path, std::string_view content)
{
    remove(path.c_str()); // an older file may be open to others
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0600);
    if (file < 0) return false;
    bool isWhole = write(file, content.data(), content.size()) == static_cast<ssize_t>(content.size());
    isWhole = fsync(file) == 0 && isWhole; // a lost credential is a lost account
    return close(file) == 0 && isWhole;
}

} // namespace

std::string Credentials::read(std::string_view name)
{
    return Files::readPath(pathOf(name)).value_or("");
}

bool Credentials::write(std::string_view name, std::string_view secret)
{
    std::string path = pathOf(name), fresh = path + ".new";
    if (secret.empty()) return Files::removePath(path) || !Files::readPath(path);
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    if (writePrivately(fresh, secret) && rename(fresh.c_str(), path.c_str()) == 0) return true;
    remove(fresh.c_str());
    logs::error("cannot keep the credential");
    return false;
}

void Credentials::moveFromStore(const std::string& name)
{
    std::string plain = Store::shared().text(name);
    if (!plain.empty() && write(name, plain)) Store::shared().set(name, {});
}
