// How the player was acquired. The client finds that out and reports it.

#include "server/commands/Advantisement/Adverts.h"

#include <algorithm>

namespace {

void showUserType(Call& call, const Value& reply)
{
    Value usertype = Adverts::acquisitionOf(call.player());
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
    if (reported < 1 || reported > static_cast<int64_t>(Adverts::Acquisition::OO))
        return call.refuse("unknown_usertype");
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

Adverts::Acquisition Adverts::acquisitionOf(const Player& player)
{
    return static_cast<Acquisition>(player.data["acquisition"]["usertype"].integer());
}
