#pragma once

#include "engine/core/Value.h"
#include "src/Common/Once.h"

class LoginControl;

/// Tasks that run when the application goes to the background and when it returns. After an hour away, or
/// past the start of the server's next day, the player is logged in again.
class LoginTasks {
public:
    explicit LoginTasks(LoginControl& login);

    /// True when the first time is before noon and the second is not, in UTC+8. Dates are not compared.
    static bool isAfteroon(double timestamp1, double timestamp2);

    Once<> notificationCallback; // for the next return to the foreground

private:
    void registerBackground();
    void registerForeground();
    void registerChecks();

    void rememberLeaving();
    bool checkTimeAway();
    void runNotificationCallback();
    void refreshInbox();
    void reportPermission();
    void checkNotificationReward();

    LoginControl& login_;
    // On the device's clock, in seconds; negative when unset.
    double enterBackgroundTime_ = -1, inboxCheckCDTime_ = -1;
    double enterBackgroundNextDayTime_ = 0; // seconds from leaving to the next day
    Value notificationState_;               // as the server knows it
};
