#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Connects the player's account with Facebook, and collects the coins that the first connection brings.
class FaceBookControl : public Controller {
public:
    static FaceBookControl& getInstance() { return Singles::get<FaceBookControl>(); }

    bool isConnected() const;
    /// Signs in there first when nobody is. Popups tell how it went.
    void connect();

    /// The coins that wait for the player, 0 when there are none.
    double reward() const { return reward_; }
    /// Calls with the coins, which the caller credits. The server pays them once.
    void collectReward(Once<double> collected);

private:
    friend class Singles;
    FaceBookControl();
    void takeReward(const Value& reply);
    void onCollected(const Value& reply);

    double reward_ = 0;
    Pending<double> collect_;
};
