#pragma once

/// The names that the screens of rewarded adverts share.
namespace AdvantisementConfig {

inline constexpr const char* resource[] = {"ad_common", "ad_rewards", "ad_free_coins", "ad_coin_restore",
                                           "double_ad_rewards"};
/// The advert switch of the settings in the device's store: 1 or 0.
inline constexpr const char* kSwitchState = "ad_rewards_state";

/// Where an advert is offered: the network's placement, the reward request's `type`, and `click_from` in
/// records.
namespace dialogType {
inline constexpr const char *marquee = "marquee", *theme = "theme", *enter_lobby = "enter_lobby",
                            *ooc = "ooc", *cash_bonus = "cash_bonus", *dm_box = "dm_box",
                            *coin_restore = "coin_restore", *big_win = "big_win", *card = "card",
                            *quest = "quest", *stamp = "stamp";
} // namespace dialogType

} // namespace AdvantisementConfig

namespace EVENTNAMES::ADVERTISE {
/// A reward's reply has been stored. It is for showing counts; the prize goes to whoever asked for it.
inline constexpr const char* ON_COLLECT_AD_REWARD = "ADVERTISE.ON_COLLECT_AD_REWARD";
/// Whether adverts are offered may have changed.
inline constexpr const char* UPDATE_SCENE = "ADVERTISE.UPDATE_SCENE";
inline constexpr const char* UPDATE_DOUBLE_AD_REWARDS = "ADVERTISE.UPDATE_DOUBLE_AD_REWARDS";
inline constexpr const char* DOUBLE_AD_REWARDS_END = "ADVERTISE.DOUBLE_AD_REWARDS_END";
} // namespace EVENTNAMES::ADVERTISE
