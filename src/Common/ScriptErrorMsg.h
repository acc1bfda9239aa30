#pragma once

#include <string>

/// Reports uncaught errors: to the server, or in debug runs to the developer.
///
/// Ports::Player::errorFields adds the player's data: `id` as text, `c` coins, `lv` level, `rt` register time
/// and `new_ts` server time.
class ScriptErrorMsg {
public:
    /// Installs the engine's error hook.
    static void install();
    /// At most one report a second goes out; others are lost.
    static void sendMsgToServer(const std::string& text);
};
