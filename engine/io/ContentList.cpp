#include "engine/io/ContentList.h"

#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <vector>

#include <fcntl.h>
#include <sys/stat.h>

namespace {

// The time of an unpacked file's last change. Whoever writes to the file gives it another one.
constexpr time_t kSealed = 315'619'200; // 2 January 1980, which all file systems can store

void setTime(const std::string& path, time_t seconds)
{
    const timespec times[] = {{.tv_sec = 0, .tv_nsec = UTIME_OMIT}, {.tv_sec = seconds, .tv_nsec = 0}};
    utimensat(AT_FDCWD, path.c_str(), times, 0);
}

/// A line of the list: digest, size and name.
struct Item {
    std::string digest, name;
    size_t size = 0;
};

/// Nothing when the list is not what its first line says.
std::optional<std::vector<Item>> itemsOf(std::string_view list)
{
    size_t head = list.find('\n');
    if (head == list.npos || Digest::md5(list.substr(head + 1)) != list.substr(0, head)) return {};
    std::vector<Item> items;
    for (const std::string& line : split(list.substr(head + 1), '\n')) {
        size_t size = line.find(' '), name = line.find(' ', size + 1);
        if (name == line.npos) continue;
        items.push_back(
            {line.substr(0, size), line.substr(name + 1), strtoull(line.c_str() + size, nullptr, 10)});
    }
    return items;
}

bool isSealed(const struct stat& state)
{
    return state.st_mtim.tv_sec == kSealed;
}

bool isUnchanged(const std::string& path, const Item& item)
{
    struct stat state {};
    if (stat(path.c_str(), &state) != 0 || static_cast<size_t>(state.st_size) != item.size) return false;
    if (isSealed(state)) return true;
    if (Digest::md5File(path) != item.digest) return false;
    ContentList::seal(path); // it was copied, or doubted without reason
    return true;
}

} // namespace

std::string ContentList::write(const std::map<std::string, std::string>& files)
{
    std::string lines;
    for (const auto& [name, content] : files)
        lines += Digest::md5(content) + " " + std::to_string(content.size()) + " " + name + "\n";
    return Digest::md5(lines) + "\n" + lines;
}

bool ContentList::isWhole(std::string_view list, const std::string& folder)
{
    auto items = itemsOf(list);
    return items && std::ranges::all_of(
                        *items, [&](const Item& item) { return isUnchanged(folder + item.name, item); });
}

void ContentList::seal(const std::string& path)
{
    setTime(path, kSealed);
}

void ContentList::doubt(std::string_view name)
{
    std::string path = Files::find(name);
    struct stat state {};
    if (stat(path.c_str(), &state) == 0 && isSealed(state)) setTime(path, kSealed + 1);
}
