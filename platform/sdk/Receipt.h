#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// The proof of a simulated payment, which the simulators write and the server at home reads. Its token is a
/// checksum without a secret: it exposes a receipt that was altered or made up, and guards no real money.
struct Receipt {
    std::string platform, productId, orderId;
    int64_t account = 0, item = 0; // the player who paid, and what for

    /// JSON. It is never logged.
    std::string write() const;
    /// Empty unless the text is a receipt with the right token.
    static std::optional<Receipt> read(const std::string& text);
    /// An order id that no device has used yet.
    static std::string newOrderId();
};
