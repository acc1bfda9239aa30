/*
 * Stores an email address that has a plausible shape, gives a gift for the first one, and repeats
 * the stored address at login.
 */
#include "server/Command.h"
#include "server/Gifts.h"

namespace {

bool isAddress(const std::string& text)
{
    constexpr size_t kLongest = 64;
    size_t at = text.find('@');
    return at != std::string::npos && at > 0 && text.find('@', at + 1) == std::string::npos &&
           text.find('.', at + 2) < text.size() - 1 &&
           text.find_first_of(" \t\r\n\"<>") == std::string::npos && text.size() <= kLongest;
}

/// Nothing is sent to the address. The first one brings a gift.
Value bindEmail(Call& call)
{
    std::string address = call.fields["email"].text();
    if (!isAddress(address)) return call.refuse("no_address");
    Value player = call.player().data;
    // Checked before the address is stored, or no address would count as the first.
    if (!player["email"].exists()) Gifts::give(call, "Email Gift", {{"cash", 0.5}, {"chips", 50}});
    player.set("email", address);
    return {{"email_login", address}};
}

const Command bindEmailCommand("bind_email", bindEmail);
const Addition emailAtLogin("login", [](Call& call, const Value& reply) {
    if (Value address = call.player().data["email"]) reply.set("email_login", address);
});

} // namespace
