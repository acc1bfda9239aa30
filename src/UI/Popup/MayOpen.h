#pragma once

/// Why a window opens by itself that could also wait, or stay away.
enum class Reason {
    Prize,    // that the player may open later too
    News,     // of what he has reached, such as a badge
    Question, // how he likes the game; nobody may be there to answer
    Offer     // a sale or an advert
};

/// Whether it may open now; then it must. Who may not asks again later, such as after the next spin.
/// MayOpen.cpp says first what may open during auto spin.
///
///     if (isDue() && mayOpen(Reason::Offer, "album sale")) open();
///
/// Prizes open one after the other. Of all else, one window opens between two spins, unless a prize has
/// opened there.
///
/// All offers share one pause. It begins when no dialog is open any more, since an offer may stay open for
/// long. The server sets it, in seconds, as `user.offer_pause`; without it they come as often as each may.
/// The kind of an offer that is held back goes before the kind that was shown last.
bool mayOpen(Reason reason, const char* kind = "");
