#pragma once

#include "rules/Achievement/AchievementProgress.h"
#include "server/Player.h"

/// A player's achievements on the server. Deeds count from the first spin, but are announced only from the
/// level at which achievements open.
class AchievementLedger : public AchievementProgress {
public:
    explicit AchievementLedger(const Player& player) : player_(player) {}

    /// The stored table.
    Value getAchievementData() const override { return player_.of("achievement"); }
    /// What only the server knows. `is_off` keeps a tool's player from counting anything.
    Value notes() const { return player_.of("achievement_notes"); }
    bool isOpen() const { return player_.level >= AchievementDefinitions::kUnlockLevel; }

    /// Sets the progress of what is not done yet, and notes a newly reached level as news.
    void setProgress(const AchievementState& item, double progress);
    /// A theme's last task falls due when the others are reached, collected or not.
    void raiseLastTask(int theme) const;
    /// Marks the item's current level as collected. It pays nothing.
    void markCollected(const AchievementState& item);
    /// The record {current, spin} of a theme.
    Value themeRecord(int64_t theme) const;

    /// Writes the block into a reply, as `achievement`.
    void tell(const Value& reply) const;
    /// True when something was reached since the block was told last.
    bool isUntold() const { return notes()["is_untold"].boolean(); }
    /// When there is news, writes it and the block into a reply, and forgets it.
    void tellNews(const Value& reply) const;
    void forgetNews() const { notes().set("news", {}); }

private:
    void noteNews(const AchievementState& item) const;
    Value marks() const;

    const Player& player_;
};
