#include "engine/io/KeyFile.h"

#include "engine/core/Log.h"
#include "engine/io/DamagedKeyFile.h"

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

#include <sys/stat.h>

namespace fs = std::filesystem;

namespace {

bool isDamaged(sqlite3* base)
{
    std::string found = "ok";
    auto hear = [](void* text, int, char** row, char**) {
        *static_cast<std::string*>(text) = row[0] ? row[0] : "";
        return 0;
    };
    int result = sqlite3_exec(base, "pragma quick_check(1)", hear, &found, nullptr);
    return result == SQLITE_NOTADB || result == SQLITE_CORRUPT || (result == SQLITE_OK && found != "ok");
}

/// Of a damaged file: a copy stays beside it for good.
std::string copyAside(const std::string& path)
{
    std::string copy = path + ".damaged";
    for (int i = 2; fs::exists(copy); ++i) copy = path + ".damaged" + std::to_string(i);
    fs::copy_file(path, copy);
    fs::permissions(copy, fs::perms::owner_read | fs::perms::owner_write);
    return copy;
}

/// A new file with what can be read takes the place of the damaged one at once, so that a program killed
/// meanwhile finds one of them.
void replaceDamaged(const std::string& path)
try {
    std::string copy = copyAside(path), fresh = path + ".new";
    auto entries = readDamagedKeyFile(path);
    fs::remove(fresh);
    {
        KeyFile file(fresh);
        for (const auto& [key, text] : entries) file.set(key, text);
    }
    if (readDamagedKeyFile(fresh).size() != entries.size()) throw std::runtime_error("the disk may be full");
    for (const char* part : {"-wal", "-shm"}) fs::remove(path + part);
    fs::rename(fresh, path);
    logs::error(path + " is damaged; " + std::to_string(entries.size()) +
                " entries of it could be read and are kept. The damaged file is now " + copy);
} catch (const std::exception& error) {
    logs::error(path + " is damaged and cannot be replaced: " + error.what());
}

} // namespace

KeyFile::KeyFile(const std::string& path) : path_(path)
{
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    bool isOpen = open();
    if (isDamaged(base_)) {
        close();
        replaceDamaged(path);
        isOpen = open(); // if it could not be replaced, parts of it may still serve
    }
    if (isOpen) return;
    close();
    logs::error("cannot open " + path);
}

KeyFile::~KeyFile()
{
    close();
}

bool KeyFile::open()
{
    // How long another game is waited for that writes, in milliseconds. Without the file, nothing is known.
    constexpr int kAtFirst = 5000, kLater = 200;
    if (sqlite3_open(path_.c_str(), &base_) != SQLITE_OK) return false;
    sqlite3_busy_timeout(base_, kAtFirst);
    // The disk is waited for only when the log is folded into the file: here, at the end, and after some
    // thousand sets, so that these hardly ever hold up a frame.
    const char* setup = "pragma journal_mode = wal; pragma synchronous = normal;"
                        "pragma wal_autocheckpoint = 8000; pragma wal_checkpoint(truncate);"
                        "create table if not exists entries"
                        "(key text primary key, text text not null) without rowid;"
                        "pragma user_version = 1;"; // the first write after the folding waits too
    auto prepare = [this](const char* text, sqlite3_stmt** statement) {
        return sqlite3_prepare_v3(base_, text, -1, SQLITE_PREPARE_PERSISTENT, statement, nullptr) ==
               SQLITE_OK;
    };
    if (sqlite3_exec(base_, setup, nullptr, nullptr, nullptr) != SQLITE_OK) return false;
    for (const char* part : {"", "-wal", "-shm"}) chmod((path_ + part).c_str(), S_IRUSR | S_IWUSR);
    sqlite3_busy_timeout(base_, kLater);
    return prepare("select text from entries where key = ?1", &get_) &&
           prepare("insert or replace into entries values (?1, ?2)", &set_) &&
           prepare("delete from entries where key = ?1", &remove_);
}

void KeyFile::close()
{
    for (sqlite3_stmt** statement : {&get_, &set_, &remove_}) {
        sqlite3_finalize(*statement);
        *statement = nullptr;
    }
    sqlite3_close(base_);
    base_ = nullptr;
}

/// True when a row came. The texts stay with the caller, who resets the statement before they go.
bool KeyFile::run(sqlite3_stmt* statement, std::string_view key, const std::string_view* text)
{
    if (!statement) return false;
    sqlite3_bind_text64(statement, 1, key.data(), key.size(), SQLITE_STATIC, SQLITE_UTF8);
    if (text) sqlite3_bind_text64(statement, 2, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
    int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) logs::error(path_ + ": " + sqlite3_errmsg(base_));
    return result == SQLITE_ROW;
}

std::optional<std::string> KeyFile::get(std::string_view key)
{
    std::optional<std::string> text;
    if (run(get_, key)) {
        auto bytes = static_cast<const char*>(sqlite3_column_blob(get_, 0));
        text.emplace(bytes ? bytes : "", static_cast<size_t>(sqlite3_column_bytes(get_, 0)));
    }
    sqlite3_reset(get_);
    return text;
}

void KeyFile::set(std::string_view key, std::string_view text)
{
    run(set_, key, &text);
    sqlite3_reset(set_);
}

void KeyFile::remove(std::string_view key)
{
    run(remove_, key);
    sqlite3_reset(remove_);
}
