/*
 * Keeps a register of named holdings and compares them between client and server. Holdings enter
 * themselves in their constructors, so defining a constant in some file is enough to have it
 * compared. A comparison calls both readers of a holding at that moment, and nothing is cached.
 */
#include "tools/holdings/Holding.h"

#include "engine/core/Json.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

#include <map>

namespace {

// The map is made on first use. Holdings are constants in several files, whose order of
// construction is not fixed, so a plain global map might not exist yet when the first of them
// registers.
std::map<std::string, std::pair<Holding::OnClient, Holding::OnServer>>& holdings()
{
    static std::map<std::string, std::pair<Holding::OnClient, Holding::OnServer>> all;
    return all;
}

/// Nothing and an empty table are the same holding.
Value orEmpty(const Value& holding)
{
    return holding.exists() ? holding : Value::table();
}

} // namespace

Holding::Holding(const char* name, OnClient onClient, OnServer onServer)
{
    // Names must differ, since a second holding of the same name replaces the first.
    holdings()[name] = {std::move(onClient), std::move(onServer)};
}

// Both readers keep the pointer and not a copy of the text, so the name must outlive the holding,
// as a literal does.
Holding::Holding(const char* block)
    : Holding(
          block, [block] { return DataCenter::get("user")[block]; },
          [block](const Player& player) { return player.data[block]; })
{
}

std::string Holding::difference(const Player& player)
{
    // Goes by name in the map's order and stops at the first difference, so further ones show up
    // once that is gone.
    for (const auto& [name, sides] : holdings()) {
        Value client = orEmpty(sides.first()), server = orEmpty(sides.second(player));
        if (!client.sameAs(server))
            return name + ": the client has " + json::write(client) + ", the server " + json::write(server);
    }
    return "";
}

std::string Holding::headerDifference()
{
    const User& user = User::getInstance();
    auto header = HeaderFooterControl::getInstance().getCurHeader();
    // With no running header there is nothing to compare, which counts as no difference.
    if (!header || !header->isRunning()) return "";
    std::string shown = header->coinsText() + " and " + header->chipsText();
    std::string owned =
        GameHeader::formatCoins(user.getCoins()) + " and " + GameHeader::formatChips(user.getChips());
    return shown == owned ? "" : "the header shows " + shown + ", the player has " + owned;
}
