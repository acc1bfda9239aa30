#pragma once

#include "src/Network/Refusal.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/CommonRewards/RewardChain.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// What one reply has paid. Its coins and chips are credited exactly once: when they fly, or in the frame
/// after the last copy of the prize is gone. So a dialog may hold it for as long as it likes, or drop it.
class Prize {
public:
    struct HandOut {
        RewardChain::Options chain = {};
        int activityId = 0; // the event of items, which name none
        double pause = 0;   // seconds between the landing and the chain
    };

    /// An empty prize.
    Prize() = default;
    /// `balanceNumber` is the player model's when the request went out.
    Prize(const Value& reply, int balanceNumber, Refusal::Test refuses = Refusal::usual);

    /// True when the reply holds no reward of any kind; that may also be a move that has won nothing.
    bool empty() const { return rewards_.empty(); }
    /// As the request's Refusal says.
    bool isRefused() const { return isRefused_; }
    const Rewards& rewards() const { return rewards_; }
    const Value& reply() const { return reply_; }
    /// The reply for the dialogs that show its cards. Its `card_prizes` has a PrizeParcel for each set
    /// that the cards complete, by its id, and one for the season's "task": their coins are not in the
    /// reply's `win`, and fly from dialogs of their own.
    Value cardData() const;
    /// A second prize that the reply holds under this key, to be paid by itself. Take it only once.
    Prize nested(const char* key) const;
    /// What the reply has paid in a form of its own, given here as other replies tell it.
    Prize beside(const Value& paid) const { return Prize(paid, balanceNumber_); }

    /// Takes so many of the coins out, to be told and paid by themselves. The two take the place of this
    /// prize, which pays nothing any more.
    struct Parts;
    Parts split(double coins) const;
    /// The same for a screen that the player may leave before the prize has flown: `tell` then gets it. It
    /// takes the place of this one, too.
    Prize unlessFlown(std::function<void(const Prize& untold)> tell) const;

    /// Credits the prize, flies each reward from its cell below `source`, else from `source`, and then shows
    /// cards and stamps. `done` follows, unless `source` has left the screen. Only the first call flies.
    void flyFrom(Node& source, const Once<>& done = {}) const { flyFrom(source, done, HandOut()); }
    void flyFrom(Node& source, const Once<>& done, const HandOut& how) const;
    /// For a screen that starts the RewardFlight and the RewardChain itself: call it once coins and chips
    /// fly.
    void creditFlown() const { credit_(); }

private:
    void setReply(const Value& reply);

    Value reply_, cardPrizes_;
    Rewards rewards_;
    int balanceNumber_ = 0;
    bool isRefused_ = true;
    Once<> credit_; // for a flight, which moves the header's counters itself
};

struct Prize::Parts {
    Prize taken, rest;
};
