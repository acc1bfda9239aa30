#pragma once

#include "src/Systems/CommonRewards/Claim.h"

#include <map>

/// Asks the server for the rewards of watched adverts. A request that got no reply is sent again until one
/// comes, also after a new login; the Balance then brings its coins. The server pays each `watch_id` once.
class AdRewardRequests : public Controller {
public:
    AdRewardRequests();

    bool waiting() const { return claim_.waiting(); }
    /// `answered` ends as with a Claim.
    void send(const std::string& dialogType, Once<Prize> answered);

private:
    void repeatUnanswered();

    Claim claim_{*this, "get_reward_from_ads"};
    std::map<double, std::string> unanswered_; // dialog types by `watch_id`
    double latestId_ = 0;
    int64_t userId_ = 0; // who has watched them
};
