#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingCutQueue.h"

#include "engine/core/Clock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ShoppingBoard.h"
#include "src/Model/User.h"
#include "src/UI/Banner.h"

#include <algorithm>

/// Both cuts of a two-layer box have the same position; the first one's reply shows the second layer.
bool ShoppingCutQueue::Cut::isSettledBy(const Value& reply) const
{
    if (!reply["pos"].sameAs(pos)) return false;
    Value box = reply["activity_data"]["5005402"]["map"][pos[1]][pos[2]][1];
    return !is_two_layer_box || isOverdue() || box.toNumber(-1) == double{ShoppingBoard::SecondLayer};
}

void ShoppingCutQueue::sendPackageTrackerCut(const Value& request, bool is_two_layer_box,
                                             Once<Prize> answered)
{
    if (!request.isTable()) return;
    // An old reply may be taken for this cut's. Its prize is then shown, but only the Balance credits it.
    int balanceNumber = Clock::now() < replyOwedUntil_ ? -1 : User::getInstance().balanceNumber();
    // Not under the command's name, or the reply to any other cut would end the wait.
    auto patience = Socket::getInstance().await("a cut's turn", false, Pending<>::kPatience,
                                                [this] { pushSendPackageTrackerCut(); });
    send_package_tracker_cut_list.push_back({request["pos"].deepCopy(), is_two_layer_box, std::move(answered),
                                             balanceNumber, Balance::getInstance().hold(), patience});
    Socket::getInstance().send(kCommand, request);
}

void ShoppingCutQueue::onSendPackageTrackerCut(const Value& reply)
{
    auto& sent = send_package_tracker_cut_list;
    auto& replies = onSend_package_tracker_cut_list;
    Value pos = reply["pos"];
    auto isAsked = [&](const Cut& cut) { return cut.pos.sameAs(pos); };
    auto isTold = [&](const Value& other) { return other["pos"].sameAs(pos); };
    // A late or doubled reply would wait in the queue for a later cut at its place, and pay again.
    if (std::ranges::count_if(replies, isTold) >= std::ranges::count_if(sent, isAsked))
        return Balance::getInstance().refresh();

    if (reply.has("code")) {
        sent.erase(std::ranges::find_if(sent, isAsked));
        if (reply["code"] != ShoppingBoard::Overtaken) Banner::show("That did not work. Please try again.");
        Balance::getInstance().refresh();
    } else {
        replies.push_back(reply.deepCopy());
    }
    pushSendPackageTrackerCut();
}

void ShoppingCutQueue::pushSendPackageTrackerCut()
{
    auto& sent = send_package_tracker_cut_list;
    auto& replies = onSend_package_tracker_cut_list;
    if (sent.empty()) return replies.clear();
    auto found = std::ranges::find_if(replies, std::bind_front(&Cut::isSettledBy, &sent.front()));
    if (found != replies.end()) {
        Cut cut = std::move(sent.front());
        Prize prize(*found, cut.balanceNumber);
        sent.pop_front();
        replies.erase(found);
        apply_(prize, cut.answered);
    } else if (sent.front().isOverdue()) {
        giveUpHead();
    } else if (replies.empty()) {
        return;
    }
    TimerCallFunc::unscheduleGroup(*this);
    TimerCallFunc::addCallFunc([this] { pushSendPackageTrackerCut(); }, 1.0 / 30, *this);
}

void ShoppingCutQueue::giveUpHead()
{
    constexpr double kLatestReply = 30; // seconds, after which a reply counts as lost for good
    send_package_tracker_cut_list.pop_front();
    replyOwedUntil_ = Clock::now() + kLatestReply;
    Banner::show("No answer yet. Your prize is safe.");
    Balance::getInstance().refresh(); // the server may have paid
}

void ShoppingCutQueue::clear()
{
    send_package_tracker_cut_list.clear();
    onSend_package_tracker_cut_list.clear();
}
