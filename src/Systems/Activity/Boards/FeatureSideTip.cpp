/*
 * Registers a sidebar tip for each of several events under its widget path. Each entry makes its
 * tip on demand from the data passed to it: a bubble with the boost text and a working switch when
 * `is_switch` is set, else the plain SidebarTip.
 */
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"

namespace {

/// The sidebar's bubble after the event's switch has been turned on: what it costs, and the switch itself.
class FeatureSwitchTip : public SidebarTip {
public:
    explicit FeatureSwitchTip(FeatureBoardController& event)
        : SidebarTip(event.getActivityName(), {{"title", "Spin Boost"}})
    {
        constexpr float kSwitchWidth = 112;
        auto& line = need<Label>("root.line");
        Size box = line.size();
        line.setBox({box.width - kSwitchWidth, 0});
        // The line gives up width at its right and keeps its left edge. With 300 at x 0 it becomes
        // 188 wide at x -56, and the switch lands at -56 + 150 + 6 = 100, in the gap.
        line.setPosition(line.x() - kSwitchWidth / 2, line.y());
        setLine(event.features().boostText);
        Node& holder = FeatureBetRow::addSwitch(need("root"), event);
        holder.setPosition(line.x() + box.width / 2 + 6, line.y());
        holder.setScale(0.72f);
    }
};

ClassRegistry::Entry sideTip(const char* activity, const char* path)
{
    return {activity, path, [activity](const Value& data, const Once<>&) -> std::shared_ptr<Object> {
                auto* event = dynamic_cast<FeatureBoardController*>(MiniGameController::find(activity));
                // An activity that is not found, or is no FeatureBoardController, gives null here
                // and gets the plain tip.
                if (event && data["is_switch"].boolean()) return std::make_shared<FeatureSwitchTip>(*event);
                return std::make_shared<SidebarTip>(activity, data);
            }};
}

const ClassRegistry::Entry sideTips[] = {
    sideTip("summer_mini_game", "UserWidget/SummerSideTip"),
    sideTip("circus_carnival_game", "UserWidget/CircusCarnivalSideTip"),
    sideTip("joyful_harvest", "UserWidget/JoyfulHarvestSideTip"),
    sideTip("genie_treasure", "UserWidget/GenieTreasureSideTip"),
    sideTip("lucky_clover_mini_game", "UserWidget/LuckyCloverSideTip"),
};

} // namespace
