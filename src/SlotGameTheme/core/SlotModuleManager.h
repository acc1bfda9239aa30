#pragma once

#include "src/SlotGameTheme/core/SlotBoard.h"
#include "src/SlotGameTheme/core/SlotTheme.h"

/// The modules of one visit to a theme. It makes them in the order of the configuration, ends them in the
/// reverse one, and switches between the boards. A jump remembers the board that it leaves and the step at
/// which that board will go on.
class SlotModuleManager : public Object {
public:
    SlotModuleManager(BaseSlotControl& mainCtl, const SlotTheme& theme);

    /// Activates the base board. Call once the main view exists.
    void init(const std::string& baseBoard);
    void destroy();

    /// Null when there is none of this key.
    BaseThemeModule* getModule(std::string_view key) const;
    SlotBoard* getBoard(const std::string& boardType) const;
    SlotBoard* getActiveBoard() const { return getBoard(activeBoardType_); }
    const std::string& activeBoardType() const { return activeBoardType_; }

    // --- BOARD_FLOW events lead here ---
    /// `data` as in SlotCommonEvents::BOARD_FLOW::JUMP.
    void jump(const Value& data);
    /// Returns to the board that the last jump left. False when there is none.
    bool returnToStackedBoard();

private:
    struct Module {
        std::string key;
        std::shared_ptr<BaseThemeModule> module;
    };
    struct Frame {
        std::string board;
        std::optional<int> step; // none without a step list
    };

    void linkBoards();
    void activateBoard(const std::string& boardType);
    void switchBoard(const Value& data);
    void pushRunningStack(const std::string& boardType, const std::string& stepName);

    Handle<SlotEventManager> eventManager_;
    std::vector<SlotTheme::Link> links_;
    std::vector<Module> modules_;
    std::map<std::string, Handle<SlotBoard>> boards_; // by type
    std::string activeBoardType_;
    std::vector<Frame> runningStack_;
};
