#pragma once

#include "src/Controllers/Login/LoginPlatforms.h"

#include <optional>

/// How a run logs in first: directly, with the device's Google account, or with the platform account that
/// this device used last.
enum class LOGIN_ORDER { LOGIN_DIRECT, LOGIN_GOOGLE, PLATFORM_LOGIN };

/// Chooses the LOGIN_ORDER of this run.
class LoginOrder : public LoginPlatforms {
public:
    /// The first decision, while the socket connects.
    void checkLoginOrderAfterRequire();
    void resetLoginOrder() { order_.reset(); }
    /// What the login message tells of the last account of a device.
    Value buildLoginDataByHistory(const Value& history);

protected:
    virtual void login(const Value& extraData = {}) = 0;
    /// The socket is open and nobody has logged in yet.
    void checkLoginOrderAfterSocket();
    void recvGetThirdPartyId(const Value& history);

private:
    /// No device counts as new today; new ones would ask the server for their earlier accounts.
    static constexpr bool checkIsNewDevice() { return false; }

    std::optional<LOGIN_ORDER> order_;
};
