#pragma once

#include "server/Player.h"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

/// A player's record can't be read. It names the player.
struct DamagedRecord : std::runtime_error {
    DamagedRecord(const std::string& fault, std::string whatToDo)
        : std::runtime_error(fault), advice(std::move(whatToDo))
    {
    }
    std::string advice; // a sentence for the player
};

/// All players, stored in a file. Lookups return the same object while it is in use, and throw a
/// DamagedRecord when its record is unreadable, which then stays as it is.
class Players {
public:
    /// Throws when the file can't be used; what it throws is a sentence for the player.
    explicit Players(const std::string& path);
    ~Players();
    Players(const Players&) = delete;
    Players& operator=(const Players&) = delete;

    std::shared_ptr<Player> create(std::string_view device);
    std::shared_ptr<Player> get(int64_t id);
    /// Returns null when no player has this credential.
    std::shared_ptr<Player> byCredential(std::string_view credential);
    /// Finds the player linked to an account on a platform ("google").
    std::shared_ptr<Player> byAccount(std::string_view platform, std::string_view id);
    /// The players of a device, the latest login first.
    std::vector<std::shared_ptr<Player>> ofDevice(std::string_view device);

    /// Throws, and keeps the stored record, when the new one could not be read back.
    void save(const Player& player);
    /// Reverts the player to the last saved state.
    void restore(Player& player);
    /// Creates a secret that a device logs in with. Only its digest is stored.
    std::string issueCredential(const Player& player);

private:
    struct Query;
    std::vector<int64_t> find(const char* query, std::string_view text, std::string_view second = {});

    std::string path_;
    sqlite3* base_ = nullptr;
    std::map<int64_t, std::weak_ptr<Player>> known_;
};
