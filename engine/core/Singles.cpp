#include "engine/core/Singles.h"

#include "engine/core/Scheduler.h"

#include <vector>

namespace {

struct Kept {
    std::shared_ptr<void> object;
    int* run;
};

std::vector<Kept>& singles()
{
    static std::vector<Kept> singles;
    return singles;
}

} // namespace

void Singles::keep(std::shared_ptr<void> object, int& run)
{
    singles().push_back({std::move(object), &run});
}

void Singles::endAll()
{
    while (!singles().empty()) {
        Kept last = std::move(singles().back());
        singles().pop_back();
        *last.run = 0; // whoever still asks for it gets a new one, never the dead one
    }
    ++run_;
    Scheduler::shared().clear(); // what they let go of at their end would call them
}
