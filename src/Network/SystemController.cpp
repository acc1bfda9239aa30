#include "src/Network/SystemController.h"

#include "engine/Log.h"
#include "engine/Singles.h"

SystemController& SystemController::getInstance()
{
    return Singles::get<SystemController>();
}

void SystemController::oncmd(std::string_view command, const Value& reply)
{
    auto found = listeners_.find(command);
    if (found == listeners_.end()) return;
    const std::string& where = found->first;
    auto listeners = found->second; // a reply may bring forth controllers
    for (const auto& listener : listeners)
        if (listener->call) errors::guard(where.c_str(), [&] { listener->call(reply); });
}

void SystemController::listen(std::string_view command, const Controller& controller,
                              std::function<void(const Value&)> call)
{
    listeners_[std::string(command)].push_back(std::make_shared<Listener>(&controller, std::move(call)));
}

void SystemController::forget(const Controller& controller)
{
    for (auto& [command, listeners] : listeners_)
        std::erase_if(listeners, [&](const auto& listener) {
            if (listener->controller != &controller) return false;
            listener->call = nullptr;
            return true;
        });
}
