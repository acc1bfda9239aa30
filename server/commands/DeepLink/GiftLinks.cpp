#include "server/Command.h"
#include "server/Days.h"

namespace {

struct Gift {
    const char* link;
    const char* kind; // "gift" or "bonus"
    double coins;
    bool isVvip = false, isDaily = false;
};

const Gift kGifts[] = {
    {"gift_welcome", "gift", 500000},
    {"gift_daily", "gift", 200000, false, true},
    {"gift_carnival", "gift", 2000000, true},
    {"bonus_thanks", "bonus", 300000},
};

const Gift* find(const Value& link)
{
    for (const Gift& gift : kGifts)
        if (link.text() == gift.link) return &gift;
    return nullptr;
}

Value check(Call& call)
{
    const Gift* gift = find(call.fields["link"]);
    if (!gift) return {{"result", "invalid"}};
    Value reply{
        {"result", gift->kind}, {"vvip", gift->isVvip ? 1 : 0}, {"rewards", {{"coins", gift->coins}}}};
    Value collected = call.player().data["gift_links"][gift->link];
    double next = gift->isDaily ? Days::next(collected.number()) - call.now() : 0;
    if (!collected.exists() || (gift->isDaily && next <= 0)) return call.reply(reply);
    reply.set("result", "collected");
    reply.set("next", next);
    return call.reply(reply);
}

Value collect(Call& call)
{
    Value state = check(call);
    if (state["result"].text() != "gift" && state["result"].text() != "bonus")
        return {{"rewards", Value::table()}};
    call.player().of("gift_links").set(call.fields["link"], call.now());
    call.player().coins += state["rewards"]["coins"].number();
    return {{"rewards", state["rewards"]}};
}

const Command commands[] = {
    {"check_gift_link", check},
    {"collect_gift_link", collect},
};

} // namespace
