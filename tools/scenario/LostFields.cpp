#include "tools/scenario/LostFields.h"

#include "engine/core/Clock.h"
#include "server/LocalNetwork.h"
#include "src/Model/DataCenter.h"

#include <cstdio>

namespace {

constexpr double kTimeToStore = 0.1;  // until the client has surely dealt with a message
constexpr double kTimeToBlame = 1;    // a field that goes later went for another reason
constexpr double kTimeToRecover = 10; // after a message that came too late, the client asks for the blocks

bool isMissing(const SparseReplies::LeftOut& field)
{
    return !DataCenter::roots().at("user." + field.path).exists();
}

double ageOf(const SparseReplies::LeftOut& field)
{
    return Clock::now() - field.time;
}

} // namespace

LostFields::LostFields(LocalNetwork& network)
{
    network.meddle = [this, earlier = network.meddle](const std::string& command, const Value& reply) {
        look();
        return replies_.tell(command, earlier ? earlier(command, reply) : reply);
    };
}

void LostFields::look()
{
    if (!DataCenter::get("user.user_id")) return;
    std::erase_if(replies_.leftOut, [&](const SparseReplies::LeftOut& field) {
        if (ageOf(field) < kTimeToStore) return false;
        if (isMissing(field)) missing_.push_back(field);
        return isMissing(field) || ageOf(field) > kTimeToBlame;
    });
    std::erase_if(missing_,
                  [](const auto& field) { return ageOf(field) < kTimeToRecover && !isMissing(field); });
}

bool LostFields::areAny()
{
    look();
    for (const auto& field : missing_)
        printf("%s: the client has lost %s\n", field.command.c_str(), field.path.c_str());
    return !missing_.empty();
}
