#pragma once

#include "engine/core/Object.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Singles.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

class Node;

/// Starts the application: loads its modules in their order, a little in each frame so that the loading
/// screen keeps moving, and then enters the game.
class Entrance : public Single<Entrance> {
public:
    /// What a part of the application sets up before the game begins.
    struct Module {
        std::string name;
        std::function<void()> load;
        std::function<bool()> isWanted = {}; // whether this device needs the module; empty means always
    };
    /// Thrown by a module that finds data which this build cannot read.
    struct IncompatibleData : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    using Game = std::function<void(const Handle<Node>& view, bool isUpdate)>;

    /// Begins to load. The game runs once, a frame after the last module. On the Windows store, and when the
    /// data was updated in place, all modules load at once.
    void loadEntranceCode(std::vector<Module> modules, Game game, bool isUpdate = false);
    /// Enters the game with this loading screen, or will do so as soon as everything is loaded.
    void enterGame(const Handle<Node>& view, bool isUpdate);

    /// When the steps of the launch were reached, in seconds since 1970.
    std::map<std::string, double> RECORD_TIME;

private:
    void loadSome();
    bool mustPause();
    void onFailure(const std::exception& error);
    void finish();

    std::vector<Module> modules_;
    size_t next_ = 0;
    Game game_;
    Handle<Node> view_;
    bool isUpdate_ = false, isLoaded_ = false;

    Scheduler::Id frames_ = 0;
    double frame_ = 0, lastFrame_ = 0; // start times of this frame and the previous one
    bool isTester_ = false, hasWaited_ = false;
    std::string pausedAt_ = "nil";
};
