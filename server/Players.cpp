/*
 * Stores players as JSON records in an SQLite table, beside a table that leads from the digests of
 * credentials to players. The searches collect ids by SQL and hand them to get(), which returns
 * the object already in use or loads one. The map of known players holds weak pointers, so an
 * object lives only as long as somebody uses it, and changes made after create() reach the file
 * through save().
 */
#include "server/Players.h"

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/io/FileFault.h"
#include "engine/io/Files.h"
#include "engine/io/PrivateFolder.h"

#include <openssl/rand.h>
#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

#include <sys/stat.h>

namespace fs = std::filesystem;

/// One statement with its values, run and freed.
struct Players::Query {
    sqlite3* base;
    sqlite3_stmt* statement = nullptr;
    int bound = 0;

    Query(sqlite3* owner, const char* text) : base(owner)
    {
        // If this throws, the destructor doesn't run; nothing leaks, because SQLite sets the
        // statement to null when preparing fails.
        check(sqlite3_prepare_v2(base, text, -1, &statement, nullptr) == SQLITE_OK);
    }
    ~Query() { sqlite3_finalize(statement); }
    Query(const Query&) = delete;

    void check(bool isGood) const
    {
        if (!isGood) throw std::runtime_error(std::string("players: ") + sqlite3_errmsg(base));
    }
    Query& with(int64_t number)
    {
        // SQLite counts parameters from 1, so the calls must follow the order ?1, ?2 and so on.
        sqlite3_bind_int64(statement, ++bound, number);
        return *this;
    }
    Query& with(std::string_view text)
    {
        // SQLITE_TRANSIENT has SQLite copy the text, which may be gone before step().
        sqlite3_bind_text64(statement, ++bound, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
        return *this;
    }
    /// False after the last row.
    bool step() const
    {
        int result = sqlite3_step(statement);
        check(result == SQLITE_ROW || result == SQLITE_DONE);
        return result == SQLITE_ROW;
    }
    std::string text(int column) const
    {
        auto bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        // SQL's NULL arrives as a null pointer, from which no string may be made. The copy is
        // needed because the bytes last only until the next step.
        return bytes ? bytes : "";
    }
};

namespace {

// The id, device and last login are left out, as they have columns of their own.
Value pack(const Player& player)
{
    return {{"name", player.name},
            {"coins", player.coins},
            {"chips", player.chips},
            {"level", player.level},
            {"experience", player.experience},
            {"registered", player.registered},
            {"loginCount", player.loginCount},
            {"data", player.data}};
}

std::string adviceOnDamage(const std::string& path)
{
    return familiarPath(path) + ", which holds your game, is damaged: put a copy of its folder in place of "
                                "that, or move the folder away to begin anew.";
}

/// Throws when the record is no JSON or lacks a number that every player has.
Value parseRecord(const std::string& record, int64_t id, const std::string& path)
{
    auto [packed, error] = json::parse(record);
    // The first error stands, since later fields are only looked at while there is none.
    for (const char* field : {"coins", "chips", "level", "experience"})
        if (error.empty() && !packed[field].isNumber()) error = std::string(field) + " is no number";
    if (!error.empty())
        throw DamagedRecord("the record of player " + std::to_string(id) + " is unreadable: " + error,
                            adviceOnDamage(path));
    return packed;
}

// Expects a record that parseRecord() has passed. Without a table of data the player gets an empty
// one, as Player::of() sets fields in it.
void unpack(const Value& packed, Player& player)
{
    player.name = packed["name"].text();
    player.coins = packed["coins"].number();
    player.chips = packed["chips"].number();
    player.level = packed["level"].integer();
    player.experience = packed["experience"].number();
    player.registered = packed["registered"].integer();
    player.loginCount = packed["loginCount"].integer();
    player.data = packed["data"].isTable() ? packed["data"] : Value::table();
}

/// What is damaged stays as it is.
sqlite3* openBase(const std::string& path)
{
    const char* setup = "pragma journal_mode = wal; pragma synchronous = normal;"
                        "create table if not exists players (id integer primary key, device text not null,"
                        " login integer not null, data text not null);"
                        "create index if not exists devices on players (device);"
                        "create table if not exists credentials"
                        " (digest text primary key, player integer not null) without rowid;"
                        "pragma user_version = 1;"; // written each time, which shows that it can be
    // A nonzero return makes sqlite3_exec() end with SQLITE_ABORT, so any finding other than "ok"
    // counts as damage below.
    auto isOk = [](void*, int, char** words, char**) { return words[0] == std::string_view("ok") ? 0 : 1; };
    sqlite3* base = nullptr;
    auto keepLog = [&base](int keeps) { // when it closes, else the log is folded into the file
        sqlite3_db_config(base, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, keeps, nullptr);
    };
    std::error_code none;
    // SQLite would take an empty file for a new database, so its size is looked at first. For a
    // missing file file_size() gives no zero, and opening creates it.
    int result = fs::file_size(path, none) == 0 ? SQLITE_NOTADB : sqlite3_open(path.c_str(), &base);
    if (result == SQLITE_OK) {
        sqlite3_busy_timeout(base, 2000);
        // Until the setup has succeeded, closing must not write the log into a file that may be
        // damaged.
        keepLog(true);
        result = sqlite3_exec(base, "pragma quick_check(1)", isOk, nullptr, nullptr);
    }
    if (result == SQLITE_OK) result = sqlite3_exec(base, setup, nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) {
        keepLog(false);
        return base;
    }
    sqlite3_close(base);
    bool isDamaged = result == SQLITE_ABORT || result == SQLITE_NOTADB || result == SQLITE_CORRUPT;
    // Other results, such as a lock that outlasts the two seconds, don't mean damage and get no
    // advice to replace the file.
    if (!isDamaged) throw fileFault(path);
    throw std::runtime_error(adviceOnDamage(path));
}

} // namespace

Players::Players(const std::string& path) : path_(path)
{
    makePrivateFolder(fs::path(path).parent_path());
    if (!fs::exists(path)) { // it appears complete, so that an empty file is a damaged one
        std::string fresh = path + ".new";
        Files::removePath(fresh);
        // Closing folds the log into the file, so the rename below moves a complete database.
        sqlite3_close(openBase(fresh));
        std::error_code none;
        fs::rename(path + "-wal", path + "-wal.old", none); // of one that was moved away; it would be applied
        fs::rename(fresh, path);
    }
    base_ = openBase(path);
    // The log and its index hold players' data too. They may not exist, so the result of chmod is
    // ignored.
    for (const char* ending : {"", "-wal", "-shm"}) chmod((path + ending).c_str(), S_IRUSR | S_IWUSR);
}

Players::~Players()
{
    sqlite3_close(base_);
}

std::shared_ptr<Player> Players::create(std::string_view device)
{
    auto player = std::make_shared<Player>();
    player->device = device;
    // The highest id plus one is taken, so the first player gets 100001.
    Query(base_, "insert into players (id, device, login, data) values"
                 " ((select coalesce(max(id), 100000) + 1 from players), ?1, 0, ?2)")
        .with(device)
        .with(json::write(pack(*player)))
        .step();
    // An integer primary key is SQLite's rowid, so this is the id just chosen.
    player->id = sqlite3_last_insert_rowid(base_);
    known_[player->id] = player;
    return player;
}

std::shared_ptr<Player> Players::get(int64_t id)
{
    // An unknown id gets an empty entry here, which locks to null just like one whose player is no
    // longer in use.
    if (auto player = known_[id].lock()) return player;
    auto player = std::make_shared<Player>();
    player->id = id;
    restore(*player);
    known_[id] = player;
    return player;
}

void Players::restore(Player& player)
{
    Query query(base_, "select device, login, data from players where id = ?1");
    // An id without a row throws too, but as a plain runtime_error.
    query.check(query.with(player.id).step());
    // Parsing comes before any assignment, so a damaged record leaves the player's fields
    // untouched.
    unpack(parseRecord(query.text(2), player.id, path_), player);
    player.device = query.text(0);
    player.lastLogin = sqlite3_column_int64(query.statement, 1);
}

std::vector<int64_t> Players::find(const char* query, std::string_view text, std::string_view second)
{
    std::vector<int64_t> ids;
    Query rows(base_, query);
    // Where the query has only ?1, SQLite refuses the second value and keeps the first.
    rows.with(text).with(second);
    while (rows.step()) ids.push_back(sqlite3_column_int64(rows.statement, 0));
    return ids;
}

std::shared_ptr<Player> Players::byCredential(std::string_view credential)
{
    if (credential.empty()) return nullptr;
    auto ids = find("select player from credentials where digest = ?1", Digest::sha256(credential));
    return ids.empty() ? nullptr : get(ids.front());
}

std::shared_ptr<Player> Players::byAccount(std::string_view platform, std::string_view id)
{
    // For "google" the path is $.data.accounts.google. The json_valid() test keeps a damaged
    // record from failing the search for everybody else.
    auto ids = find(
        "select id from players where json_valid(data) and json_extract(data, '$.data.accounts.' || ?1) = ?2",
        platform, id);
    return ids.empty() ? nullptr : get(ids.front());
}

std::vector<std::shared_ptr<Player>> Players::ofDevice(std::string_view device)
{
    std::vector<std::shared_ptr<Player>> players;
    for (int64_t id : find("select id from players where device = ?1 order by login desc, id desc", device))
        players.push_back(get(id));
    return players;
}

void Players::save(const Player& player)
{
    std::string record = json::write(pack(player));
    // Reading the record back before the update means that one with unusable numbers throws while
    // the stored row is still the old one.
    parseRecord(record, player.id, path_);
    Query(base_, "update players set device = ?1, login = ?2, data = ?3 where id = ?4")
        .with(player.device)
        .with(player.lastLogin)
        .with(record)
        .with(player.id)
        .step();
}

std::string Players::issueCredential(const Player& player)
{
    unsigned char bytes[32];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random numbers");
    std::string credential = Digest::sha256({reinterpret_cast<char*>(bytes), sizeof bytes});
    Query(base_, "insert into credentials values (?1, ?2)")
        .with(Digest::sha256(credential))
        .with(player.id)
        .step();
    return credential;
}
