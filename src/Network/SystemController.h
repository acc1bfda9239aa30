#pragma once

#include "engine/Value.h"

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

    /// In order of registration. An error in one controller keeps none of the others from the reply.
    void oncmd(std::string_view command, const Value& reply);

private:
    friend class Controller;
    friend class Singles;
    struct Listener {
        const Controller* controller;
        std::function<void(const Value&)> call; // empty once the controller is gone
    };
    SystemController() = default;
    void listen(std::string_view command, const Controller& controller,
                std::function<void(const Value&)> call);
    void forget(const Controller& controller);

    std::map<std::string, std::vector<std::shared_ptr<Listener>>, std::less<>> listeners_;
};
