/*
 * Finds files by relative name in an ordered list of folders, and reads, writes, lists and removes
 * them by full path. The folders, the results of earlier lookups and the home folder are shared by
 * all callers. exists() and read() go through find(), which refuses unsafe names and remembers
 * what it found, while the functions for full paths check no names.
 */
#include "engine/io/Files.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/PrivateFolder.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <stdexcept>
#include <unordered_map>

#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

struct FilesState {
    std::vector<std::string> folders;
    std::unordered_map<std::string, std::string> found;
    std::string home;
};

FilesState& filesState()
{
    static FilesState filesState;
    return filesState;
}

} // namespace

bool Files::isSafeName(std::string_view name)
{
    if (name.empty() || name.front() == '/' || name.find('\\') != name.npos || name.find('\0') != name.npos)
        return false;
    // Only whole parts count: "a/../b" is refused, "a..b" is not.
    for (const std::string& part : split(name, '/'))
        if (part == "..") return false;
    return name.size() < 2 || name[1] != ':';
}

void Files::setSearchPaths(std::vector<std::string> folders)
{
    filesState().folders = std::move(folders);
    forgetFound();
}

void Files::forgetFound()
{
    filesState().found.clear();
}

std::string Files::find(std::string_view name)
{
    if (!isSafeName(name)) return {};
    FilesState& s = filesState();
    // The new entry is empty and stays so when no folder has the file. Misses are thus remembered
    // too, and a file that is added later stays unseen until forgetFound().
    auto [place, isNew] = s.found.try_emplace(std::string(name));
    if (!isNew) return place->second;
    for (const std::string& folder : s.folders) {
        std::string path = folder + "/" + std::string(name);
        std::error_code ignored;
        if (fs::exists(path, ignored)) return place->second = path;
    }
    return {};
}

bool Files::exists(std::string_view name)
{
    return !find(name).empty();
}

std::optional<std::string> Files::read(std::string_view name)
{
    std::string path = find(name);
    return path.empty() ? std::nullopt : readPath(path);
}

void Files::setHome(std::string folder)
{
    makePrivateFolder(folder);
    filesState().home = std::move(folder);
}

std::string Files::home()
{
    // Whoever asks before setHome() settles the run on a temporary folder.
    if (filesState().home.empty()) setHome(temporaryFolder("home"));
    return filesState().home;
}

std::string Files::inHome(std::string_view name)
{
    return home() + "/" + std::string(name);
}

std::string Files::temporaryFolder(std::string_view name)
{
    struct Folder {
        std::string path;
        ~Folder() { removePath(path); }
    };
    // Each Folder removes its path when it is destroyed, at the end of the program. A deque leaves
    // its elements in place as it grows; a vector would copy them and destroy the old ones, and
    // with them folders still in use.
    static std::deque<Folder> folders;
    std::string path = fs::temp_directory_path() / format("vexa_lumo.%d.", static_cast<int>(getpid()));
    folders.push_back({path + std::string(name)});
    // Clears what an earlier process with the same id left, since mkdir() fails on a folder that
    // exists.
    removePath(folders.back().path);
    if (mkdir(folders.back().path.c_str(), S_IRWXU) != 0) // another user's may lie there
        throw std::runtime_error("cannot create " + folders.back().path);
    return folders.back().path;
}

std::optional<std::string> Files::readPath(const std::string& path)
{
    FILE* file = fopen(path.c_str(), "rb");
    if (!file) return std::nullopt;
    std::string content;
    char buffer[65536];
    while (size_t size = fread(buffer, 1, sizeof buffer, file)) content.append(buffer, size);
    bool good = !ferror(file); // a folder opens but does not read
    fclose(file);
    return good ? std::optional(std::move(content)) : std::nullopt;
}

bool Files::writePath(const std::string& path, std::string_view content)
{
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    std::string temporary = path + ".part";
    FILE* file = fopen(temporary.c_str(), "wb");
    bool good = file && fwrite(content.data(), 1, content.size(), file) == content.size();
    // Buffered bytes may fail only now, on a full disk for example, so flushing and closing both
    // have a say before the rename.
    good = file && fflush(file) == 0 && good;
    if (file) good = fclose(file) == 0 && good;
    // The temporary file lies beside its target, so rename() replaces the old content in one step.
    if (good && rename(temporary.c_str(), path.c_str()) == 0) return true;
    logs::warn("cannot write " + path);
    remove(temporary.c_str());
    return false;
}

bool Files::removePath(const std::string& path)
{
    std::error_code error;
    // False also when nothing was there. After an error remove_all() returns the largest number,
    // hence the second test.
    return fs::remove_all(path, error) > 0 && !error;
}

std::vector<std::string> Files::listPath(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    for (fs::recursive_directory_iterator it(folder, error), end; !error && it != end; it.increment(error))
        if (it->is_regular_file(error))
            names.push_back(it->path().lexically_relative(folder).generic_string());
    // Folders are walked in no particular order; sorting makes the result repeatable.
    std::sort(names.begin(), names.end());
    return names;
}
