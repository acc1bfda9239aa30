/*
 * Finds out why a file or folder can't be written and puts it into a sentence for the player.
 * faultOf() words the two cases, a full disk and a lack of rights; fileFault() chooses by the room
 * that is left, tryToWrite() by the error of a trial file. checkOwnFolder() makes that trial
 * first, which also creates the folder, and then walks through what lies in it.
 */
#include "engine/io/FileFault.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

std::runtime_error faultOf(const std::string& path, bool isFull)
{
    return std::runtime_error(
        isFull ? "The disk is full: free some space, so that the game can write " + familiarPath(path) + "."
               : "The game can't write " + familiarPath(path) + ": make it and its folder yours to write.");
}

} // namespace

std::runtime_error fileFault(const std::string& path)
{
    constexpr uintmax_t kLeastRoom = 1 << 20;
    std::error_code error;
    // The file may not exist yet, so the nearest folder above it that does is asked for its room.
    // If that fails, `available` is the largest number, which counts as not full.
    fs::path place = path;
    while (!fs::exists(place, error) && place.has_relative_path()) place = place.parent_path();
    return faultOf(path, fs::space(place, error).available < kLeastRoom);
}

void tryToWrite(const std::string& folder, int64_t size)
{
    std::string path = folder + "/trial";
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) throw fileFault(folder);
    // Reserves the room without writing content. Other errors, such as a file system that doesn't
    // know fallocate(), let the trial pass.
    int reason = fallocate(file, 0, 0, size) == 0 ? 0 : errno;
    close(file);
    unlink(path.c_str());
    if (reason == ENOSPC || reason == EDQUOT || reason == EFBIG) throw faultOf(folder, true);
}

void checkOwnFolder(const std::string& folder)
{
    constexpr int64_t kLeastRoom = 1 << 20;
    tryToWrite(folder, kLeastRoom);
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
        bool isThere = access(entry->path().c_str(), F_OK) == 0; // another game may be at work here
        if (isThere && access(entry->path().c_str(), W_OK) != 0) throw faultOf(entry->path(), false);
    }
    if (error && error != std::errc::no_such_file_or_directory) throw faultOf(folder, false);
}

std::string familiarPath(const std::string& path)
{
    const char* home = std::getenv("HOME");
    // The "/" at the end keeps "/home/player2/a" from counting as part of "/home/player".
    std::string folder = std::string(home ? home : "") + "/";
    return folder.size() > 1 && path.starts_with(folder) ? "~/" + path.substr(folder.size()) : path;
}
