/*
 * Ties platform accounts to players and records the answer to the consent question. The four check
 * commands share connect() and differ only in their Platform row; the ids it stores are what
 * Login.cpp later compares a device's players with.
 */
#include "server/Command.h"

namespace {

// `name` is the key under the player's `accounts`, so changing it orphans stored ids. `idField` is
// only the key in the reply.
struct Platform {
    const char* name;
    const char* idField;
};
constexpr Platform kGoogle{"google", "android_id"}, kApple{"apple", "apple_id"};
constexpr Platform kSamsung{"samsung", "samsung_id"}, kFacebook{"fb", "facebook_id"};

/// Sends the credential of the player who has this account, or gives the account to the present one. At home
/// nobody can check the platform's word.
Value connect(Call& call, const Platform& platform)
{
    Value proof = call.fields["platform_data"];
    // The id comes either inside a table or as the bare value.
    std::string id = (proof.isTable() ? proof["playerId"] : proof).toText();
    if (id.empty()) return {{"error", "no_account"}};
    auto owner = call.server.players().byAccount(platform.name, id);
    // An owner who is the present player falls through, and the same id is stored again.
    if (owner && owner->id != call.player().id)
        return {{"credential", call.server.players().issueCredential(*owner)}};
    call.player().of("accounts").set(platform.name, id);
    return {{platform.idField, id}};
}

Value agree(Call& call)
{
    call.player().of("consent").set("status", call.fields["agree"].integer());
    return {{"pactsafe", {{"disabled", 0}, {"policy_status", call.fields["agree"].integer()}}}};
}

const Command accountCommands[] = {
    {"check_android_login", [](Call& call) { return connect(call, kGoogle); }},
    {"check_apple_login", [](Call& call) { return connect(call, kApple); }},
    {"check_samsung_login", [](Call& call) { return connect(call, kSamsung); }},
    {"check_facebook_login", [](Call& call) { return connect(call, kFacebook); }},

    {"update_pactsafe_info", agree},
};

const Addition consentAtLogin("login", [](Call& call, const Value& reply) {
    int64_t status = call.player().data["consent"]["status"].integer(); // 0: not asked yet
    reply.set("pactsafe", {{"disabled", 0}, {"policy_status", status}});
});

} // namespace
