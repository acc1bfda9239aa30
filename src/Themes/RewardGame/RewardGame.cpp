#include "rules/Games.h"
#include "src/SlotGameTheme/Managers/SlotBaseBehaviorManager.h"
#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotFreeBehaviorManager.h"
#include "src/SlotGameTheme/Managers/SlotFreeBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotRewardThemeManager.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"

/// The theme in which all events have their features played. It has free games alone: the player enters with
/// those that wait, and leaves when they are paid. Each event has it under an id of its own, with pictures of
/// its own in that id's packages; all else is in "common_theme/reward_game". Its "theme_loading" package
/// names the event.
namespace rewardgame {

namespace {

/// Seen for a moment, behind the popup that tells of the free games.
class EntranceBoard : public SlotBaseBoardManager {
public:
    using SlotBaseBoardManager::SlotBaseBoardManager;

protected:
    std::string getFirstFreeSpinBehaviorTree() override { return "free_start_popup"; }
};

class EntranceSteps : public SlotBaseBehaviorManager {
public:
    using SlotBaseBehaviorManager::SlotBaseBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override
    {
        using Self = EntranceSteps;
        return {step("free_start_popup", &Self::MsgProcessor_FreeStartPopup),
                step("freespin_start", &Self::MsgProcessor_FreespinStart)};
    }
    Value getFreespinTriggerData(const Value&) override
    {
        Value opened = Value::function([&audio = slotAudioManager](const Value&) {
            audio.playBackgroundMusic("base_background");
            return Value();
        });
        return {{"ui_name", "free_start"}, {"parent", "dialogLayer"}, {"init_callback", opened}};
    }
};

class FreeSteps : public SlotFreeBehaviorManager {
public:
    using SlotFreeBehaviorManager::SlotFreeBehaviorManager;

protected:
    /// The player can stop the reels of every free spin, not of the first alone.
    std::vector<Step> getMsgProcessors() override
    {
        auto steps = SlotFreeBehaviorManager::getMsgProcessors();
        for (Step& step : steps)
            if (step.msg_type == "free_finish_selector")
                step.branch = {"freespin_collect", "enable_free_auto_spin"};
        return steps;
    }
};

class RewardGameControl : public BaseSlotControl {
public:
    using BaseSlotControl::BaseSlotControl;

protected:
    void customInitialize() override
    {
        auto* end = dynamic_cast<SlotRewardThemeManager*>(getThemeModule(SlotRewardThemeManager::kKey));
        auto* event = dynamic_cast<FeatureBoardController*>(
            MiniGameController::find(SlotDataManager::getInstance().getCustomConfig("event").text()));
        if (end && event) end->customExitFunc = [event] { event->tryExitActTheme(); };
    }
};

SlotTheme makeRewardGame()
{
    return {.module_config =
                {
                    themeModule<EntranceBoard>("base_board"),
                    themeModule<SlotFreeBoardManager>("free_board"),
                    themeModule<EntranceSteps>("base_steps"),
                    themeModule<FreeSteps>("free_steps"),
                },
            .behavior_config = {{"base_board", "base_steps"}, {"free_board", "free_steps"}},
            .mainView = "Themes/RewardGame/MainView"};
}

const ClassRegistry::Entry rewardGames[] = {
    slotTheme<RewardGameControl>(Games::kSpringFestivalMiniGame2026.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kSummerMiniGame.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kCircusCarnivalGame.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kJoyfulHarvest.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kLuckyCloverMiniGame.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kGenieTreasure.theme, makeRewardGame),
    slotTheme<RewardGameControl>(Games::kIndependenceDayMiniGame2026.theme, makeRewardGame),
};

} // namespace

} // namespace rewardgame
