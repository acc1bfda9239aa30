#pragma once

#include "engine/core/Value.h"

/// Small tasks that follow a login.
namespace LoginFollowUp {

/// On the Samsung cloud, records that the login went out with another device id than the player's last one.
void recordCloudId(const std::string& loginUuid);
void recordLogin(const Value& reply);
/// Fetches the player's profile and friends from the social network, after a few seconds.
void fetchSocialData(const Value& reply);
/// A picture for the loading screen of the next start.
void setLoadingImage(const Value& loading);
/// Money that the server gives with the login counts as a purchase.
void takeLoginReward(const Value& login_reward);

} // namespace LoginFollowUp
