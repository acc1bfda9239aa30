/*
 * Keeps a player's stock of boost tickets. Grants add them with an expiry, and a ticket is spent
 * either to raise a waiting theme jackpot or, once expired, for cash. Both commands find it by
 * `boost_id`, take it out of the stock and reply with what remains.
 */
#include "rules/JackpotBoost/BoostTickets.h"
#include "server/Days.h"
#include "server/Rewards.h"

#include <cmath>

// A ticket is a list: id, multiplier, expiry.
namespace {

constexpr const char* kStock = "jp_boost_stock";

void tellTickets(Call& call, const Value& reply)
{
    reply.set(kStock, call.player().of(kStock));
}

void bookTickets(Call& call, const Value& count, const Value& reply)
{
    constexpr double kMultiplier = 0.25;
    constexpr int kDays = 7;
    Value ids = call.player().of("jp_boost");
    for (int i = 0; i < count.integer(); ++i) {
        // The last id is kept apart from the stock, so a spent ticket's id is not given out again.
        ids.set("last", ids["last"].number() + 1);
        call.player().of(kStock).add(
            Value::list({ids["last"], kMultiplier, call.now() + kDays * Days::kSeconds}));
    }
    reply.set("delta_jp_boost", count);
    tellTickets(call, reply);
}

Value askedTicket(Call& call)
{
    for (const Value& ticket : call.player().of(kStock).list())
        if (ticket[1] == call.fields["boost_id"]) return ticket;
    // Callers test for this empty value to refuse an unknown id.
    return {};
}

void spendTicket(Call& call, const Value& spent)
{
    Value others = Value::table();
    for (const Value& ticket : call.player().of(kStock).list())
        if (ticket[1] != spent[1]) others.add(ticket);
    call.player().data.set(kStock, others);
}

/// Raises a jackpot that waits in the theme; it is paid when its bonus game is collected. Asked again, it
/// tells the same jackpot and spends nothing.
Value collectThemeJackpot(Call& call)
{
    constexpr double kLeastBets = 500;
    constexpr int kGrace = 3600; // a ticket may run out while the player chooses
    const Player& player = call.player();
    Value game = player.data["slot_features"][player.of("slots")["theme"].toText()]["bonus_game"];
    Value jackpot = game["broadcast_jp"][call.fields["jp_index"]], ticket = askedTicket(call);
    double win = jackpot["jp_win"].number();
    if (!jackpot.isTable() || win < kLeastBets * game["bet"].number()) return call.refuse("no_jackpot");
    if (!jackpot.has("boost")) {
        if (!ticket || ticket[3].integer() + kGrace < call.now()) return call.refuse("no_ticket");
        spendTicket(call, ticket);
        jackpot.set("boost", ticket[2]);
        // For example, a win of 10,000 with a ticket of 0.25 gets a `boost_win` of 2,500 and a
        // `jp_win` of 12,500.
        jackpot.set("boost_win", std::round(win * ticket[2].number()));
        jackpot.set("jp_win", win + jackpot["boost_win"].number());
    }
    Value reply = {{"bonus_game", {{"broadcast_jp", game["broadcast_jp"]}}}};
    tellTickets(call, reply);
    return reply;
}

Value collectExpiredTicket(Call& call)
{
    Value ticket = askedTicket(call);
    // During the hour of grace both commands accept the ticket; spending it in one closes the
    // other.
    if (!ticket || ticket[3].integer() > call.now()) return call.refuse("not_expired");
    spendTicket(call, ticket);
    // A multiplier of 0.25 is 25 percent, so it pays 25 times the rate.
    Value reply = call.grant({{"cash", BoostTickets::kCashPerPercent * 100 * ticket[2].number()}});
    tellTickets(call, reply);
    return reply;
}

const Grant ticketGrant("jp_boost", bookTickets);
const Addition ticketsAtLogin("login", tellTickets);
const Command boostCommands[] = {
    {"collect_theme_jp", collectThemeJackpot},
    {"collect_expired_jp_boost", collectExpiredTicket, Command::Grants},
};

} // namespace
