#pragma once

#include "src/Systems/CommonRewards/Claim.h"

/// Asks the server for the rewards of watched adverts. A request is kept on the device and sent again until a
/// reply comes, also after a restart. The server pays each `watch_id` once.
class AdRewardRequests : public Controller {
public:
    AdRewardRequests();

    bool waiting() const;
    /// Whether an advert of this type still waits for the server.
    bool isUnanswered(const std::string& dialogType) const;
    /// `request` has the dialog's `type`. `answered` ends as with a Claim.
    void send(const Value& request, Once<Prize> answered);
    /// Tells the server that the player has closed the offer.
    void sendDeclined(const std::string& dialogType);

private:
    void onReply(std::string_view command, const Value& reply);
    void repeatFromNowOn();
    void repeatOldest();

    Claim claim_{*this, "get_reward_from_ads"};
    double latestId_ = 0;
    int declined_ = 0; // offers over this connection whose reply may still come
};
