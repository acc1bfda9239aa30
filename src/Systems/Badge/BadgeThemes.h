#pragma once

#include "engine/core/Geometry.h"
#include "src/Systems/Badge/BadgeStatus.h"

#include <optional>
#include <string>

/// What the theme that is played says of its badge tasks, and which of them the player can advance now.
class BadgeThemes : public BadgeStatus {
public:
    /// The normal id of the theme that is played; 0 outside of themes.
    static int getCurrentThemeId();
    bool isBagdeTheme(int theme) const { return getItemFromStatus(theme) != nullptr; }

    // --- A task of the current theme ---

    /// The theme's own task list, or else its entry in the task table. A task has `name1`, `name2`,
    /// `icon_scale`, `icon_pos`, `icon_pos_list`, and what the functions below read.
    static Value getCurThemeConfig();
    /// The name on one line.
    static std::string getTaskName(int task);
    /// The picture, as sprites name it. Empty when the theme does not have it.
    static std::string getTaskIcon(int theme, int task);
    static Vec2 getTaskIconPos(int task, bool from_list);
    /// One or two lines that say what is to be done; none before the server has told the target.
    std::vector<std::string> getTaskDes(int theme, int task) const;
    static std::vector<std::string> describe(const Value& entry, const Value& target);

    // --- Progress ---

    /// The tier of the first unfinished task, or 4 when all are done.
    int getThemeLogoFrameType() const;
    int getCurThemeTotalCount() const;
    /// The task to show first: the first unfinished one, or else the one that was completed last. A task
    /// whose bet is too low gives way to another of its tier. 0 when the server has sent none.
    int getCurThemeTaskId() const;

    // --- Locks ---

    /// The task waits for those of lower tiers.
    bool isTaskLock(int task, int theme) const;
    /// The lowest bet at which the task counts.
    double getMinBet(int theme, int task) const;
    /// The bet is too low for the task. Unset for a completed task, and while bet or task are unknown.
    std::optional<bool> isThemeLockBet(int theme, int task) const;
    std::optional<bool> isThemeLockBet() const;

protected:
    /// Keeps the themes that this client has, in the lobby's order.
    void dealAllBriefStatusOrder();

    std::optional<double> curBet_;
};
