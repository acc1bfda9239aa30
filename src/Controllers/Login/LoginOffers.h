#pragma once

/// What the loading screen offers once everything is there, and what follows from its buttons.
namespace LoginOffers {

/// Reminds players, at most once a day, to bind an account that brings their game back on another device.
bool isLoadingOverShowLoginBtn();
/// The reminder was answered: its day begins.
void resetLastLogin();

/// The player chose how to play, whichever way, and with that agrees to the terms and the privacy policy.
void onChoice();

/// Loading has ended: tells how long each step of the launch took.
void onLoadEnd(double totalBytes);

} // namespace LoginOffers
