/*
 * Collects the rows of all families into one list, and finds an entry by name or id through
 * indexes into it.
 */
#include "src/Systems/Activity/ActivityConfig.h"

#include <stdexcept>

namespace {

std::multimap<int, ActivityConfig::Rows (*)()>& families()
{
    // Made at the first call, so a Family that is built during static initialization in another
    // file finds it ready.
    static std::multimap<int, ActivityConfig::Rows (*)()> all;
    return all;
}

} // namespace

ActivityConfig::Family::Family(int place, Rows (*rows)())
{
    families().emplace(place, rows);
}

ActivityConfig::ActivityConfig()
{
    for (const auto& [place, rows] : families())
        for (ActivityConfigEntry& entry : rows()) {
            // Names must be unique, while emplace() lets a repeated id keep its earlier row.
            if (!byName_.emplace(entry.name, rows_.size()).second)
                throw std::logic_error("two activities are called " + entry.name);
            for (int id : entry.activity_type) byId_.emplace(id, rows_.size());
            // Comes last: until then rows_.size() is this entry's index.
            rows_.push_back(std::move(entry));
        }
}

ActivityConfigEntry* ActivityConfig::find(std::string_view name)
{
    auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : &rows_[found->second];
}

const ActivityConfigEntry* ActivityConfig::find(int id) const
{
    auto found = byId_.find(id);
    return found == byId_.end() ? nullptr : &rows_[found->second];
}
