#pragma once

#include "engine/core/Geometry.h"
#include "src/Ports/Port.h"

class Node;

/// The challenge ladder.
namespace Ports::Challenge {

inline const Port<bool()> hasDownloadEnd{};
/// The challenge's node is above the reels.
inline const Port<bool()> hasChallengeNode{};
/// True in the first of the guide's modes.
inline const Port<bool()> isGuideMode{};
/// This round's extra prize has not been introduced yet.
inline const Port<bool()> isExtraPrizePromotionDue{};
/// The current bet earns tokens, and the ladder is not completed.
inline const Port<bool()> isCanGetToken{};
/// 101: a big win brings a token, 102: any spin may.
inline const Port<int()> getMissionType{};
inline const Port<bool()> canShowToken{};
/// The `tokenShowFlag` that lets tryCollectToken act.
inline constexpr int kTokenShown = 2;
inline const Port<void(int flag)> setTokenShowFlag{};
/// Flies the token of a spin out of the reels, from this place in the world.
inline const Port<void(Vec2 from)> tryCollectToken{};
/// The big-win display has begun; a token that the spin has won appears on this node of the footer.
inline const Port<void(Node& token_node)> showChallengeToken{};
inline const Port<void(const Once<>& next)> autoPopMainDialog{};
inline const Port<bool()> canPlay{};

} // namespace Ports::Challenge
