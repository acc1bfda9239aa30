#pragma once

/// The popups of links that bring gifts.
namespace GiftLinkDialogs {

void install();

} // namespace GiftLinkDialogs
