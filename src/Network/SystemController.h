#pragma once

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/core/Value.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Controller;
enum class ResetTurn;

/// Hands the server's replies and pushes to every controller that listens to their command.
class SystemController : public Single<SystemController> {
public:
    /// Dispatches to the Controller::onFirst handlers, then to the others in order of registration. An error
    /// in one handler does not stop the others. Returns false when there is no handler.
    ///
    /// A login reply replaces the store's `user` root before any handler runs. Of a spin's reply the
    /// controllers get the one result in it.
    bool oncmd(std::string_view command, const Value& reply);

    /// Has the controller get every message, after who listens to its command. For what any reply may carry.
    using HearAll = std::function<void(const std::string& command, const Value& reply)>;
    void hearAll(const Controller& controller, HearAll handler);

    /// Resets the controllers whose turn it is.
    void reset(ResetTurn turn);
    /// Tells every controller that a slot theme has been entered.
    void actionOnEnterTheme(const Value& theme);

private:
    friend class Controller;
    struct Listener {
        const Controller* controller;
        std::function<void(const Value&)> call; // empty once the controller is gone
        bool isFirst;
    };
    /// The EventCenter keeps one listener per object and event. A controller and its base class may both
    /// listen to an event, so each of their listeners has an object of its own.
    struct Ear : Object {};
    bool tellListeners(std::string_view command, const Value& shared);
    const Ear& newEar(const Controller& controller);
    void listen(std::string_view command, const Controller& controller,
                std::function<void(const Value&)> call, bool isFirst);
    void add(Controller& controller) { controllers_.push_back(&controller); }
    void forget(const Controller& controller);
    void forEach(const char* where, const std::function<void(Controller&)>& call);

    std::map<std::string, std::vector<std::shared_ptr<Listener>>, std::less<>> listeners_;
    std::vector<std::pair<const Controller*, HearAll>> hearAll_;
    std::map<const Controller*, std::list<Ear>> ears_;
    std::vector<Controller*> controllers_; // in the order in which they were made
};
