#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// The list of steps that a board goes through after its reels have stopped, as the registry moves it.
class SlotBoardBehavior : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    virtual void bindBoardManager(class SlotBoard& board) = 0;
    /// The step that runs, counted from 1; 0 when none does.
    virtual int currentProcessStep() const = 0;
    /// Sets the position without running a step; the next advance starts the one after it. Unknown names are
    /// ignored.
    virtual void setStepPosTo(int position) = 0;
    virtual void setStepPosTo(const std::string& stepName) = 0;
    virtual void stepToNextSequence() = 0;
};

/// A board of reels, as the registry switches between them: the base game, free games, respins.
class SlotBoard : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    /// Known after init().
    virtual std::string getBoardType() const = 0;
    virtual void linkBehavior(SlotBoardBehavior& behavior) { boardBehavior_ = behavior; }
    SlotBoardBehavior* boardBehavior() const { return boardBehavior_.get(); }
    /// The active board is shown, listens to the spin button and to the steps after a spin.
    virtual void setBoardActive(bool active) = 0;
    virtual void onEnterBoard(const std::string& /*from_board*/, const Value& /*link_board_config*/,
                              bool /*is_recover*/)
    {
    }
    virtual void onExitBoard(const std::string& /*to_board*/, bool /*is_recover*/) {}
    virtual Vec2 getCenterWorldPos() const = 0;
    /// In the world; see BaseSlotControl.
    virtual Vec2 takePrizePlace() { return getCenterWorldPos(); }

private:
    Handle<SlotBoardBehavior> boardBehavior_;
};
