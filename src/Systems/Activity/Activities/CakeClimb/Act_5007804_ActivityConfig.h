#pragma once

#include "engine/core/Geometry.h"
#include "src/Systems/CommonRewards/Rewards.h"

#include <array>

namespace EVENTNAMES::C_ACT_5007804 {
/// The icon's numbers have changed.
inline constexpr const char* REFRESH_SIDEBAR_RED = "C_ACT_5007804.REFRESH_SIDEBAR_RED";
/// A bubble has broken, or the gifts were collected.
inline constexpr const char* REFRESH_DAILY_GIFT = "C_ACT_5007804.REFRESH_DAILY_GIFT";
inline constexpr const char* REFRESH_CAKE_PAGE = "C_ACT_5007804.REFRESH_CAKE_PAGE";
/// The row on the bet board must be shown anew.
inline constexpr const char* REFRESH_THEME_BOARD = "C_ACT_5007804.REFRESH_THEME_BOARD";
/// A developer looks at the ranking of a past season, {season_num}, or with an empty table at the usual one.
inline constexpr const char* DEBUG_RANK_OPERATOR = "C_ACT_5007804.DEBUG_RANK_OPERATOR";
} // namespace EVENTNAMES::C_ACT_5007804

/// The figures and pictures of the cake climb. Times are in seconds.
namespace Act_5007804_ActivityConfig {

inline constexpr const char* resName = "act_5007804";
inline constexpr const char* dailyResName = "act_5007804_daily";

namespace popupNameEnum {
inline constexpr const char* PROMO_DIALOG = "Act_5007804_PromoDialog";
inline constexpr const char* DAILY_COLLECT_DIALOG = "Act_5007804_DailyCollectDialog";
inline constexpr const char* BUBBLE_COLLECT_DIALOG = "Act_5007804_BubbleCollectDialog";
inline constexpr const char* RULE_DIALOG = "Act_5007804_RuleDialog";
inline constexpr const char* EXAMPLE_DIALOG = "Act_5007804_ExampleDialog";
} // namespace popupNameEnum

namespace cacheKey {
inline constexpr const char* sideTip = "c_activity_5007804_first_bubble_reward_day";
inline constexpr const char* cakeRoomHistory = "c_activity_5007804_cake_room_history";
} // namespace cacheKey

namespace soundConfig {
inline constexpr const char* bubbleBreak = "Bubble";
inline constexpr const char* climbUp = "Up";
inline constexpr const char* reachTop = "Top";
} // namespace soundConfig

/// How the spins' bubbles fly. Offsets are from the middle of the screen.
namespace bubbleFlyConfig {
inline constexpr double hoverDuration = 2, flyDuration = 5, posuiDuration = 0.6, rewardFlyDuration = 0.45;
inline constexpr int flyBendCount = 1;
inline constexpr float flyBendAmplitude = 0.28f;
inline constexpr float startOffsetX = 250, startOffsetY = -150, endOffsetX = 200;
inline constexpr float endBelowSuspension = 200, endOffsetY = -30;
inline constexpr float frameBubbleScale = 0.6f, frameSideOffsetX = 90;
inline constexpr int flyLayerZOrder = -100;
} // namespace bubbleFlyConfig

/// Where the rewards lie in a bubble that holds so many; two lie on one of two diagonals.
std::vector<Vec2> bubbleRewardLayout(size_t count);

/// Where players stand on the cake: on an arc around its front.
struct ArcSlot {
    float degrees, radius;
};
inline constexpr std::array<ArcSlot, 6> arcLayout{
    {{35, 1000}, {32, 1000}, {30, 900}, {25, 800}, {20, 800}, {15, 800}}}; // by stage
inline constexpr float layoutHeadDiameter = 100, minGap = 6;
inline constexpr size_t fullPlayerCount = 10; // on an arc; those behind them are only counted

/// The climb of the player's own head.
namespace cakeRoomTransitionConfig {
inline constexpr double progressFillDuration = 0.6, selfJumpDuration = 0.45, stage5ToPodiumWait = 1;
}
inline constexpr double roomPollInterval = 180;

/// The rewards of a flat prize table in the event's order: rank tokens, cream, all others, and frames last,
/// one for each id.
Rewards normalizeActFlatPrize(const Value& flat);

} // namespace Act_5007804_ActivityConfig
