#pragma once

#include "engine/core/Value.h"

/// What the controller asks of the small announcement inside a slot theme. The node that implements it enters
/// itself in the ClassRegistry under `kClass`, and is made with {achievementData}.
class AchievementBanner {
public:
    static constexpr const char* kClass = "Systems/Achievement/Finish/AchievementFinishSmallDialog";
    virtual ~AchievementBanner() = default;

    /// Called once, when the banner is in the scene.
    virtual void show(const Value& data) = 0;
    virtual void addNewAchievement(const Value& data) = 0;
    /// False once it has begun to leave.
    virtual bool isShowing() const = 0;
};
