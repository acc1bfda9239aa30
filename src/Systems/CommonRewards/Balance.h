#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Brings the player's coins, chips and blocks in line with the server when the client cannot know them:
/// after a paying reply that was lost, late or doubled.
///
/// Not every server tells the balance in the lobby. On one that does not, the player's own count goes on, and
/// what the reels tell corrects it.
class Balance : public Controller, public Single<Balance> {
public:
    /// The `from` of the `enter_lobby` request that only asks for the balance.
    static constexpr const char* kFrom = "Balance";

    Balance();

    /// Asks the server as soon as no spin or prize is under way, in any scene, and again until it has
    /// answered. Below a dialog, a spin delays only the coins.
    void refresh();
    /// The same for coins or chips that only the server can tell: they always wait for the spin.
    void correct();
    /// Refreshes too. `known` runs once the player has what the server says, and is dropped at a login, which
    /// brings all that.
    void whenKnown(Once<> known);
    /// The same when nothing is missing that the client knows of. On a server that tells no more in the
    /// lobby, the player's own count goes on.
    void whenAnswered(Once<> answered);
    /// Takes the balance that a lobby's reply tells; without one, that of the latest spin if no prize was
    /// paid since.
    void take(const Value& reply);
    /// Called when a reply pays a prize, which the balance that the latest spin has told then lacks. When the
    /// player still needed that balance, the server is asked for a new one.
    void forgetReels();
    /// Whether the reply's `coins` or `chips` differ from the player's.
    static bool differs(const Value& reply);

    /// While a hold exists, a prize is under way and refresh() waits.
    using Hold = std::shared_ptr<const void>;
    Hold hold();
    bool isHeld() const { return holds_.use_count() > 1; }
    /// Counts the holds so far. A balance asked for at another count may lack a prize.
    int holdCount() const { return holdCount_; }

    void reset() override;

private:
    void awaitState(const Once<>& known);
    void endWhenHeldUp(const Once<>& known, double seconds);
    /// What has nothing under way that is still to be shown.
    enum class Share { Nothing, AllButCoins, All };
    Share settledShare() const;
    void takeSettled(const Value& reply, Share settled);
    void ask();
    void askLater();
    void onReply(const Value& reply);
    void onReels(const Value& reply);
    void onReconnect(const Value& reply);
    void finish(const Value& blocks);

    Pending<> request_{Unanswered::EndAtOnce};
    int requests_ = 0, holdCount_ = 0;
    Value owned_; // what the player had when the request went out
    bool isDue_ = false, areBlocksDue_ = false;
    bool isUncertain_ = false; // only the server can tell what the player has
    Hold holds_ = std::make_shared<char>();
    std::vector<Once<>> known_;
};
