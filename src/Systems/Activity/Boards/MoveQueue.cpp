#include "src/Systems/Activity/Boards/MoveQueue.h"

#include "engine/core/Clock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/MoveRefusal.h"
#include "src/Model/User.h"
#include "src/UI/Banner.h"

#include <algorithm>

bool MoveQueue::Move::isSettledBy(const Value& reply, const char* place) const
{
    return reply[place].sameAs(pos) && (!isOwn || isOverdue() || isOwn(reply));
}

void MoveQueue::send(const Value& request, Once<Prize> answered, IsOwn isOwn)
{
    if (!request.isTable()) return;
    // An old reply may be taken for this move's. Its prize is then shown, but only the Balance credits it.
    int balanceNumber = Clock::now() < replyOwedUntil_ ? -1 : User::getInstance().balanceNumber();
    // Not under the command's name, or the reply to any other move would end the wait.
    auto patience = Socket::getInstance().await("a move's turn", false, Pending<>::kPatience,
                                                [this](bool) { applyNext(); });
    moves_.push_back({request[place_].deepCopy(), std::move(isOwn), std::move(answered), balanceNumber,
                      Balance::getInstance().hold(), patience});
    Socket::getInstance().send(command_, request);
}

void MoveQueue::receive(const Value& reply)
{
    Value pos = reply[place_];
    auto isAsked = [&](const Move& move) { return move.pos.sameAs(pos); };
    auto isTold = [&](const Value& other) { return other[place_].sameAs(pos); };
    // A late or doubled reply would wait in the queue for a later move at its place, and pay again.
    if (std::ranges::count_if(replies_, isTold) >= std::ranges::count_if(moves_, isAsked))
        return Balance::getInstance().refresh();

    if (reply.has("code")) {
        moves_.erase(std::ranges::find_if(moves_, isAsked));
        if (reply["code"] != MoveOvertaken) Banner::show("That did not work. Please try again.");
        Balance::getInstance().refresh();
    } else {
        replies_.push_back(reply.deepCopy());
    }
    applyNext();
}

void MoveQueue::applyNext()
{
    if (moves_.empty()) return replies_.clear();
    // Before the move is applied, which may fail.
    TimerCallFunc::unscheduleGroup(*this);
    TimerCallFunc::addCallFunc([this] { applyNext(); }, 1.0 / 30, *this);
    auto found = std::ranges::find_if(
        replies_, [this](const Value& reply) { return moves_.front().isSettledBy(reply, place_); });
    if (found != replies_.end()) {
        Move move = std::move(moves_.front());
        Prize prize(*found, move.balanceNumber);
        moves_.pop_front();
        replies_.erase(found);
        apply_(prize, move.answered);
    } else if (moves_.front().isOverdue()) {
        giveUpHead();
    } else if (replies_.empty()) {
        TimerCallFunc::unscheduleGroup(*this);
    }
}

void MoveQueue::giveUpHead()
{
    constexpr double kLatestReply = 30; // seconds, after which a reply counts as lost for good
    Once<Prize> answered = moves_.front().answered;
    moves_.pop_front(); // with its hold
    replyOwedUntil_ = Clock::now() + kLatestReply;
    Banner::show("No answer yet. Your prize is safe.");
    Ports::Balance::awaitState([answered] { answered.drop(); }); // the server may have paid
}

void MoveQueue::clear()
{
    moves_.clear();
    replies_.clear();
}
