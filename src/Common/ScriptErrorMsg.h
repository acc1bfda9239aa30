#pragma once

#include <string>

/// Reports the errors that nobody caught: to the server, or in debug runs to the developer.
///
/// The service "player.errorFields" says who met them: `id` as text, `c` coins, `lv` level, `rt` register
/// time and `new_ts` server time.
class ScriptErrorMsg {
public:
    /// From now on the engine hands them over.
    static void install();
    /// At most one report a second goes out; others are lost.
    static void sendMsgToServer(const std::string& text);
};
