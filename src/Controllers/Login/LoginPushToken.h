#pragma once

#include "engine/core/Scheduler.h"

#include <string>

/// The device's push token: asks the platform for it and tells the server when it is a new one. The token is
/// a secret, so no log or record ever has it.
class LoginPushToken {
public:
    /// The token that the server knows; "" when there is none.
    std::string getLocalFCMToken() const;
    /// That one, else the platform's; "" when it has none yet.
    std::string tryGetFCMToken() const;
    /// Asks the platform and looks for an answer once a second, ten times.
    void requestAndPollFCMToken();
    void sendFCMToken(const std::string& forceToken = "");

private:
    void askAgainAfterAMonth();

    Scheduler::Id poll_ = 0;
};
