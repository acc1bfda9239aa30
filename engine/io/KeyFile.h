/*
 * Keeps texts by key in an SQLite table: the constructor opens the database and prepares three
 * statements, which get, set and remove run until the destructor finalizes them.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

/// A key-value file of texts. What was set survives when the program is killed.
class KeyFile {
public:
    explicit KeyFile(const std::string& path);
    ~KeyFile();
    KeyFile(const KeyFile&) = delete;
    KeyFile& operator=(const KeyFile&) = delete;

    std::optional<std::string> get(std::string_view key);
    void set(std::string_view key, std::string_view text);
    void remove(std::string_view key);

private:
    bool open();
    void close();
    bool run(sqlite3_stmt* statement, std::string_view key, const std::string_view* text = nullptr);

    std::string path_;
    sqlite3* base_ = nullptr;
    // While null, as after a failed opening, get() finds nothing.
    sqlite3_stmt *get_ = nullptr, *set_ = nullptr, *remove_ = nullptr;
};
