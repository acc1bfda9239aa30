/*
 * Keeps two registries that fill up as static objects are constructed: commands by name, and
 * additions by command. GameServer finds the function for a message in the first; after an answer
 * that was not refused, makeAll() runs that command's additions in order.
 */
#include "server/Command.h"

#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>

namespace {

// Made at the first call, since Command objects in other source files may be constructed before
// the globals here.
std::map<std::string, const Command*, std::less<>>& knownCommands()
{
    static std::map<std::string, const Command*, std::less<>> commands;
    return commands;
}

using AdditionPlace = std::tuple<int, std::string, int>; // rank, file, line

struct KnownAddition {
    Addition::Add add;
    std::string folder;
};

std::multimap<AdditionPlace, KnownAddition>& additionsTo(std::string_view command)
{
    static std::map<std::string, std::multimap<AdditionPlace, KnownAddition>> additions;
    return additions[std::string(command)];
}

} // namespace

Command::Command(const char* name, Answer command, Kind kindOf, CodePlace where)
    : answer(command), kind(kindOf), folder(folderOf(where))
{
    if (!knownCommands().emplace(name, this).second)
        throw std::logic_error(std::string("two answers to the command ") + name);
}

const Command* Command::find(std::string_view name)
{
    auto found = knownCommands().find(name);
    return found == knownCommands().end() ? nullptr : found->second;
}

std::vector<std::string> Command::names()
{
    std::vector<std::string> names;
    for (const auto& [name, command] : knownCommands()) names.push_back(name);
    return names;
}

std::string Command::folderOf(CodePlace where)
{
    // "server/commands/Raffle/Raffle.cpp" gives "Raffle".
    return std::filesystem::path(where.file).parent_path().filename();
}

Addition::Addition(const char* command, Add add, int rank, CodePlace where)
{
    std::string_view file = where.file;
    additionsTo(command).emplace(AdditionPlace(rank, file.substr(file.rfind('/') + 1), where.line),
                                 KnownAddition{add, Command::folderOf(where)});
}

void Addition::makeAll(std::string_view command, Call& call, const Value& reply)
{
    std::string feature = call.feature;
    for (const auto& [place, addition] : additionsTo(command)) {
        // Each addition runs under its own feature's folder; the command's is put back after the
        // last.
        call.feature = addition.folder;
        addition.add(call, reply);
    }
    call.feature = feature;
}
