/*
 * Keeps one shared table of spin activities: an object enters itself when constructed, the table
 * is put in order again, and the destructor takes it out.
 */
#include "src/SlotGameTheme/Managers/SpinActivity.h"

#include "src/Ports/Activities.h"
#include "src/Ports/Packages.h"

#include <algorithm>
#include <tuple>

SpinActivity::SpinActivity(std::string eventKey, std::function<void()> hook, int place)
    : key(std::move(eventKey)), onCheckSpin(std::move(hook)), rank(place)
{
    table().push_back(this);
    std::ranges::sort(table(), {}, [](const SpinActivity* row) { return std::tie(row->rank, row->key); });
}

SpinActivity::~SpinActivity()
{
    std::erase(table(), this);
}

std::vector<const SpinActivity*>& SpinActivity::table()
{
    // A function-local static exists from its first use, so objects set up before main() can
    // already register.
    static std::vector<const SpinActivity*> rows;
    return rows;
}

bool SpinActivity::takesPart(const std::string& key)
{
    return Ports::Activities::canShowActBSidebarAndThemeBroad(key) &&
           Ports::Packages::isHere({"system", key});
}
