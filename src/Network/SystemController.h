#pragma once

#include "engine/core/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Controller;

/// Hands the server's replies and pushes to every controller that listens to their command.
class SystemController {
public:
    static SystemController& getInstance();

    /// First to who completes the data (Controller::onFirst), then to the others in order of registration. An
    /// error in one controller keeps none of the others from the reply. False when nobody listens.
    ///
    /// A login's reply replaces the `user` root of the store before anybody hears of it. Of a spin's reply
    /// the controllers get the one result in it.
    bool oncmd(std::string_view command, const Value& reply);

private:
    friend class Controller;
    friend class Singles;
    struct Listener {
        const Controller* controller;
        std::function<void(const Value&)> call; // empty once the controller is gone
        bool isFirst;
    };
    SystemController() = default;
    void listen(std::string_view command, const Controller& controller,
                std::function<void(const Value&)> call, bool isFirst);
    void forget(const Controller& controller);

    std::map<std::string, std::vector<std::shared_ptr<Listener>>, std::less<>> listeners_;
};
