// How the player was acquired. The client finds that out and reports it.

#include "server/Command.h"

#include <algorithm>

namespace {

constexpr int64_t kPayingCampaign = 1, kOrganicInstall = 3;

void showUserType(Call& call, const Value& reply)
{
    int64_t usertype = call.player().data["acquisition"]["usertype"].integer();
    reply.set("usertype", usertype);
    reply.set("orghlo", usertype);
}

/// No campaign advertises the game at home.
Value getUserType(Call&)
{
    return {{"campaign", ""}, {"trackerName", "Google Organic Search"}};
}

/// A class only ever moves to a smaller number, so another device cannot take a known campaign away.
Value updateUserType(Call& call)
{
    int64_t reported = call.fields["usertype"].integer();
    if (reported < kPayingCampaign || reported > kOrganicInstall) return call.refuse("unknown_usertype");
    Value acquisition = call.player().of("acquisition");
    acquisition.set("usertype", std::min(reported, acquisition["usertype"].integer(reported)));
    Value reply = Value::table();
    showUserType(call, reply);
    return reply;
}

Value updateUserTid(Call& call)
{
    int64_t tid = call.fields["user_tid"].integer();
    call.player().of("acquisition").set("tid", tid);
    return {{"user_tid", tid}};
}

const Command userTypeCommands[] = {
    {"get_user_type", getUserType}, {"update_usertype", updateUserType}, {"update_user_tid", updateUserTid}};
const Addition userTypeAtLogin("login", showUserType);

} // namespace
