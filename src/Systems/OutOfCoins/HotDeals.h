#pragma once

/// The holiday offers and sales that a player out of coins may be shown, in the order of preference.
namespace HotDeals {

/// The popup key of the first one that runs; null when none does.
const char* choosePopup();

} // namespace HotDeals
