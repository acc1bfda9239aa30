#pragma once

#include "engine/core/Value.h"

class LoginControl;

/// What is done when the player leaves the application, and when they come back. Whoever was away for an
/// hour, or past the start of the server's next day, logs in anew.
class LoginTasks {
public:
    explicit LoginTasks(LoginControl& login);

private:
    void registerBackground();
    void registerForeground();
    void registerChecks();

    void rememberLeaving();
    bool checkTimeAway();
    void refreshInbox();
    void reportPermission();
    void checkNotificationReward();

    LoginControl& login_;
    // On the device's clock, in seconds; below 0: no.
    double enterBackgroundTime_ = -1, inboxCheckCDTime_ = -1;
    double enterBackgroundNextDayTime_ = 0; // seconds from leaving to the next day
    Value notificationState_;               // as the server knows it
};
