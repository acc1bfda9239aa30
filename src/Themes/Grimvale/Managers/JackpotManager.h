/*
 * Declares the jackpot meter with its added panel. The node path names the same node that MainView
 * moves between its arrangements, so the two must change together.
 */
#pragma once

#include "src/SlotGameTheme/Managers/SlotJackpotManager.h"
#include "src/Themes/GrimvaleScenery/GrandPanel.h"

namespace grimvale {

/// The meter of the grand jackpot.
class JackpotManager : public SlotJackpotManager {
public:
    using SlotJackpotManager::SlotJackpotManager;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;
    std::string getJackpotNodePath() const override { return "down_node.down_node.bonus_node.node0"; }

private:
    void onWheelGrandPopup(const Value& data);

    Handle<GrandPanel> panel_;
};

} // namespace grimvale
