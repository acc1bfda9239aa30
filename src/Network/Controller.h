#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"

#include <functional>
#include <string_view>

/// Base of the controllers. Each feature has one, made on first use (Singles), which keeps the feature's
/// rules, takes the server's replies and answers the screens.
class Controller : public Object {
public:
    ~Controller() override;

protected:
    /// The member gets every reply and push of this command.
    /// Only reads it: other controllers get the same one.
    template <class T>
    void on(std::string_view command, void (T::*handler)(const Value& reply))
    {
        on(command, [this, handler](const Value& reply) { (static_cast<T*>(this)->*handler)(reply); });
    }
    void on(std::string_view command, std::function<void(const Value& reply)> handler);
    /// Before all others, who find the player's data up to date then.
    template <class T>
    void onFirst(std::string_view command, void (T::*handler)(const Value& reply))
    {
        listen(
            command, [this, handler](const Value& reply) { (static_cast<T*>(this)->*handler)(reply); }, true);
    }

    /// The server's block of an activity, as it lies in the store now.
    static Value activity(int id);

private:
    void listen(std::string_view command, std::function<void(const Value&)> handler, bool isFirst);
};
