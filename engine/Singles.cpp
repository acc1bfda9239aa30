/*
 * Owns objects of any type in one list and releases them last first.
 */
#include "engine/Singles.h"

#include <vector>

namespace {

std::vector<std::shared_ptr<void>>& objects()
{
    static std::vector<std::shared_ptr<void>> objects;
    return objects;
}

} // namespace

void Singles::keep(std::shared_ptr<void> object)
{
    objects().push_back(std::move(object));
}

void Singles::endAll()
{
    while (!objects().empty()) {
        // Its destructor runs after the pop and may call keep().
        auto last = std::move(objects().back());
        objects().pop_back();
    }
    ++run_;
}
