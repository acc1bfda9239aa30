#include "tools/wander/Growth.h"

#include "engine/core/Json.h"
#include "engine/core/Object.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/skeleton/Skeleton.h"
#include "platform/Native.h"
#include "src/Model/DataCenter.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

double sizeOf(const Value& value)
{
    return static_cast<double>(json::write(value).size());
}

double sizeOf(const fs::path& path)
{
    if (fs::is_regular_file(path)) return static_cast<double>(fs::file_size(path));
    double sum = 0;
    for (const auto& entry : fs::recursive_directory_iterator(path))
        if (entry.is_regular_file()) sum += static_cast<double>(entry.file_size());
    return sum;
}

} // namespace

void Growth::measure(Scenario& scenario)
{
    constexpr double kSlack = 16'000; // the device's store grows by some pages at once
    if (auto player = scenario.server().player())
        for (const auto& [key, value] : player->data.fields())
            note("the server's " + key.toText(), sizeOf(value), kSlack);
    for (const auto& [root, fields] : DataCenter::roots().fields())
        if (fields.isTable()) note("the client's " + root.toText(), sizeOf(fields), kSlack);
    for (const auto& entry : fs::directory_iterator(scenario.options.home))
        if (entry.path().filename() != "packages") // there are as many as the game has
            note("the device's " + entry.path().filename().string(), sizeOf(entry.path()), kSlack);
}

/// Layouts and tables that are read once stay in memory. The pictures of the last screens would not.
void Growth::measureRest()
{
    constexpr double kMemorySlack = 2e6;
    Skeleton::purge();
    Texture::purge();
    note("what the client leaves behind", static_cast<double>(Object::alive()), 0);
    note("memory without the client", Native::getMemoryInUse(), kMemorySlack);
}

void Growth::note(const std::string& name, double size, double slack)
{
    sizes_[name].slack = slack;
    sizes_[name].days.push_back(size);
}

/// What comes and goes, and what is filled once, does not grow in each part of the time.
void Growth::check() const
{
    constexpr size_t kParts = 4, kLeast = 3; // days in a part
    for (const auto& [name, sizes] : sizes_) {
        size_t length = sizes.days.size() / kParts;
        if (length < kLeast) continue;
        std::vector<double> least;
        for (size_t part = 0; part < kParts; ++part) {
            auto first = sizes.days.begin() + static_cast<std::ptrdiff_t>(part * length);
            least.push_back(*std::min_element(first, first + static_cast<std::ptrdiff_t>(length)));
        }
        double slack = sizes.slack;
        auto grows = [slack](double before, double after) { return after > before + slack; };
        if (std::ranges::adjacent_find(least, std::not_fn(grows)) == least.end())
            throw std::runtime_error(format("%s keeps growing: %.0f, %.0f, %.0f, %.0f", name.c_str(),
                                            least[0], least[1], least[2], least[3]));
    }
}
