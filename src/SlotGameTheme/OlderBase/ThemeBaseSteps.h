#pragma once

#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"

class ThemeBaseViewControl;

/// The steps after each spin of a theme on the older base, paid or free: its wins, a bonus game, free games,
/// and the pay. What is seen of them is up to the theme's control.
class ThemeBaseSteps : public SlotBehaviorManager {
public:
    using SlotBehaviorManager::SlotBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override;

private:
    ThemeBaseViewControl& theme() const;

    void PreActivity(const Value& params);
    void ThemeInfo(const Value& params);
    void BigWin(const Value& params);
    void BonusGame(const Value& params);
    void SelectFree(const Value& params);
    void FreeWon(const Value& params);
    void FreeNext(const Value& params);
    void FreeCollect(const Value& params);
    void FreeOver(const Value& params);
};
