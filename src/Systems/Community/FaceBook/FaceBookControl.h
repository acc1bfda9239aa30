#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Connects the player's account with Facebook, and collects the coins that the first connection brings.
class FaceBookControl : public Controller, public Single<FaceBookControl> {
public:
    FaceBookControl();

    bool isConnected() const;
    /// Connects the account, signing in to Facebook first if needed. Popups show the outcome.
    void connect();

    /// The `type` in the data of "facebook_new_popup".
    enum PopupType { RewardInvitation, PlainInvitation, Connected };
    /// Opens the invitation to connect, next in the popup queue.
    void invite() const;
    /// The coins that a first connection would bring; 0 after one.
    double promisedReward() const;

    /// The coins that wait for the player, 0 when there are none.
    double reward() const { return reward_; }
    /// Opens the dialog that collects them.
    void showReward() const;
    /// Whether the inbox has its row for connecting: until the player has collected.
    bool hasMailItem() const;
    /// Collects the connection reward, which the server pays once.
    void collectReward(Once<Prize> collected)
    {
        collect_.send({}, std::move(collected), [this] { onCollected(); });
    }

private:
    void takeReward(const Value& reply);
    void onConnected(const Value& reply);
    void offerWaitingReward() const;
    void onCollected();

    double reward_ = 0;
    Claim collect_{*this, "collect_facebook_reward"};
};
