#pragma once

#include "src/Network/Waiters.h"
#include "src/Systems/CommonRewards/Prize.h"

#include <list>

/// The cuts that are under way. It does for several requests what a Claim does for one, and applies their
/// replies in the order of the requests, one every 1/30 s. A cut without a reply holds back the later ones
/// only until its time limit, a lost connection or a new login; the Balance is then refreshed.
class ShoppingCutQueue : public Object {
public:
    static constexpr const char* kCommand = "package_tracker_cut";
    using Apply = std::function<void(const Prize& prize, const Once<Prize>& answered)>;

    explicit ShoppingCutQueue(Apply apply) : apply_(std::move(apply)) {}

    /// `answered` is dropped when the cut is refused or its reply is lost.
    void sendPackageTrackerCut(const Value& request, bool is_two_layer_box, Once<Prize> answered);
    void onSendPackageTrackerCut(const Value& reply);
    void clear();

private:
    struct Cut {
        Value pos;
        bool is_two_layer_box;
        Once<Prize> answered;
        int balanceNumber;
        Balance::Hold hold;
        Waiters::Ticket patience;

        bool isOverdue() const { return !patience->ended; }
        bool isSettledBy(const Value& reply) const;
    };

    void pushSendPackageTrackerCut();
    void giveUpHead();

    Apply apply_;
    std::list<Cut> send_package_tracker_cut_list;
    std::list<Value> onSend_package_tracker_cut_list;
    double replyOwedUntil_ = 0; // on the clock: the reply to a cut that was given up may still come
};
