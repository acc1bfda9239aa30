/*
 * Turns the server's messages into changes of the stored player. take() hands registered blocks to
 * takeBlock() and events' states to takeStates() or, for a keepalive without a new level,
 * takeAllStates(). There after() builds a new value from the stored and the told one, and store()
 * writes it. The rules come from a table that KeptBlock objects fill. A flag that store() raises
 * while it writes lets check() tell these writes from those of others.
 */
#include "src/Network/Keeper.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "src/Model/DataCenter.h"
#include "src/Network/ReplyOrder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace {

using Storing = Keeping::Storing;

constexpr const char* kStates = "activity_data"; // of the events, by their ids
constexpr const char* kWholeStates = "activity_data_updated";

// Made on first use, because KeptBlock objects with static storage in other files may be built
// before the statics of this one.
std::map<std::string, Keeping, std::less<>>& keptBlocks()
{
    static std::map<std::string, Keeping, std::less<>> blocks;
    return blocks;
}

std::set<std::string, std::less<>>& heldBack()
{
    static std::set<std::string, std::less<>> commands;
    return commands;
}

bool isStoring = false;

void store(const std::string& name, const Value& block)
{
    isStoring = true;
    DataCenter::set("user." + name, block);
    isStoring = false;
}

bool contains(const std::vector<std::string>& names, const Value& name)
{
    return std::ranges::any_of(names, [&](const std::string& known) { return name == Value(known); });
}

/// An empty table may be either; it has nothing to merge.
bool isMap(const Value& value)
{
    return value.isTable() && value.count() > value.length();
}

// Changes `stored` in place, so the caller passes a copy. `wholeFields` counts at the first level
// only, as deeper levels use the default rules. With {a: {x: 1, y: 2}} stored and {a: {x: 5}}
// told, Deep gives {a: {x: 5, y: 2}}; TopLevel, or `a` among the `wholeFields`, gives {a: {x: 5}}.
void merge(const Value& stored, const Value& told, const Keeping& keeping)
{
    static const Keeping deep;
    for (const auto& [name, field] : told.fields()) {
        bool isMerged = keeping.storing == Storing::Deep && isMap(field) && isMap(stored[name]) &&
                        !contains(keeping.wholeFields, name);
        isMerged ? merge(stored[name], field, deep) : stored.set(name, field.deepCopy());
    }
}

Value stored(const std::string& name)
{
    return DataCenter::get("user").at(name);
}

/// What the store has after a message has told this.
Value after(const Value& before, const Value& told, const Keeping& keeping, bool isWhole)
{
    if (!told.isTable() || !before.isTable()) return told.deepCopy();
    if (!isWhole && keeping.storing != Storing::Whole) {
        if (!isMap(before) && !before.empty()) return told.deepCopy(); // a list
        Value block = before.deepCopy();
        merge(block, told, keeping);
        return block;
    }
    // Also reached with Deep or TopLevel when the command tells the whole block, so `keptFields`
    // outlive that too.
    Value block = told.deepCopy();
    for (const std::string& field : keeping.keptFields)
        if (!told.has(field)) block.set(field, before[field].deepCopy());
    return block;
}

void takeBlock(const std::string& command, const std::string& name, const Value& told, const Keeping& keeping)
{
    Value before = stored(name);
    if (ReplyOrder::getInstance().isOvertaken()) return;
    // A plain false empties the block. The next test would drop it as nonsense while a table is
    // stored, so this one comes first.
    if (told == false) return store(name, {});
    if (before.isTable() && !told.isTable()) return; // nonsense, or another feature's field of that name
    Value selected = keeping.select && told.isTable() ? keeping.select(told, before) : told;
    store(name, after(before, selected, keeping, contains(keeping.wholeIn, command)));
}

/// The key of an event's state, or nothing: a number there is what a spin has earned for some event.
std::string eventOf(const Value& key, const Value& state)
{
    // -1 stands for a key that is no number. The text is tested too, since a dot would add a level
    // to the path: "12" passes, "2.5" and "3.0" do not.
    double id = key.toNumber(-1);
    bool isId = id >= 0 && id == std::floor(id) && key.toText().find('.') == std::string::npos;
    return isId && state.isTable() ? key.toText() : "";
}

const Keeping& keepingOf(const std::string& name)
{
    static const Keeping usual;
    auto own = keptBlocks().find(name);
    return own != keptBlocks().end() ? own->second : usual;
}

// Works on a copy because `complete` writes into what it gets, and the message must stay as it
// came.
Value completed(const std::string& name, const Value& told)
{
    Value copy = told.deepCopy();
    if (const Keeping& keeping = keepingOf(name); keeping.complete) keeping.complete(copy);
    return copy;
}

Value byId(const Value& states)
{
    Value copy = Value::table();
    for (const auto& [key, state] : states.fields())
        if (std::string id = eventOf(key, state); !id.empty())
            copy.set(id, completed(std::string(kStates) + "." + id, state));
    return copy;
}

// Does not ask whether the message was overtaken: each state is judged by its own `reply_no`. One
// numbered 40 is skipped when 42 is stored, while another 42 is taken again.
void takeStates(const std::string& command, const Value& message, const Value& states, bool areWhole)
{
    for (const auto& [key, told] : states.fields()) {
        std::string id = eventOf(key, told), name = std::string(kStates) + "." + id;
        Value before = id.empty() ? Value() : stored(name);
        if (id.empty() || ReplyOrder::isOlder(told, before)) continue;
        Keeping keeping = keepingOf(name);
        bool isWhole = areWhole || contains(keeping.wholeIn, command);
        if (command == "batch_spin" && keeping.storing == Storing::Whole)
            keeping.storing = Storing::TopLevel; // there, only `activity_data_updated` has whole states
        store(name, after(before, completed(name, told), keeping, isWhole));
        if (keeping.spellOut && before.isTable()) keeping.spellOut(message, before, stored(name));
    }
}

// The result replaces the whole table, so an event that the keepalive does not name disappears.
// The others carry over their `keptFields` from the stored states.
void takeAllStates(const Value& told)
{
    Value states = byId(told);
    for (const auto& [id, state] : states.fields()) {
        std::string name = std::string(kStates) + "." + id.text();
        states.set(id, after(stored(name), state, keepingOf(name), true));
    }
    store(kStates, states);
}

} // namespace

KeptBlock::KeptBlock(const std::string& name, Keeping keeping)
{
    keptBlocks().insert_or_assign(name, std::move(keeping));
}

void Keeper::take(const std::string& command, const Value& message)
{
    // The rest of the message is newer.
    for (const char* gift : {"accumulate_reward", "gift_data", "challenge_res"})
        if (message[gift].isTable()) take(command, message[gift]);
    for (const auto& [name, told] : message.fields())
        if (auto kept = name.isText() ? keptBlocks().find(name.text()) : keptBlocks().end();
            kept != keptBlocks().end())
            takeBlock(command, kept->first, told, kept->second);

    Value states = message[kStates], updated = message[kWholeStates];
    // That of a new level has only the events that it opens.
    if (command == "keepalive" && message["is_level_up"] != 1) {
        Value all = states.isTable() ? states : updated;
        if (all.isTable() && !ReplyOrder::getInstance().isOvertaken()) takeAllStates(all);
        return;
    }
    // The whole states go first and those of `activity_data` are laid over them, so for an event
    // in both the latter has the last word, unless it is older.
    takeStates(command, message, updated, true);
    takeStates(command, message, states, command == "collect_activity");
}

void Keeper::holdBack(const std::string& command)
{
    heldBack().insert(command);
}

bool Keeper::holdsBack(std::string_view command)
{
    return heldBack().contains(command);
}

// Blocks go in as they were told, without the merging and the `keptFields` of take(). Only the
// events' states are put under their ids and completed, on a copy.
void Keeper::takeAll(const Value& user)
{
    if (!user.isTable()) return;
    Value all = user.deepCopy();
    if (all.has(kStates)) all.set(kStates, byId(all[kStates]));
    DataCenter::updateUserData(all);
}

// Nothing of a stored block survives this, not even its `keptFields`. A name like
// "activity_data.12" gets the `complete` of that event.
void Keeper::replace(const Value& blocks)
{
    for (const auto& [name, block] : blocks.fields())
        store(name.toText(), name == Value(kStates) ? byId(block) : completed(name.toText(), block));
}

void Keeper::check(std::string_view path, const Value& value)
{
    constexpr std::string_view kUser = "user.";
    if (isStoring || value.empty() || !path.starts_with(kUser)) return;
    path.remove_prefix(kUser.size());
    // "activity_data" and "activity_data.12" count as the Keeper's, while "activity_data.12.spins"
    // has two dots and passes. A field inside a kept block passes as well, since the lookup needs
    // the block's exact name.
    bool isState = path.starts_with(kStates) && std::ranges::count(path, '.') < 2;
    if (isState || keptBlocks().contains(path))
        errors::report("only the Keeper stores what the server tells", std::string(path));
}
