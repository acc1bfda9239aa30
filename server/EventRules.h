#pragma once

#include "server/Command.h"

/// What the server does when an event of the calendar begins and ends for a player. An event that needs no
/// more than its row in the calendar has no such line.
///
///     const EventRules raffleRules(Games::kLuckyLumo.id, {.begin = beginRaffle, .end = endRaffle});
///
/// Its commands get the state from Call::activity, and refuse when there is none.
class EventRules {
public:
    struct Hooks {
        /// Fills the state of a new run, which has `start_ts` and `end_ts`.
        std::function<void(Call& call, const Value& state)> begin = nullptr;
        /// Writes what the event sells, and what is still to be won. It runs after `begin` and at each login,
        /// since prices may have changed with an update or with the player's bets.
        std::function<void(Call& call, const Value& state)> price = nullptr;
        /// Adds what the player has not collected to the event's entry of `inbox_expired_prize`. The entry
        /// may hold prizes of an earlier run; one that stays empty is dropped.
        std::function<void(Call& call, const Value& state, const Value& mail)> end = nullptr;
        /// Gives tokens to spend, to a player who tries the event out.
        std::function<void(Call& call, const Value& state)> supply = nullptr;
        /// The `gtype` of "set_activity_guide" whose first slot is the state's `guide_once`.
        std::string_view guide = {};
        /// The state's `day` has changed. It counts the days of the run from 1; the client is told the new
        /// state.
        void (*newDay)(Call& call, const Value& state) = nullptr;
        /// Answers "collect_activity" with Call::grant or Call::refuse; the reply then gets the state.
        /// Without this hook, the command pays the state's `prize`.
        Value (*collect)(Call& call, const Value& state) = nullptr;
        /// The same for "collect_inbox_expired_prize" and the event's entry of the inbox. It takes what it
        /// pays out of the entry, which is dropped when it is empty.
        std::function<Value(Call& call, const Value& mail)> collectMail = nullptr;
    };

    EventRules(int id, Hooks hooks, CodePlace where = CodePlace::current());
    /// Empty hooks for an event without a line.
    static const Hooks& of(int id);
    /// The commands that stand in the same folder as the event's rules.
    static std::vector<std::string> commandsOf(int id);

    /// For a command of all events: what it pays from here on is this event's (Call::feature).
    static void actFor(Call& call, int id);

    /// Ends the player's runs that are over and begins the new ones. Returns the runs of this moment.
    static std::vector<Calendar::Run> bringUpToDate(Call& call);
    /// Pays the descriptor in the table's field `prize` and removes it; refuses when there is none.
    static Value payPrize(Call& call, const Value& holder);
    /// Writes the event's state into a block of the reply. "activity_data_updated" is for replies to spins
    /// and purchases.
    static void tell(Call& call, int id, const Value& reply, const char* block = "activity_data");
};
