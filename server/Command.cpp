#include "server/Command.h"

#include <map>
#include <stdexcept>
#include <string>

namespace {

std::map<std::string, const Command*, std::less<>>& commands()
{
    static std::map<std::string, const Command*, std::less<>> commands;
    return commands;
}

std::multimap<std::string, Addition::Add, std::less<>>& additions()
{
    static std::multimap<std::string, Addition::Add, std::less<>> additions;
    return additions;
}

} // namespace

Command::Command(const char* name, Answer command, Kind kindOf) : answer(command), kind(kindOf)
{
    if (!commands().emplace(name, this).second)
        throw std::logic_error(std::string("two answers to the command ") + name);
}

const Command* Command::find(std::string_view name)
{
    auto found = commands().find(name);
    return found == commands().end() ? nullptr : found->second;
}

Addition::Addition(const char* command, Add add)
{
    additions().emplace(command, add);
}

void Addition::makeAll(std::string_view command, Call& call, const Value& reply)
{
    auto [first, end] = additions().equal_range(command);
    for (auto addition = first; addition != end; ++addition) addition->second(call, reply);
}
