#pragma once

#include "server/Player.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

/// All players, in a file. A player is one object for everybody as long as somebody holds it.
class Players {
public:
    /// Throws when the file can't be used.
    explicit Players(const std::string& path);
    ~Players();
    Players(const Players&) = delete;
    Players& operator=(const Players&) = delete;

    std::shared_ptr<Player> create(std::string_view device);
    std::shared_ptr<Player> get(int64_t id);
    /// Null when there is none.
    std::shared_ptr<Player> byCredential(std::string_view credential);
    /// By an account on a platform ("google"), which was given to the player.
    std::shared_ptr<Player> byAccount(std::string_view platform, std::string_view id);
    /// Of a device, the latest login first.
    std::vector<std::shared_ptr<Player>> ofDevice(std::string_view device);

    void save(const Player& player);
    /// As it was saved last.
    void restore(Player& player);
    /// A new secret by which a device proves who plays. Only its digest is kept.
    std::string issueCredential(const Player& player);

private:
    struct Query;
    std::vector<int64_t> find(const char* query, std::string_view text, std::string_view second = {});

    sqlite3* base_ = nullptr;
    std::map<int64_t, std::weak_ptr<Player>> known_;
};
