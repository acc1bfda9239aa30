#pragma once

#include "src/Network/Waiters.h"
#include "src/Systems/CommonRewards/Prize.h"

#include <list>

/// The moves that are under way, in a game whose player need not wait for one to make the next. It does for
/// several requests what a Claim does for one, and applies their replies in the order of the requests, one
/// every 1/30 s. A move without a reply holds back the later ones only until its time limit, a lost
/// connection or a new login; the Balance is then refreshed.
///
/// A request has a `pos`, which its reply may repeat; one that does not answers the earliest move. Where no
/// reply names a place, `place` is null, and each move knows its reply by what that tells of the board. A
/// refusal may have a MoveRefusal as its `code`.
class MoveQueue : public Object {
public:
    using Apply = std::function<void(const Prize& prize, const Once<Prize>& answered)>;
    /// Whether a reply is this move's own, where the place does not tell.
    using IsOwn = std::function<bool(const Value& reply)>;

    MoveQueue(std::string command, Apply apply, const char* place = "pos",
              Refusal::Test refuses = Refusal::usual);

    /// `answered` is dropped when the move is refused or its reply is lost.
    void send(const Value& request, Once<Prize> answered, IsOwn isOwn = {});
    void receive(const Value& reply);
    /// No move waits for its reply.
    bool empty() const { return moves_.empty(); }
    void clear() { moves_.clear(); }

private:
    struct Move {
        Value pos;
        IsOwn isOwn;
        Value reply;
        Once<Prize> answered;
        int balanceNumber;
        Balance::Hold hold;
        Waiters::Ticket patience;

        bool isOverdue() const { return !patience->ended; }
    };

    void applyNext();
    void giveUpHead();

    std::string command_;
    Apply apply_;
    const char* place_;
    Refusal::Test refuses_;
    std::list<Move> moves_;
    double replyOwedUntil_ = 0; // on the clock: the reply to a move that was given up may still come
};
