/*
 * Sets up a small slot theme on both sides: rules for the server, and for the client a registry
 * entry that builds a BaseSlotControl from the modules in testTheme(). Most modules are the
 * framework's own; the classes here override only what differs. In the base game, BaseSteps puts
 * the bonus steps before those of the free games. One of them jumps to the bonus board, which
 * spins and stops by itself and sends RETURN, and the steps listed after it collect and roll up
 * the win.
 */
#include "server/slots/SlotRules.h"
#include "src/SlotGameTheme/Managers/SlotBaseBehaviorManager.h"
#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotFreeBehaviorManager.h"
#include "src/SlotGameTheme/Managers/SlotFreeBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotRespinBoardManager.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

/// The theme with the id 1, for trying out the slot framework: every kind of board, free games, a bonus game.
/// It comes with the program and is in no lobby.

namespace {

// Theme 2 has no screens. Tests of the session enter it to send spins of their own.
const SlotRules::TestTheme testThemeRules(1), plainThemeRules(2, SlotRules::TestTheme::Plain);

/// Three scatters bring free games: after two of them, the next columns are worth watching.
class BaseBoard : public SlotBaseBoardManager {
public:
    using SlotBaseBoardManager::SlotBaseBoardManager;

    // With scatters in columns 1 and 3, only columns from 4 on are anticipated: column 3 has just
    // one before it. Both overrides ask the same helper, so the symbols given are the ones that
    // were counted.
    bool hasReelAnticipation(int col) override { return scattersBefore(col).size() >= 2; }
    std::vector<BaseSlotSymbol*> getAnticipationSymbols(int col) override { return scattersBefore(col); }

private:
    std::vector<BaseSlotSymbol*> scattersBefore(int col)
    {
        std::vector<BaseSlotSymbol*> symbols;
        for (const SymbolCell& place : slotDataManager.getFeatureItemPosList(SYMBOL_TYPE::SCATTER))
            if (place.col < col) symbols.push_back(getRetCell(place.col, place.row, true));
        return symbols;
    }
};

/// The bonus game: all cells turn once by themselves.
class BonusBoard : public SlotRespinBoardManager {
public:
    using SlotRespinBoardManager::SlotRespinBoardManager;

    // The board needs no input: entering it starts the reels and also schedules their stop.
    void onEnterBoard(const std::string&, const Value&, bool) override
    {
        std::vector<std::pair<int, ColumnSpinConfig>> orders;
        // Columns are numbered from 1, so the last one is columnCount() itself.
        for (int col = 1; col <= spinLayer->columnCount(); ++col) orders.push_back({col, kMotion.start(1)});
        spinLayer->spin(orders);
        delayCallBack(kTime, [this] { stop(); });
    }

private:
    void stop()
    {
        std::vector<std::pair<int, ColumnStopConfig>> orders;
        for (int col = 1; col <= spinLayer->columnCount(); ++col)
            orders.push_back({col, kMotion.stop(col, kTime, 0, 1, false)});
        // RETURN is sent from the callback of the stop, after a further delay of 1. Nothing else
        // in this class leaves the board, so without it the bonus game would not end.
        spinLayer->stop(orders, {}, {}, {}, [this] {
            delayCallBack(1, [this] { dispatchEvent(SlotCommonEvents::BOARD_FLOW::RETURN); });
        });
    }

    // Both the delay before stop() and the time handed to the stop motion; the two have to agree.
    static constexpr double kTime = 1;
    static constexpr ReelSpinConfig kMotion{.stopDelay = 0.05};
};

class BaseSteps : public SlotBaseBehaviorManager {
public:
    using SlotBaseBehaviorManager::SlotBaseBehaviorManager;

protected:
    /// The usual steps, with the bonus game before the free games.
    std::vector<Step> getMsgProcessors() override
    {
        using Self = BaseSteps;
        // Steps refer to each other by name: the selector names the first bonus step and
        // "freespin_selector", so renaming either step means changing it here too.
        std::vector<Step> bonus = {
            step("bonus_selector", &Self::MsgSelector_Bonus, "stop_draw_animation_bonus",
                 "freespin_selector"),
            step("stop_draw_animation_bonus", &Self::MsgProcessor_StopDrawAnimation),
            step("bonus_board", &Self::goToBonusBoard),
            step("after_bonus_board", &Self::MsgProcessor_LinkBoard),
            step("collect_coins_bonus", &Self::MsgProcessor_CollectCoins, {{"collect_type", 1}}),
            step("bonus_win", &Self::takeJackpots),
            step("bonus_rollup", &Self::MsgProcessor_BaseRollup),
        };
        auto steps = SlotBaseBehaviorManager::getMsgProcessors();
        // The place is found by name and not by index, so it holds when the usual steps change. If
        // there were no such step, the bonus steps would go to the end.
        auto freeGames = std::find_if(steps.begin(), steps.end(),
                                      [](const Step& step) { return step.msg_type == "freespin_selector"; });
        steps.insert(freeGames, bonus.begin(), bonus.end());
        return steps;
    }
    Value getFreespinTriggerData(const Value&) override
    {
        return {{"ui_name", "free_start"}, {"parent", "dialogLayer"}};
    }

private:
    // Does not move the sequence on itself, unlike takeJackpots: control goes to the board first.
    void goToBonusBoard(const Value&)
    {
        dispatchEvent(SlotCommonEvents::BOARD_FLOW::JUMP,
                      {{"to_board", "respin"}, {"from_behavior", "bonus_board"}});
    }
    void takeJackpots(const Value&)
    {
        for (const Value& jackpot : slotDataManager.getBroadcastJp().list())
            slotDataManager.updateTotalWin(jackpot["jp_win"].number());
        // A step has to pass control on. Without this call the rollup would not follow, also when
        // there are no jackpots and the loop does nothing.
        stepToNextSequence();
    }
};

SlotTheme testTheme()
{
    // The names in behavior_config must be those given to the modules above: each board is paired
    // with the steps that serve it.
    return {.module_config =
                {
                    themeModule<BaseBoard>("base_board"),
                    themeModule<SlotFreeBoardManager>("free_board"),
                    themeModule<BonusBoard>("bonus_board"),
                    themeModule<BaseSteps>("base_steps"),
                    themeModule<SlotFreeBehaviorManager>("free_steps"),
                    themeModule<SlotRespinBehaviorManager>("bonus_steps"),
                },
            .behavior_config = {{"base_board", "base_steps"},
                                {"free_board", "free_steps"},
                                {"bonus_board", "bonus_steps"}},
            .folder = "theme_test"};
}

// The data must hold a PlayScene under "scene", as it is dereferenced at once. The id is taken
// from the data too, not from the registered name.
const ClassRegistry::Entry testThemeEntry("theme_loading/theme1/MainControl", [](const Value& data,
                                                                                 const Once<>&) {
    int themeid = static_cast<int>(data["themeid"].integer());
    return std::make_shared<BaseSlotControl>(themeid, *data["scene"].object<PlayScene>(), testTheme());
});

} // namespace
