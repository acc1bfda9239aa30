/*
 * Takes a server message along a fixed path: to the Keeper, then to the listeners of its command,
 * then to the handlers that hear everything. Calls run under a guard, so an error in one leaves
 * the rest their turn. tellListeners walks a copy of its list, and forget empties a listener's
 * call so that such a copy skips it. The lists hold bare controller pointers, so forget must run
 * before a controller is gone.
 */
#include "src/Network/SystemController.h"

#include "engine/core/Log.h"
#include "src/Network/Controller.h"
#include "src/Network/Keeper.h"

#include <algorithm>

namespace {

#ifdef VEXA_DEBUG
/// Finds who changes a reply that others get too.
class ChangeCheck {
public:
    explicit ChangeCheck(const Value& reply) : reply_(reply) {}
    void begin()
    {
        // Taken before the first listener that is not `isFirst`, so what the `isFirst` ones change
        // belongs to the snapshot and is not reported.
        if (!before_.exists()) before_ = reply_.deepCopy();
    }
    void end(const std::string& command)
    {
        if (!before_.exists() || reply_.sameAs(before_)) return;
        errors::report("a controller changed the reply that others get too", command);
        // Makes the next begin take a new snapshot; otherwise one change would be reported again
        // after each later listener.
        before_ = {};
    }

private:
    Value reply_, before_;
};
#else
struct ChangeCheck {
    explicit ChangeCheck(const Value&) {}
    void begin() {}
    void end(const std::string&) {}
};
#endif

} // namespace

bool SystemController::oncmd(std::string_view command, const Value& reply)
{
    Value shared = command == "batch_spin" && reply["list"].isTable() ? reply["list"][1] : reply;
    if (command == "login")
        Keeper::takeAll(reply);
    else if (!Keeper::holdsBack(command))
        Keeper::take(std::string(command), shared);
    // Handlers from hearAll do not count: a command that only they hear still returns false.
    bool isKnown = tellListeners(command, shared);
    for (const auto& [controller, call] : std::vector(hearAll_))
        errors::guard("any command", [&] { call(std::string(command), shared); });
    return isKnown;
}

void SystemController::hearAll(const Controller& controller, HearAll handler)
{
    hearAll_.emplace_back(&controller, std::move(handler));
}

bool SystemController::tellListeners(std::string_view command, const Value& shared)
{
    auto found = listeners_.find(command);
    if (found == listeners_.end() || found->second.empty()) return false;
    // Stays valid while handlers run: map entries do not move, and forget empties lists without
    // erasing their entries.
    const std::string& where = found->first;
    auto listeners = found->second; // a reply may bring forth controllers
    ChangeCheck check(shared);
    for (const auto& listener : listeners) {
        if (!listener->call) continue;
        if (!listener->isFirst) check.begin();
        errors::guard(where.c_str(), [&] { listener->call(shared); });
        check.end(where);
    }
    return true;
}

void SystemController::reset(ResetTurn turn)
{
    forEach("reset", [turn](Controller& controller) {
        if (controller.resetTurn == turn) controller.reset();
    });
}

void SystemController::actionOnEnterTheme(const Value& theme)
{
    forEach("entering a theme", [&theme](Controller& controller) { controller.actionOnEnterTheme(theme); });
}

/// By index, since a call may make further controllers.
void SystemController::forEach(const char* where, const std::function<void(Controller&)>& call)
{
    // The size is read anew each round, so a controller made during the pass gets the call too.
    for (size_t i = 0; i < controllers_.size(); ++i) errors::guard(where, [&] { call(*controllers_[i]); });
}

void SystemController::listen(std::string_view command, const Controller& controller,
                              std::function<void(const Value&)> call, bool isFirst)
{
    auto& listeners = listeners_[std::string(command)];
    // Both groups keep their order of registration: with F first and A, B not, a further first G
    // gives F, G, A, B.
    auto place = isFirst ? std::find_if(listeners.begin(), listeners.end(),
                                        [](const auto& listener) { return !listener->isFirst; })
                         : listeners.end();
    listeners.insert(place, std::make_shared<Listener>(&controller, std::move(call), isFirst));
}

const SystemController::Ear& SystemController::newEar(const Controller& controller)
{
    return ears_[&controller].emplace_back();
}

void SystemController::forget(const Controller& controller)
{
    ears_.erase(&controller);
    std::erase(controllers_, &controller);
    std::erase_if(hearAll_, [&](const auto& listener) { return listener.first == &controller; });
    for (auto& [command, listeners] : listeners_)
        std::erase_if(listeners, [&](const auto& listener) {
            if (listener->controller != &controller) return false;
            // A running tellListeners shares this Listener through its copy, where erasing alone
            // would leave the call in place.
            listener->call = nullptr;
            return true;
        });
}
