#pragma once

#include "engine/core/Geometry.h"
#include "rules/Challenge/ChallengeRules.h"

#include <string>

/// The names and looks that the challenge's screens share.
namespace ChallengeConfig {

/// The package, and the key in the suspension header.
inline constexpr const char* kName = "challenge";
inline constexpr const char* kSounds = "challenge/sounds/";

inline constexpr const char* kMainPopup = "challenge_main_popup";
inline constexpr const char* kGuidePopup = "challenge_guide_popup";
inline constexpr const char* kLastGuidePopup = "challenge_last_guide_popup";
inline constexpr const char* kExtraGuidePopup = "challenge_extra_guide_popup";
/// In the data store, 1 once that guide has been shown.
inline constexpr const char* kExtraGuideShown = "user.activity_guide.cha_e.s1";

/// How a type of mission is shown. A "%s" in a text stands for an amount, which parser() writes.
struct Mission {
    int type;
    /// The blanks in `desc_main` leave room for the icon, which lies at `icon_pos_main`.
    const char *desc_main, *desc_tip, *desc_dialog;
    const char* icon_path;
    Vec2 icon_pos_main;
    struct {
        const char *path, *anim_idle, *anim_collect;
    } spine_icon;
    /// The animations of the effects "token" and "guide_token".
    const char *token_show_anim = "show", *token_collect_anim = "collect", *token_idle_anim = "idle",
               *token_hide_anim = "hide";
};
/// Null for an unknown type.
const Mission* missionConfig(int type);
std::string parser(double amount);

} // namespace ChallengeConfig
