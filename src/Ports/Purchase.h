#pragma once

#include "src/Ports/Port.h"

#include <map>

enum class OpenStyle;

/// Purchases.
namespace Ports::Purchase {

inline const Port<void()> restorePurchase{};
/// The player has left for the web store.
inline const Port<bool()> getOpenBonusCenterFlag{};
inline const Port<void()> bonusCenterCheck{};

/// What a feature shows of a purchase after its reward popup. It calls `next` when it is done, and returns
/// whether it had anything to show. `collected` is empty when the reply to "collect_store" was lost.
using CheckFunc = std::function<bool(const Value& purchase, const Value& collected, const Once<>& next)>;

// The queue that collects verified purchases and shows their rewards.
inline const Port<void()> resetSuccess{};
inline const Port<void(const std::vector<std::string>& keys)> batchActivateCheckItems{};
inline const Port<void(const std::map<std::string, CheckFunc>& functions)> registerDynamicFunctions{};
inline const Port<void(const Value& params)> registerExtraParams{};
inline const Port<void(const Value& reply, OpenStyle openStyle)> handlePurchaseSuccess{};
/// The same for a purchase that the server still held; it runs no checks.
inline const Port<void(const Value& reply, OpenStyle openStyle)> collectHeldPurchase{};
/// The rewards of a purchase are being collected or shown.
inline const Port<bool()> isProcessingSuccess{};
inline const Port<void(const Once<>& next)> afterSuccess{};

} // namespace Ports::Purchase
