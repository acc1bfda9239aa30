#pragma once

#include "platform/sdk/SdkSimulator.h"

/// Stands in for the browser. It only tells what would open, but for the payment of an item: that is a
/// PaymentSheet, which takes no money. The address names the `account`, `item`, `product` and `price`,
/// and the server's `order` if there is one.
///
/// The page tells the server of a payment over the game's own connection, and then returns to the game. After
/// a failure it returns by the link "PAYMENT_LINK"; a silent one stays in the browser.
class BrowserSimulator : public SdkSimulator {
public:
    static constexpr const char* kPaymentPage = "https://pay.vexalumo.example/";

    Value ask(const std::string& operation, const Value& arguments = {}) override;

    /// Names the page of this address to the player.
    static inline std::function<void(const std::string& address)> show;
};
