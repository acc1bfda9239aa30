/*
 * Keeps one tree of tables for the whole program and reads, writes and merges it by dotted paths.
 * For a write by path, holder() walks down to the table of the last segment, and write() then
 * tells the watcher, passes the value to Keeper::check() and stores it. Merging tells the watcher
 * but sets the fields itself, without that check, and copyTable() does neither.
 */
#include "src/Model/DataCenter.h"

#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"
#include "src/Network/Keeper.h"

#include <algorithm>
#include <cmath>

namespace {

struct Roots {
    Value roots{{"ui", Value::table()},    {"config", Value::table()}, {"user", Value::table()},
                {"extra", Value::table()}, {"theme", Value::table()},  {"ctl", Value::table()}};
    DataCenter::Watcher watcher;

    Roots()
    {
        Value unlockLevels{{"theme_promotion", 20}, {"weekly_rank", 30}, {"lobby_favourite", 35}};
        roots["config"].set("system_unlock_level", unlockLevels);
        roots["config"].set("guide_theme_id", 12002);
    }
};

Roots& store()
{
    return Singles::get<Roots>();
}

void write(const char* what, const Value& table, std::string_view key, Value value, std::string_view path)
{
    // The watcher is told first, while the table still holds the old value and the new one has not
    // been moved away.
    if (store().watcher) store().watcher(what, std::string(path), table[key], value);
    Keeper::check(path, value);
    table.set(key, std::move(value));
}

/// The key under which a middle segment of a path is found, or nothing.
Value keyOf(const Value& table, std::string_view segment)
{
    double number;
    // The text key wins: "50028" is looked up as text, and only then as the number 50028.
    if (table.has(segment)) return segment;
    return parseNumber(segment, number) && table.has(number) ? Value(number) : Value();
}

/// The table that holds the last segment of a path, which is left in `path`.
Value holder(std::string_view& path, bool makeMissing)
{
    size_t dot = path.find('.');
    Value table = store().roots[path.substr(0, dot)];
    // A path without a dot names a root alone, so set() cannot replace a root.
    if (dot == path.npos || !table.isTable()) {
        logs::debug("no place in the data store: " + std::string(path));
        return {};
    }
    path.remove_prefix(dot + 1);
    // For "user.activity_data.50028" the root is already cut off; the loop enters `activity_data`
    // and leaves "50028" in `path`.
    while ((dot = path.find('.')) != path.npos) {
        std::string_view segment = path.substr(0, dot);
        Value key = keyOf(table, segment);
        if (!table[key].isTable()) { // the server may have told nonsense there
            if (!makeMissing) return {};
            // A key that was found keeps its form, text or number. The new table then replaces the
            // wrong value instead of standing beside it under a second key.
            if (!key.exists()) key = segment;
            table.set(key, Value::table());
        }
        table = table[key];
        path.remove_prefix(dot + 1);
    }
    return table;
}

void merge(const Value& target, const Value& data, const std::string& path)
{
    const auto& watcher = store().watcher;
    for (const auto& [key, value] : data.fields()) {
        // The path is put together only for a watcher, which spares the work in large merges.
        std::string place = watcher ? path + "." + key.toText() : "";
        Value old = target[key];
        if (watcher) watcher("深拷贝数据更新", place, old, value);
        // Merging {a: {y: 2}} into {a: {x: 1}} gives {a: {x: 1, y: 2}}. The old table is changed
        // in place, so whoever holds it sees the new fields.
        if (old.isTable() && value.isTable())
            merge(old, value, place);
        else
            target.set(key, value);
    }
}

} // namespace

Value DataCenter::get(std::string_view path, Value otherwise)
{
    Value found = store().roots.at(path);
    return found ? found : otherwise;
}

void DataCenter::set(std::string_view path, Value value, bool ignoreNil)
{
    // holder() shortens the view it is given, so it gets a copy; the watcher and the check need
    // the full path.
    std::string_view key = path;
    Value table = holder(key, !ignoreNil);
    if (table.exists()) write("数据设置", table, key, std::move(value), path);
}

Value DataCenter::roots()
{
    return store().roots;
}

void DataCenter::updateUserData(std::string_view key, Value value)
{
    write("用户数据更新", store().roots["user"], key, std::move(value), "user." + std::string(key));
}

void DataCenter::updateUserData(const Value& user)
{
    // Anything but a table is ignored, since the other methods write into this root as a table.
    if (user.isTable()) write("用户数据更新", store().roots, "user", user, "user");
}

void DataCenter::updateConfigData(std::string_view key, Value value)
{
    write("配置数据更新", store().roots["config"], key, std::move(value), "config." + std::string(key));
}

void DataCenter::mergeUser(const Value& data)
{
    merge(store().roots["user"], data, "user");
}

void DataCenter::mergeAt(std::string_view path, const Value& data)
{
    std::string_view key = path;
    // Missing tables before the last segment are created here, even when there turns out to be
    // nothing to merge into.
    Value target = holder(key, true)[key];
    if (target.isTable()) merge(target, data, std::string(path));
}

void DataCenter::mergeInto(const Value& target, const Value& data)
{
    if (target.isTable()) merge(target, data, "");
}

void DataCenter::copyTable(const Value& target, const Value& source)
{
    if (!target.isTable()) return;
    for (const auto& [key, value] : source.fields()) target.set(key, value);
}

double DataCenter::getExpByLv(double level)
{
    // Level 1 gives 0 and level 2 gives 5200.
    return 4000 * level + 400 * level * level - 4400;
}

Value DataCenter::getLvUpRewards(const Value& level)
{
    double reached = (level.exists() ? level : get("user.personal_center.bingo_level")).toNumber();
    // The count is 50 up to level 29, as floor(2.9 + 3) * 10 is 50, then grows by 10 every ten
    // levels: 60 at level 30, 70 at 40.
    return Value::list({{{"itemId", 10001}, {"count", std::max(50.0, std::floor(reached / 10 + 3) * 10)}}});
}

bool DataCenter::sortFun(const Value& a, const Value& b)
{
    // Equal ids give false in both directions, as std::sort requires of its comparison.
    return a["itemId"].toNumber() > b["itemId"].toNumber();
}

void DataCenter::setWatcher(Watcher watcher)
{
    store().watcher = std::move(watcher);
}
