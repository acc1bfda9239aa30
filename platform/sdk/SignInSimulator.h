#pragma once

#include "platform/sdk/SdkSimulator.h"

/// Stands in for the sign-in services. A device has one account on each platform, always with the same id,
/// and stays signed in from one run to the next. `login` asks the player, and fails with {reason:
/// "cancelled"} when he declines.
class SignInSimulator : public SdkSimulator {
public:
    using Answered = std::function<void(bool hasAgreed)>;

    SignInSimulator();

    static void signIn(const std::string& platform, const std::string& playerId);

    void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) override;

    /// Puts the question on the screen. Without it, the player agrees.
    static inline std::function<void(const std::string& platform, const Answered&)> show;
};
