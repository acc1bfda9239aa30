/*
 * Builds a theme's modules, pairs its boards with their step lists and moves the player between
 * boards. The constructor creates and attaches the modules, then init() initialises them, links
 * the boards and shows the first. A jump event saves the current board and its step in a frame on
 * a stack before switching; a return event switches back and starts the step after the saved one.
 * Boards can be reached only after linkBoards() has entered them in the map.
 */
#include "src/SlotGameTheme/core/SlotModuleManager.h"

#include "engine/core/Log.h"
#include "engine/scene/Crossfade.h"
#include "src/SlotGameTheme/Config/SlotModuleConfig.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

SlotModuleManager::SlotModuleManager(BaseSlotControl& mainCtl, const SlotTheme& theme)
    : eventManager_(mainCtl.getEventManager()), links_(theme.behavior_config)
{
    // Common modules come before the theme's own, and init() follows the same order.
    for (const auto& entries : {slotModuleConfig(), theme.module_config})
        for (const ThemeModuleEntry& entry : entries) {
            auto module = entry.make(mainCtl);
            module->attach();
            modules_.push_back({entry.key, std::move(module)});
        }
    // Registered with this object as target, which is how destroy() finds and removes both
    // handlers.
    eventManager_->regist(
        SlotCommonEvents::BOARD_FLOW::JUMP, [this](const Value& data, auto&) { jump(data); }, this);
    eventManager_->regist(
        SlotCommonEvents::BOARD_FLOW::RETURN, [this](auto&, auto&) { returnToStackedBoard(); }, this);
}

void SlotModuleManager::init(const std::string& baseBoard)
{
    // Each module is initialised before any linking, because linkBoards() files boards under a
    // type that is known only after init().
    for (const Module& module : modules_) module.module->init();
    linkBoards();
    activateBoard(baseBoard);
}

void SlotModuleManager::linkBoards()
{
    for (const SlotTheme::Link& link : links_) {
        auto* board = dynamic_cast<SlotBoard*>(getModule(link.board));
        auto* behavior = dynamic_cast<SlotBoardBehavior*>(getModule(link.behavior));
        // A link with a missing or unfitting module is skipped, and getBoard() will not find a
        // board left without a link.
        if (!board || !behavior) continue;
        board->linkBehavior(*behavior);
        behavior->bindBoardManager(*board);
        boards_[board->getBoardType()] = *board;
    }
}

void SlotModuleManager::destroy()
{
    // Runs backwards, so a module goes before those it was built after. An error in one is caught,
    // and the rest are still destroyed.
    for (auto module = modules_.rbegin(); module != modules_.rend(); ++module)
        errors::guard(module->key.c_str(), [&] { module->module->destroy(); });
    if (eventManager_) eventManager_->unregistTarget(*this);
    boards_.clear();
    runningStack_.clear();
    activeBoardType_.clear();
}

BaseThemeModule* SlotModuleManager::getModule(std::string_view key) const
{
    // Destroyed modules stay in the list, so they have to be passed over here.
    for (const Module& module : modules_)
        if (module.key == key && !module.module->isDestroyed()) return module.module.get();
    return nullptr;
}

SlotBoard* SlotModuleManager::getBoard(const std::string& boardType) const
{
    auto found = boards_.find(boardType);
    return found == boards_.end() ? nullptr : found->second.get();
}

// --- Boards ---

void SlotModuleManager::activateBoard(const std::string& boardType)
{
    activeBoardType_ = boardType;
    for (const auto& [type, board] : boards_) board->setBoardActive(type == boardType);
}

void SlotModuleManager::switchBoard(const Value& data)
{
    std::string to = data["to_board"].text("free");
    std::string from = data["from_board"].text(activeBoardType_.empty() ? "base" : activeBoardType_);
    bool isRecover = data["is_recover"].boolean();
    SlotBoard* fromBoard = getBoard(from);
    // An unknown name falls back to the board that is showing, so that it still gets its exit
    // call.
    if (!fromBoard) fromBoard = getActiveBoard();
    if (!isRecover) Crossfade::cut();
    if (fromBoard) fromBoard->onExitBoard(to, isRecover);
    activateBoard(to);
    Value link = data["link_board_config"];
    // The target must exist: both callers check it before they switch.
    getBoard(to)->onEnterBoard(from, link.isTable() ? link : Value::table(), isRecover);
}

void SlotModuleManager::jump(const Value& data)
{
    std::string to = data["to_board"].text("free");
    // Checked before anything changes, so a failed jump leaves the stack and the active board as
    // they were.
    if (!getBoard(to)) throw std::runtime_error("the theme has no board " + to);
    pushRunningStack(data["from_board"].text(), data["from_behavior"].text());
    switchBoard(data);
}

void SlotModuleManager::pushRunningStack(const std::string& boardType, const std::string& stepName)
{
    std::string type = boardType.empty() ? activeBoardType_ : boardType;
    SlotBoard* board = getBoard(type);
    if (!board) return;
    // A board already on top gets a fresh frame instead of a second one, so one return is enough
    // to leave it.
    if (!runningStack_.empty() && runningStack_.back().board == type) runningStack_.pop_back();
    SlotBoardBehavior* behavior = board->boardBehavior();
    // Setting the named step first puts it in the frame: if it is step 3, the return goes on with
    // step 4.
    if (behavior && !stepName.empty()) behavior->setStepPosTo(stepName);
    // Stays empty for a board without a behavior; the return then shows the board and runs no
    // step.
    std::optional<int> step;
    if (behavior) step = behavior->currentProcessStep();
    runningStack_.push_back({type, step});
}

bool SlotModuleManager::returnToStackedBoard()
{
    if (runningStack_.empty()) return false;
    // A copy, because the switch and the step below may change the stack.
    Frame frame = runningStack_.back();
    SlotBoard* board = getBoard(frame.board);
    if (!board) return false;
    switchBoard({{"to_board", frame.board}});
    if (SlotBoardBehavior* behavior = board->boardBehavior(); behavior && frame.step) {
        behavior->setStepPosTo(*frame.step);
        // The frame is still on the stack here. If this step jumps away again, pushRunningStack()
        // replaces that frame, and the check below keeps the new one because another board is
        // active by then.
        behavior->stepToNextSequence();
    }
    // The step may have jumped already, and left a frame of its own.
    if (!runningStack_.empty() && runningStack_.back().board == activeBoardType_) runningStack_.pop_back();
    return true;
}
