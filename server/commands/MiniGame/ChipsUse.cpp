/*
 * Answers the command "consume_chips" by running the use registered under the request's type, and
 * adds that type and the chips left to its reply.
 */
#include "server/commands/MiniGame/ChipsUse.h"

#include <stdexcept>

namespace {

std::map<std::string, Command::Answer>& usesOfChips()
{
    // Being local, the map is built at its first use, so ChipsUse objects in other source files
    // can register at start-up in any order.
    static std::map<std::string, Command::Answer> uses;
    return uses;
}

Value consumeChips(Call& call)
{
    auto use = usesOfChips().find(call.fields["type"].text());
    if (use == usesOfChips().end()) return call.refuse("unknown_type");
    Value reply = use->second(call);
    reply.set("type", use->first);
    reply.set("chips", call.player().chips);
    return reply;
}

const Command consumeChipsCommand("consume_chips", consumeChips);

} // namespace

ChipsUse::ChipsUse(const char* type, Command::Answer answer)
{
    if (!usesOfChips().emplace(type, answer).second)
        throw std::logic_error(std::string("two uses of chips are called ") + type);
}

bool ChipsUse::pay(Call& call, double chips)
{
    if (call.player().chips < chips) return false;
    call.player().chips -= chips;
    return true;
}
