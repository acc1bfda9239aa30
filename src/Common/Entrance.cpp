/*
 * Loads the modules of the application in order and then runs the game once. Normally a scheduler
 * callback calls loadSome() in each frame, which loads until mustPause() says stop; otherwise all
 * modules load in one go. Both ways lead to finish(), which marks loading as done and calls
 * enterGame() with the view stored so far.
 */
#include "src/Common/Entrance.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/Store.h"
#include "engine/scene/Node.h"
#include "platform/Device.h"
#include "src/Common/DeviceMemory.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"

#include <utility>

namespace {

constexpr double kLongFrame = 0.033;

// Whether devices with little memory start more smoothly with
// an idle frame after each long one: half of them try.
enum TestGroup { kNotDrawn = -1, kEnoughMemory = 0, kTester = 1, kOther = 2 };

// The group is drawn once and stored, so a device stays in it across launches. Draws of 6 to 10
// make a tester.
int testGroup()
{
    if (!Device::shared().isAndroidPlatform()) return kEnoughMemory;
    const char* key = "require_test_group_type";
    auto group = static_cast<int>(Store::shared().integer(key, kNotDrawn));
    if (group != kNotDrawn) return group;
    group = !hasLittleMemory() ? kEnoughMemory : Random::shared().whole(1, 10) > 5 ? kTester : kOther;
    Store::shared().set(key, group);
    return group;
}

} // namespace

void Entrance::loadEntranceCode(std::vector<Module> modules, Game game, bool isUpdate)
{
    std::erase_if(modules, [](const Module& module) { return module.isWanted && !module.isWanted(); });
    modules_ = std::move(modules);
    game_ = std::move(game);
    RECORD_TIME["require_start"] = RECORD_TIME["require_end"] = Clock::wall();
    int group = testGroup();
    isTester_ = group == kTester;

    if (!isUpdate && !Device::shared().isWinRT()) {
        frames_ = Scheduler::shared().every(0, [this] { loadSome(); });
        return;
    }
    for (const Module& module : modules_) module.load();
    Scheduler::shared().after(0.03, [this, group] {
        send_codeInfo_VL(
            Splunk_Type::ACTION,
            {{"pid", PID::launch}, {"current", "require_finish"}, {"info", std::to_string(group)}});
        finish();
    });
}

void Entrance::enterGame(const Handle<Node>& view, bool isUpdate)
{
    view_ = view;
    isUpdate_ = isUpdate;
    // Until loading is done, the call just stores the view and the flag for finish(). Afterwards
    // the exchange empties `game_`, so a second call cannot start the game again.
    if (!isLoaded_) return;
    if (auto game = std::exchange(game_, nullptr)) game(view_, isUpdate_);
}

void Entrance::loadSome()
{
    lastFrame_ = std::exchange(frame_, Clock::now());
    // Checked before loading, so the game starts a frame after the last module and the screen can
    // be drawn in between.
    if (next_ == modules_.size()) return finish();
    // `next_` moves on before the module loads, so onFailure() finds the failed one at `next_ -
    // 1`.
    try {
        while (next_ < modules_.size() && !mustPause()) modules_[next_++].load();
    } catch (const std::exception& error) {
        onFailure(error);
    }
}

/// At least one module loads in a frame, except where an idle one is wanted.
bool Entrance::mustPause()
{
    double budget = Device::shared().isIOS() ? 0.03 : 0.01;
    // Time is checked between modules, so a single slow one can exceed the budget.
    bool isSpent = Clock::now() - frame_ >= budget;
    // If the last frame took 0.05 s, a tester loads nothing in this one. `hasWaited_` then lets
    // the next frame load at least one module, however long the idle frame was; without it, slow
    // frames could block loading for good.
    bool isIdle = isTester_ && !hasWaited_ && lastFrame_ > 0 && frame_ - lastFrame_ > kLongFrame;
    hasWaited_ = !isSpent && isIdle;
    if (isSpent || isIdle) pausedAt_ = modules_[next_].name;
    return isSpent || isIdle;
}

void Entrance::onFailure(const std::exception& error)
{
    errors::report(error.what(), "yield " + pausedAt_ + " in " + modules_[next_ - 1].name);
    // Other errors skip the remaining modules but still enter the game. Incompatible data stops
    // the loading, and as `isLoaded_` stays false, the game does not start.
    if (!dynamic_cast<const IncompatibleData*>(&error)) return finish();
    // The next start discards the downloaded data.
    Store::shared().set("script_code_version", 0);
    Store::shared().set("APK_VERSION", Config::versionCode() - 1);
    Scheduler::shared().cancel(frames_);
}

void Entrance::finish()
{
    Scheduler::shared().cancel(frames_);
    // Must be set before enterGame(), which returns early without it.
    isLoaded_ = true;
    RECORD_TIME["require_end"] = Clock::wall();
    enterGame(view_, isUpdate_);
}
