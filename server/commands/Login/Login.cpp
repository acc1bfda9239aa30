/*
 * Finds or creates the player behind a connection, and carries a session over reconnects and
 * changes of day. login and reconnect both bind the player through welcome() and answer with
 * profile(). Three marks track the day: `lastLogin`, which login alone writes here, `day`, the
 * latest day announced, and `heard_day`, the latest day a keepalive has confirmed. keepalive moves
 * the last two, while reconnect compares `lastLogin` and `heard_day` with today.
 */
#include "server/Command.h"
#include "server/Days.h"
#include "server/Levels.h"

#include <algorithm>

namespace {

std::string accountOf(const Player& player, std::string_view platform)
{
    return player.data["accounts"][platform].toText();
}

/// The player with this account on a platform, if the account was used on this device before.
std::shared_ptr<Player> byPlatform(Call& call)
{
    std::string platform = call.fields["thirdparty_plat"].text();
    Value proof = call.fields["thirdparty_other_info"];
    // Facebook's id has a field of its own; the other platforms share `playerId`.
    std::string id = proof[platform == "fb" ? "facebook_id" : "playerId"].toText();
    if (id.empty()) return nullptr;
    for (const auto& player : call.server.players().ofDevice(call.fields["uuid"].text()))
        if (accountOf(*player, platform) == id) return player;
    return nullptr;
}

// Gives the device's first player without any account. One who has connected an account is passed
// over, and is found by credential or platform id instead.
std::shared_ptr<Player> guestOf(Call& call)
{
    for (const auto& player : call.server.players().ofDevice(call.fields["uuid"].text()))
        if (player->data["accounts"].empty()) return player;
    return nullptr;
}

/// All that the client keeps of its player.
Value profile(Call& call)
{
    const Player& player = call.player();
    Value accounts = player.data["accounts"];
    std::string facebookId = accounts["fb"].toText(); // each such account has an address at home
    return {{"user_id", player.id},
            {"coins", player.coins},
            {"chips", player.chips},
            {"level", player.level},
            {"experience", player.experience},
            {"max_exp", Levels::next(player)},
            {"default_bet", Levels::defaultBet(player)},
            {"login_count", player.loginCount},
            {"register_time", player.registered},
            {"flogin", player.registered},
            {"server_time", call.now()},
            {"server_time_new", call.now()},
            {"next_today_begin", Days::next(call.now())},
            {"ip", "127.0.0.1"},
            {"ip_iso", "US"},
            {"facebook_id", facebookId},
            {"email_login", facebookId.empty() ? "" : facebookId + "@facebook.example"},
            {"apple_id", accounts["apple"].toText()},
            {"android_id", accounts["google"].toText()},
            {"samsung_id", accounts["samsung"].toText()},
            {"event_list", Value::table()}};
}

/// From now on the player plays on this connection alone.
void welcome(Call& call, std::shared_ptr<Player> player)
{
    // The player must be bound before kickOthers(), which gets this guest as the one to keep.
    call.guest.player = std::move(player);
    call.guest.isKicked = false;
    call.server.kickOthers(call.guest);
}

Value login(Call& call)
{
    Players& players = call.server.players();
    std::string device = call.fields["uuid"].text();
    if (device.empty()) return call.refuse("no_device"); // all such logins would share one guest account
    auto player = players.byCredential(call.fields["credential"].text());
    bool hasCredential = player != nullptr;
    // The order matters: a credential names one exact player, a platform id one among the device's
    // players, and the guest is the last resort before a new player is made.
    if (!player) player = byPlatform(call);
    if (!player) player = guestOf(call);
    bool isNew = !player;
    if (isNew) player = players.create(device);
    welcome(call, player);

    // Must be worked out before `lastLogin` is overwritten below, or it would always be false.
    bool isFirstOfDay = Days::of(player->lastLogin) != Days::of(call.now());
    player->device = device;
    player->lastLogin = call.now();
    // A registration time in the future, as after the clock was set back, is pulled to the
    // present.
    if (isNew || player->registered > call.now()) player->registered = call.now();
    if (isNew && call.server.onNewPlayer) call.server.onNewPlayer(*player);
    ++player->loginCount;
    // Marks today as announced, so that keepalive raises its flag only on a later day.
    player->data.set("day", Days::of(call.now()));

    // Built after the updates above, so `login_count` includes this login.
    Value reply = profile(call);
    if (isNew) reply.set("new_user", 1);
    reply.set("first_login", isFirstOfDay);
    if (!hasCredential) reply.set("credential", players.issueCredential(*player));
    return reply;
}

/// The same session goes on, unless a day or another device came in between.
Value reconnect(Call& call)
{
    auto player = call.server.players().byCredential(call.fields["credential"].text());
    if (!player) return {{"multi_user", 1}};
    if (player->device != call.fields["uuid"].text()) return {{"multi_user", 1}};
    welcome(call, player);
    Value reply = profile(call);
    Addition::makeAll("login", call, reply);
    int64_t today = Days::of(call.now());
    // After a login on day 10, a keepalive on day 11 sends the flag and sets `day` to 11, but only
    // the next keepalive sets `heard_day`. A reconnect between the two cannot tell whether the
    // flag arrived, and so sends `cross_day`.
    bool knowsToday = Days::of(player->lastLogin) == today || player->data["heard_day"].integer() == today;
    if (!knowsToday) reply.set("cross_day", 1);
    return reply;
}

Value keepalive(Call& call)
{
    Value reply{{"server_time", call.now()}, {"server_time_new", call.now()}};
    // Answered before the day marks are touched, so a kicked connection cannot use up the flag
    // meant for the one that plays.
    if (call.guest.isKicked) {
        reply.set("multi_device_login", 1);
        reply.set("kick_reason", "OTHER_DEVICE");
        return reply;
    }
    int64_t today = Days::of(call.now());
    if (call.player().data["day"].integer() == today) {
        call.player().data.set("heard_day", today); // the reply with the flag has arrived before this message
        return reply;
    }
    call.player().data.set("day", today);
    reply.set("day_flag", 1);
    reply.set("next_today_begin", Days::next(call.now()));
    return reply;
}

/// The accounts that were used on a device, the latest first.
Value getThirdpartyId(Call& call)
{
    Value list = Value::table();
    for (const auto& player : call.server.players().ofDevice(call.fields["uuid"].text())) {
        // `user_type` is 0 for a guest and 1 once an account is connected.
        Value record{{"user_type", player->data["accounts"].empty() ? 0 : 1}, {"uuid", player->device}};
        for (const char* platform : {"google", "apple", "samsung", "fb"})
            record.set(platform, accountOf(*player, platform));
        list.add(record);
    }
    return list;
}

Value acknowledge(Call&)
{
    return Value::table();
}

const Command loginCommands[] = {
    {"login", login, Command::Open},
    {"reconnect", reconnect, Command::Open},
    {"keepalive", keepalive},
    {"get_thirdparty_id", getThirdpartyId, Command::Open},
    {"tick", acknowledge, Command::Open},
    {"update_fcm_token", acknowledge},
    {"open_broadcast", acknowledge},
};

} // namespace
