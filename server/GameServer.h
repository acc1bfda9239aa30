#pragma once

#include "engine/core/Random.h"
#include "engine/core/Value.h"
#include "server/Calendar.h"
#include "server/Players.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <string_view>

class GameServer;

/// One client that is connected.
class Guest {
public:
    using Send = std::function<void(std::string_view command, const Value& fields)>;
    explicit Guest(Send sender) : send(std::move(sender)) {}

    const Send send;
    std::shared_ptr<Player> player; // null before the login
    bool isKicked = false;          // the player logged in elsewhere
    double heard = 0;               // clock time of the client's latest message
    std::string programme;          // the events that the client was told of
};

/// What a command gets to work with (see Command.h).
class Call {
public:
    Call(GameServer& owner, Guest& sender, std::string_view name, const Value& sent)
        : server(owner), guest(sender), command(name), fields(sent)
    {
    }

    GameServer& server;
    Guest& guest;
    const std::string command;
    const Value fields;
    /// The folder below server/commands/ of what runs now: the command, or another feature's Addition to it.
    std::string feature;

    Player& player() const;
    Random& random() const;
    /// Seconds since 1970.
    int64_t now() const;
    /// Books the rewards of a descriptor (server/Rewards.h) and returns the reply that tells of them. The
    /// command may add its own fields.
    Value grant(const Value& descriptor, double multiplier = 1);
    /// The reply to a request that is not allowed: the `error`, and the balances.
    Value refuse(std::string_view reason);
    bool isRefused = false;
    /// The player's state of an event (server/EventRules.h); null unless it runs now.
    Value activity(int id);

    /// The spin that the server has booked, for the additions to "batch_spin".
    struct Stake {
        int64_t theme = 0;
        double bet = 0;  // in free games, that of the spin that won them
        double paid = 0; // coins taken from the player; 0 in free games
        double win = 0;
        bool isFree = false;
    };
    Stake stake;

    /// Returns the reply with a scenario's overrides applied. Commands that book by hand read their amounts
    /// from it.
    Value reply(const Value& own);
    /// Sends another message to the same client, after the reply.
    void push(std::string_view name, const Value& sent) { pushes_.push_back({std::string(name), sent}); }

private:
    friend class GameServer;
    bool isReplyFinal_ = false, hasReadCalendar_ = false;
    std::list<std::pair<std::string, Value>> pushes_;
};

/// The game's server: keeps the players and the rules of the games. It knows nothing of connections, so it
/// serves over TLS as well as in the client's own process.
class GameServer {
public:
    /// Players are kept in the folder.
    explicit GameServer(const std::string& folder, uint64_t seed);

    std::shared_ptr<Guest> enter(Guest::Send send);
    void receive(Guest& guest, const Value& message);
    /// True when the client has been silent for so long that it must be gone.
    bool isGone(const Guest& guest) const;

    Players& players() { return players_; }
    Random& random() { return random_; }
    Calendar calendar;
    /// Called with each new player, for tools that start at another level or purse.
    std::function<void(Player&)> onNewPlayer;
    /// Kicks other clients that are logged in as this guest's player.
    void kickOthers(const Guest& guest);
    /// Overrides these fields in the next reply to the command; several calls queue up. The value "\0"
    /// removes a field.
    void lay(const std::string& command, const Value& fields) { laid_[command].push_back(fields); }
    /// The next such command is not run, and gets these fields as its reply.
    void refuse(const std::string& command, const Value& fields) { refusals_[command] = fields; }
    bool willRefuse(const std::string& command) const { return refusals_.contains(command); }

private:
    friend class Call;
    Value answer(Call& call);
    Value answerOnce(Call& call);

    std::string folder_;
    Players players_;
    Random random_;
    std::list<std::weak_ptr<Guest>> guests_;
    std::map<std::string, std::list<Value>> laid_;
    std::map<std::string, Value> refusals_;
};
