#pragma once

#include "platform/sdk/SdkSimulator.h"

/// Stands in for the sign-in services. A device has one account on each platform, always with the same id,
/// and stays signed in from one run to the next.
class SignInSimulator : public SdkSimulator {
public:
    SignInSimulator();

    static void signIn(const std::string& platform, const std::string& playerId);

    void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) override;
};
