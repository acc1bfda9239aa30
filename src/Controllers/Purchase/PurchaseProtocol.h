#pragma once

#include "engine/core/Value.h"

inline constexpr const char* NEW_PAY = "new_pay";
inline constexpr const char* CHECK_NEW_PAY = "check_new_pay";
inline constexpr const char* CONSUME_USER_BUCKS = "consume_user_bucks";
inline constexpr const char* GET_WINDOWS_TOKEN = "get_windows_token";
inline constexpr const char* SEARCH_ALL_WINDOWS_PRODUCT_IDS = "search_all_windows_product_ids";
inline constexpr const char* PAYTAG = "pay_tag";

/// What the parts of the purchase flow share: its states on the wire, its records and its log lines.
namespace PurchaseProtocol {

/// The `order_status` of a verification reply. Any other number is a failure.
enum OrderStatus { Repeated = 2, Verified = 3, NotYet = 4 };
/// Where the latest verification reply is kept, and where a login puts a purchase that the server holds.
inline constexpr const char* kStoredReply = "user.disconnections.store";

/// Sends a record of the flow to the analytics service.
void record(int aid, const Value& fields);
/// Logs a summary of a verification message or reply. Of a receipt, only the ends of its token are shown.
void print(const std::string& what, const Value& fields);

} // namespace PurchaseProtocol
