#pragma once

#include "rules/JoyfulHarvest/HarvestField.h"

/// How the watering event's board shows its crops.
namespace JoyfulHarvestConfig {

inline constexpr int kRows = 3, kColumns = 4;

/// By the experience that a crop needs to ripen: where its second and its third stage of growth begin.
struct Stages {
    int exp, second, third;
};
inline constexpr Stages cropStageConfig[] = {{8, 3, 6}, {6, 2, 4}, {5, 2, 3}};

/// 1 to 3
constexpr int stageOf(const HarvestField::Crop& crop, int exp)
{
    for (const Stages& stages : cropStageConfig)
        if (stages.exp == crop.exp) return 1 + (exp >= stages.second) + (exp >= stages.third);
    return 1;
}

} // namespace JoyfulHarvestConfig
