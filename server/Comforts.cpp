/*
 * Takes a reply back to its plain form by deleting listed fields from a copy of it. A table pairs
 * commands with field names and the reason for each. leaveOut() walks it once: rows without a
 * command clean the whole tree, and rows that name the command at hand clean just the reply and
 * its spin.
 */
#include "server/Comforts.h"

#include <set>

namespace {

/// The fields are left out of the reply itself or its spin; without a command, of all replies at any depth.
/// Of "feature.coins", only a `feature` loses its `coins`.
struct Comfort {
    const char *command, *why;
    std::set<std::string> fields;
};

const Comfort comforts[] = {
    {"", "a late reply never takes the place of a newer one", {"reply_no"}},
    {"", "a sea that was left frozen still is at the next visit", {"frozen_until"}},
    {"", "a sale on a merge board can be taken back after a restart", {"last_sale"}},
    {"", "an opened pack looks as it did while it waited, whatever its card", {"pack_kind"}},
    {"", "the inbox says how many free games wait in it, and at which bet", {"features"}},
    {"", "a totem deal's reveal keeps its coins when the player's prices rise", {"feature.coins"}},
    {"enter_lobby",
     "after a lost reply, the player has all that it brought without a new connection",
     {"coins", "chips", "request_id", "blocks"}},
    {"", "the hotel's lottery says how near the wish is", {"pulls_to_wish"}},
    {"", "a holiday shop says how much playing can still earn today", {"today_limit"}},
    {"", "an offer that is opened again says which of its packs are sold", {"sold"}},
    {"login", "offers keep a distance", {"offer_pause"}},
    {"reconnect", "the same", {"offer_pause"}},
    {"enter_theme",
     "free coins stay due after an offer; figures for the paytable",
     {"free_coins_due", "paytable"}},
    {"fishing_frenzy_capture", "a late reply is known from that to the next net", {"uid"}},
    {"batch_spin", "free coins stay due after an offer", {"free_coins_due"}},
    {"collect_coins", "free coins stay due after an offer", {"free_coins_due"}},
};

// A name without a dot is removed from the table itself, one with a dot from the child it names:
// {coins: 5, feature: {coins: 7}} with "feature.coins" keeps the 5 and loses the 7.
void leaveOutOf(const Value& table, const std::set<std::string>& names)
{
    for (const std::string& name : names) {
        size_t dot = name.find('.');
        Value holder = dot == std::string::npos ? table : table[name.substr(0, dot)];
        // Without a dot, npos + 1 wraps to 0, so the whole name is the field.
        std::string field = name.substr(dot + 1);
        if (holder.has(field)) holder.set(field, {});
    }
}

void leaveOutWithin(const Value& table, const std::set<std::string>& names)
{
    leaveOutOf(table, names);
    for (const auto& [key, value] : table.fields())
        if (value.isTable()) leaveOutWithin(value, names);
}

} // namespace

Value Comforts::leaveOut(const std::string& command, const Value& reply)
{
    // set() writes through a plain copy of a Value, so without a deep copy the caller's own reply
    // would lose its fields.
    Value plain = reply.deepCopy();
    for (const Comfort& comfort : comforts) {
        if (!*comfort.command) leaveOutWithin(plain, comfort.fields);
        if (command != comfort.command) continue;
        for (const Value& part : {plain, plain["list"][1]}) leaveOutOf(part, comfort.fields);
    }
    return plain;
}
