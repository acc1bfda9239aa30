/*
 * Loads skeletons by name from a .json and an .atlas file and shares them through a cache.
 * Data::load() asks the cache first; otherwise read() builds the atlas, which the Reader needs,
 * and then the data. Errors travel up as Broken, gain the file's name on the way, and end in
 * load() as a warning and a null result. purge() and forget() drop entries from the cache.
 */
#include "engine/skeleton/Data.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Reader.h"

#include <algorithm>
#include <functional>
#include <optional>

namespace skeleton {
namespace {

using Cache = std::map<std::string, std::shared_ptr<const Data>, std::less<>>;

Cache& cache()
{
    static Cache cache;
    return cache;
}

// Gives the first match, or -1 when there is none.
template <class T>
int indexOf(const std::vector<T>& list, std::string_view name)
{
    auto found = std::find_if(list.begin(), list.end(), [name](const T& item) { return item.name == name; });
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

std::string need(const std::string& file)
{
    auto text = Files::read(file);
    if (!text) throw Broken(file + ": there is no such file");
    return std::move(*text);
}

/// Errors name the file that they are in.
void within(const std::string& file, const std::function<void()>& work)
{
    try {
        work();
    } catch (const Broken& error) {
        throw Broken(file + ": " + error.what());
    }
}

std::shared_ptr<const Data> read(const std::string& name)
{
    std::string file = name + ".json", atlasFile = name + ".atlas";
    std::string text = need(file), atlasText = need(atlasFile);
    auto data = std::make_shared<Data>();
    data->name = name;
    std::optional<Atlas> atlas;
    // The pages' folder is the name up to its last slash: "a/b/hero" gives "a/b/". Without a
    // slash, rfind() returns npos, and adding 1 wraps to 0, which gives an empty folder.
    within(atlasFile, [&] { atlas.emplace(atlasText, name.substr(0, name.rfind('/') + 1)); });
    within(file, [&] {
        json::Parsed parsed = json::parse(text);
        if (!parsed.error.empty()) throw Broken(parsed.error);
        Reader reader(*data, *atlas, Entry(parsed.value));
        if (!reader.leftOut().empty())
            logs::warn("skeleton " + file + ": left out, as not supported: " + join(reader.leftOut(), ", "));
    });
    data->pictures = atlas->pictures();
    return data;
}

} // namespace

int Data::findBone(std::string_view bone) const
{
    return indexOf(bones, bone);
}

int Data::findSlot(std::string_view slot) const
{
    return indexOf(slots, slot);
}

const Animation* Data::findAnimation(std::string_view animation) const
{
    int index = indexOf(animations, animation);
    return index < 0 ? nullptr : &animations[static_cast<size_t>(index)];
}

std::shared_ptr<const Data> Data::load(std::string_view name)
{
    auto known = cache().find(name);
    if (known != cache().end()) return known->second;
    try {
        // The right side is evaluated first, so when read() throws, no empty entry is left behind
        // and the next call tries again.
        return cache()[std::string(name)] = read(std::string(name));
    } catch (const Broken& error) {
        logs::warn("skeleton " + std::string(error.what()));
        for (const char* part : {".json", ".atlas"}) ContentList::doubt(std::string(name) + part);
        return nullptr;
    }
}

void Data::purge()
{
    // A count of 1 means that the cache is the last holder.
    std::erase_if(cache(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

void Data::forget(std::string_view folder)
{
    // Whoever still holds such data keeps it, while the next load() reads the files anew.
    std::erase_if(cache(), [folder](const auto& entry) { return entry.first.starts_with(folder); });
}

} // namespace skeleton
