#include "src/Systems/Activity/Boards/MoveQueue.h"

#include "engine/core/Clock.h"
#include "rules/MiniGame/MoveRefusal.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/UI/Banner.h"

#include <algorithm>

MoveQueue::MoveQueue(std::string command, Apply apply, const char* place, Refusal::Test refuses)
    : command_(std::move(command)), apply_(std::move(apply)), place_(place), refuses_(refuses)
{
    Keeper::holdBack(command_);
    EventCenter::registerObjectEvent(
        EVENTNAMES::NETWORK_STATE::CONNECTED, [this](const Value&) { replyOwedUntil_ = 0; }, *this);
}

void MoveQueue::send(const Value& request, Once<Prize> answered, IsOwn isOwn)
{
    if (!request.isTable()) return;
    // An old reply may be taken for this move's. Its prize is then shown, but only the Balance credits it.
    int balanceNumber = Clock::now() < replyOwedUntil_ ? -1 : User::getInstance().balanceNumber();
    // Not under the command's name, or the reply to any other move would end the wait.
    auto patience = Socket::getInstance().await("a move's turn", false, Pending<>::kPatience,
                                                [this](bool) { applyNext(); });
    moves_.push_back({place_ ? request[place_].deepCopy() : Value(),
                      std::move(isOwn),
                      {},
                      std::move(answered),
                      balanceNumber,
                      Balance::getInstance().hold(),
                      patience});
    Socket::getInstance().send(command_, request);
}

void MoveQueue::receive(const Value& reply)
{
    bool isRefusal = refuses_(reply);
    auto move = std::ranges::find_if(moves_, [&](const Move& waiting) {
        if (waiting.reply) return false;
        if (place_ && reply.has(place_) && !reply[place_].sameAs(waiting.pos)) return false;
        return isRefusal || !waiting.isOwn || waiting.isOwn(reply);
    });
    if (move == moves_.end())
        return Balance::getInstance().refresh(); // late or doubled: it must not pay again

    if (isRefusal) {
        moves_.erase(move);
        if (reply["code"] != MoveOvertaken) Banner::show("That did not work. Please try again.");
        Balance::getInstance().refresh();
    } else {
        Balance::getInstance().forgetReels();
        move->reply = reply.deepCopy();
    }
    applyNext();
}

void MoveQueue::applyNext()
{
    TimerCallFunc::unscheduleGroup(*this);
    if (moves_.empty() || (!moves_.front().reply && !moves_.front().isOverdue())) return;
    // Before the move is applied, which may fail.
    TimerCallFunc::addCallFunc([this] { applyNext(); }, 1.0 / 30, *this);
    if (!moves_.front().reply) return giveUpHead();
    Move move = std::move(moves_.front());
    moves_.pop_front();
    Keeper::take(command_, move.reply);
    apply_(Prize(move.reply, move.balanceNumber, refuses_), move.answered);
}

void MoveQueue::giveUpHead()
{
    constexpr double kLatestReply = 30; // seconds, after which a reply counts as lost for good
    Once<Prize> answered = moves_.front().answered;
    moves_.pop_front(); // with its hold
    replyOwedUntil_ = Clock::now() + kLatestReply;
    Banner::assure("No answer yet. Your prize is safe.");
    Ports::Balance::awaitState([answered] { answered.drop(); }); // the server may have paid
}
