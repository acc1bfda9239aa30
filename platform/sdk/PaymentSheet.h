#pragma once

#include <functional>
#include <string>

/// Where the player pays in a simulated store or web shop.
struct PaymentSheet {
    enum class Outcome {
        Succeed,
        Fail,
        Cancel,
        Silent, // the player pays, and the game is not told
        Defer   // somebody has to approve first
    };

    std::string seller, item, price;
    std::function<void(Outcome)> ended;

    /// Asks the player, unless an outcome was set. `ended` runs in a later frame.
    void open() const;

    /// The next sheet of this device is not shown, and ends so.
    static void setNextOutcome(Outcome outcome);
    /// Puts a sheet on the screen. Without it, the player cancels.
    static inline std::function<void(const PaymentSheet&)> show;
};
