/*
 * Removes chosen fields from the server's replies before the client gets them. The step hooks into
 * the local network's meddle function; each reply is copied, its top level is matched against
 * every field, and tables on the way to a deeper field are searched recursively.
 */
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>
#include <cctype>

namespace {

/// Events' states lie below their ids; any other number is a place in a list, or names one of many.
bool isPlace(const std::string& path, const std::string& key)
{
    // Below "activity_data" the id 50081 keeps its name, while key 3 below
    // "activity_data.50081.list" becomes "*".
    return path != "activity_data" &&
           !std::ranges::any_of(key, [](unsigned char c) { return std::isalpha(c); });
}

void leaveOut(const Value& table, const std::string& path, const std::string& untold)
{
    Value all = table.deepCopy(); // the table changes on the way
    for (const auto& [key, value] : all.fields()) {
        // The dot added to the prefix below keeps "card" from being taken for the start of
        // "card_system.level".
        std::string name = key.toText(), place = path + "." + (isPlace(path, name) ? "*" : name);
        if (place == untold)
            table.set(key, {});
        else if (table[key].isTable() && untold.starts_with(place + "."))
            leaveOut(table[key], place, untold);
    }
}

void leaveOutOfMessage(const std::string& command, const Value& message, const std::string& untold)
{
    // Rewards nested in a reply are treated as messages of their own, so the same field names
    // apply in them.
    if (message["accumulate_reward"].isTable())
        leaveOutOfMessage(command, message["accumulate_reward"], untold);
    if (message["list"][1].isTable()) leaveOutOfMessage(command, message["list"][1], untold);
    Value all = message.deepCopy();
    for (const auto& [key, value] : all.fields()) {
        // Updates of events are matched under the name of the full block, so one field covers
        // both.
        std::string name = key.toText(), block = name == "activity_data_updated" ? "activity_data" : name;
        if (untold == block || untold == command + ":" + name)
            message.set(key, {});
        else if (message[key].isTable() && untold.starts_with(block + "."))
            leaveOut(message[key], block, untold);
    }
}

void neverTell(Scenario& scenario, Scenario::Line& line)
{
    std::vector<std::string> fields;
    while (!line.empty()) fields.push_back(line.word());
    LocalNetwork& network = scenario.server().network();
    // An earlier hook is kept and gets the reduced copy, so several of these steps add up.
    network.meddle = [fields, earlier = network.meddle](const std::string& command, const Value& reply) {
        Value told = reply.deepCopy();
        for (const std::string& field : fields) leaveOutOfMessage(command, told, field);
        return earlier ? earlier(command, told) : told;
    };
}

const bool untoldStep = [] {
    Scenario::addStep(
        "untold",
        "untold FIELD…: from now on the server never tells these, as \"card_system.level\", "
        "\"activity_data.50081.list.*.coins\" or, of one command's replies, \"collect_coins:win\"",
        neverTell);
    return true;
}();

} // namespace
