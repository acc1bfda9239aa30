#pragma once

#include "engine/core/Value.h"

#include <functional>
#include <string>
#include <string_view>

/// The store that all controllers share, read by dotted paths: "user.activity_data.50028".
///
/// The first segment names a root: `ui` (nodes kept for the whole run), `config`, `user`
/// (the player's data, mostly as the server sent it), `extra` (data of the application's
/// own), `theme` and `ctl` (controllers by name). Tables are the stored ones, not
/// copies. A login replaces the whole `user` root: hold paths, never tables.
class DataCenter {
public:
    /// Returns the value at the path, or `otherwise` when it is missing or false.
    static Value get(std::string_view path, Value otherwise = {});
    /// Writes under the last segment as a text key; a null value removes it. Missing tables on the path are
    /// created; with `ignoreNil` the write is skipped instead.
    static void set(std::string_view path, Value value, bool ignoreNil = false);
    static Value roots();

    static void updateUserData(std::string_view key, Value value);
    /// Replaces the whole `user` root.
    static void updateUserData(const Value& user);
    static void updateConfigData(std::string_view key, Value value);

    /// Merging takes over what is new, goes into tables that both have, replaces the rest and removes
    /// nothing; a shorter list leaves the end of the longer one. New tables are shared with `data`.
    static void mergeUser(const Value& data);
    /// Merges into the table at the path. Does nothing when there is no table.
    static void mergeAt(std::string_view path, const Value& data);
    static void mergeInto(const Value& target, const Value& data);
    /// Copies the fields of a table into another, which then shares what lies deeper.
    static void copyTable(const Value& target, const Value& source);

    static double getExpByLv(double level);
    /// The rewards of a level-up; by default for the player's own level.
    static Value getLvUpRewards(const Value& level = {});
    /// For sorting: the larger `itemId` first.
    static bool sortFun(const Value& a, const Value& b);

    /// A debugging callback for every change: what happened, the path, and both values.
    using Watcher = std::function<void(const char* what, const std::string& path, const Value& before,
                                       const Value& after)>;
    static void setWatcher(Watcher watcher);
};
