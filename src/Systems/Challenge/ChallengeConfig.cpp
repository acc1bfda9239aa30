/*
 * Holds the texts, icons and animations for each type of mission, and writes the amounts that go
 * into the texts.
 */
#include "src/Systems/Challenge/ChallengeConfig.h"

#include "src/Common/FONTS.h"

const ChallengeConfig::Mission* ChallengeConfig::missionConfig(int type)
{
    // The first "%s" takes the number of tokens and the second the bet, so the arguments must come
    // in that order.
    constexpr const char* kDialogText =
        "Win the rewards with %s tokens!\nSpin at %s or higher\nfor a chance to collect!";
    // clang-format off
    static const Mission missions[] = {
        {ChallengeRules::kLevelUpMission,
         "Level up to collect        .", "Level up to collect.", "",
         "challenge/textures/common/common_7.png", {100, 250},
         {"challenge/spines/guide_board/spine", "ani1_1", "ani1_2"}},
        {ChallengeRules::kBigWinMission,
         "Get a BIG WIN or higher\nto collect         .", "Get a BIG WIN\nor above to collect.", kDialogText,
         "challenge/textures/common/common_2.png", {50, 237},
         {"challenge/spines/board/Challenge", "ani1_1", "ani1_2"}, "show2", "collect2", "idle2", "hide2"},
        {ChallengeRules::kSpinMission,
         "Spin at %s or higher for a\nchance to collect           !", "Spin at %s or higher\nfor a chance to collect.", kDialogText,
         "challenge/textures/common/common_6.png", {91, 237},
         {"challenge/spines/spin_challenge/ad", "animation2", "animation3"}},
    };
    // clang-format on
    auto mission = std::ranges::find(missions, type, &Mission::type);
    // The table is static, so callers may keep the pointer. The big-win mission names token
    // animations of its own; the other missions use the defaults of Mission, such as "show" and
    // "collect".
    return mission == std::end(missions) ? nullptr : mission;
}

std::string ChallengeConfig::parser(double amount)
{
    return FONTS::formatByCount4(amount, 5, true, true);
}
