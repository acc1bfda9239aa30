#pragma once

/// What the loading screen offers once everything is there, and what follows from its buttons.
namespace LoginOffers {

/// Reminds players, at most once a day, to bind an account that brings their game back on another device.
bool isLoadingOverShowLoginBtn();
/// Records that the reminder was answered, so that it stays away for a day.
void resetLastLogin();

/// The player chose how to play, whichever way, and with that agrees to the terms and the privacy policy.
void onChoice();
/// The player has declined the reminder, and goes on to the lobby.
void rejectFacebookLogin();
/// Whether a player who is not new is signed in on a platform.
bool isTPPLogedin();

/// Reports how long each step of the launch took, once loading has ended.
void onLoadEnd(double totalBytes);

} // namespace LoginOffers
