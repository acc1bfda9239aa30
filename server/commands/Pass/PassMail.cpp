/*
 * Adds rewards up into descriptors and pays out what a pass has left in a mail. A reward goes
 * through `merge` into one named prize of the mail, where `add` then swaps shop tokens for chips.
 * Later `collect` takes that prize out of the mail and grants it.
 */
#include "server/commands/Pass/PassMail.h"

#include "rules/HolidayShop/HolidayShopRows.h"
#include "server/Levels.h"
#include "server/commands/HolidayShop/HolidayShop.h"

#include <cmath>
#include <set>

void PassMail::merge(Call& call, const Value& sum, const Value& reward)
{
    auto append = [&sum](const Value& list, const Value& item) {
        if (!sum[list]) sum.set(list, Value::table());
        // Copied, so that the sum shares no table with the pass's own list of rewards.
        sum[list].add(item.deepCopy());
    };
    for (const auto& [kind, amount] : reward.fields()) {
        if (kind == "cash")
            sum.set("coins", sum["coins"].number() +
                                 std::round(amount.number() * Levels::oneDollarCoins(call.player())));
        else if (kind == "card")
            append("card_list", amount);
        else if (amount.isNumber())
            sum.set(kind, sum[kind].number() + amount.number());
        else
            for (const Value& item : amount.list()) append(kind, item);
    }
}

void PassMail::add(Call& call, const Value& mail, const char* prize, const Value& reward)
{
    if (!mail[prize]) mail.set(prize, Value::table());
    merge(call, mail[prize], reward);
    // Their shop may be closed by the time the mail is collected.
    for (const char* key : {"store", HolidayShopRows::kTokenKey}) {
        if (!mail[prize].has(key)) continue;
        // Adds to chips already in the prize, and has to read the tokens before the next line
        // clears them.
        merge(call, mail[prize], {{"chips", mail[prize][key].number() / HolidayShop::kTokensPerChip}});
        mail[prize].set(key, {});
    }
}

Value PassMail::collect(Call& call, const Value& mail)
{
    std::string type = call.fields["prize_type"].text();
    Value prize = mail[type];
    // The name comes from the request, and the mail also has fields that are no prizes, such as
    // `purchase_flag`.
    if (!prize || !std::set<std::string>{"all_pass", "pass_rank", "piggy"}.contains(type))
        return call.refuse("no_prize");
    // Cleared before the grant, so a second request finds nothing.
    mail.set(type, {});
    if (type == "all_pass") mail.set("purchase_flag", {});
    if (type == "pass_rank") mail.set("pass_rank_place", {});
    return call.grant(prize);
}
