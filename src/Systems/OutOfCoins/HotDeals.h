#pragma once

/// The holiday offers and sales that a player out of coins may be shown, in the order of preference.
namespace HotDeals {

/// The popup key of the first one that runs, ready to be opened; null when none does.
const char* choosePopup();

} // namespace HotDeals
