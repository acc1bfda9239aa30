#pragma once

#include "engine/core/Scheduler.h"

#include <string>

/// The device's push token: asks the platform for it and tells the server when it is a new one. The token is
/// a secret, so no log or record ever has it.
class LoginPushToken {
public:
    /// The token that the server knows; "" when there is none.
    std::string getLocalFCMToken() const;
    /// The token that the server knows, else the platform's; "" when there is none yet.
    std::string tryGetFCMToken() const;
    /// Requests a token from the platform and polls for it once a second, ten times.
    void requestAndPollFCMToken();
    void sendFCMToken(const std::string& forceToken = "");

private:
    void askAgainAfterAMonth();

    Scheduler::Id poll_ = 0;
};
