#pragma once

#include "engine/core/Value.h"

/// Small things that a login brings along.
namespace LoginFollowUp {

void recordLogin(const Value& reply);
/// What the social network knows of the player and the friends, some seconds later.
void fetchSocialData(const Value& reply);
/// A picture for the loading screen of the next start.
void setLoadingImage(const Value& loading);
/// Money that the server gives with the login counts as a purchase.
void takeLoginReward(const Value& login_reward);

} // namespace LoginFollowUp
