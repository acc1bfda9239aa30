/*
 * Hands the guide step that a client reports to the function registered for its `gtype`; a type
 * without one is refused.
 */
#include "server/Guides.h"

#include <algorithm>
#include <stdexcept>

namespace {

std::map<std::string, Guide::Keep>& guidesByType()
{
    static std::map<std::string, Guide::Keep> guides;
    return guides;
}

Value getGuideInfo(Call& call)
{
    auto guide = guidesByType().find(call.fields["gtype"].text());
    if (guide == guidesByType().end()) return call.refuse("unknown_guide");
    // The client's number is brought into range before a feature sees it: 150 becomes 99, and -3
    // becomes 0.
    int64_t step = std::clamp<int64_t>(call.fields["step"].integer(), 0, 99);
    Value reply{{"guide", step}};
    guide->second(call, step, reply);
    return reply;
}

const Command guideInfoCommand("get_guide_info", getGuideInfo);

} // namespace

Guide::Guide(const char* gtype, Keep keep)
{
    if (!guidesByType().emplace(gtype, keep).second)
        throw std::logic_error(std::string("two guides are called ") + gtype);
}
