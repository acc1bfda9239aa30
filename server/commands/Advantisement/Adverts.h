#pragma once

#include "rules/Advantisement/AdvertRules.h"
#include "server/Command.h"

/// Rewarded adverts: who may watch, the day's counts, and what other commands need of them. The server cannot
/// see an advert being watched, so the day's limits are all that bounds a client's claims.
namespace Adverts {

/// Seconds without an offer after a spin, once the player has declined one.
inline constexpr int64_t kQuietAfterDecline = 15 * 60;

/// The campaign that brought a player: aimed at paying players, at non-paying ones, or any other way.
enum class Acquisition { Unknown, HH, LL, OO };
Acquisition acquisitionOf(const Player& player);

/// A known campaign ends the observation: HH never sees adverts, LL at once. Others see them from a certain
/// level on, unless a type was set.
AdUserType userType(const Player& player);
void setUserType(Player& player, AdUserType type);
bool mayWatch(const Player& player);

/// The player's state, with the counts of today.
Value state(const Call& call);
/// Adds the client's `advertisement` block and `user_ads_type` to a reply.
void tell(Call& call, const Value& reply);

/// Answers with `pay`, unless the request's `watch_id` was paid before: a client that got no reply asks
/// again.
Value payOnce(Call& call, Command::Answer pay);

/// Whether the time bonus may still be multiplied today.
bool hasTimeBonusWheel(const Call& call);
/// Grants the coins times the wheel's multiplier, and counts the advert.
Value grantWithWheel(Call& call, double coins);

/// 2 while the bought booster runs, else 1.
int boosterFactor(const Call& call);
/// Adds the booster's fields to the `advertisement` block. An offer that is due begins.
void describeBooster(Call& call, const Value& block);

} // namespace Adverts
