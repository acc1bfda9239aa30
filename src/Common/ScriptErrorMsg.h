#pragma once

#include "engine/Value.h"

#include <functional>
#include <string>

/// Reports the errors that nobody caught: to the server, or in debug runs to the developer.
class ScriptErrorMsg {
public:
    /// From now on the engine hands them over.
    static void install();
    /// At most one report a second goes out; others are lost.
    static void sendMsgToServer(const std::string& text);
    /// What a report says of the player: `id` as text, `c` coins, `lv` level, `rt` register time, `new_ts`
    /// server time and `sid` session. Empty before the login.
    static void setPlayer(std::function<Value()> fields);
};
